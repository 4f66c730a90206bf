#include "battle/buffs/BuffTable.h"
#include "battle/buffs/StatComparisonBuff.h"
#include "battle/entities/character/CCharacter.h"

using VORN::EEntityDataFields;

namespace {

// Adds points to a stat against opponents with whom the comparison holds. With more full health comes as much
// health, against each of them; that is paid back only once, when the buff ends.
class CBuffModifyDataStatWithStatCompare final : public StatComparisonBuff {
public:
    using StatComparisonBuff::StatComparisonBuff;

private:
    void InitBuff(ParamReader& in) override {
        ParticleList neverShown;
        in.Need("Bufftime", mBuffTime).Need("Particle", neverShown).Need("DataField", mDataField);
        ReadComparison(in).Need("ModifyValue", mModifyValue);
        NeedCaster(in).Need("Target", mSubject);
    }

    void Grant(CCharacter& subject, CCharacter& /*opponent*/) override {
        mAgainstOpponent.Modify(subject, mDataField, StatUnit::Points, mModifyValue);
        if (mDataField != EEntityDataFields::HP || subject.IsDead()) return;
        subject.SetHealth(std::trunc(static_cast<float>(subject.GetHealth()) + mModifyValue));
        mHasLentHealth = true;
    }

    void StopBuff() override {
        if (!mHasLentHealth || !mSubject || mSubject->IsDead()) return;
        mSubject->SetHealth(std::max(static_cast<float>(mSubject->GetHealth()) - mModifyValue, 1.0f));
    }

    EEntityDataFields mDataField = EEntityDataFields::None;
    float mModifyValue = 0;
    bool mHasLentHealth = false;
};

// Adds a percentage to any stat but the full health, against opponents with whom the comparison holds.
class CBuffModifyDataStatPercentWithStatCompare final : public StatComparisonBuff {
public:
    using StatComparisonBuff::StatComparisonBuff;

private:
    void InitBuff(ParamReader& in) override {
        NeedCaster(in.Need("Bufftime", mBuffTime))
            .Need("Target", mSubject)
            .May("DataField", mDataField)
            .May("CompareDataField", mCompareField)
            .May("CompareType", mCompareType)
            .May("CompareValue", mCompareValue)
            .May("ModifyPercent", mModifyPercent);
    }

    float Threshold(float opponentsStat) const override { return opponentsStat * (mCompareValue + 1); }

    void Grant(CCharacter& subject, CCharacter& /*opponent*/) override {
        if (mDataField == EEntityDataFields::HP) return;
        mAgainstOpponent.Modify(subject, mDataField, StatUnit::Percent, mModifyPercent);
    }

    EEntityDataFields mDataField = EEntityDataFields::None;
    float mCompareValue = 0;  // 0.1 is a tenth more than the opponent has
    float mModifyPercent = 0;
};

}  // namespace

void AddComparingStatBuffs(BuffTable& table) {
    table.Add<CBuffModifyDataStatWithStatCompare>(BuffType::ModifyDataStatWithStatCompare);
    table.Add<CBuffModifyDataStatPercentWithStatCompare>(BuffType::ModifyDataStatPercentWithStatCompare);
}
