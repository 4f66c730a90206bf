// The first two nodes: the ultimate, and the drag that moves a hero.

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/CCharacterController.h"
#include "tutorial/CTutorialManager.h"
#include "tutorial/battle/BattleLesson.h"

using engine::Vector3;
using VORN::EAction;
using VORN::EAnimState;

namespace {

// The second piece waits for an ultimate; the third points at the buttons as they light up.
class CTutorialCampaign20001 final : public BattleLesson {
public:
    using BattleLesson::BattleLesson;

    bool CheckUltimate() override {
        // If the third piece starts before the second is through, its remaining steps are skipped,
        // since their time tests could not hold any more. This rests on the order of the enum:
        // Teach and Release stand before RemindOfSecond.
        if (Piece() == 3 && mStep < Step::RemindOfSecond) mStep = Step::RemindOfSecond;
        switch (mStep) {
            case Step::Teach:
                if (!IsPast(2, 100)) break;
                // The step moves on before Teach is tried, so there is one attempt, whatever comes
                // of it. The enemies are tied for it and let go again from 300 on, 200
                // milliseconds after the earliest start.
                mStep = Step::Release;
                TieCharacters(Enemies());
                return Teach();
            case Step::Release:
                if (!IsPast(2, 300)) break;
                UnTieCharacters(Enemies());
                mStep = Step::RemindOfSecond;
                break;
            case Step::RemindOfSecond:
                // Remind fails while that hero is dead, missing or short of fury, and is then
                // tried again on the next call. The first hero's turn comes only after the second
                // has been pointed at, and not before 5000.
                if (IsPast(3, 2000) && Remind(1)) mStep = Step::RemindOfFirst;
                break;
            case Step::RemindOfFirst:
                if (IsPast(3, 5000) && Remind(0)) mStep = Step::Hide;
                break;
            case Step::Hide:
                if (!IsPast(3, 8000)) break;
                Teacher().HideAll();
                mStep = Step::Done;
                break;
            case Step::Done: break;
        }
        return false;
    }

private:
    enum class Step { Teach, Release, RemindOfSecond, RemindOfFirst, Hide, Done };

    // A healer's ultimate would show nothing.
    static CCharacter* Pupil() {
        const Characters heroes = Heroes();
        if (heroes.empty()) return nullptr;
        // Only the hero in the first place is tested. With h13 in front and others behind him, the
        // pupil is the one at index 1; a healer who is alone is taken all the same.
        const bool heals = heroes[0]->Name() == "h13" || heroes[0]->Name() == "h14";
        return heroes[heals && heroes.size() > 1 ? 1 : 0];
    }

    bool Teach() {
        CCharacter* hero = Pupil();
        if (!hero || hero->IsDead() || IsCasting(*hero)) return false;
        // His button was tapped a moment ago, and would not answer again while the fight is held.
        if (hero->GetSkillType() != VORN::ESkillSlotType::None) return false;
        // Filled by hand, so the lesson does not depend on how the fight has gone so far. The
        // expected action then names this hero, where the reminders pass 0 and accept anybody.
        FillFury(*hero);
        Teacher().SetExpectedAction(EAction::CHARACTER_INPUT_PLAY_SKILL, hero->UDID());
        PointAtSkill(*hero);
        Show("Tut_Ulti");
        mInputController.SetTutorialCastSkillCondition(true, hero->UDID());
        return true;
    }

    static bool Remind(size_t place) {
        // A list of one turns the search into a test: the hero at this place comes back if he
        // lives and his fury is full, otherwise null. A place beyond the team gives null as well.
        const CCharacter* hero =
            place < Heroes().size() ? GetCharacterMaxFury(Heroes().subspan(place, 1)) : nullptr;
        if (hero) RemindOfUltimate(*hero);
        return hero != nullptr;
    }

    Step mStep = Step::Teach;
};

// The second piece waits until the hero whom the lobber aims at is dragged away; the third only shows it.
class CTutorialCampaign20002 final : public BattleLesson {
public:
    using BattleLesson::BattleLesson;

    // Once in each of the first two pieces.
    bool CheckUltimate() override {
        const bool isDue = IsPast(1, 4500) || IsPast(2, 7500);
        if (!isDue || mRemindedPiece == Piece()) return false;
        // Noted before anybody is looked for, so a piece in which no hero has full fury at that
        // moment gets no second try.
        mRemindedPiece = Piece();
        if (const CCharacter* hero = GetCharacterMaxFury(Heroes())) RemindOfUltimate(*hero);
        return false;
    }

    bool CheckMove() override {
        // As in the first lesson, what is left of the second piece is dropped when the third
        // begins, and the enum's order decides what counts as left.
        if (Piece() == 3 && mMoveStep < Step::Remind) mMoveStep = Step::Remind;
        switch (mMoveStep) {
            case Step::Tie:
                if (!IsPast(2, 4100)) break;
                TieCharacters(Everybody());
                mMoveStep = Step::Teach;
                break;
            case Step::Teach:
                if (!IsPast(2, 4400)) break;
                // While the lobber is not attacking, Teach leaves the step alone: everybody is
                // untied and the next call tries again. Once he attacks, Teach itself moves the
                // step on, whether or not the drag can be shown.
                if (Teach()) return true;
                UnTieCharacters(Everybody());
                break;
            case Step::Remind:
                if (IsPast(3, 4000) && Remind()) mMoveStep = Step::Close;
                break;
            case Step::Close:
                // Counted from the start of the piece and not from the hint, so a hint given at
                // 5400 is taken back at 5500.
                if (!IsPast(3, 5500)) break;
                Teacher().CheckAction(EAction::CHARACTER_INPUT_MOVE, 0);
                mMoveStep = Step::Done;
                break;
            case Step::Done: break;
        }
        return false;
    }

private:
    enum class Step { Tie, Teach, Remind, Close, Done };
    static constexpr float ShortestWay = 100;
    // How far from the place that is shown the hero may be sent.
    static constexpr float Leeway = 500;

    std::vector<CCharacter*> Everybody() const {
        // A copy, so that adding the enemies does not change the manager's own list.
        std::vector<CCharacter*> all = CEntityManager::Instance()->OwnerCharacters;
        std::ranges::copy(Enemies(), std::back_inserter(all));
        return all;
    }

    CCharacter* Lobber() const { return GetCharacterMaxX(Enemies(), "c6"); }

    static bool IsAttacking(const CCharacter& character) {
        const EAnimState state = character.CharController()->GetAnimState();
        return state == EAnimState::NormalAttack_1 || state == EAnimState::NormalAttack_2;
    }

    // Not where he stands already, nor where the finger would snap onto an enemy.
    Vector3 Refuge(const CCharacter& hero, Vector3 usual, Vector3 other) const {
        const auto isNear = [usual](const CCharacter* character) {
            return character->IsAlive() && Distance(character->GetPosition(), usual) < ShortestWay;
        };
        // Only the usual place is tested, and the other is taken as it is. A hero at {100, 0, 40}
        // is 40 away from {140, 0, 40}, less than ShortestWay, so he is shown {-40, 0, -150}
        // instead.
        return isNear(&hero) || std::ranges::any_of(Enemies(), isNear) ? other : usual;
    }

    bool Teach() {
        const CCharacter* lobber = Lobber();
        if (!lobber || !IsAttacking(*lobber)) return false;
        // Set before the victim is looked at: if the lobber aims at a pet or at somebody casting,
        // the lesson is given up and only the reminder of the third piece remains.
        mMoveStep = Step::Remind;
        const CCharacter* victim = TargetOf(*lobber);
        if (!CanBeDragged(victim) || IsCasting(*victim)) return false;

        const Vector3 refuge = Refuge(*victim, {140, 0, 40}, {-40, 0, -150});
        Teacher().SetExpectedAction(EAction::CHARACTER_INPUT_MOVE, victim->UDID(), Everybody());
        ShowDrag(*victim, refuge);
        Show("Tut_Move", victim);
        // The same refuge goes into the drag that is shown and into the condition, so that what
        // the player sees is also what is accepted.
        mInputController.SetTutorialMoveCondition(true, victim->UDID(), refuge, Leeway);
        return true;
    }

    // Lighter than Teach: the lobber need not be attacking, anybody's move will do, and no
    // condition is put on the input.
    bool Remind() {
        const CCharacter* victim = Lobber() ? TargetOf(*Lobber()) : nullptr;
        if (!CanBeDragged(victim)) return false;
        Teacher().SetExpectedAction(EAction::CHARACTER_INPUT_MOVE, 0);
        ShowDrag(*victim, Refuge(*victim, {1100, 0, 60}, {1050, 0, -140}));
        return true;
    }

    // Pieces 1 and 2 are the ones reminded in, so 0 means none so far.
    int mRemindedPiece = 0;
    Step mMoveStep = Step::Tie;
};

}  // namespace

std::unique_ptr<CTutorialCampaign> MakeUltimateLesson(CCampaignMode& mode, CInputController& input) {
    return std::make_unique<CTutorialCampaign20001>(mode, input);
}

std::unique_ptr<CTutorialCampaign> MakeMoveLesson(CCampaignMode& mode, CInputController& input) {
    return std::make_unique<CTutorialCampaign20002>(mode, input);
}
