/*
 * Finds out who enters and leaves the area around the skill. A timed scan fills a list of
 * characters, each update compares its living members with those known to be inside, and the
 * differences are queued as events for UpdatePerform to hand to the graph.
 */
#include "battle/skills/CSkillController.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Targets.h"
#include "battle/skills/CSkill.h"
#include "battle/skills/CSkillFSM.h"

#include <algorithm>

using enum VORN::ESkillEntry;

namespace {

constexpr std::array Crossings{OnTriggerEnter, OnTriggerAllyEnter, OnTriggerEnemyEnter,
                               OnTriggerExit,  OnTriggerAllyExit,  OnTriggerEnemyExit};

bool Contains(const std::vector<uint16_t>& udids, uint16_t udid) {
    return std::ranges::find(udids, udid) != udids.end();
}

}  // namespace

void CSkillController::SetTriggerInterval(float seconds) {
    mCast.triggerInterval = seconds;
    mCast.triggerTimer.SetCountDown(seconds);
}

void CSkillController::UpdateTrigger(float dt) {
    if (mCast.follows == EUpdateTransform::NoneUpdate) return;
    if (std::ranges::none_of(Crossings, [this](auto entry) { return mSkillFSM->IsEntryActive(entry); }))
        return;

    mCast.triggerTimer.Update(dt);
    if (mCast.triggerTimer.IsDone()) {
        // The countdown restarts in full, without carrying over what ran past it. With steps of
        // 0.02 seconds, an interval of 0.025 is over on the second step, so a scan comes every
        // 0.04 seconds.
        mCast.triggerTimer.SetCountDown(mCast.triggerInterval);
        CGameUtility::FindTargetAOE(mSkill->GetTeam(), mSkill->GetPosition(), VORN::EScanMode::AllAlive,
                                    mCast.scanned, {}, mCast.size);
    }
    // Who dies leaves at once, without waiting for the next scan.
    std::vector<uint16_t> present;
    for (const CCharacter* character : mCast.scanned) {
        if (character->IsAlive()) present.push_back(character->UDID());
    }

    // Leaving is handled before entering. With 3 and 7 inside and 7 and 9 present, 3 gets an exit
    // and is erased, 7 is passed over, and 9 gets an enter and is added.
    for (const uint16_t udid : mCast.inside) {
        if (!Contains(present, udid)) AddCrossing(udid, false);
    }
    std::erase_if(mCast.inside, [&](uint16_t udid) { return !Contains(present, udid); });
    for (const uint16_t udid : present) {
        if (Contains(mCast.inside, udid)) continue;
        AddCrossing(udid, true);
        mCast.inside.push_back(udid);
    }
}

void CSkillController::AddCrossing(uint16_t udid, bool enters) {
    const CCharacter* character = FindCharacter(udid);
    if (!character) return;
    const bool isAlly = character->GetTeam() == mSkill->GetTeam();
    // The general event is queued before the one for the side, so it gets its turn first in
    // UpdatePerform.
    if (enters) {
        AddSkillTrigger(OnTriggerEnter, udid);
        AddSkillTrigger(isAlly ? OnTriggerAllyEnter : OnTriggerEnemyEnter, udid);
    } else {
        AddSkillTrigger(OnTriggerExit, udid);
        AddSkillTrigger(isAlly ? OnTriggerAllyExit : OnTriggerEnemyExit, udid);
    }
}

void CSkillController::AddSkillTrigger(VORN::ESkillEntry entry, uint16_t udid) {
    mCast.triggerQueue.push_back({entry, udid});
}
