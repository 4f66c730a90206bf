/*
 * Holds a hero's screen together: the tabs on the left, the model on the right and one active
 * board between them. A tab's request reaches two listeners here; one changes the board, the other
 * opens a separate screen, and the map of boards decides which of them acts. The hero is fetched
 * anew from the shared choice at each step, so he can change while the screen is open, after which
 * RefreshAllEnd redraws the parts. Leaving is held up until the account's pending actions are
 * flushed or the wait ends.
 */
#include "ui/screens/heroes/CHeroInfoPanel.h"

#include "battle/rules/CGameUtility.Attributes.h"
#include "battle/skills/CAutoCastCompoment.h"
#include "data/CUserCache.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacter.h"
#include "presentation/pools/CPoolerObjectUx_Text.h"
#include "session/ZAccount.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/ModelTurntable.h"
#include "ui/screens/heroes/CHeroInfoRightPanel.h"
#include "ui/screens/heroes/boards/CHeroInfoCheerBoard.h"
#include "ui/screens/heroes/boards/CHeroInfoEquipBoard.h"
#include "ui/screens/heroes/boards/CHeroInfoFateBoard.h"
#include "ui/screens/heroes/boards/CHeroInfoSkillBoard.h"
#include "ui/screens/heroes/boards/TextBoards.h"

using enum CHeroInfoLeftPanel::EBoardType;

// Defined here because the boards and side panels are held by unique_ptr, which needs their full
// types to destroy them.
CHeroInfoPanel::CHeroInfoPanel() = default;
CHeroInfoPanel::~CHeroInfoPanel() = default;

template <class Board>
Board& CHeroInfoPanel::AddBoard(EBoardType type) {
    // The map takes ownership, while the reference stays valid because the board itself doesn't
    // move. OnInit runs after the board has been stored.
    auto made = std::make_unique<Board>(*this, type);
    Board& board = *made;
    mBoardMapping[type] = std::move(made);
    board.OnInit();
    return board;
}

void CHeroInfoPanel::OnInit() {
    mActiveBoard = nullptr;
    mParticle = Need("//Game_FxChooseHero");
    mLeftPanel = std::make_unique<CHeroInfoLeftPanel>(*this);
    // Both handlers hear each request. They test the map in opposite ways, so no more than one of
    // them goes on to ask Admit.
    mLeftPanel->OnRequestChangeBoard.Add(this, &CHeroInfoPanel::mLeftPanel_OnRequestChangeBoard);
    mLeftPanel->OnRequestChangeBoard.Add(this, &CHeroInfoPanel::mLeftPanel_OnRequestChangePanel);
    mRightPanel = std::make_unique<CHeroInfoRightPanel>(*this);
    // Made after the right panel, whose model it turns.
    mTurntable =
        std::make_unique<ModelTurntable>(*Need<CUxButton>("//ButtonCharacter"), mRightPanel->GetModelDummy());

    AddBoard<CHeroInfoEquipBoard>(Equip).OnGradeUp.Add(mRightPanel.get(), &CHeroInfoRightPanel::RefreshGrade);
    AddBoard<CHeroInfoSkillBoard>(Skill);
    AddBoard<CHeroInfoAttributeBoard>(Attribute);
    AddBoard<CHeroInfoStoryBoard>(Story);
    AddBoard<CHeroInfoCheerBoard>(Cheer);
    AddBoard<CHeroInfoFateBoard>(Fate);
}

void CHeroInfoPanel::OnEnter() {
    using Part = CHUDPanel::Part;
    // Cleared on entry, so that the next departure flushes again.
    isBeginFlushAction = isFlushActionComplete = false;
    // Made before the tabs are entered, since entering them already opens a board; the update and
    // the floating gains rely on it too.
    m_pAutoCastComponent = std::make_shared<CAutoCastCompoment>();
    CHUDPanel::Arrange({Part::Back, Part::Menu, Part::Energy, Part::Gold, Part::Diamond},
                       Own(&CHeroInfoPanel::OnBack));
    CUxManager::Instance()->PushFlow(this);
    // Asks for the equipment even if that was the last tab, which fills its board for the hero
    // chosen now.
    mLeftPanel->OnEnter(true);
    mRightPanel->OnEnter();
    mParticle.Show();
    LoadStar();
}

void CHeroInfoPanel::LoadStar() {
    const auto character = GetChosenChar();
    const auto quality = character ? character->QualityInfo() : nullptr;
    const engine::Bound<> stars = Need("//Character//Stars");
    for (int index = 0; index < stars->ChildCount(); ++index) {
        // A place is shown up to the quality's limit and lit up to the hero's stars. With a limit
        // of 5 and 3 stars, places 0 to 4 appear and 0 to 2 are lit. Without a hero none are
        // shown.
        stars->Child(index)->SetActive(quality && index < quality->MaxStar);
        engine::Need(stars->Child(index), "Star").Show(character && index < character->Star());
    }
}

void CHeroInfoPanel::mLeftPanel_OnRequestChangeBoard(EBoardType type) {
    if (!mBoardMapping.contains(type) || !Admit(type)) return;
    if (mActiveBoard) {
        // The former board is told before it is hidden. After a return to the screen it is the
        // board that was already told on leaving, so OnInvisible must bear being called twice in a
        // row.
        mActiveBoard->OnInvisible();
        mActiveBoard->SetActive(false);
    }
    mActiveBoard = mBoardMapping[type].get();
    mActiveBoard->SetActive(true);
    // Without a chosen hero the board is shown but not filled.
    if (GetChosenChar()) mActiveBoard->OnEnter();
}

void CHeroInfoPanel::mLeftPanel_OnRequestChangePanel(EBoardType type) {
    const auto character = GetChosenChar();
    if (mBoardMapping.contains(type) || !character || !Admit(type)) return;
    // The hero is put in the cache before the other screen opens, so that he is there when it
    // starts.
    CUserCache::SetSelectedHero(character->_ID());
    CUxManager::Instance()->ShowPanelOfScene(engine::EnumName(type) + "Panel");
}

bool CHeroInfoPanel::Admit(EBoardType type) {
    if (Lobby::Admit(CHeroInfoLeftPanel::UnlockOf(type))) return true;
    // The tab column has already taken the refused type as current. On Equip, a tap on a locked
    // Fate makes Fate current; this puts Equip back before the icons are marked. Before the first
    // board there is nothing to go back to.
    if (mActiveBoard) mLeftPanel->Keep(mActiveBoard->BoardType);
    return false;
}

void CHeroInfoPanel::OnUpdateUx(float seconds) {
    mTurntable->Step(seconds);
    // Skill points come back behind the other tabs, too.
    mBoardMapping[Skill]->OnUpdateUx(seconds);
    if (mActiveBoard) mActiveBoard->OnUpdateUx(seconds);
    ClearWayForPopup();
    m_pAutoCastComponent->LateUpdate();
}

// Gains rise above everything, and a popup may bring its own.
void CHeroInfoPanel::ClearWayForPopup() {
    CUxBase* latest = CUxManager::Instance()->GetCurrentUxPopup();
    // A popup that has been closed counts as none, so opening the same one later is noticed as a
    // change.
    CUxBase* popup = latest && latest->IsOpen() ? latest : nullptr;
    // Runs on each update, but clears once per change; otherwise the texts that a popup brings
    // would be swept away as they appear.
    if (mPopup == popup) return;
    mPopup = popup;
    if (!popup) return;
    m_pAutoCastComponent->ClearAllStatusText();
    CPoolerObjectUx_Text::ReturnAll();
}

engine::Vector3 CHeroInfoPanel::TextModelPosition() const { return Need("//TextModelPosition")->Position(); }

void CHeroInfoPanel::FloatGains(const StatBonus& gains) {
    CGameUtility::ShowTextAttributes(GetChosenChar().get(), &gains, m_pAutoCastComponent.get(),
                                     TextModelPosition());
}

void CHeroInfoPanel::OnBack() {
    Lobby::HideTutorial();
    CUxManager::Instance()->GoBack();
}

bool CHeroInfoPanel::OnInvisible() {
    // The exchange lets the first call start the flush, and later ones merely look at how it
    // stands. The answer's value is ignored: a flush that failed lets the screen go as well.
    if (!std::exchange(isBeginFlushAction, true)) {
        ZAccount::Instance()->FlushAction(Await<bool>([this](bool) { isFlushActionComplete = true; }));
    }
    // A lost connection never answers; it takes the spinner away.
    if (!isFlushActionComplete && IsWaiting()) return false;
    // Reached once the wait is over. Until then false is returned and the screen keeps its model,
    // effects and texts.
    ResetEvent();
    return true;
}

void CHeroInfoPanel::ResetEvent() {
    mRightPanel->OnInvisible();
    mTurntable->Reset();
    mParticle.Hide();
    m_pAutoCastComponent->ClearAllStatusText();
    // The board is told but stays the active one, so a later request still knows which board to
    // hide.
    if (mActiveBoard) mActiveBoard->OnInvisible();
}

void CHeroInfoPanel::RefreshAllEnd() {
    const auto character = GetChosenChar();
    // The chosen hero may no longer exist, and then the screen has nothing left to show.
    if (!character) return OnBack();
    const bool isCheering = mActiveBoard && mActiveBoard->BoardType == Cheer;
    // Pets have no cheering, so an open Cheer board gives way to the equipment. This comes first,
    // so that the refresh below reaches the board that remains.
    if (character->IsPet() && isCheering) mLeftPanel->_RequestChangeBoard(Equip);
    // With false the locks are brought up to date and the player stays on the current tab.
    mLeftPanel->OnEnter(false);
    mRightPanel->OnEnter();
    mParticle.Show();
    if (mActiveBoard) mActiveBoard->OnEnter();
    LoadStar();
}
