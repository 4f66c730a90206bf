/*
 * Turns arcs of damage around a character step by step. Both classes derive the seconds between
 * two ticks from the whole time and the whole angle. On each tick they strike an arc and then turn
 * the direction by that arc's own width, so that the arcs lie side by side. The first direction
 * comes from where the carrier looks as the buff begins; if it turns later, the arcs do not. The
 * jets are also drawn as lines, which follow the model and not the ticks.
 */
#include "battle/buffs/BuffArea.h"
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/Ground.h"
#include "presentation/effects/CCustomLineRenderer.h"
#include "presentation/models/CGameUtility.Models.h"
#include "presentation/pools/CPoolerManager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace {

// Two opposite jets turn twice around the carrier, unless it becomes helpless.
class CBuffChannelingApplyDamageAOERotate final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    static constexpr uint16_t DegreesPerTick = 15;  // also how wide a jet is
    static constexpr float DegreesInAll = 720;
    static constexpr float HeightOfTips = 10;

    struct Jet {
        float firstAngle;   // from where the carrier looks
        EDummyType nozzle;  // its line starts here
        EDummyType sight;   // and points this way
        Vector3 direction = {};
        Ref<SceneObject> line = nullptr;

        // Null as long as the jet has no line, so each caller has to check it.
        CCustomLineRenderer* Renderer() const { return line ? line->Get<CCustomLineRenderer>() : nullptr; }
    };

    void InitBuff(ParamReader& in) override {
        in.Need("RotateTime", mRotateTime);
        mBlast.reach.Read(in);
        if (CheckRead(in, "CBuffChannelingApplyDamageAOERotate")) mBlast.CalculateSilent(Values());
    }

    void InstanceBuff() override {
        Last(mRotateTime);
        // 720 degrees in steps of 15 are 48 ticks, so a rotation of 12 seconds strikes every 0.25
        // seconds.
        mInterval.seconds = mRotateTime * DegreesPerTick / DegreesInAll;
        for (Jet& jet : mJets) {
            jet.direction = Turned(FacingOf(Character()), jet.firstAngle);
            SceneObject* nozzle = CGameUtility::FindDummy(&Character(), jet.nozzle);
            // The direction is set before this, so a jet without a nozzle still strikes, only
            // unseen.
            if (!nozzle) continue;
            jet.line =
                CPoolerManager::Instance()->UseLineRenderer(nozzle, nozzle->Position(), "LaserSweep", 0);
            mEffects.Line(jet.line.Get());
        }
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime) || IsHelpless(Character())) return Stop();
        if (mInterval.Ticks(deltaTime)) StrikeAndTurn();
        // The lines are moved in every update and not just on a tick, as the model that aims them
        // can move in between.
        for (const Jet& jet : mJets) {
            if (CCustomLineRenderer* line = jet.Renderer()) line->endPosition = GetEndPos(jet);
        }
    }

    void StopBuff() override {
        StopParticle();
        for (const Jet& jet : mJets) {
            if (CCustomLineRenderer* line = jet.Renderer())
                line->StopRendering(CCustomLineRenderer::PositionRendering::End);
        }
    }

    void StrikeAndTurn() {
        for (Jet& jet : mJets) {
            // Struck before it is turned, so the first arc lies at firstAngle. The centre is the
            // carrier's place at this tick, so the jets go with it.
            mBlast.StrikeArc(Character(), Character().GetPosition(), jet.direction, DegreesPerTick);
            jet.direction = Turned(jet.direction, DegreesPerTick);
        }
    }

    // The model aims the line. One whose two points lie together lets it go where the damage goes.
    Vector3 GetEndPos(const Jet& jet) const {
        const Vector3 aim = engine::Normalized(CGameUtility::GetDummyPosition(&Character(), jet.sight) -
                                               CGameUtility::GetDummyPosition(&Character(), jet.nozzle));
        Vector3 tip =
            Character().GetPosition() + (aim == Vector3() ? jet.direction : aim) * mBlast.reach.range;
        tip.y = HeightOfTips;
        return tip;
    }

    float mRotateTime = 0;
    Interval mInterval;
    Blast mBlast;
    std::array<Jet, 2> mJets{{
        {90, EDummyType::Effect_1, EDummyType::Effect_11},
        {270, EDummyType::Effect_2, EDummyType::Effect_12},
    }};
};

// One arc around the target sweeps from the carrier's left to its right. Nothing breaks it off.
class CBuffChannelingApplyDamageAOERotateLeftToRight final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        mParticles = ParticleList(in.Text("rotateparticle"));
        // rotatetime is passed over; the length of the sweep comes from durationtime alone.
        in.Skip<float>("rotatetime")
            .Need("durationtime", mBuffTime)
            .Need("Caster", mAttacker)
            .Need("Target", mPivot);
        mBlast.reach.Read(in).May("AngleOffset", mDegreesPerTick).May("AngleRotate", mDegreesInAll);
        if (CheckRead(in, "CBuffChannelingApplyDamageAOERotateLeftToRight")) mBlast.CalculateSilent(Values());
    }

    void InstanceBuff() override {
        if (!mAttacker || !mPivot) return Stop();
        PlayParticle();
        Last(mBuffTime);
        // A float, so that half of an odd angle keeps its fraction: 45 gives -22.5, where whole
        // numbers would give -22.
        const float sweep = mDegreesInAll;
        // With the default angles, 6 seconds give 0.5 seconds per tick and so 12 ticks. The first
        // arc points 30 degrees to the left of the carrier's view, the last one 25 degrees to the
        // right.
        mInterval.seconds = mBuffTime * mDegreesPerTick / sweep;
        mDirection = Turned(FacingOf(Character()), -sweep / 2);
    }

    void UpdateBuff(float deltaTime) override {
        // Unlike with the jets, the tick comes before the countdown, so an arc that is due just as
        // the time runs out is still struck.
        if (mInterval.Ticks(deltaTime)) {
            mBlast.StrikeArc(*mAttacker, mPivot->GetPosition(), mDirection, mDegreesPerTick);
            mDirection = Turned(mDirection, mDegreesPerTick);
        }
        CountDown(deltaTime);
    }

    Ref<CCharacter> mAttacker;
    Ref<CCharacter> mPivot;
    Interval mInterval;
    Blast mBlast;
    uint16_t mDegreesPerTick = 5;  // also how wide the arc is
    uint16_t mDegreesInAll = 60;
    Vector3 mDirection;
};

}  // namespace

void AddSweepBuffs(BuffTable& table) {
    table.Add<CBuffChannelingApplyDamageAOERotate>(BuffType::ChannelingApplyDamageAOERotate);
    table.Add<CBuffChannelingApplyDamageAOERotateLeftToRight>(
        BuffType::ChannelingApplyDamageAOERotateLeftToRight);
}
