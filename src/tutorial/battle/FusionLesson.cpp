// The fifth node: the Snuffer fells the team, and two guests show what a combination can do.

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/ControllerTypes.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "tutorial/CTutorialManager.h"
#include "tutorial/battle/BattleLesson.h"

using engine::Vector3;

namespace {

constexpr int BossPiece = 3;
constexpr std::string_view BossName = "h20";
constexpr std::string_view Locks[] = {"Lock", "Lock (1)", "Lock (2)"};

struct Walk {
    Vector3 from, to;
};
// One walk for each guest, so their number also limits how many guests BringGuestsIn places.
constexpr Walk WalksOfGuests[] = {{{380, 0, 0}, {885, 0, 0}}, {{390, 0, -110}, {890, 0, -110}}};

// A chain of steps in the last piece, each of which sets the earliest time for the next. Times
// count from the start of the piece, so the whole chain has to run within this one.
class CTutorialCampaign20005 final : public BattleLesson {
public:
    using BattleLesson::BattleLesson;

    bool CheckUltimate() override {
        if (Piece() != BossPiece) return false;
        mInputController.DisableControl(true);
        // Set on every call and not just once, so another speed lasts no longer than until the
        // next call.
        if (CPlayPanel* overlay = CPlayPanel::Current()) overlay->SetSpeed(1);
        // The boss casts only the one ultimate that he is told to.
        if (mBoss && mCampaignMode.IsTutorialFusionShowTime()) mBoss->SetFury(0);
        // Teach fills the guests' fury and goes on without delay, so mNextTime is the very moment
        // of teaching. The fury stays full while the clock still shows that moment, and is emptied
        // on the calls after it.
        if (mStep == Step::Fusion && Time() > mNextTime) SetFuryOfGuests(0);
        if (Time() < mNextTime) return false;
        // A step that is still waiting leaves mStep as it was. Comparing before and after finds
        // the one call in which Teach got through, and only that call returns true.
        const Step taken = mStep;
        TakeStep();
        return taken == Step::Teach && mStep == Step::Fusion;
    }

private:
    enum class Step { Doom, Fall, Guests, Arrival, Teach, Fusion, Farewell, Release, Hide, Done };

    static Characters Guests() { return CEntityManager::Instance()->OwnerAssistants; }

    // A case that returns without GoOn is tried again on the next call. If Fall gets through at
    // 10000, Guests is due at 12750, Arrival at 15250 and Teach at 16250.
    void TakeStep() {
        switch (mStep) {
            case Step::Doom: LetBossStrike(); return GoOn(Step::Fall, 0);
            case Step::Fall:
                if (!mCampaignMode.IsTutorialFusionShowTime()) return;
                Show("Tut_Combination_1");
                return GoOn(Step::Guests, 2750);
            case Step::Guests:
                Show("Tut_Combination_2");
                BringGuestsIn();
                return GoOn(Step::Arrival, 2500);
            case Step::Arrival: Teacher().HideAll(); return GoOn(Step::Teach, 1000);
            case Step::Teach:
                // Teach names the first guest as the performer, so it must not run on an empty
                // list; the combination waits until both are there.
                if (Guests().size() < 2) return;
                Teach();
                return GoOn(Step::Fusion, 0);
            case Step::Fusion:
                if (!mCampaignMode.IsTutorialFusionEndTime()) return;
                return GoOn(Step::Farewell, 3250);
            case Step::Farewell: Show("Tut_Combination_3"); return GoOn(Step::Release, 4500);
            // The mode is released while the farewell is still up; the overlay goes half a second
            // later.
            case Step::Release: mCampaignMode.IsTutorialFusion = false; return GoOn(Step::Hide, 500);
            case Step::Hide: Teacher().HideAll(); return GoOn(Step::Done, 0);
            case Step::Done: return;
        }
    }

    // The delay counts from when a step is really taken, not from when it was due, so a late step
    // pushes back those that follow.
    void GoOn(Step next, float afterMilliseconds) {
        mStep = next;
        mNextTime = Time() + afterMilliseconds;
    }

    static void LockSkills(Characters whose) {
        Show("Tut_LockUlti");
        // The overlay has to be shown before it can be found by name. With two guests the first
        // two locks are visible and the third is hidden; more than three characters would still
        // get three locks.
        engine::SceneObject* overlay = engine::Scene::Find("Tut_LockUlti");
        for (size_t place = 0; place < std::size(Locks); ++place)
            engine::Need(overlay, "//" + std::string(Locks[place])).Show(place < whose.size());
    }

    // Ties the team and the other enemies, and leaves the boss free to act. The guests are not in
    // OwnerCharacters yet, so these ties do not reach them.
    void LetBossStrike() {
        LockSkills(Heroes());
        TieCharacters(CEntityManager::Instance()->OwnerCharacters);
        for (CCharacter* enemy : Enemies()) {
            if (enemy->Name() == BossName) {
                mBoss = enemy;
            } else {
                enemy->AddTie();
            }
        }
        if (!mBoss) return;
        FillFury(*mBoss);
        mInputController.AddPlaySkillCommand(*mBoss, VORN::UltimateSlot);
    }

    void BringGuestsIn() {
        const Characters guests = Guests();
        for (size_t place = 0; place < std::min(guests.size(), std::size(WalksOfGuests)); ++place) {
            // From here on the guests count among the player's characters, so OnEndPiece unties
            // them too. Place and goal are set before they become active, so that they start at
            // the beginning of their walk.
            CEntityManager::Instance()->OwnerCharacters.push_back(guests[place]);
            guests[place]->SetPosition(WalksOfGuests[place].from);
            guests[place]->SetTargetPoint(WalksOfGuests[place].to);
            guests[place]->SetActive(true);
        }
        SetFuryOfGuests(0);
    }

    void Teach() {
        // Draws the locks anew for the guests, since those shown until now were counted by the
        // heroes.
        LockSkills(Guests());
        SetFuryOfGuests(1);
        mInputController.IsTutorialCombination = true;
        Teacher().SetExpectedAction(VORN::EAction::CHARACTER_INPUT_PLAY_SKILL, Guests().front()->UDID());
        CTutorialManager::ShowCombinationPosition(1);
    }

    // The skill buttons are theirs from now on.
    void SetFuryOfGuests(float share) {
        // 0 empties the fury and 1 gives the full amount from the character's data. The buttons
        // are loaded again after that, so that they show the new state.
        for (CCharacter* guest : Guests()) guest->SetFury(guest->GetCharacterData()->GetFury() * share);
        mInputController.LoadCharacterUI(Guests());
        mInputController.RefeshCharacterUI();
    }

    Step mStep = Step::Doom;
    float mNextTime = 0;
    // Null until LetBossStrike finds him by name; kept so that later calls can empty his fury.
    CCharacter* mBoss = nullptr;
};

}  // namespace

std::unique_ptr<CTutorialCampaign> MakeFusionLesson(CCampaignMode& mode, CInputController& input) {
    return std::make_unique<CTutorialCampaign20005>(mode, input);
}
