/*
 * Keeps analytics hits in a file between two runs of the game. WriteData turns records and hits
 * into JSON entries, and Take turns the entries back into hits and deletes the file. Both
 * directions follow the same three tables, which pair a JSON key with a field of the hit, so a
 * field added to a table is saved and restored without further code. Since Take removes the file,
 * hits that are still unsent must be given to WriteData again as the earlier ones.
 */
#include "platform/analytics/OfflineStore.h"

#include "core/Inflate.h"
#include "core/ZLog.h"
#include "core/crypto/ZCrypto.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/device/Files.h"
#include "platform/analytics/CAnalyticReportData.h"

#include <boost/json.hpp>

namespace OfflineStore {

namespace {

using engine::EventHit;
using engine::ItemHit;
using engine::JsonObject;
using engine::TransactionHit;
using Customs = std::map<int, std::string>;

std::filesystem::path File() { return engine::GameFolders().persistent / "GAData.txt"; }

// An entry is an object with the marker of its kind and these members.
template <class Hit>
struct Member {
    std::string_view key;
    // The alternative held here selects, through std::visit, how the value is converted. A field
    // of a new type needs an alternative here and a conversion in each direction.
    std::variant<std::string Hit::*, int64_t Hit::*, double Hit::*, Customs Hit::*> field;
};

template <class Hit>
struct EntryKind {
    // The key whose presence tells the kind of an entry. Its value is written as 0 and not looked
    // at when reading.
    std::string_view marker;
    std::vector<Member<Hit>> members;
};

// These keys are the file format. If one is renamed, files written before lose that member, which
// then keeps its default.
const EntryKind<EventHit> Events{"LogEvent",
                                 {{"EventCategory", &EventHit::category},
                                  {"EventAction", &EventHit::action},
                                  {"EventLabel", &EventHit::label},
                                  {"EventValue", &EventHit::value},
                                  {"CustomDimension", &EventHit::dimensions},
                                  {"CustomMetric", &EventHit::metrics}}};
const EntryKind<TransactionHit> Transactions{"LogTransaction",
                                             {{"TransID", &TransactionHit::transactionID},
                                              {"Affiliation", &TransactionHit::affiliation},
                                              {"Revenue", &TransactionHit::revenue},
                                              {"Tax", &TransactionHit::tax},
                                              {"Shipping", &TransactionHit::shipping},
                                              {"CurrencyCode", &TransactionHit::currencyCode}}};
const EntryKind<ItemHit> Items{"LogItem",
                               {{"TransID", &ItemHit::transactionID},
                                {"Name", &ItemHit::name},
                                {"SKU", &ItemHit::sku},
                                {"Category", &ItemHit::category},
                                {"Price", &ItemHit::price},
                                {"Quantity", &ItemHit::quantity},
                                {"CurrencyCode", &ItemHit::currencyCode}}};

template <class T>
engine::Json ToJson(const T& value) {
    return boost::json::value_from(value);
}

// JSON keys are strings, so the numbers become text: 4 with "Ann" is written as {"4":"Ann"}.
// Without this overload the general template would take the map and write a list of pairs.
engine::Json ToJson(const Customs& customs) {
    JsonObject object;
    for (const auto& [number, text] : customs) object[engine::ToText(number)] = text;
    return object;
}

enum class Written { EveryMember, WhatIsSet };

template <class Hit>
JsonObject SaveData(const Hit& hit, const EntryKind<Hit>& kind, Written written) {
    // A default hit to compare with. Leaving out members equal to it loses nothing, because
    // ParseEntry starts from the same defaults.
    const Hit unset;
    JsonObject entry{{kind.marker, 0}};
    for (const Member<Hit>& member : kind.members) {
        const auto write = [&](auto field) {
            if (written == Written::EveryMember || hit.*field != unset.*field)
                entry[member.key] = ToJson(hit.*field);
        };
        std::visit(write, member.field);
    }
    return entry;
}

// The general function writes both maps, so the key of a map that the record does not have is
// taken out again. A map that is present stays, even when empty.
JsonObject SaveData(const CEventHitReportData& event) {
    JsonObject entry = SaveData(event.AsHit(), Events, Written::EveryMember);
    if (!event.CustomMetricDic) entry.erase("CustomMetric");
    if (!event.CustomDimensionDic) entry.erase("CustomDimension");
    return entry;
}

// The record's real type picks the table. A type that is none of the three gives nullopt, and
// WriteData leaves it out.
std::optional<JsonObject> SaveData(const CAnalyticReportData& record) {
    if (const auto* event = dynamic_cast<const CEventHitReportData*>(&record)) return SaveData(*event);
    if (const auto* sale = dynamic_cast<const CTransactionHitReportData*>(&record)) {
        return SaveData(sale->AsHit(), Transactions, Written::EveryMember);
    }
    if (const auto* item = dynamic_cast<const CItemHitReportData*>(&record)) {
        return SaveData(item->AsHit(), Items, Written::EveryMember);
    }
    return std::nullopt;
}

// False when the entry is of another kind. Throws ParseError for a bad member.
template <class Hit>
bool ParseEntry(const engine::Json& entry, const EntryKind<Hit>& kind, std::vector<Hit>& hits) {
    if (!engine::Find(entry, kind.marker)) return false;
    // Members missing from the entry keep the defaults of this hit. It joins the list after the
    // last member has been read, so a bad member that throws leaves no half-filled hit behind.
    Hit hit;
    for (const Member<Hit>& member : kind.members) {
        const engine::Json* value = engine::Find(entry, member.key);
        if (value) std::visit([&](auto field) { engine::ReadValue(*value, hit.*field); }, member.field);
    }
    hits.push_back(std::move(hit));
    return true;
}

Hits ParseAnalyticsReportData(std::string_view text) {
    Hits hits;
    const engine::SharedJson entries = engine::ParseShared(text);
    if (!entries) return hits;
    for (const engine::Json& entry : engine::Items(*entries)) {
        try {
            if (!entry.is_object()) throw engine::ParseError{"no object"};
            // Stops at the first kind whose marker is found, so an entry becomes one hit at most.
            // An object without a known marker adds nothing and is not logged.
            if (ParseEntry(entry, Events, hits.events) || ParseEntry(entry, Transactions, hits.transactions))
                continue;
            ParseEntry(entry, Items, hits.items);
        } catch (const engine::ParseError&) {
            engine::LogError(
                "[CAnalyticReportHandler.StoreReportData] - Error message: Parsing error with exception "
                "value = 1.");
        }
    }
    return hits;
}

}  // namespace

// The pointers in queued must not be null. Queued records come first and earlier hits follow
// grouped by kind, so the order between different kinds is not kept.
void WriteData(std::span<const CAnalyticReportData* const> queued, const Hits& earlier) {
    engine::JsonArray entries;
    for (const CAnalyticReportData* record : queued) {
        if (std::optional<JsonObject> entry = SaveData(*record)) entries.push_back(std::move(*entry));
    }
    for (const EventHit& hit : earlier.events) entries.push_back(SaveData(hit, Events, Written::WhatIsSet));
    for (const TransactionHit& hit : earlier.transactions)
        entries.push_back(SaveData(hit, Transactions, Written::WhatIsSet));
    for (const ItemHit& hit : earlier.items) entries.push_back(SaveData(hit, Items, Written::WhatIsSet));
    // With no entries an existing file is left as it is.
    if (entries.empty()) return;
    // Take undoes these steps in reverse order: Base64, then inflating, then JSON.
    engine::WriteFile(
        File(), ZCore::ZCrypto::Base64(ZCore::ZCrypto::Bytes(ZCore::Deflate(engine::WriteJson(entries)))));
}

Hits Take() {
    const std::optional<std::string> stored = engine::ReadFile(File());
    if (!stored) {
        ZCore::ZLog::Log(
            ZCore::ZLog::LOG_FUNCTION,
            "[CAnalyticReportHandler.StoreReportData] - Notification: No offline GA Data \"{0}\"",
            File().string());
        return {};
    }
    // Also one that cannot be read: it would fail every start.
    std::error_code error;
    // The content is in memory by now, so from here on the returned hits are the sole copy. The
    // overload with an error code does not throw when deleting fails, and the hits are still
    // returned.
    std::filesystem::remove(File(), error);
    // Limits the inflated text to 16 MiB (16 × 1,048,576 bytes), so a small damaged file cannot
    // claim unlimited memory. Failed decoding or inflating leads to an empty text instead of an
    // error.
    constexpr size_t LargestStore = 16u << 20;
    const std::optional<std::string> packed = ZCore::ZCrypto::Base64Decode(*stored);
    return ParseAnalyticsReportData(packed ? ZCore::Inflate(*packed, LargestStore).value_or("") : "");
}

}  // namespace OfflineStore
