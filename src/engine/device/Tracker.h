#pragma once

#include "engine/scene/Component.h"

#include <map>
#include <string>
#include <variant>
#include <vector>

// What a web analytics service is told. An empty text and the number -1 stand for nothing.
namespace engine {

struct EventHit {
    std::string category, action, label;
    int64_t value = -1;
    std::map<int, std::string> dimensions, metrics;
    bool operator==(const EventHit&) const = default;
};

struct TransactionHit {
    std::string transactionID, affiliation;
    double revenue = -1, tax = -1, shipping = -1;
    std::string currencyCode;
    bool operator==(const TransactionHit&) const = default;
};

struct ItemHit {
    std::string transactionID, name, sku, category;
    double price = -1;
    int64_t quantity = -1;
    std::string currencyCode;
    bool operator==(const ItemHit&) const = default;
};

struct ScreenHit {
    std::string title;
};

struct ExceptionHit {
    std::string description;
    bool isFatal = false;
};

struct TimingHit {
    std::string category;
    int64_t interval = -1;
    std::string name, label;
};

struct SocialHit {
    std::string network, action, target;
};

using Hit = std::variant<EventHit, TransactionHit, ItemHit, ScreenHit, ExceptionHit, TimingHit>;

// The road to such a service. This one stands in for it: it notes what it is told, and nothing leaves the
// machine.
class Tracker : public Component {
public:
    struct Settings {
        std::string androidCode, iosCode, otherCode;
        std::string bundleIdentifier, bundleVersion;
    };
    Settings settings;

    virtual void Start() { calls.emplace_back("Start"); }
    // With the settings as they are now.
    virtual void Restart() { calls.emplace_back("Restart"); }
    virtual void StartSession() { calls.emplace_back("StartSession"); }
    virtual void StopSession() { calls.emplace_back("StopSession"); }
    virtual void Log(Hit hit) {
        if (hits.size() >= MostHits) hits.erase(hits.begin());
        hits.push_back(std::move(hit));
    }
    // Sends the hits that it holds.
    virtual void Dispatch() { calls.emplace_back("Dispatch"); }

    std::vector<std::string_view> calls;
    // The latest ones.
    static constexpr size_t MostHits = 64;
    std::vector<Hit> hits;
};

}  // namespace engine
