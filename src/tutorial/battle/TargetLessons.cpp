// The third and the fourth node: the drag onto an enemy.

#include "battle/control/input/CInputController.h"
#include "battle/control/paths/PathFindSystem.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "tutorial/CTutorialManager.h"
#include "tutorial/battle/BattleLesson.h"

using VORN::EAction;

namespace {

// Both lessons send the front hero against one kind of enemy.
class TargetLesson : public BattleLesson {
public:
    using BattleLesson::BattleLesson;

protected:
    // Looked up anew on each call, so another hero may be in front from one step to the next. Null
    // when no hero is alive.
    static CCharacter* Front() { return GetCharacterMaxX(Heroes()); }

    // `performer` is who has to do it, or 0.
    void ShowAttack(const CCharacter& hero, CCharacter& enemy, uint16_t performer) {
        // Kept for EndHint, which dereferences it; a script may therefore call EndHint only after
        // ShowAttack.
        mTarget = &enemy;
        Teacher().SetExpectedAction(EAction::CHARACTER_INPUT_SELECT_TARGET, performer);
        Teacher().SetTarget(&enemy);
        ShowDrag(hero, enemy.GetPosition());
    }

    // Takes a hint away when its enemy has fallen, or at that time; true then.
    bool EndHint(float time) {
        // The time is a point in the piece, not a length: a hint shown at 3400 with a limit of
        // 3500 lasts a tenth of a second.
        if (!mTarget->IsDead() && Time() < time) return false;
        Teacher().CheckAction(EAction::CHARACTER_INPUT_SELECT_TARGET, 0);
        return true;
    }

private:
    CCharacter* mTarget = nullptr;
};

// The first two pieces wait until the stinger is attacked; the third only shows it.
class CTutorialCampaign20003 final : public TargetLesson {
public:
    using TargetLesson::TargetLesson;

    bool CheckUltimate() override {
        constexpr int FitHealth = 100;
        if (mUltimateStep == Reminder::Due && IsPast(3, 7000)) {
            const CCharacter* hero = GetCharacterMaxFury(Heroes());
            // With no fit hero or no living enemy the reminder stays due and is tried again. A
            // hero at exactly 100 health is not fit.
            if (!hero || hero->GetHealth() <= FitHealth || !GetCharacterMaxX(Enemies())) return false;
            RemindOfUltimate(*hero);
            // Counted from when the hint appears, not from 7000: shown at 8200, it goes at 12200.
            mUltimateRemindTime = Time() + 4000;
            mUltimateStep = Reminder::Shown;
        } else if (mUltimateStep == Reminder::Shown && Time() >= mUltimateRemindTime) {
            Teacher().CheckAction(EAction::CHARACTER_INPUT_PLAY_SKILL, 0);
            mUltimateStep = Reminder::Done;
        }
        return false;
    }

    bool CheckTarget() override {
        // The second piece may begin before Release has untied the front hero, so that is made up
        // for here before the steps of the first piece are skipped.
        if (Piece() == 2 && mTargetStep < Step::TeachAgain) {
            UnTieCharacters(Heroes());
            mTargetStep = Step::TeachAgain;
        }
        switch (mTargetStep) {
            case Step::MakeRoom:
                if (!IsPast(1, 5600)) break;
                // Done 400 milliseconds ahead of the lesson, which gives the rear hero time to
                // step aside before the drag is shown.
                MakeRoom();
                mTargetStep = Step::Teach;
                break;
            case Step::Teach:
                if (!IsPast(1, 6000)) break;
                // Moved on beforehand, so the lesson of this piece is tried once and its result
                // returned as it is.
                mTargetStep = Step::Release;
                return TeachFirst();
            case Step::Release:
                // This step lasts until the second piece begins, and unties again on each call
                // until then.
                if (Time() >= 6300) UnTieCharacters(Heroes());
                break;
            case Step::TeachAgain: mTargetStep = Step::Remind; return Teach();
            case Step::Remind:
                if (!IsPast(3, 1000) || !IsStingerIgnored()) break;
                // IsStingerIgnored has just made sure that both of them exist. The 0 lets any hero
                // carry out the attack.
                ShowAttack(*Front(), *Stinger(), 0);
                mTargetStep = Step::Close;
                break;
            case Step::Close:
                if (EndHint(3500)) mTargetStep = Step::Done;
                break;
            case Step::Done: break;
        }
        return false;
    }

private:
    enum class Reminder { Due, Shown, Done };
    enum class Step { MakeRoom, Teach, Release, TeachAgain, Remind, Close, Done };

    CCharacter* Stinger() const { return GetCharacterMaxX(Enemies(), "c5"); }

    bool IsStingerIgnored() const {
        // The order matters: CanBeDragged turns away a missing front hero and the next test a
        // missing stinger, before either is asked for an id.
        return CanBeDragged(Front()) && Stinger() && Front()->GetTargetUDID() != Stinger()->UDID();
    }

    static void Idle(const CCharacter& hero) { hero.CharController()->SetAnimState(VORN::EAnimState::Idle); }

    // So that the finger finds the front hero alone.
    static void MakeRoom() {
        constexpr float Crowded = 60;
        constexpr engine::Vector3 StepBack{-25, 0, 25};
        CCharacter* front = Front();
        if (!front) return;
        CCharacter* rear = GetCharacterMinX(Heroes());
        // With a single living hero, rear and front are the same and nobody moves. If the two are
        // 40 apart, a rear hero at x 300 and z 0 is sent to the nearest place to x 275 and z 25.
        if (rear != front && Distance(front->GetPosition(), rear->GetPosition()) < Crowded)
            Move(*rear, PathFindSystem::ClosestPlace(rear->GetPosition() + StepBack));
        front->AddTie();
    }

    bool TeachFirst() {
        // MakeRoom tied the front hero, and who is tied stands still, so he has to be free before
        // he can follow the drag.
        UnTieCharacters(Heroes());
        if (Teach()) {
            Idle(*Front());
            return true;
        }
        if (CCharacter* rear = GetCharacterMinX(Heroes())) {
            // Sent to where he already stands, so he does not go on with the step back that
            // MakeRoom asked of him.
            Move(*rear, rear->GetPosition());
            Idle(*rear);
        }
        return false;
    }

    bool Teach() {
        if (!IsStingerIgnored()) return false;
        // Here the front hero himself has to do it, and the same two ids go into the condition on
        // the input, so that both agree on who attacks whom.
        ShowAttack(*Front(), *Stinger(), Front()->UDID());
        Show("Tut_Target", Front());
        mInputController.SetTutorialAttackCondition(true, Front()->UDID(), Stinger()->UDID());
        return true;
    }

    Reminder mUltimateStep = Reminder::Due;
    float mUltimateRemindTime = 0;
    Step mTargetStep = Step::MakeRoom;
};

// The last piece shows for a moment that the snail, who heals, should fall first.
class CTutorialCampaign20004 final : public TargetLesson {
public:
    using TargetLesson::TargetLesson;

    // Without a snail or a front hero the hint stays open and is tried again on the next call.
    // Once shown, it goes when the snail falls or at 4500, whichever comes first. No call returns
    // true, so this lesson never asks for a wait.
    bool CheckTarget() override {
        if (mTargetStep == Step::Hint && IsPast(3, 2000)) {
            CCharacter* snail = GetCharacterMaxX(Enemies(), "c2");
            if (!snail || !Front()) return false;
            ShowAttack(*Front(), *snail, 0);
            mTargetStep = Step::Close;
        } else if (mTargetStep == Step::Close && EndHint(4500)) {
            mTargetStep = Step::Done;
        }
        return false;
    }

private:
    enum class Step { Hint, Close, Done };

    Step mTargetStep = Step::Hint;
};

}  // namespace

std::unique_ptr<CTutorialCampaign> MakeTargetLesson(CCampaignMode& mode, CInputController& input) {
    return std::make_unique<CTutorialCampaign20003>(mode, input);
}

std::unique_ptr<CTutorialCampaign> MakeHealerLesson(CCampaignMode& mode, CInputController& input) {
    return std::make_unique<CTutorialCampaign20004>(mode, input);
}
