#pragma once

#include <map>
#include <optional>
#include <string>

class ZNodeInfo;

// What all events of CAnalyticTrackingMethod share.
namespace CAnalyticTrackingMethod {

// The custom dimensions of the service's reports.
enum Dimension { Level = 3, Subject = 4, VIP = 5, MailTitle = 6, Day = 14, PlayerKey = 16 };

struct Event {
    std::string_view category;
    std::string_view action;
    std::optional<std::string_view> label;
    int64_t value = 1;
    std::optional<std::string_view> subject;
};

// What few events have besides.
struct Extras {
    // Beside the player's level, VIP level and key, or in their place.
    std::map<int, std::string> dimensions;
    std::optional<std::map<int, std::string>> metrics;
};

// Queues it, when there is a player.
void Report(const Event& event, Extras extras = {});
// For what ends later than it began: with the level that the player had then.
inline Extras AtLevel(std::string_view level) { return {{{Level, std::string(level)}}}; }

std::string VIPText(int vip);
std::string PlayerKeyText();
// The node of the campaign battle that is being fought, or none.
const ZNodeInfo* CampaignNode();

}  // namespace CAnalyticTrackingMethod
