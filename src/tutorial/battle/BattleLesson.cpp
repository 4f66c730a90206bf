/*
 * Gives the battle scripts their common ground: reading the current piece and its clock, picking a
 * hero or an enemy out of a list, and putting advice on the screen. A script first asks Piece and
 * Time where the fight stands, then chooses somebody with one of the searches, and at last shows a
 * button, an overlay or a drag. Nothing is remembered here between calls: piece and time come from
 * the campaign mode, the lists from the entity manager. When a piece ends, ties and advice are
 * cleared together.
 */
#include "tutorial/battle/BattleLesson.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "engine/Text.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "model/heroes/ZCharacterInfo.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/widgets/CUxFollow.h"

namespace {

constexpr int AllTies = 99;

// The furthest along x, times the direction.
CCharacter* Outermost(BattleLesson::Characters list, std::string_view startWithName, float direction) {
    CCharacter* found = nullptr;
    for (CCharacter* character : list) {
        if (character->IsDead() || !character->Name().starts_with(startWithName)) continue;
        // A direction of -1 turns the search round: for x of 100 and 300 it compares -100 with
        // -300, so 100 wins. An empty prefix lets every name through.
        if (!found || character->GetPosition().x * direction > found->GetPosition().x * direction)
            found = character;
    }
    return found;
}

}  // namespace

// Unties the full list of the player's characters, which is wider than the heroes: the fusion
// lesson adds its guests to it. Enemies keep their ties, so a script that ties them has to see to
// them itself.
void BattleLesson::OnEndPiece() {
    UnTieCharacters(CEntityManager::Instance()->OwnerCharacters);
    Teacher().HideAll();
}

void BattleLesson::TieCharacters(Characters list) {
    for (CCharacter* character : list) character->AddTie();
}

void BattleLesson::UnTieCharacters(Characters list) {
    for (CCharacter* character : list) character->RemoveTie(AllTies);
}

int BattleLesson::Piece() const { return mCampaignMode.CurrentPieceIndex; }

float BattleLesson::Time() const { return mCampaignMode.CurrentPieceTime; }

BattleLesson::Characters BattleLesson::Heroes() { return CEntityManager::Instance()->OwnerHeroes; }

// The list is that of the current piece, so it must be fetched again after the piece changes. The
// manager has to hold one for this piece, since the result is dereferenced at once.
BattleLesson::Characters BattleLesson::Enemies() const {
    return *CEntityManager::Instance()->GetEnemies(Piece(), false);
}

// A yes-or-no test in list order, not a comparison of amounts: the first living character with
// full fury is taken.
CCharacter* BattleLesson::GetCharacterMaxFury(Characters list) {
    const auto found = std::ranges::find_if(
        list, [](const CCharacter* character) { return !character->IsDead() && character->IsFuryFull(); });
    return found == list.end() ? nullptr : *found;
}

CCharacter* BattleLesson::GetCharacterMaxX(Characters list, std::string_view startWithName) {
    return Outermost(list, startWithName, 1);
}

CCharacter* BattleLesson::GetCharacterMinX(Characters list) { return Outermost(list, "", -1); }

void BattleLesson::Move(CCharacter& character, engine::Vector3 position) {
    character.Order(VORN::EAction::CHARACTER_MOVE, position, VORN::ETargetType::None);
}

bool BattleLesson::IsCasting(const CCharacter& character) {
    return character.CharController()->GetAnimState() == VORN::EAnimState::Ultimate_Skill;
}

// Null is a plain no, so the result of a search can be passed straight in.
bool BattleLesson::CanBeDragged(const CCharacter* character) {
    return character && character->IsHero() && character->IsAlive() && !character->IsLockInput();
}

CTutorialManager& BattleLesson::Teacher() { return *CTutorialManager::Instance(); }

void BattleLesson::Show(std::string_view overlay, const CCharacter* hero) {
    const CUxFollow* pointer = CUxManager::FollowUI();
    if (!pointer) return;
    engine::SceneObject* canvas = pointer->Owner()->Parent();
    Teacher().ShowTutorialScene(canvas, overlay);
    // Below the pointer, and below the pause dialog.
    engine::SceneObject* shown = canvas->FindChild(overlay);
    if (!shown) return;
    shown->SetSiblingIndex(0);
    const auto info = hero ? CDataManager::Instance()->GetCharacterInfo(hero->Name()) : nullptr;
    if (!info) return;
    // The text already on the label serves as the format, so the scene has to keep a place in it
    // for the name.
    const auto words = engine::Need<engine::Label>(shown, "//Words");
    words->SetText(engine::Format(words->Text(), info->Name()));
}

// Heroes count from 0 and buttons from 1, so the hero at index 2 gets button 3. He must be in the
// list; otherwise the search ends past the last hero and so does the button.
void BattleLesson::PointAtSkill(const CCharacter& hero) {
    const Characters heroes = Heroes();
    const auto place = static_cast<int>(std::ranges::find(heroes, &hero) - heroes.begin());
    CTutorialManager::ShowUltimatePosition(place + 1);
}

void BattleLesson::RemindOfUltimate(const CCharacter& hero) {
    Teacher().SetExpectedAction(VORN::EAction::CHARACTER_INPUT_PLAY_SKILL, 0);
    PointAtSkill(hero);
}

void BattleLesson::ShowDrag(const CCharacter& hero, engine::Vector3 to) {
    Teacher().ShowSwipeDirection(hero.GetPosition(), to);
    mInputController.AddMoveCommandStack();
}
