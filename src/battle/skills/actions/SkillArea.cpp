/*
 * Turns an action's parameters into a piece of ground, finds the characters on it, and shows its
 * particles and sound. The constructor reads range and scan mode and then places the shape by the
 * call's caster and target, so both must be filled in before. A failure stays in the call while
 * the constructor returns as usual, so the call has to be tested before the area is used. Scan and
 * Show work from that placement and from the call itself, which must outlive the area.
 */
#include "battle/skills/actions/SkillArea.h"

#include "battle/control/paths/PathFindSystem.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "battle/rules/Ground.h"
#include "battle/rules/ParticleRef.h"
#include "battle/skills/CSkillController.h"
#include "battle/skills/actions/SkillActions.h"
#include "core/CGameUtility.Battle.h"
#include "engine/Log.h"
#include "presentation/pools/CPoolerManager.h"

using engine::Vector3;

std::optional<Vector3> OnGrid(Vector3 point) {
    PathFindSystem* paths = PathFindSystem::Existing();
    const ZNode* node = paths ? paths->GetClosestNode(point) : nullptr;
    return node ? std::optional(node->Position) : std::nullopt;
}

SkillArea::SkillArea(Shape shape, Use use, SkillCall& call) : mShape(shape), mUse(use), mCall(call) {
    call.Need("Range", mRange);
    // Circles and sectors of buffs read the mode as an 8-bit number, all other combinations as a
    // 16-bit one.
    if (use == Use::Buff && (shape == Shape::Circle || shape == Shape::Sector)) {
        call.Need<uint8_t>("ScanMode", mScanMode);
    } else {
        call.Need<uint16_t>("ScanMode", mScanMode);
    }
    switch (shape) {
        case Shape::Circle: PlaceCircle(); break;
        case Shape::FadingCircle: mCentre = call.target->GetPosition(); break;
        case Shape::Sector:
            call.Need("Angle", mAngle);
            mCentre = call.caster->GetPosition();
            break;
        case Shape::Band: PlaceBand(); break;
        case Shape::Plus: PlacePlus(); break;
    }
}

void SkillArea::PlaceCircle() {
    uint16_t offset = 0;
    if (!mCall.May("Offset", offset)) return;
    mCentre = StoredPointOrTarget();
    // The shift follows the way the target faces, even when the centre is a stored point. Without
    // a model there is no facing to follow, and the centre stays where it is.
    if (const engine::SceneObject* model = mCall.target->SceneObject()) mCentre += model->Forward() * offset;
}

Vector3 SkillArea::StoredPointOrTarget() const {
    if (!mCall.Has("TargetPosKey")) return mCall.target->GetPosition();
    const std::string key = mCall.Text("TargetPosKey");
    const auto info = CGameUtility::GetInfoFromLibrary(key);
    // These are the names that SaveTargetPositionToLibrary writes. An entry that lacks one of
    // them, such as one left by SaveTargetToLibrary, is treated like a missing entry and falls
    // back to the target.
    if (!info || !info->contains("TargetX") || !info->contains("TargetZ")) {
        if (mUse == Use::Damage)
            engine::LogWarning("[CSkillController] ApplyDamageAOE(): No point is stored under " + key);
        return mCall.target->GetPosition();
    }
    const std::optional<float> x = info->at("TargetX").To<float>(), z = info->at("TargetZ").To<float>();
    // A coordinate that does not convert fails the call. The 0 that stands in for it below is just
    // there to have something to return.
    if (!x || !z) mCall.Fail("Not a point: " + key, "TargetPosKey");
    return {x.value_or(0), 0, z.value_or(0)};
}

void SkillArea::PlaceBand() {
    uint16_t turn = 0;
    mCall.May("Width", mWidth).May("AngleOffset", turn);
    mCentre = mCall.caster->GetPosition();
    mDirection = Turned(FacingOf(*mCall.caster), turn);
}

void SkillArea::PlacePlus() {
    int16_t offset = 0;
    if (!mCall.May("Thick", mWidth).May("OffsetHorizontal", offset)) return;
    // The cross of a buff is placed by the target of the cast, that of damage by the target in the
    // parameters. The step aside is worked out from the parties in the parameters for both.
    const CCharacter* base = mUse == Use::Buff ? mCall.cast.Target() : mCall.target.Get();
    const Vector3 aside = Sideways(mCall.caster->GetPosition(), mCall.target->GetPosition(), offset);
    if (const std::optional<Vector3> centre = base ? OnGrid(base->GetPosition() + aside) : std::nullopt) {
        mCentre = *centre;
    } else if (mUse == Use::Buff) {
        // Fail leaves the wording to the action's row, while Abort below has all parameters
        // logged.
        mCall.Fail("The cross has no place", "Calculate action position");
    } else {
        mCall.Abort("The cross has no place");
    }
}

CGameUtility::Targets SkillArea::Scan() const {
    const CCharacter* caster = mCall.caster.Get();
    CGameUtility::Targets found;
    switch (mShape) {
        case Shape::Circle:
        case Shape::FadingCircle:
            CGameUtility::FindTargetAOE(caster, mCentre, mScanMode, found, {}, mRange);
            break;
        case Shape::Sector:
            // The sector opens along the rotation that the caster has at the time of the scan,
            // whereas its centre was fixed by the constructor.
            CGameUtility::FindTargetAOEWithArc(caster, found, {}, mCentre, mScanMode, mAngle,
                                               caster->GetRotation(), mRange);
            break;
        case Shape::Band:
            CGameUtility::FindTargetAOEWithStraight(caster, found, {}, mCentre, mScanMode, mDirection, mWidth,
                                                    mRange);
            break;
        case Shape::Plus:
            CGameUtility::FindTargetAOEWithPlus(caster, found, {}, mCentre, mScanMode, mWidth, mRange);
            break;
    }
    return found;
}

// A plain circle shows itself at its centre, every other shape on the target.
void SkillArea::Show() const {
    // Commas and bars both separate entries. "12-3,45-6|7" gives "12-3", "45-6" and "7", and the
    // last is skipped because it has no dash, as is an empty entry.
    const std::string entries = engine::Replace(mCall.Text("ParticleAOE"), ",", "|");
    for (const std::string_view entry : engine::Split(entries, '|')) {
        if (entry.find('-') == entry.npos) continue;
        const std::optional<ParticleRef> particle = ParticleRef::Parse(entry);
        // The entries before a bad one have been shown by now; those after it and the sound are
        // dropped.
        if (!particle) return mCall.Abort("Not a particle: " + std::string(entry));
        if (mShape == Shape::Circle) {
            CPoolerManager::Instance()->UseParticle(mCentre, particle->id, particle->profile,
                                                    mCall.caster.Get());
        } else {
            mCall.target->ActionSpawnParticle(particle->id, particle->profile, mCall.caster.Get());
        }
    }
    const std::string sound = mCall.Text("SoundAOE");
    if (mShape == Shape::Circle) {
        CGameUtility::PlaySoundAt(mCentre, sound);
    } else {
        CGameUtility::PlayOwnSoundAt(mCall.target->GetPosition(), sound, *mCall.caster);
    }
}
