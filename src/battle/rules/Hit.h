#pragma once

#include "battle/entities/BattleTypes.h"

#include <string>

namespace VORN {

// What the percentage of a skill's damage is taken of: skill power, the damage of each element, any stat,
// fury.
enum class EUseDamageValueMode : uint8_t { MagicDamage, BasicDamage, StatDamage, FuryDamage };
// What the percentage of a heal is taken of: skill power, any stat.
enum class EHealValueMode : uint8_t { MagicHeal, StatHeal };

// The order in which the elements of a hit land.
constexpr std::array<EElemental, ElementCount> ElementsByName{
    EElemental::Arcane, EElemental::Darkness,  EElemental::Fire,     EElemental::Ice,
    EElemental::Light,  EElemental::Lightning, EElemental::Physical, EElemental::Poison};

// So much damage in each element. Only those in which the attacker has damage power will land.
class ElementDamages {
public:
    ElementDamages() = default;
    static ElementDamages InAll(int damage) {
        ElementDamages all;
        all.mDamage.fill(damage);
        return all;
    }
    // No damage at all for what is no element.
    static ElementDamages In(EElemental element, int damage) {
        ElementDamages one;
        if (IsElement(element)) one[element] = damage;
        return one;
    }

    int& operator[](EElemental element) { return mDamage[static_cast<size_t>(element)]; }
    int operator[](EElemental element) const { return mDamage[static_cast<size_t>(element)]; }
    auto begin() { return mDamage.begin(); }
    auto end() { return mDamage.end(); }
    bool operator==(const ElementDamages&) const = default;

private:
    std::array<int, ElementCount> mDamage{};
};

// What is settled about a hit beforehand: 1 is yes, 0 leaves it to chance, anything else is no.
struct HitFlags {
    static constexpr uint8_t Open = 0, Yes = 1, No = 2;

    uint8_t isCritical = Open;
    uint8_t isAccuracy = Open;
    uint8_t isPierceShield = Open;
    uint8_t isPierceResistance = Open;
};

// A hit on its way to one target or many.
struct Hit {
    ElementDamages damage = {};
    EHitType type = EHitType::Skill;
    HitFlags flags = {};
    std::string particle = "";    // "id-profile", or empty
    std::string sound = "";       // a file among the characters' sounds, or empty
    uint16_t shakeIntensity = 0;  // for the caller to hand to the camera
    bool isShowLabel = true;
};

// A heal on its way. Less than 0 takes health away.
struct Heal {
    int value = 0;
    std::string particle = "";
    std::string sound = "";
};

}  // namespace VORN
