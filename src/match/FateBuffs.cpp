/*
 * Gives the abilities of a shared fate to its members once all of them are found alive.
 * UpdateFateBuff collects the members from both sides by name, and Grant appends the new abilities
 * to each one's skill list. The record of what was granted lasts as long as this object, so
 * repeated calls add nothing twice.
 */
#include "match/FateBuffs.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "model/campaign/CFateInfoConfig.h"
#include "tables/CDataManager.h"

namespace {

void AddLiving(std::span<const std::string> ids, std::span<CCharacter* const> side,
               std::vector<CCharacter*>& found) {
    for (const std::string& id : ids) {
        for (CCharacter* character : side) {
            if (character && !character->IsDead() && character->Name() == id) found.push_back(character);
        }
    }
}

}  // namespace

void FateBuffs::UpdateFateBuff(const CFateInfoConfig& fates, std::span<CCharacter* const> enemies) {
    // The three lists run in parallel, and the shortest one sets how many fates are complete
    // enough to use.
    const size_t count =
        std::min({fates.FateTeamAList.size(), fates.FateTeamBList.size(), fates.FateAbilityList.size()});
    for (size_t fate = 0; fate < count; ++fate) {
        std::vector<CCharacter*> members;
        AddLiving(fates.FateTeamAList[fate], CEntityManager::Instance()->OwnerCharacters, members);
        AddLiving(fates.FateTeamBList[fate], enemies, members);
        // With two ids in one team and one in the other, exactly three living characters must have
        // been found.
        if (members.size() != fates.FateTeamAList[fate].size() + fates.FateTeamBList[fate].size()) continue;
        for (CCharacter* member : members) Grant(*member, fates.FateAbilityList[fate]);
    }
}

void FateBuffs::Grant(CCharacter& character, std::span<const uint32_t> abilities) {
    CCharacterController* controller = character.CharController();
    if (!controller) return;
    // Counted anew for each ability, so that each goes behind the last: after four skills, the
    // slots are 4 and 5.
    const auto nextSlot = [&] { return static_cast<int>(character.SkillComponentDataList.size()); };
    const int firstNewSlot = nextSlot();
    for (const uint32_t ability : abilities) {
        const auto skill = CDataManager::Instance()->GetSkillData(ability);
        // The skill is looked up first, so an ability without data is not recorded as granted.
        if (skill && mCharAddedSkillIDDic[character.UDID()].insert(ability).second) {
            character.SetSkillComponent(nextSlot(), *skill, 1);
        }
    }
    controller->InitPassiveSkill(firstNewSlot);
}
