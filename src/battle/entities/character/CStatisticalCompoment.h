#pragma once

#include "battle/entities/BattleTypes.h"
#include "engine/Object.h"

class CCharacter;

namespace VORN {
enum class ECharacterStaticalField : uint8_t {
    NumberOfPreNormalAttack,
    NumberOfPosNormalAttack,
    NumberOfNormalAttacked,
    TotalDamage,
    TotalDamageReceived,
    Count,
};
BOOST_DESCRIBE_ENUM(ECharacterStaticalField, NumberOfPreNormalAttack, NumberOfPosNormalAttack,
                    NumberOfNormalAttacked, TotalDamage, TotalDamageReceived, Count)
}  // namespace VORN

// Counts the normal attacks of its character in this piece, for buffs, and its damage in the whole battle,
// for the results.
class CStatisticalCompoment : public engine::Object {
public:
    using Field = VORN::ECharacterStaticalField;

    explicit CStatisticalCompoment(CCharacter& character);

    // Everything is 0 again.
    void Init();
    // The three counters are; the totals stay.
    void Reset();

    // Whether a counter has moved since the character's last step.
    bool HasChange(Field field) const { return field < Field::Count && mChanged[static_cast<size_t>(field)]; }
    void SetChangeFlag(Field field);
    void LateUpdate() { mChanged = {}; }

    // One of the counters, or one of the totals; 0 for a field of the other sort.
    uint16_t GetUShortStatical(Field field) const;
    int GetStatical(Field field) const;

    uint16_t NumberOfPreNormalAttack = 0;  // let go
    uint16_t NumberOfPosNormalAttack = 0;  // arrived, even if they missed
    uint16_t NumberOfNormalAttacked = 0;   // suffered, but only those on an area
    int TotalDamage = 0;
    int TotalDamageReceived = 0;

private:
    void Entity_OnPreAttack(CCharacter& target, VORN::EHitType hitType);
    void Entity_OnPosAttack(CCharacter& victim, VORN::EHitType hitType);
    void Entity_OnAttacked(CCharacter& attacker, VORN::EHitType hitType, const VORN::DamageByElement& damage);
    void Entity_OnTotalDamaged(int damage);
    void Entity_OnTotalDamageReceived(CCharacter& attacker, int damage, VORN::EHitType hitType);

    std::array<bool, static_cast<size_t>(Field::Count)> mChanged{};
};
