/*
 * Runs the enemies of one piece: who stands there at the start, who enters later, which buffs fall
 * due and what the overlay shows of them. The characters are listed once, at construction, and
 * each update walks that list and compares time, health or the number of the dead with what the
 * line-up asks. UpdateAppearance reads the count that AreAllDead stores, so AreAllDead must be
 * called again for a new death to matter. Late entrances go through _SummonEnemy, which passes
 * over those already shown or dead.
 */
#include "match/modes/campaign/PieceEnemies.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "core/ZLog.h"
#include "engine/scene/Bound.h"
#include "engine/scene/SceneObject.h"
#include "match/FightingZone.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/common/Fighters.h"
#include "model/nodes/CNodeCharacterInfo.h"

using BuffInfo = CNodeCharacterInfo::BuffInfo;
using Condition = CNodeCharacterInfo::ConditionType;

namespace {

constexpr float WarningSeconds = 3;

bool IsShown(const CCharacter& character) {
    return character.SceneObject() && character.SceneObject()->IsActive();
}

// "h1|h2"
bool IsAnyOnField(std::string_view characterIDs) {
    const std::vector<std::string_view> wanted = engine::Split(characterIDs, '|');
    return std::ranges::any_of(CEntityManager::Instance()->OwnerCharacters, [&](const CCharacter* ours) {
        return IsShown(*ours) && std::ranges::count(wanted, ours->Name()) > 0;
    });
}

// Limits are inclusive: with a ConditionValueFloat of 0.5 and a GetHP of 1000, a health of 500 is
// enough and 501 is not. Hit and BeingKilled do not ask whether the enemy is shown, and a
// condition without a case never holds.
bool Holds(const BuffInfo& buff, const CCharacter& enemy, float time) {
    const int health = enemy.GetHealth();
    const bool isShown = IsShown(enemy);
    switch (buff.Condition) {
        case Condition::HP: return isShown && health <= buff.ConditionValueInt;
        case Condition::HPPercent:
            return isShown &&
                   static_cast<float>(health) <= buff.ConditionValueFloat * enemy.GetCharacterData()->GetHP();
        case Condition::Time: return isShown && time >= static_cast<float>(buff.ConditionValueInt);
        case Condition::Hit: return enemy.IsAlive() && enemy.CountHit() >= buff.ConditionValueInt;
        case Condition::BeingCrownControl:
            return isShown && (enemy.IsStun() || enemy.IsSleep() || enemy.IsTie());
        case Condition::BeingKilled: return enemy.IsDead();
        case Condition::CharacterAppear: return IsAnyOnField(buff.ConditionValueString);
    }
    return false;
}

// Walks from the last buff to the first, because erase answers the element behind the erased one,
// which has been checked already. Of A, B and C with C due, erase answers the end, and the next
// step back lands on B. The list belongs to the enemy's own line-up entry, so a buff that was
// given is gone from there.
void GiveDueBuffs(CCharacter& enemy, float time) {
    std::vector<BuffInfo>& waiting = enemy.NodeCharacterInfo->ListBuff;
    for (auto buff = waiting.end(); buff != waiting.begin();) {
        --buff;
        const bool fires = Holds(*buff, enemy, time);
        if (fires) {
            ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "Buff Condition \"{0}\" VALID",
                             buff->ConditionFunction);
            enemy.ActionAddBuff(static_cast<BuffType>(buff->ID),
                                Params(buff->Value.begin(), buff->Value.end()));
        }
        // A hero who is not there now will not come later.
        if (fires || buff->Condition == Condition::CharacterAppear) buff = waiting.erase(buff);
    }
}

void _HandleUIBoss(CCharacter& enemy) {
    CPlayPanel* overlay = CPlayPanel::Current();
    if (!overlay || !enemy.NodeCharacterInfo->Base.IsBoss) return;
    overlay->SetBoss(&enemy);
    overlay->SetBossTotalDamage(-1);
}

// UpdateAppearance asks anew on each call while a condition still holds. This check makes the
// arrival show once, and it also takes the null of an index that finds nobody.
void _SummonEnemy(CCharacter* enemy) {
    if (!enemy || enemy->IsDead() || IsShown(*enemy)) return;
    Fighters::ShowArrival(*enemy);
    enemy->SetActive(true);
    _HandleUIBoss(*enemy);
}

// None for a place inside the zone.
const char* EdgeBefore(engine::Vector3 place, const FightingZone& zone) {
    // Each corner measures in its own axes, so the zone may be turned. The first match wins: a
    // place beyond both the left and the lower edge answers "left".
    const engine::Vector3 fromLower = zone.LeftBot->ToLocal(place);
    const engine::Vector3 fromUpper = zone.RightTop->ToLocal(place);
    if (fromLower.x < 0) return "left";
    if (fromLower.z < 0) return "bot";
    if (fromUpper.x > 0) return "right";
    return fromUpper.z > 0 ? "top" : nullptr;
}

}  // namespace

PieceEnemies::PieceEnemies(int pieceIndex)
    : mEnemies(*CEntityManager::Instance()->GetEnemies(pieceIndex, false)) {}

// RecallHP plays no part here: an enemy who only calls for others stands there from the start.
bool PieceEnemies::ComesLater(const CNodeCharacterInfo& unit) {
    const auto& extra = unit.Extra;
    return extra && (extra->IsSummonedMonster || extra->EnteredTime != 0 || extra->NumDeadAllies != 0);
}

void PieceEnemies::Appear() const {
    for (CCharacter* enemy : mEnemies) {
        enemy->SetFury(0);
        if (!enemy->IsDead() && !ComesLater(*enemy->NodeCharacterInfo)) enemy->SetActive(true);
    }
}

void PieceEnemies::UpdateBuff(float curPieceTime) const {
    for (CCharacter* enemy : mEnemies) GiveDueBuffs(*enemy, curPieceTime);
}

void PieceEnemies::UpdateAppearance(float curPieceTime) const {
    for (CCharacter* enemy : mEnemies) {
        const auto& extra = enemy->NodeCharacterInfo->Extra;
        if (!extra) continue;
        if (extra->RecallHP >= enemy->GetHealth()) {
            for (const uint16_t index : extra->RecallIndexes)
                _SummonEnemy(CEntityManager::Instance()->FindEntityByIndex(index));
        }
        const bool isTime = extra->EnteredTime > 0 && curPieceTime >= static_cast<float>(extra->EnteredTime);
        // With NumDeadAllies at 2 the enemy enters once two of this piece are counted dead, and 0
        // switches the rule off.
        const bool isNeeded = extra->NumDeadAllies > 0 && mCountDeadEnemiesInCurPiece >= extra->NumDeadAllies;
        if (isTime || isNeeded) _SummonEnemy(enemy);
    }
}

// A piece without enemies counts as beaten, since 0 equals 0.
bool PieceEnemies::AreAllDead() {
    mCountDeadEnemiesInCurPiece = static_cast<int>(std::ranges::count_if(mEnemies, &CCharacter::IsDead));
    return mCountDeadEnemiesInCurPiece == std::ssize(mEnemies);
}

void PieceEnemies::UpdateUIBoss() const {
    for (CCharacter* enemy : mEnemies) {
        if (IsShown(*enemy)) _HandleUIBoss(*enemy);
    }
}

void PieceEnemies::UpdateWarning(const FightingZone& zone) const {
    CPlayPanel* overlay = CPlayPanel::Current();
    if (!overlay || !zone.LeftBot || !zone.RightTop) return;
    for (const CCharacter* enemy : mEnemies) {
        const char* edge = enemy->IsDead() ? nullptr : EdgeBefore(enemy->GetPosition(), zone);
        if (edge) overlay->SetWarningV2(edge, WarningSeconds);
    }
}
