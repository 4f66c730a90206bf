/*
 * Loads, saves and raises the level of one skill. The hero is not stored but looked up in the
 * player's profile through the skill's row, whenever it is needed. The hero's level sets the
 * limit, and the table of skill levels sets the price. LevelUp makes the checks and Buy then
 * carries out the purchase without repeating them, so Buy must not be called by another way.
 */
#include "model/skills/ZSkill.h"

#include "data/CLanguageManager.h"
#include "match/CGameplayConfig.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "model/skills/SkillRows.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

std::optional<engine::ParseError> ZSkill::LoadJSON(const engine::Json& hero) {
    // The key is this skill's own ID, so the field is made on each call; a static one would keep
    // the ID of the first skill loaded.
    return engine::JsonField<ZSkill>(mID, &ZSkill::mLevel).ReadFrom(hero, *this);
}

void ZSkill::SaveJSON(engine::JsonObject& hero) const { hero[mID] = mLevel; }

std::shared_ptr<ZCharacter> ZSkill::Hero() const {
    const ZUserProfile* player = ZUserProfile::Instance();
    const auto hero = player && mSkillInfo ? player->GetCharacter(mSkillInfo->HeroID()) : nullptr;
    // A hero who does not list this skill counts as none. This also means that HighestLevel and
    // Buy get an index of 0 or more.
    return hero && hero->GetSkillIndex(*this) >= 0 ? hero : nullptr;
}

int ZSkill::HighestLevel(const ZCharacter& hero) const {
    const auto config = CDataManager::Instance()->GameplayConfig();
    // Each slot may lag behind the hero by its own offset: at hero level 20 and offset 5 the limit
    // is 15, so a skill at 14 can rise and one at 15 cannot. A slot without an offset may reach
    // the hero's level.
    const auto index = static_cast<size_t>(hero.GetSkillIndex(*this));
    if (!config || index >= config->SkillLevelMaxOffset.size()) return hero.Level();
    return hero.Level() - config->SkillLevelMaxOffset[index];
}

bool ZSkill::CanLevelUp() const {
    const auto hero = Hero();
    return hero && mLevel < HighestLevel(*hero);
}

int ZSkill::LevelUpPrice() const {
    const auto price = CDataManager::Instance()->GetSkillLevelInfo(mLevel + 1);
    return price ? price->RequiredGold : 0;
}

bool ZSkill::LevelUp(std::string& error) {
    error.clear();
    const auto price = CDataManager::Instance()->GetSkillLevelInfo(mLevel + 1);
    // The order matters: once CanLevelUp holds, there is a profile and a hero for the later
    // branches to use, and the price must be known to exist before its gold is read.
    if (!CanLevelUp()) {
        error = "Raise the hero's level first.";
    } else if (!price) {
        error = "The configuration of this skill level was not found.";
    } else if (ZUserProfile::Instance()->Gold() < price->RequiredGold) {
        error = CLanguageManager::LoadKey("_ch_txtNotEnoughMoneyUpSkill", price->RequiredGold);
    } else {
        Buy(*Hero(), *price);
    }
    return error.empty();
}

void ZSkill::Buy(ZCharacter& hero, const ZSkillLevelInfo& price) {
    const int index = hero.GetSkillIndex(*this);
    // From level 4, previousLevel is 4 and mLevel 5. The price was looked up for mLevel + 1 and so
    // has to be fetched before this line.
    const uint16_t previousLevel = mLevel++;
    hero.IncSkillLevel();
    CAnalyticTrackingMethod::SendCoinOutGetSkillPointAnalyticReport(price, hero, *mSkillInfo);
    CAnalyticTrackingMethod::SendProgressionCharSkillLvUpReport(index, price, hero);
    ZUserProfile::Instance()->AddGold(-price.RequiredGold);
    ZUserProfile::Instance()->AddSkillPoint(-1);
    // Comes after the level has risen, so that the new level can count.
    hero.UpdatePower();
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::ChacacrerSkillLevelUp,
                                          {{"heroID", hero._ID()},
                                           {"skillIndex", index},
                                           {"previousLevel", previousLevel},
                                           {"newLevel", mLevel},
                                           {"simtime", ZTimeManager::GetServerTimeNow()}});
}
