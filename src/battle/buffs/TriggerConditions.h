#pragma once

#include "battle/entities/BattleTypes.h"
#include "battle/entities/EEntityDataFields.h"

#include <vector>

class CCharacter;
class ParamReader;

// What a buff may ask of the battle before it works: so many living allies or enemies of an element, a target
// of some element, a target that is weaker or stronger in a stat. Parameters switch each of the four on.
class TriggerConditions {
public:
    // How "ElementOfTarget" is written: "1", or "1|3".
    enum class TargetElements { One, List };

    TriggerConditions(const CCharacter& carrier, TargetElements targetElements)
        : mCarrier(carrier), mTargetElements(targetElements) {}

    // The four "IsCheck" keys, in their place among those of the buff.
    void ReadSwitches(ParamReader& in);
    // The keys of the conditions that are on, behind all others. A bad one spoils only its own condition.
    void ReadFigures(ParamReader& in);
    // As the buff begins: who joins the battle later is never counted.
    void TakeSides();

    // Whether all that are on hold.
    bool Hold() const;

private:
    enum class ECompareOperator : uint8_t { Unknow, Less, More };

    struct SideOfElement {
        bool Holds() const;

        bool isOn = false;
        int count = 0;
        VORN::EElemental element = VORN::EElemental::Unknown;
        std::vector<CCharacter*> side;
    };
    struct ElementOfTarget {
        bool Holds(const CCharacter* target) const;

        bool isOn = false;
        std::vector<VORN::EElemental> elements;
    };
    struct StatOfTarget {
        bool Holds(const CCharacter& carrier, const CCharacter* target) const;

        bool isOn = false;
        VORN::EEntityDataFields stat = VORN::EEntityDataFields::None;
        uint16_t percentToCompare = 0;  // by how much the carrier has to be ahead, or behind
        ECompareOperator comparison = ECompareOperator::Unknow;
    };

    void ReadTargetElements(ParamReader& in);

    const CCharacter& mCarrier;
    const TargetElements mTargetElements;
    SideOfElement mAllianceOfElement;
    SideOfElement mEnemiesOfElement;
    ElementOfTarget mElementOfTarget;
    StatOfTarget mStatOfTarget;
};
