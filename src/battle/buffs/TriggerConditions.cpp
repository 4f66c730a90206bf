/*
 * Decides whether a buff may work, by up to four conditions that its parameters switch on.
 * ReadSwitches has to run before ReadFigures, which reads figures only for conditions that are on,
 * and TakeSides before the first Hold, or both sides are still empty. Hold then asks that all four
 * be met, and one that is off counts as met.
 */
#include "battle/buffs/TriggerConditions.h"

#include "battle/buffs/BuffRules.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "battle/rules/ParamReader.h"
#include "engine/Numbers.h"

using VORN::EElemental;

void TriggerConditions::ReadSwitches(ParamReader& in) {
    in.May<uint16_t>("IsCheckAllianceOfElement", mAllianceOfElement.isOn)
        .May<uint16_t>("IsCheckEnemiesOfElement", mEnemiesOfElement.isOn)
        .May<uint16_t>("IsCheckElementOfTarget", mElementOfTarget.isOn)
        .May<uint16_t>("IsCheckStatOfTarget", mStatOfTarget.isOn);
}

void TriggerConditions::ReadFigures(ParamReader& in) {
    if (mAllianceOfElement.isOn) {
        in.Resume()
            .Need("AllianceCount", mAllianceOfElement.count)
            .Need("AllianceElement", mAllianceOfElement.element);
    }
    if (mEnemiesOfElement.isOn) {
        in.Resume()
            .Need("EnemyCount", mEnemiesOfElement.count)
            .Need("EnemyElement", mEnemiesOfElement.element);
    }
    if (mElementOfTarget.isOn) ReadTargetElements(in.Resume());
    if (mStatOfTarget.isOn) {
        in.Resume()
            .Need("DataField", mStatOfTarget.stat)
            .Need("PercentToCompare", mStatOfTarget.percentToCompare)
            .Need("CompareOperator", mStatOfTarget.comparison);
    }
}

// In list form "1|3" gives two elements, and matching either is enough later on. A piece that is
// no number is passed over.
void TriggerConditions::ReadTargetElements(ParamReader& in) {
    if (mTargetElements == TargetElements::One) {
        in.Need("ElementOfTarget", mElementOfTarget.elements.emplace_back(EElemental::Unknown));
        return;
    }
    std::string list;
    in.Need("ElementOfTarget", list);
    for (const std::string_view piece : engine::Split(list, '|')) {
        if (const std::optional<int> number = engine::ParseNumber<int>(piece))
            mElementOfTarget.elements.push_back(EElemental{*number});
    }
}

// Only the membership of each side is fixed here; whether a member lives and which element it has
// is looked up again at each Hold.
void TriggerConditions::TakeSides() {
    mAllianceOfElement.side = ScanAround(mCarrier, VORN::EScanMode::AllAlliance);
    mEnemiesOfElement.side = ScanAround(mCarrier, VORN::EScanMode::AllEnemy);
}

bool TriggerConditions::Hold() const {
    const CCharacter* target = TargetOf(mCarrier);
    return mAllianceOfElement.Holds() && mEnemiesOfElement.Holds() && mElementOfTarget.Holds(target) &&
           mStatOfTarget.Holds(mCarrier, target);
}

bool TriggerConditions::SideOfElement::Holds() const {
    const auto counts = [this](const CCharacter* member) {
        return member->IsAlive() && member->GetElement() == element;
    };
    // With a count of 2, two living members of the element and a dead one hold; one living and two
    // dead don't.
    return !isOn || std::ranges::count_if(side, counts) >= count;
}

bool TriggerConditions::ElementOfTarget::Holds(const CCharacter* target) const {
    return !isOn || (target && std::ranges::count(elements, target->GetElement()) > 0);
}

// An own stat of 150 against 100 gives a ratio of 150. With percentToCompare at 30, More asks for
// above 130 and holds, while Less asks for below 70 and doesn't; exactly 130 or 70 is not enough.
// Without a target, or when either stat can't be read, the condition fails.
bool TriggerConditions::StatOfTarget::Holds(const CCharacter& carrier, const CCharacter* target) const {
    if (!isOn) return true;
    if (!target) return false;
    const std::optional<float> own = CGameUtility::ReadStat(carrier, stat);
    const std::optional<float> theirs = CGameUtility::ReadStat(*target, stat);
    if (!own || !theirs) return false;
    // Against a stat of 0 the ratio is as high as can be; between two of them it is 0.
    const int ratio = engine::Round(*own / *theirs * 100);
    switch (comparison) {
        case ECompareOperator::More: return ratio > 100 + percentToCompare;
        case ECompareOperator::Less: return ratio < 100 - percentToCompare;
        default: return false;
    }
}
