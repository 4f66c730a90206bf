/*
 * Applies one fixed stat change for the length of the buff, with four table entries sharing a
 * single class. The Kind given at registration picks the unit, whether an element is asked for,
 * and whether the display switch is read. InitBuff reads the keys accordingly, and InstanceBuff
 * then attaches glow and modifier in one go, with no work in later steps.
 */
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Attributes.h"

using VORN::EElemental;

namespace {

// Changes one stat of its carrier for a time, by points or by a percentage. Health follows its maximum.
class CBuffModifyDataStat final : public CBuffBase {
public:
    struct Kind {
        StatUnit unit;
        bool asksElement = false;  // a carrier of another element gains nothing
        bool isAlwaysShown = false;
    };

    CBuffModifyDataStat(const BuffOrder& order, Kind kind) : CBuffBase(order), mKind(kind) {}

private:
    void InitBuff(ParamReader& in) override {
        // The unit decides which key holds the amount, and each key is accepted in two spellings.
        const ParamKey amount = mKind.unit == StatUnit::Points ? ParamKey("ModifyValue", "modifyvalue")
                                                               : ParamKey("ModifyPercent", "modifypercent");
        in.May({"ModifyParticle", "modifyparticle"}, mGlow)
            .May({"BuffTime", "bufftime"}, mBuffTime)
            .May({"DataField", "datafield"}, mDataField)
            .May(amount, mAmount);
        if (mKind.asksElement) in.May("Element", mElement);
        // For a kind that is always shown the key is not read, so mIsDisplay keeps its default of
        // true.
        if (!mKind.isAlwaysShown) in.May("isDisplay", mIsDisplay);
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        const EElemental element = Character().GetElement();
        // Unknown, the value when no element was read, lets every carrier through. On a mismatch
        // the buff is not stopped: its time has already been set above, and it runs without glow
        // or change.
        if (mElement != EElemental::Unknown && mElement != element) return;
        mEffects.Particles(Character(), mGlow);
        StopOnDeath();
        mEffects.Modify(Character(), CGameUtility::ConverDataField(mDataField, element), mKind.unit, mAmount,
                        mIsDisplay ? HealthFollows::WithLabel : HealthFollows::Silently);
    }

    const Kind mKind;
    ParticleList mGlow;
    VORN::EEntityDataFields mDataField = VORN::EEntityDataFields::None;
    float mAmount = 0;
    EElemental mElement = EElemental::Unknown;
    bool mIsDisplay = true;
};

}  // namespace

void AddPlainStatBuffs(BuffTable& table) {
    using Buff = CBuffModifyDataStat;
    using enum StatUnit;
    table.Add<Buff>(BuffType::ModifyDataStatValue, Buff::Kind{Points});
    table.Add<Buff>(BuffType::ModifyDataStatPercent, Buff::Kind{Percent});
    table.Add<Buff>(BuffType::ModifyDataStatByElement, Buff::Kind{.unit = Points, .asksElement = true});
    table.Add<Buff>(BuffType::ModifyDataStatPercentByElement,
                    Buff::Kind{.unit = Percent, .asksElement = true, .isAlwaysShown = true});
}
