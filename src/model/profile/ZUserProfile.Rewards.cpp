/*
 * Applies reward rows to the profile on the device and writes down what they gave as JSON.
 * AddReward finds the row, Grant applies experience, drawn items and plain amounts in turn, and
 * the record goes to the caller's object or to ListRewardJson. The texts joined with "_" and "|"
 * are a format that ZReward reads, so a change here needs one there.
 */
#include "model/profile/ZUserProfile.h"

#include "core/CGameUtility.Random.h"
#include "core/SaturatedSum.h"
#include "engine/Numbers.h"
#include "match/MatchRecords.h"
#include "model/account/AccountRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/rewards/ZRewardInfo.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

namespace {

// The amounts that are granted on the device; the others wait for the server.
struct LocalAmount {
    // The name in the record, the field of the row and the method that adds it. Grant walks the
    // table, so another amount needs only another entry.
    const char* key;
    int ZRewardInfo::*amount;
    void (ZUserProfile::*add)(int);
};
constexpr LocalAmount LocalAmounts[] = {
    {"Gold", &ZRewardInfo::Gold, &ZUserProfile::AddGold},
    {"RaidTicket", &ZRewardInfo::RaidTicket, &ZUserProfile::AddRaidTicket},
    {"Diamond", &ZRewardInfo::Diamond, &ZUserProfile::AddDiamond},
    {"Energy", &ZRewardInfo::Energy, &ZUserProfile::AddEnergy},
};

std::vector<std::string> DrawItems(const ZRewardInfo& reward) {
    std::vector<std::string> drawn;
    for (const ZRewardInfo::Item& item : reward.ListItem) {
        // Each item has its own chance, in list order, so earlier ones come first when MaxItem
        // cuts the draw short. The limit is compared after an item is added, so a MaxItem of 0
        // sets no limit.
        if (!CGameUtility::LogicalRandomChance(item.Percent)) continue;
        drawn.push_back(item.ID);
        if (std::ssize(drawn) == reward.MaxItem) break;
    }
    return drawn;
}

}  // namespace

void ZUserProfile::AddReward(int rewardID, const engine::Callback<bool>& callback, engine::JsonObject* json) {
    const auto reward = CDataManager::Instance()->GetRewardInfo(rewardID);
    engine::JsonObject granted = reward ? Grant(*reward) : engine::JsonObject();
    if (json) {
        *json = std::move(granted);
    } else {
        mListRewardJson.insert(mListRewardJson.begin(), engine::Share(granted));
    }
    callback(reward != nullptr);
}

void ZUserProfile::AddRewards(int rewardID, int number, const engine::Callback<bool>& callback) {
    mListRewardJson.clear();
    for (int i = 0; i < number; ++i) {
        engine::JsonObject granted;
        // Passing an object keeps AddReward from putting the record at the front of the list, so
        // the records stay in the order of the grants.
        AddReward(rewardID, nullptr, &granted);
        mListRewardJson.push_back(engine::Share(granted));
    }
    callback(true);
}

engine::JsonObject ZUserProfile::Grant(const ZRewardInfo& reward) {
    engine::JsonObject granted;
    if (reward.AccountExp > 0) _AddAccountExp(reward.AccountExp, granted);
    if (reward.HeroExp > 0) _AddCharacterExp(reward.HeroExp, granted);

    // Drawn once and kept, so the record names exactly the items that were added.
    const std::vector<std::string> items = DrawItems(reward);
    for (const std::string& item : items) _AddItem(item);
    if (!items.empty()) granted["ListItemID"] = engine::Join(items, "|");

    for (const auto& [key, amount, add] : LocalAmounts) {
        if (reward.*amount <= 0) continue;
        (this->*add)(reward.*amount);
        granted[key] = reward.*amount;
    }
    return granted;
}

void ZUserProfile::_AddAccountExp(int exp, engine::JsonObject& json) {
    const int oldLevel = mLevel;
    mExp = SaturatedSum(mExp, exp);
    // The row is read again after each step, as mLevel has changed. If levels 4 and 5 require 100
    // and 120, then level 4 with 90 and 150 more has 240, goes to level 5 with 140 and to level 6
    // with 20. The record reads "4_6_150".
    for (auto level = LevelInfo(); level && mExp >= level->RequiredExp; level = LevelInfo()) {
        // At the last level of the table, the surplus is kept.
        if (!CDataManager::Instance()->GetUserProfileLevelInfo(mLevel + 1)) break;
        mExp = engine::Saturate<int>(int64_t{mExp} - level->RequiredExp);
        ++mLevel;
    }
    json["AccountExp"] = engine::Format("{0}_{1}_{2}", oldLevel, mLevel, exp);
}

void ZUserProfile::_AddCharacterExp(int exp, engine::JsonObject& json) {
    const auto match = CDataManager::Instance()->CampaignMatchInfo;
    if (!match) return;
    std::vector<std::string> changes;
    for (const auto& unit : match->SelectedCharacters) {
        const auto character = GetCharacter(unit->Base.ID);
        if (!character) continue;
        // Divided by all selected characters, also those skipped as not owned, and the remainder
        // is dropped: 100 among 3 gives 33 each. Inside the loop the size cannot be 0.
        const int share = exp / static_cast<int>(match->SelectedCharacters.size());
        const int oldLevel = character->Level();
        character->AddExp(share);
        changes.push_back(
            engine::Format("{0}_{1}_{2}_{3}", character->_ID(), oldLevel, character->Level(), share));
    }
    json["ListCharacterExp"] = engine::Join(changes, "|");
}
