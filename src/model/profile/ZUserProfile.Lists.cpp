/*
 * Reads the collections in a server document into the profile: items, gems, tablets, tasks,
 * offers, subscriptions, heroes and pets. EachElement and EachMember read entry by entry and
 * report an error with its place, so that a bad entry does not stop those after it. Sent tells a
 * whole list from a list of changes, which decides what is cleared, removed or reported. On the
 * way, mTouched and mIsEveryoneTouched gather which characters the document affects.
 */
#include "core/ZTextHelper.h"
#include "data/CUserCache.Account.h"
#include "model/FindByID.h"
#include "model/Reading.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.Document.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInvestment.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

using engine::Json;
using engine::ParseError;
using Reading::Check;
using ZCore::ZTextHelper::Contains;

namespace {

// It exists only in battles.
constexpr std::string_view FusionID = "h28";
constexpr std::string_view SoulStonePrefix = "sou_";

// Throws for an empty text, so call it where Reading::Try catches the error, as inside the readers
// given to EachElement.
std::string NeedText(const Json& data, std::string_view key) {
    std::string text = engine::Get<std::string>(data, key);
    if (text.empty()) throw ParseError{std::string(key) + " is missing"};
    return text;
}

// "reward ID|day" for today; day 0 with the subscription's first reward when the server names none.
std::string RewardOfToday(std::string_view subscriptionID, const Json& state) {
    const std::string today = engine::ToText(ZTimeManager::GetDayNo());
    std::string reward =
        CDataManager::Instance()->GetRewardIDBySubscriptionID(subscriptionID, 1).value_or("") + "|0";
    const Json* days = engine::Find(state, "items");
    if (!days) return reward;
    // Days are compared as text. On day 12, an entry with "d" 12 and "r" 501 gives "501|12";
    // without a match the table's reward with day 0 stands. If a day is listed twice, the last
    // entry wins.
    for (const Json& day : engine::Items(*days)) {
        if (engine::Get<std::string>(day, "d") == today)
            reward = engine::Get<std::string>(day, "r") + "|" + today;
    }
    return reward;
}

}  // namespace

// The check of the list itself stands outside Try, so a value of the wrong kind fails the whole
// key, not one element. Reported numbers start from 1.
template <class Read>
void ZUserProfile::Document::EachElement(const Json& list, Read read) {
    Reading::List(list);
    int number = 0;
    for (const Json& element : engine::Items(list)) {
        ++number;
        if (const auto error = Reading::Try([&] { read(element); })) {
            Report(engine::Format("{0}, element {1}: {2}", mKey, number, error->text));
        }
    }
}

template <class Read>
void ZUserProfile::Document::EachMember(const Json& object, Read read) {
    for (const engine::JsonMember& member : engine::Members(Reading::Object(object))) {
        if (const auto error = Reading::Try([&] { read(member.key, member.value); })) {
            Report(engine::Format("{0}, {1}: {2}", mKey, member.key, error->text));
        }
    }
}

void ZUserProfile::Document::ExpiredItems(const Json& times) {
    if (engine::IsNull(times)) return mProfile.mExpiredItem.clear();
    // Checked before the clear, so a value of the wrong kind leaves the old times in place.
    // EachMember checks again, but by then they would be gone. Inventory, OfferList and
    // Subscriptions keep the same order.
    Reading::Object(times);
    mProfile.mExpiredItem.clear();
    EachMember(times, [this](std::string_view id, const Json& value) {
        mProfile.mExpiredItem.emplace(id, Reading::Value<int64_t>(value));
    });
}

void ZUserProfile::Document::OrdinaryItems(const Json& quantities) {
    EachMember(quantities, [this](std::string_view id, const Json& value) {
        if (id.empty() || engine::IsNull(value)) return;
        // What follows the prefix is a character's ID: "sou_h01" touches h01.
        if (id.starts_with(SoulStonePrefix)) mTouched.emplace_back(id.substr(SoulStonePrefix.size()));
        // These IDs point to no single character, so everyone counts as touched. The test has to
        // stay above the return for gems and tablets, or an ID that matches both would be missed.
        if (Contains(id, "itm") || Contains(id, AlmightySoulID)) mIsEveryoneTouched = true;
        // These come under keys of their own.
        if (Contains(id, "gem") || Contains(id, "tab")) return;

        // Read before the look-up, so a bad value neither changes an item nor adds one. The number
        // is the new total, not a difference: 5 owned and 3 sent leaves 3. Items that are not
        // named keep their quantity.
        const int quantity = Reading::Value<int>(value);
        if (const auto owned = mProfile.GetItem(id)) {
            owned->SetQuantity(quantity);
        } else {
            mProfile.mListItem.push_back(std::make_shared<ZItem>(std::string(id), quantity));
        }
    });
}

template <class Kind>
void ZUserProfile::Document::Inventory(const Json& list, Items& owned, Sent sent) {
    Reading::List(list);
    // After this, a whole list builds new objects, and pointers taken earlier no longer lead into
    // the inventory. Changes are loaded into the objects already there.
    if (sent == Sent::Whole) owned.clear();
    EachElement(list, [&](const Json& data) {
        const std::string id = engine::Get<std::string>(data, "_id");
        if (id.empty()) return;
        // The presence of "_remove" is enough; its value is not read.
        if (sent == Sent::Changes && engine::Find(data, "_remove")) {
            RemoveByID(owned, id);
        } else if (const auto known = FindByID(owned, id)) {
            Check(known->LoadJSON(data));
        } else {
            const auto added = std::make_shared<Kind>();
            // Loaded before it is added, so an entry that fails its check never enters the list.
            Check(added->LoadJSON(data));
            owned.push_back(added);
        }
    });
}

void ZUserProfile::Document::Gems(const Json& list, Sent sent) {
    Inventory<ZGem>(list, mProfile.mListGem, sent);
}

void ZUserProfile::Document::Tablets(const Json& list, Sent sent) {
    Inventory<ZRecipe>(list, mProfile.mListRecipe, sent);
}

void ZUserProfile::Document::NewGems(const Json& ids) {
    if (engine::IsNull(ids)) return;
    engine::ReadValue(ids, mProfile.mListNewGemID);
    // An opponent's new gems stay out of the player's cache.
    if (!mProfile.IsPlayer()) return;
    for (const std::string& id : mProfile.mListNewGemID) CUserCache::AddNewGem(id);
}

void ZUserProfile::Document::TaskList(const Json& list) {
    std::set<std::string> seen;
    EachElement(list, [&](const Json& data) {
        // The first element with an ID wins and later ones are ignored, even if the first then
        // fails to load. EventTasks has no such filter and applies repeated IDs one after another.
        if (seen.insert(NeedText(data, "_ID")).second) UpdateTask(data);
    });
}

void ZUserProfile::Document::EventTasks(const Json& list) {
    EachElement(list, [this](const Json& data) { UpdateTask(data); });
}

void ZUserProfile::Document::UpdateTask(const Json& data) {
    if (const auto known = mProfile.GetTask(NeedText(data, "_ID"))) return Check(known->LoadJSON(data));
    const auto added = std::make_shared<ZTask>();
    Check(added->LoadJSON(data));
    mProfile.mListTask.push_back(added);
}

void ZUserProfile::Document::DeleteTasks(const Json& list) {
    EachElement(list, [this](const Json& data) { RemoveByID(mProfile.mListTask, NeedText(data, "_ID")); });
}

void ZUserProfile::Document::TaskLimits(const Json& limits) {
    EachMember(limits, [this](std::string_view id, const Json& limit) {
        // A limit for an unknown task is dropped; no task is created for it.
        if (const auto task = mProfile.GetTask(id)) engine::ReadValue(limit, task->CountLimit);
    });
}

void ZUserProfile::Document::OfferList(const Json& offers) {
    Reading::Object(offers);
    mProfile.mListTaskInvestment.clear();
    EachMember(offers, [this](std::string_view id, const Json& data) {
        const auto offer = std::make_shared<ZTaskInvestment>(std::string(id));
        engine::ReadValue(data, *offer);
        mProfile.mListTaskInvestment.push_back(offer);
    });
}

void ZUserProfile::Document::Subscriptions(const Json& states) {
    Reading::Object(states);
    mProfile.mSubscription.clear();
    EachMember(states, [this](std::string_view id, const Json& state) {
        const std::string daysLeft = NeedText(state, "dayLeft");
        // With 7 days left, "501|12" becomes "501|12|7". A subscription with no days left gets no
        // entry.
        if (daysLeft != "0") mProfile.mSubscription.emplace(id, RewardOfToday(id, state) + "|" + daysLeft);
    });
}

// Unlike Inventory, a whole list clears nothing here: known heroes are updated in place, and those
// not named stay.
void ZUserProfile::Document::Heroes(const Json& list, Sent sent) {
    EachElement(list, [&](const Json& data) {
        if (sent == Sent::Whole && NeedText(data, "_ID") == FusionID) return;
        UpdateCharacter(data, mProfile.mListHero, sent);
    });
}

void ZUserProfile::Document::Pets(const Json& list, Sent sent) {
    EachElement(list, [&](const Json& data) { UpdateCharacter(data, mProfile.mListPet, sent); });
}

void ZUserProfile::Document::UpdateCharacter(const Json& data, Characters& owned, Sent sent) {
    const std::string id = NeedText(data, "_ID");
    // Searched by ID alone; the list passed as owned matters only when a new character is added.
    std::shared_ptr<ZCharacter> character = mProfile.GetCharacter(id);
    if (character) {
        character->LoadJSON(data);
    } else {
        character = owned.emplace_back(std::make_shared<ZCharacter>(data));
        // Sets the starting point for ReportLevelUp, so levels reached before this document are
        // not reported as new.
        if (sent == Sent::Whole) mProfile.mReportedLevels.emplace(id, character->Level());
    }
    character->GemTabletData().PassRecipeLevel(mProfile);
    character->UpdatePower();
    mTouched.push_back(id);
    if (sent == Sent::Changes && mProfile.IsPlayer()) ReportLevelUp(*character);
}

void ZUserProfile::Document::ReportLevelUp(const ZCharacter& character) {
    const auto reported = mProfile.mReportedLevels.find(character._ID());
    // With 10 noted, level 12 is reported once and noted; 12 again, or a drop to 11, reports
    // nothing. A character without a noted level is not reported at all.
    if (reported == mProfile.mReportedLevels.end() || reported->second >= character.Level()) return;
    reported->second = character.Level();
    CAnalyticTrackingMethod::SendProgressionCharLvUpAnalyticReport(character);
}
