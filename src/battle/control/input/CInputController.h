#pragma once

#include "battle/entities/BattleTypes.h"
#include "battle/entities/IVornFixupdate.h"
#include "battle/entities/ZEntityControllerInterface.h"
#include "core/ZTimer.h"
#include "engine/Event.h"
#include "engine/Math.h"
#include "engine/scene/Bound.h"

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

class CCharacter;
class CCommandSkillCompoment;
class CInput;
class CInputCommand;
class CRadaComponent;
class CSpecialCharEffectCompoment;
class CTouchInput;
class CUxButton;
namespace engine {
class Animator;
class Image;
class Label;
struct PointerEvent;
}  // namespace engine
namespace VORN {
enum class EInputCommand : uint8_t;
}

// The player's hand in a battle, on the scene object "UserInput". Touches, buttons and scripts add commands
// at any time; once a step it turns them into orders for the characters. It also runs the skill buttons and
// the command gauge of the overlay, as far as there is one.
class CInputController : public engine::Component, public IVornFixupdate, public ZEntityControllerInterface {
public:
    // Why a command could not be carried out. One that is merely not allowed now is dropped without a word.
    using Failure = std::optional<std::string>;

    CInputController();
    ~CInputController() override;

    // The input entity calls these two as it is created, which is when the heroes stand on the field.
    void SetEntity(CEntity* entity) final;
    void Init();

    engine::Ref<CInput> Input;
    CEntity* GetEntity() const final;
    VORN::ETeam GetTeam() const;
    // Its parts, from Init on: the gestures, the living enemies, and the cinematic of ultimates.
    CTouchInput* GetTouchInput() const { return mTouchInput.get(); }
    CRadaComponent* RadarComponent() const { return mRadarComponent.get(); }
    CSpecialCharEffectCompoment* SpecialCharEffectComponent() const { return mCinematic.get(); }

    // Control

    // The player at this device commands the team.
    bool IsControlActive() const;
    // Off, touches and buttons do nothing; buffs and scripts still command.
    void SetEnableControl(bool enable) { mIsEnableControl = enable; }
    // Only the touches on the field, whose rings go too.
    void DisableControl(bool disable) { mDisableAllControl = disable; }
    bool DisableAllControl() const { return mDisableAllControl; }

    // Commands. Each takes the place of the one before it, when that is of its kind.

    // `targetUDID` is whom it attacks from there, or 0.
    void AddSelectPointCommand(uint16_t ownerUDID, engine::Vector3 point, uint16_t targetUDID);
    void AddSelectTargetCommand(uint16_t ownerUDID, uint16_t targetUDID, VORN::ETargetType eTargetType);
    void AddSelectOwnerCommand(uint16_t ownerUDID);
    void AddPlaySkillCommand(uint16_t casterUDID, VORN::ESkillSlotType skillType);
    // Nothing for an empty slot.
    void AddPlaySkillCommand(const CCharacter& caster, int skillIndex);
    // Takes the place only of the same caster's.
    void AddPlayCombinationSkillCommand(const CCharacter& caster);
    void SetMainCharacterEntity(const CEntity& entity);
    CCharacter* SelectedOwner() const { return mSelectedOwner.Get(); }

    void ManualFixupdate() final;
    bool IsActive() const final;
    void EnableAnimator(bool /*enable*/) final {}
    virtual Failure UpdateInputCommand(CInputCommand& cmd);
    // The moves and attacks, and the skills, that were carried out in this battle.
    int GetNumOfMoveAction() const { return mNumOfMoveAction; }
    int GetNumOfCastFuryAction() const { return mNumOfCastFuryAction; }

    // Lessons. While one is on, only the command that it asks for gets through; any setter ends it.

    void SetTutorialMoveCondition(bool isTutorial, uint16_t udid, engine::Vector3 pos, float offSet);
    void SetTutorialAttackCondition(bool isTutorial, uint16_t udid, uint16_t targetUdid);
    void SetTutorialCastSkillCondition(bool isTutorial, uint16_t udidCastSkill);
    bool IsTutorialOnProgress() const { return mTutorialData.isTutorial; }
    bool IsTutorialMove() const;
    bool IsTutorialAttack() const;
    bool IsTutorialCastSkill() const;
    // In a lesson, nobody but the hero whom it is about.
    bool MayDrag(const CCharacter& hero) const;
    // Grants a move.
    void AddMoveCommandStack();
    // The combination button hides the lesson's overlay.
    bool IsTutorialCombination = false;

    // The overlay

    // Those of the buttons: the player's heroes, unless others were given.
    std::span<CCharacter* const> ListHeroOwner() const;
    void LoadCharacterUI();
    void LoadCharacterUI(std::span<CCharacter* const> listHero);
    // After health or fury have changed without the buttons' knowing.
    void RefeshCharacterUI();
    // Shows the gauge as it is reckoned here, or as the input entity was told.
    void UpdateStackCountUI();
    void RefreshUI();
    engine::Bound<engine::Image> CommandCountdown;
    engine::Bound<engine::Label> StackCount;
    engine::Ref<engine::Animator> AnimCommand;

    // The command gauge listens to these: it is charged, and a move is paid for.
    engine::Event<float> OnUpdateCommandSkillValue;
    engine::Event<> OnCalculateCommandSkillValue;
    // The gauge writes these: where the band that is being filled begins, how wide it is, and the moves that
    // there were before.
    float LAST_MILESTONE = 0;
    float CURRENT_MILESTONE = 0;
    int PreviousTurnToMove = 0;

protected:
    // Carries out all commands that wait.
    virtual void OnInputCommandChange();
    virtual bool HasMove() const;
    virtual void PayForMove();
    virtual Failure PlaySkill(CInputCommand& cmd);
    void FrameStep(float seconds) override;

private:
    struct CTutorialData {
        bool isTutorial = false;
        uint16_t characterUDID = 0;
        uint16_t targetUDID = 0;
        engine::Vector3 pos;
        float offSet = 0;
        uint16_t udidCastSkill = 0;
    };
    // The tooltip of the gauge shows itself once to a beginner.
    enum class Hint { Due, Showing, Given };

    template <class... Arguments>
    void AddCommand(uint16_t characterUDID, VORN::EInputCommand opCode, Arguments... arguments);
    void RemoveDuplicateCommand(VORN::EInputCommand eCommand);
    void RemoveDuplicateCommand(uint16_t characterUDID, VORN::EInputCommand eCommand);
    void Withdraw(CInputCommand& cmd);

    Failure SelectPoint(CInputCommand& cmd);
    Failure SelectTarget(CInputCommand& cmd);
    bool IsTutorialMoveCorrect(uint16_t charID, engine::Vector3 targetPos) const;
    bool IsTutorialAttackCorrect(uint16_t charID, uint16_t targetID) const;
    bool IsTutorialCastSkillCorrect(uint16_t udidCastSkill) const;

    void BindSkillButtons();
    void BindCombinationButton();
    void BindGauge();
    void ActivateHeroes();
    void UpdateCombinationButton();
    void UpdateTooltip(float seconds);
    bool AcceptsClick(const engine::PointerEvent* eventData) const;
    void PlaySkillUltimate(const engine::PointerEvent* eventData);
    void PlaySkillCombination(const engine::PointerEvent* eventData);
    void OnCommandToolTipPress(const engine::PointerEvent* /*eventData*/) { mTooltip.Show(); }
    void OnCommandToolTipRelease(const engine::PointerEvent* /*eventData*/) { mTooltip.Hide(); }

    std::unique_ptr<CTouchInput> mTouchInput;
    std::unique_ptr<CRadaComponent> mRadarComponent;
    std::unique_ptr<CCommandSkillCompoment> mCommandSkillComponent;
    std::unique_ptr<CSpecialCharEffectCompoment> mCinematic;

    bool mIsEnableControl = true;
    bool mDisableAllControl = false;
    bool mIsActivate = false;  // the heroes feed the gauge
    CTutorialData mTutorialData;
    engine::Ref<CCharacter> mSelectedOwner;
    int mNumOfMoveAction = 0;
    int mNumOfCastFuryAction = 0;

    // Of the gauge: what the first move costs, what it holds at first, and what a second adds.
    float MILESTONE_01 = 0, INITIALIZATION = 0, REGEN = 0;
    std::optional<std::vector<CCharacter*>> mListCharacter;
    engine::Ref<CCharacter> mCharacterAlpha, mCharacterBeta;  // the pair that has a combination
    engine::Bound<CUxButton> mSkillCombination;
    engine::Bound<> mTooltip;
    Hint mHint = Hint::Given;
    ZCore::ZTimer mToolTipTimer;
};
