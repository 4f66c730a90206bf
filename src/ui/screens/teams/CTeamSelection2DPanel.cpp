/*
 * Lets the player put up to three teams together from a board of heroes and pets. Entering resets
 * the state and binds the widgets; then OnVisible runs the loading steps, in which a mode sets the
 * rules and gives its remembered teams. After that, taps change the ID lists in mTeams and raise
 * refresh flags, which OnUpdateUx turns into drawing. The board, the places and the checks on
 * confirming all work from those ID lists, and _GetCharacter finds the characters behind them
 * among the offers. Go ends in the mode's _OnClickYes.
 */
#include "ui/screens/teams/CTeamSelection2DPanel.h"

#include "data/CLanguageManager.h"
#include "engine/Enum.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/heroes/ZCharacterStatus.h"
#include "model/modes/TeamPower.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/cells/HeroSlots.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Parties.h"

using CLanguageManager::LoadKey;
using engine::ToText;

namespace {

constexpr int PortraitsPerFrame = 10;
// As the numbers on the arrows between them.
constexpr std::array GroundOfTeam{engine::Color::Hex(0xFFE08A), engine::Color::Hex(0x9CD8FF),
                                  engine::Color::Hex(0xA8F0A0)};

// A character without a status counts as alive.
bool IsDead(const ZCharacter& character) {
    const auto& status = character.Status();
    return status && status->HP() <= 0;
}

}  // namespace

// Several modes share one root, so all is bound on entry.
void CTeamSelection2DPanel::OnEnter() {
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({CHUDPanel::Part::Back}, Own(&CTeamSelection2DPanel::OnClickBack));
    // The lists, teams and step counter start afresh, or a former visit's picks would mix with the
    // new ones and loading would not run again.
    ListAllHero.clear();
    ListAllPet.clear();
    ListUnavailableID.clear();
    mTeams = {};
    mStepsLoaded = 0;
    mLoading = UxWait::WithSpinner();

    BindTabs();
    BindTeams();
    // Defaults for a mode that sets nothing. They follow the binding, as the tabs must exist to be
    // selected, and precede OnLoadBegin, which may replace them.
    SetButtonGo(EGo::Attack);
    SetShowCharacterDetail(false, false);
    SetTeamQuantity(ENumTeam::One);
    SetDefaultRole(ERole::All);
    SetDefaultType(EType::Hero);
    SetDefaultTeam(ETeam::Team_1);
}

void CTeamSelection2DPanel::BindTabs() {
    mBoardCharacter = Need<CUxScrollView>("Resource/Characters");
    // The tabs stand in the order of ERole, because _FilterBoard casts the current index to it:
    // index 2 is "Supporter" and ERole::Supporter. The callback ignores its argument, since the
    // filter reads both the role and the type.
    mRoles.Bind(Need("Tabs/BG"),
                {{"All"}, {"Tanker"}, {"Supporter"}, {"Nuker"}, {"DamageDealer"}, {"Friend"}},
                Own<int>([this](int) { _FilterBoard(); }));
    mTypes.Bind(Need("Resource"), {{"TabHero"}, {"TabPet"}}, Own<int>([this](int) { _FilterBoard(); }));
}

void CTeamSelection2DPanel::BindTeams() {
    mTeamTabs.Bind(Need("Teams"), {{"Team1"}, {"Team2"}, {"Team3"}},
                   Own<int>(&CTeamSelection2DPanel::_SetTeam));
    OnTap("Teams/Arrow1", [this] { SwapWith(0); });
    OnTap("Teams/Arrow2", [this] { SwapWith(1); });
    OnTap("Selection/Go", &CTeamSelection2DPanel::OnClickGo);
    for (CUxButtonSelection* place : Places()) {
        place->Init(true);
        OnTap(place->Button(), [this, place] { OnClickSelection(*place); });
    }
}

void CTeamSelection2DPanel::SetButtonGo(EGo style) {
    const bool attacks = style == EGo::Attack;
    Need<engine::Image>("Selection/Go/Picture")
        ->SetSprite(attacks ? CUxAssetManager::LoadAtlas_General("IMG_BTT_Go02")
                            : CUxAssetManager::LoadAvatar("Defense_button"));
    SetText("Selection/Go/Text", LoadKey(attacks ? "_main_txtGOinfo" : "_main_txtGO"));
}

void CTeamSelection2DPanel::SetShowCharacterDetail(bool isTeam, bool isStatus) {
    mIsShowTeam = isTeam;
    mIsShowStatus = isStatus;
}

void CTeamSelection2DPanel::SetTeamQuantity(ENumTeam num) {
    mNumTeams = static_cast<size_t>(num);
    Need("Teams").Show(num == ENumTeam::Three);
}

void CTeamSelection2DPanel::SetTeamStructure(ETeam team, ZGeneralInfo::TeamSize size, EnemyTeam enemyTeam) {
    // Only the size and the enemies change here; the picked IDs are left alone, and come with
    // OnLoadSelection.
    Team& changed = mTeams[static_cast<size_t>(team)];
    changed.size = size;
    changed.enemies = std::move(enemyTeam);
}

CTeamSelection2DPanel::EnemyTeam CTeamSelection2DPanel::EnemyTeamOf(const ZUserProfile* enemy,
                                                                    std::span<const std::string> ids,
                                                                    bool isVisible) {
    EnemyTeam team;
    if (!enemy) return team;
    for (const std::string& id : ids)
        team.push_back({.Data = enemy->GetCharacter(id), .IsVisible = isVisible});
    return team;
}

bool CTeamSelection2DPanel::OnVisible() {
    using Step = bool (CTeamSelection2DPanel::*)();
    // The order matters. OnLoadBegin can fill ListUnavailableID before the offers are loaded,
    // SortTeams needs both the offers and the remembered teams, and MakePortraits needs the final
    // number of offers.
    static constexpr Step Steps[] = {
        &CTeamSelection2DPanel::OnLoadBegin,     &CTeamSelection2DPanel::OnLoadHero,
        &CTeamSelection2DPanel::OnLoadPet,       &CTeamSelection2DPanel::SortOffers,
        &CTeamSelection2DPanel::OnLoadSelection, &CTeamSelection2DPanel::SortTeams,
        &CTeamSelection2DPanel::MakePortraits,   &CTeamSelection2DPanel::ArePortraitsMade,
        &CTeamSelection2DPanel::OnLoadEnd};
    // A step that answers false keeps the counter where it is and so runs again at the next call.
    // Once this method has answered true it must not be called again before OnEnter resets the
    // counter, as no step is left to index.
    if ((this->*Steps[mStepsLoaded])()) ++mStepsLoaded;
    if (mStepsLoaded < std::size(Steps)) return false;
    _FilterBoard();
    mLoading.End();
    return true;
}

bool CTeamSelection2DPanel::OnLoadHero() {
    ListAllHero = Available(Me().ListHero());
    return true;
}

bool CTeamSelection2DPanel::OnLoadPet() {
    ListAllPet = Available(Me().ListPet());
    return true;
}

CTeamSelection2DPanel::Characters CTeamSelection2DPanel::Available(Characters characters) const {
    std::erase_if(characters,
                  [this](const auto& character) { return ListUnavailableID.contains(character->_ID()); });
    return characters;
}

bool CTeamSelection2DPanel::SortOffers() {
    // Sort values are brought up to date before sorting. The highest comes first, and equal ones
    // keep the order in which the profile lists them.
    for (Characters* offers : {&ListAllHero, &ListAllPet}) {
        for (const auto& character : *offers) {
            character->UpdatePower();
            character->UpdateSortValue();
        }
        std::ranges::stable_sort(*offers, std::greater(), &ZCharacter::SortValue);
    }
    return true;
}

bool CTeamSelection2DPanel::SortTeams() {
    for (Team& team : Teams()) {
        // The old list is taken out and the members join again one by one, which drops whoever is
        // not on offer: of a, b and c with b unavailable, only a and c rejoin.
        for (const std::string& id : std::exchange(team.ids, {})) {
            if (_GetCharacter(id)) Parties::Join(team.ids, id);
        }
    }
    return true;
}

// As many as the longest list needs: every choice of role and kind is shown on the same ones.
bool CTeamSelection2DPanel::MakePortraits() {
    mBoardCharacter->rowsPerFrame = PortraitsPerFrame;
    const auto bind = [this](CUxButtonCharacter& portrait, char) {
        portrait.Init();
        portrait.SetActive(false);
        OnTap(&portrait, [this, &portrait] { OnClickCharacter(portrait); });
    };
    // Only the number of elements counts, not what they hold: 40 heroes and 12 pets make 40
    // portraits. They stay hidden until _RefreshBoard gives them characters.
    const std::vector<char> places(std::max(ListAllHero.size(), ListAllPet.size()));
    mBoardCharacter->Fill<CUxButtonCharacter>(this, places, bind);
    return true;
}

bool CTeamSelection2DPanel::ArePortraitsMade() { return !mBoardCharacter->IsFilling(); }

// Draws one part a frame: the taps only say what is out of date.
void CTeamSelection2DPanel::OnUpdateUx(float) {
    // Each flag is cleared before its part is drawn. A tap that raises two of them, as
    // OnClickSelection does, is fully drawn after two frames, the places before the board.
    if (std::exchange(mIsRefreshSelection, false)) {
        _RefreshSelection();
    } else if (std::exchange(mIsRefreshBoard, false)) {
        _RefreshBoard();
    } else if (std::exchange(mIsRefreshEnemy, false)) {
        _RefreshEnemy();
    }
}

void CTeamSelection2DPanel::OnExit() {
    for (CUxButtonSelection* place : Places()) place->ReturnObject();
    // From the screens that follow, the way back does not lead through the choice again.
    CUxManager* screens = CUxManager::Instance();
    // The flow may have been popped already, so it is looked for first.
    if (screens->CheckFlowExist(Name)) screens->PopFlow(Name);
}

// The board.

void CTeamSelection2DPanel::_FilterBoard() {
    const auto role = static_cast<ERole>(mRoles.Current());
    const auto isOfRole = [role](const std::shared_ptr<ZCharacter>& character) {
        const auto info = character->Info();
        // The character's role is of another enum, so the two are compared by name and not by
        // number. A character without info appears only under All.
        return role == ERole::All || (info && engine::EnumName(info->Role()) == engine::EnumName(role));
    };
    mListFilter.clear();
    std::ranges::copy_if(mTypes.Current() == static_cast<int>(EType::Pet) ? ListAllPet : ListAllHero,
                         std::back_inserter(mListFilter), isOfRole);
    Need("Resource/Nobody").Show(mListFilter.empty());
    mBoardCharacter->MoveToStartInstance();
    mIsRefreshBoard = true;
}

// There are at least as many portraits as filtered characters, since MakePortraits counted the
// longer of the two lists. The first ones take the characters in order and the rest are hidden.
void CTeamSelection2DPanel::_RefreshBoard() {
    size_t next = 0;
    for (CUxButtonCharacter* portrait : mBoardCharacter.Owner()->GetAllBelow<CUxButtonCharacter>()) {
        const bool isUsed = next < mListFilter.size();
        portrait->SetActive(isUsed);
        if (!isUsed) continue;
        portrait->SetData(mListFilter[next++]);
        ShowMarks(*portrait);
        ShowStatus(*portrait);
    }
    // Cleared after the drawing, so that the change of places is animated once and not at each
    // later refresh.
    mAnimTeams = {};
}

void CTeamSelection2DPanel::ShowMarks(CUxButtonCharacter& portrait) {
    const std::string& id = portrait.Data()->_ID();
    const auto holder = std::ranges::find_if(Teams(), [&](const Team& team) { return team.Has(id); });
    const bool isPicked = holder != Teams().end();
    portrait.SetSelected(isPicked);
    // Numbers start at 1, and 0 means that none is shown: a member of the second team gets 2. The
    // test for above 0 below is needed because mAnimTeams holds zeros when nothing was swapped.
    const int number = isPicked && mIsShowTeam ? static_cast<int>(holder - Teams().begin()) + 1 : 0;
    portrait.SetTeam(number, number > 0 && std::ranges::count(mAnimTeams, number) > 0);
}

void CTeamSelection2DPanel::ShowStatus(CUxButtonCharacter& portrait) const {
    // When the mode shows no status, it is treated as absent: nobody is drawn as dead, and health
    // and fury stay hidden. The dead have both hidden too.
    const ZCharacterStatus* status = mIsShowStatus ? portrait.Data()->Status().get() : nullptr;
    const bool isDead = status && IsDead(*portrait.Data());
    portrait.SetDead(isDead);
    portrait.SetHeath(status && !isDead ? status->HP() : CUxButtonCharacter::Hidden);
    portrait.SetFury(status && !isDead ? status->Fury() : CUxButtonCharacter::Hidden);
}

void CTeamSelection2DPanel::OnClickCharacter(CUxButtonCharacter& portrait) {
    const ZCharacter& character = *portrait.Data();
    Team& current = CurrentTeam();
    if (portrait.IsDead()) return;
    // A tap on a member of the current team takes it out, and erase then returns 1. With 0 it is
    // to be added, which moves it here from whichever team has it.
    if (std::erase(current.ids, character._ID()) == 0) {
        // Room is checked before the other teams are touched, so a refused tap leaves the
        // character where it was.
        if (!current.CheckRoomFor(character)) return;
        for (Team& team : Teams()) std::erase(team.ids, character._ID());
        Parties::Join(current.ids, character._ID());
    }
    ShowMarks(portrait);
    mIsRefreshSelection = true;
}

// The kind of ID decides which list is searched. The result is null for a character that is not on
// offer, even if the player owns it.
std::shared_ptr<ZCharacter> CTeamSelection2DPanel::_GetCharacter(std::string_view id) const {
    const Characters& offers = IsHeroID(id) ? ListAllHero : ListAllPet;
    const auto found = std::ranges::find(offers, id, &ZCharacter::_ID);
    return found == offers.end() ? nullptr : *found;
}

// The teams.

void CTeamSelection2DPanel::_SetTeam(int team) {
    Need<engine::Animator>("Teams")->Play("TeamSelection2D_Teams_" + ToText(team + 1));
    // The board needs no redrawing, because its marks tell which team holds a character and not
    // which team is current.
    mIsRefreshSelection = mIsRefreshEnemy = true;
}

void CTeamSelection2DPanel::SwapWith(int other) {
    const int from = mTeamTabs.Current();
    // The index skips the current team. With the second team current, from is 1, so the arrows
    // lead to 0 and 2.
    const int to = other < from ? other : other + 1;
    // Only the members change places; sizes and enemies belong to the position. Selecting the
    // target tab below keeps the same members in view.
    std::swap(mTeams[static_cast<size_t>(from)].ids, mTeams[static_cast<size_t>(to)].ids);
    mAnimTeams = {from + 1, to + 1};
    mIsRefreshBoard = true;
    mTeamTabs.Select(to);
}

std::vector<CUxButtonSelection*> CTeamSelection2DPanel::Places() const {
    return Need("Selection//Slots")->GetAllBelow<CUxButtonSelection>();
}

void CTeamSelection2DPanel::TintGround() const {
    const auto team = static_cast<size_t>(mTeamTabs.Current());
    // A single team gets the plain default colour, as there is nothing to tell it apart from.
    for (const char* ground : {"Selection", "Enemy"})
        Need<engine::Image>(ground)->color = mNumTeams > 1 ? GroundOfTeam.at(team) : engine::Color();
}

// Members take the places in the order of their IDs, and the empty places follow. Places beyond
// the team's size are switched off.
void CTeamSelection2DPanel::_RefreshSelection() {
    TintGround();
    const Team& team = CurrentTeam();
    const auto size = static_cast<size_t>(team.Places(true) + team.Places(false));
    int freeForHeroes = team.Places(true) - team.Count(true);
    Characters members;
    size_t index = 0;
    for (CUxButtonSelection* place : Places()) {
        place->SetActive(index < size);
        const auto member = index < team.ids.size() ? _GetCharacter(team.ids[index]) : nullptr;
        ++index;
        place->SetData(member);
        // Empty places are marked for heroes until their free ones run out, then for pets. With 3
        // hero places, 1 pet place and 2 heroes picked, the third place gets "h" and the fourth
        // "p". The count drops only at empty places.
        place->SetType(member ? "" : freeForHeroes-- > 0 ? "h" : "p");
        if (!member) continue;
        ShowStatus(*place->Button());
        members.push_back(member);
    }
    // No recalculation is asked for, as SortOffers has already updated the power of the offers
    // that the members come from.
    SetText("Selection/Power/Power", ToText(TeamPower(members, /*isRecalculate=*/false)));
}

void CTeamSelection2DPanel::OnClickSelection(const CUxButtonSelection& place) {
    std::erase(CurrentTeam().ids, place.Button()->Data()->_ID());
    mIsRefreshBoard = mIsRefreshSelection = true;
}

void CTeamSelection2DPanel::_RefreshEnemy() {
    const EnemyTeam& enemies = CurrentTeam().enemies;
    const bool isVisible = enemies.empty() || enemies.front().IsVisible;
    Characters shown;
    size_t next = 0;
    for (engine::SceneObject* cell : Need("Enemy/Slots/Grid")->Children()) {
        const auto enemy = next < enemies.size() ? enemies[next].Data : nullptr;
        // Counted before the null check, so an opponent without data leaves its own cell hidden
        // and the others keep theirs.
        ++next;
        cell->SetActive(enemy != nullptr);
        if (!enemy) continue;
        const auto portrait = engine::Need<CUxButtonCharacter>(cell, "");
        portrait->SetData(enemy, !isVisible);
        portrait->SetEnable(false);
        shown.push_back(enemy);
    }
    SetText("Enemy/Info/Power", isVisible ? ToText(TeamPower(shown)) : "???");
}

// Confirming.

void CTeamSelection2DPanel::OnClickGo() {
    const auto isEmpty = [](const Team& team) { return team.ids.empty(); };
    const auto empty = std::ranges::find_if(Teams(), isEmpty);
    // The current team is checked first, so the player is told about the one in view. If another
    // team is empty, its tab is opened instead of confirming. Only when each has a member does it
    // matter whether places are left.
    if (isEmpty(CurrentTeam())) {
        Dialogs::Refuse("_ch_titleTeamEmpty", LoadKey("_ch_contentTeamEmpty"));
    } else if (empty != Teams().end()) {
        mTeamTabs.Select(static_cast<int>(empty - Teams().begin()));
    } else if (CheckFullTeams()) {
        _OnClickYes();
    } else {
        Dialogs::AskYesNo("_ch_titleTeamNotFull", LoadKey("_ch_contentTeamNotFull"),
                          Own(&CTeamSelection2DPanel::_OnClickYes));
    }
}

// Heroes and pets are judged apart, each summed over the teams. With 5 hero places and 3 picked,
// it passes if only 3 heroes can go, but not if 4 can. Where status is shown, the dead are not
// counted as able to go.
bool CTeamSelection2DPanel::CheckFullTeams() {
    const auto canGo = [this](const std::shared_ptr<ZCharacter>& character) {
        return !mIsShowStatus || !IsDead(*character);
    };
    return std::ranges::all_of(std::array{true, false}, [&](bool isHero) {
        int picked = 0, places = 0;
        for (const Team& team : Teams()) {
            picked += team.Count(isHero);
            places += team.Places(isHero);
        }
        return picked >= places || std::ranges::count_if(isHero ? ListAllHero : ListAllPet, canGo) <= picked;
    });
}

void CTeamSelection2DPanel::OnClickBack() { CUxManager::Instance()->GoBack(); }

// Leaves through the virtual OnClickBack, so a mode with its own way back is followed here too.
void CTeamSelection2DPanel::ReturnRefused(const Answer& answer) {
    OnClickBack();
    Dialogs::ShowRefusal(answer);
}
