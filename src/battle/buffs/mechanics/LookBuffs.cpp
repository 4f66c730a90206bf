/*
 * Changes how the carrier of a buff is shown: its pose, the size of its model, or particles that
 * appear on it at set times. InitBuff reads the figures, then InstanceBuff plays the common
 * particle and starts the buff's time. Pose and size are handed to mEffects, while the timed
 * particles are driven from UpdateBuff.
 */
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "engine/scene/SceneObject.h"

namespace {

// Holds the carrier in one animation.
class CBuffSetAnim final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        mParticles = ParticleList(in.Text("animparticle"));
        in.Need<uint16_t>("animstate", mAnimState).Need("animtime", mBuffTime);
        CheckRead(in, "CBuffSetAnim");
    }

    void InstanceBuff() override {
        PlayParticle();
        StopOnDeath();
        Last(mBuffTime, MinusOne::Over);
        mEffects.Pose(Character(), mAnimState);
    }

    VORN::EAnimState mAnimState = VORN::EAnimState::Idle;
};

// Makes the carrier's model larger or smaller.
class CBuffSetScale final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        mParticles = ParticleList(in.Text("Particle"));
        in.Need("BuffTime", mBuffTime).Need("Scale", mScale);
        CheckRead(in, "CBuffSetScale");
    }

    void InstanceBuff() override {
        PlayParticle();
        StopOnDeath();
        Last(mBuffTime);
        const engine::Ref<engine::SceneObject> model = Character().SceneObject();
        // There would be no way back from a factor of 0 or of infinity.
        if (!model || !std::isnormal(mScale)) return;
        // The size is multiplied here and divided at the end, not put back to a stored value, so
        // several such buffs may end in any order. With factors 2 and 1.5 a size of 1 becomes 3,
        // and when the first ends, 3 / 2 = 1.5 is left.
        model->SetLocalScale(model->LocalScale() * mScale);
        // The model may be gone by the time this runs, so the captured reference is tested again.
        mEffects.AtEnd([this, model] {
            if (model) model->SetLocalScale(model->LocalScale() / mScale);
        });
    }

    float mScale = 1;
};

// Shows up to three particles on the carrier, each once, after a delay of its own.
class CBuffSpawnParticleByTime final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    struct Cue {
        // With "_1" the cue reads its delay from "intervaltime_1" and its particles from
        // "particle_1".
        std::string suffix;  // of its keys
        float delay = 0;
        ParticleList particles = {};
        ZCore::ZTimer timer = {};
    };

    void InitBuff(ParamReader& in) override {
        mParticles = ParticleList(in.Text("buffparticle"));
        for (Cue& cue : mCues) in.Need("intervaltime" + cue.suffix, cue.delay);
        for (Cue& cue : mCues) in.May("particle" + cue.suffix, cue.particles);
        in.Need("bufftime", mBuffTime);
        CheckRead(in, "CBuffSpawnParticleByTime");
    }

    void InstanceBuff() override {
        PlayParticle();
        for (Cue& cue : mCues) cue.timer.SetCountDown(cue.delay);
        Last(mBuffTime);
    }

    void UpdateBuff(float deltaTime) override {
        for (Cue& cue : mCues) {
            if (RunsOut(cue.timer, deltaTime, MinusOne::Endless))
                CGameUtility::SpawnParticles(Character(), cue.particles, &Character());
        }
        // Counted after the cues, so one that falls due in the same update as the buff's end is
        // still shown.
        CountDown(deltaTime);
    }

    // The loops above go over the whole array, so another cue needs only a larger size and a
    // suffix here, plus its keys in the data.
    std::array<Cue, 3> mCues{{{"_1"}, {"_2"}, {"_3"}}};
};

}  // namespace

void AddLookBuffs(BuffTable& table) {
    table.Add<CBuffSetAnim>(BuffType::SetAnim);
    table.Add<CBuffSetScale>(BuffType::SetScale);
    table.Add<CBuffSpawnParticleByTime>(BuffType::SpawnParticleByTime);
}
