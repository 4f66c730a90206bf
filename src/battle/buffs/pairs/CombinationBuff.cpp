/*
 * Lets two heroes cast a combination skill together after a cut scene. InstanceBuff finds the
 * heroes, listens to the first one's button and builds the scene; ActiveSkill answers the press,
 * and UpdateBuff moves the steps on to the cast. What the scene changes outside the buff is put
 * back by two sets of effects. mDuringCutScene releases the action phase as soon as the scene
 * ends, while mWhileHidden brings back camera, panel and sky box in a later step, just before the
 * cast.
 */
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/control/input/CInputController.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "core/CGameUtility.Battle.h"
#include "core/ZMathHelper.h"
#include "data/CDlcUtility.h"
#include "engine/Frame.h"
#include "engine/drawing/Material.h"
#include "engine/scene/Animator.h"
#include "engine/world/Camera.h"
#include "engine/world/SkyBox.h"
#include "match/CMatchManager.h"
#include "match/hud/CPlayPanel.h"
#include "presentation/BuildPrefab.h"

#include <algorithm>

namespace {

// Full means equal to the figure in the hero's data, compared as floats. A missing or dead hero is
// not full, so a lone partner cannot start the scene.
bool HasFullFury(const CCharacter* hero) {
    if (!hero || !hero->IsAlive()) return false;
    return ZCore::ZMathHelper::IsEqualFloat(static_cast<float>(hero->GetFury()),
                                            hero->GetCharacterData()->GetFury());
}

bool CanTakeSkillOrder(const CCharacter* hero) {
    return hero && hero->IsAlive() && hero->GetSkillType() == VORN::ESkillSlotType::None;
}

// Joins two heroes. When the player presses their button the battle holds still for a cut scene, and then
// both cast their combination skill. A battle that is sped up has no cut scene.
class CBuffActiveCombinationSkill final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // The steps run in this order and return to Idle. A battle that is sped up goes from Idle
    // straight to PlayCombinationSkill.
    enum class EStep : uint8_t { Idle, PlayCutScene, PlayCombinationSkill };
    static constexpr uint16_t PairRange = 1000;

    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need("CutSceneTime", mCutSceneTime)
            .Need("HeroAlpha", mAlphaName)
            .Need("HeroBeta", mBetaName)
            .Need("CutSceneID", mCutSceneID)
            .Need("SkyBoxID", mSkyBoxID);
        mPlayPanel = CPlayPanel::Current();
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        mHeroAlpha = FindHero(mAlphaName);
        mHeroBeta = FindHero(mBetaName);
        // Without the first hero there is no button to listen to, and the buff just runs out its
        // time.
        if (mHeroAlpha)
            mEffects.On(mHeroAlpha->OnPressCombination, &CBuffActiveCombinationSkill::ActiveSkill);
        StopOnDeath();
        BuildCutScene();
    }

    void UpdateBuff(float deltaTime) override {
        // The buff's own time takes the plain deltaTime, unlike the timer of the cut scene below.
        if (CountDown(deltaTime)) return;
        // The cut scene also runs while a lesson holds the fight.
        const float step = deltaTime > 0 ? deltaTime : engine::Frame::FixedSeconds();
        // Tested before the steps, so that no cast is ordered once the match has stopped playing.
        // One branch runs per update: a scene that ends here leads to the cast in the next one.
        if (mStep != EStep::Idle && !CMatchManager::IsPlaying()) {
            Cancel();
        } else if (mStep == EStep::PlayCombinationSkill) {
            PlayCombinationSkill();
        } else if (mStep == EStep::PlayCutScene && RunsOut(mCutSceneTimer, step, MinusOne::Over)) {
            EndCutScene();
        }
    }

    void StopBuff() override {
        // The buff built the scene, so it also removes it.
        if (mCutScene) mCutScene->Destroy();
    }

    // Searches the living allies around the carrier, once at the start. A hero who is out of range
    // then stays null for the whole buff.
    CCharacter* FindHero(const std::string& name) const {
        const auto allies = ScanAround(Character(), VORN::EScanMode::AllAllianceAlive, PairRange);
        const auto hero = std::ranges::find(allies, name, &CCharacter::Name);
        return hero == allies.end() ? nullptr : *hero;
    }

    void BuildCutScene() {
        mCutScene = BuildPrefab("Prefabs/CutScene/" + mCutSceneID);
        // Without a prefab the animator stays empty, which is why each use tests it.
        if (mCutScene) mCameraAnimator = mCutScene->Get<engine::Animator>();
        mSkyBox = CDlcUtility::GetPrefab<engine::Material>("Materials/SkyBox/" + mSkyBoxID);
    }

    // At a speed rate above 1 no scene has begun, and EndCutScene serves to set the step, so the
    // next update orders the cast. Otherwise both heroes need full fury, or the press does
    // nothing.
    void ActiveSkill() {
        if (mPlayPanel && mPlayPanel->SpeedRate() > 1) {
            EndCutScene();
        } else if (HasFullFury(mHeroAlpha.Get()) && HasFullFury(mHeroBeta.Get())) {
            PlayCutScene();
        }
    }

    void PlayCutScene() {
        HideBattle();
        if (mCameraAnimator) mCameraAnimator->Play("On");
        mCutSceneTimer.SetCountDown(mCutSceneTime);
        mStep = EStep::PlayCutScene;

        // This flag is shared with code outside the buff, so whatever sets it to false here must
        // also see that it becomes true again.
        CGameUtility::isUpdateActionPhase = false;
        if (mPlayPanel) mPlayPanel->SetSkip({this, &CBuffActiveCombinationSkill::_OnClickSkip});
        mDuringCutScene.AtEnd([this] {
            CGameUtility::isUpdateActionPhase = true;
            if (mPlayPanel) mPlayPanel->SetSkip(nullptr);
        });
    }

    // Each change made here has its reversal in AtEnd; whoever adds one must add the other.
    void HideBattle() {
        if (mMainCamera) mMainCamera->SetEnabled(false);
        CMatchManager::HidePlayPanel();
        engine::SetSkyBox(mSkyBox.Get());
        mWhileHidden.AtEnd([this] {
            if (mMainCamera) mMainCamera->SetEnabled(true);
            CMatchManager::ShowPlayPanel();
            engine::SetSkyBox(nullptr);
        });
    }

    // Skipping shortens the scene but not the skill: it goes on as if the timer had run out.
    void _OnClickSkip() {
        if (mCameraAnimator) mCameraAnimator->Play("Off");
        EndCutScene();
    }

    // The piece or the match is over, and with it the reason to cast.
    void Cancel() {
        // This leaves the step at PlayCombinationSkill, so Idle has to be set after it. In the
        // other order the cast would still be pending.
        _OnClickSkip();
        mWhileHidden.Undo();
        mStep = EStep::Idle;
    }

    // The battle goes on; the view comes back with the next update.
    void EndCutScene() {
        mDuringCutScene.Undo();
        mStep = EStep::PlayCombinationSkill;
    }

    void PlayCombinationSkill() {
        // Reset before the early return below, so a refused cast is not tried again with every
        // update. The view comes back in either case.
        mStep = EStep::Idle;
        mWhileHidden.Undo();
        const std::array heroes{mHeroAlpha.Get(), mHeroBeta.Get()};
        // Both or neither: if one hero is missing, dead or busy with a skill, the other does not
        // cast alone. From here on both pointers are valid.
        if (!std::ranges::all_of(heroes, CanTakeSkillOrder)) return;
        for (CCharacter* hero : heroes) {
            if (CInputController* input = hero->InputController())
                input->AddPlayCombinationSkillCommand(*hero);
        }
        // For their buttons.
        for (CCharacter* hero : heroes) {
            hero->OnHPChangeTrigger();
            hero->OnFuryChangeTrigger();
            hero->OnFuryNotFullTrigger(hero->UDID());
        }
    }

    float mCutSceneTime = 0;
    std::string mAlphaName;  // whose button it listens to
    std::string mBetaName;
    std::string mCutSceneID;
    std::string mSkyBoxID;

    engine::Ref<CCharacter> mHeroAlpha;
    engine::Ref<CCharacter> mHeroBeta;
    engine::Ref<engine::SceneObject> mCutScene;
    engine::Ref<engine::Animator> mCameraAnimator;
    engine::Ref<engine::Material> mSkyBox;
    engine::Ref<engine::Camera> mMainCamera = CMatchManager::MainCamera();
    engine::Ref<CPlayPanel> mPlayPanel;

    EStep mStep = EStep::Idle;
    ZCore::ZTimer mCutSceneTimer;
    BuffEffects mDuringCutScene{*this};
    BuffEffects mWhileHidden{*this};
};

}  // namespace

void AddCombinationBuff(BuffTable& table) {
    table.Add<CBuffActiveCombinationSkill>(BuffType::ActiveCombinationSkill);
}
