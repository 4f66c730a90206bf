/*
 * Tallies what a character does and suffers in battle by listening to that character's events. The
 * constructor subscribes five handlers: three raise a counter by one and its change flag, two add
 * the damage to a running total and raise no flag. Reset clears the counters and flags but leaves
 * the totals, while Init clears those too.
 */
#include "battle/entities/character/CStatisticalCompoment.h"

#include "battle/entities/character/CCharacter.h"

using VORN::EHitType;

CStatisticalCompoment::CStatisticalCompoment(CCharacter& character) {
    character.OnPreAttack.Add(this, &CStatisticalCompoment::Entity_OnPreAttack);
    character.OnPosAttack.Add(this, &CStatisticalCompoment::Entity_OnPosAttack);
    character.OnAttacked.Add(this, &CStatisticalCompoment::Entity_OnAttacked);
    character.OnDamaged.Add(this, &CStatisticalCompoment::Entity_OnTotalDamaged);
    character.OnReceiveDamage.Add(this, &CStatisticalCompoment::Entity_OnTotalDamageReceived);
}

void CStatisticalCompoment::Init() {
    TotalDamage = TotalDamageReceived = 0;
    Reset();
}

// The flags go with the counters, so dropping back to 0 is not reported as a change.
void CStatisticalCompoment::Reset() {
    NumberOfPreNormalAttack = NumberOfPosNormalAttack = NumberOfNormalAttacked = 0;
    mChanged = {};
}

void CStatisticalCompoment::SetChangeFlag(Field field) {
    // The array has Count elements, so Count itself would index one past its end; such a field is
    // ignored.
    if (field < Field::Count) mChanged[static_cast<size_t>(field)] = true;
}

uint16_t CStatisticalCompoment::GetUShortStatical(Field field) const {
    switch (field) {
        case Field::NumberOfPreNormalAttack: return NumberOfPreNormalAttack;
        case Field::NumberOfPosNormalAttack: return NumberOfPosNormalAttack;
        case Field::NumberOfNormalAttacked: return NumberOfNormalAttacked;
        default: return 0;
    }
}

int CStatisticalCompoment::GetStatical(Field field) const {
    switch (field) {
        case Field::TotalDamage: return TotalDamage;
        case Field::TotalDamageReceived: return TotalDamageReceived;
        default: return 0;
    }
}

void CStatisticalCompoment::Entity_OnPreAttack(CCharacter& /*target*/, EHitType hitType) {
    if (!VORN::IsNormalHit(hitType)) return;
    ++NumberOfPreNormalAttack;
    SetChangeFlag(Field::NumberOfPreNormalAttack);
}

void CStatisticalCompoment::Entity_OnPosAttack(CCharacter& /*victim*/, EHitType hitType) {
    if (!VORN::IsNormalHit(hitType)) return;
    ++NumberOfPosNormalAttack;
    SetChangeFlag(Field::NumberOfPosNormalAttack);
}

void CStatisticalCompoment::Entity_OnAttacked(CCharacter& /*attacker*/, EHitType hitType,
                                              const VORN::DamageByElement&) {
    // Narrower than the IsNormalHit test of the two attack counters: a hit of another type leaves
    // this one as it was.
    if (hitType != EHitType::AoeNormal) return;
    ++NumberOfNormalAttacked;
    SetChangeFlag(Field::NumberOfNormalAttacked);
}

// No flag is raised here, so HasChange does not tell of new damage; whoever wants the totals reads
// them through GetStatical.
void CStatisticalCompoment::Entity_OnTotalDamaged(int damage) { TotalDamage += damage; }

void CStatisticalCompoment::Entity_OnTotalDamageReceived(CCharacter& /*attacker*/, int damage, EHitType) {
    TotalDamageReceived += damage;
}
