/*
 * Shows the player's collection as a grid and carries out the summoning of new characters. The
 * tab, the role and the check box each lead to Rebuild, which sorts the profile, lists the
 * matching characters and fills the board. A tap then takes one of three ways: to the screen of an
 * owned character, to a demonstration when souls are lacking, or through a question to the summon
 * request. After the answer the tapped row alone is redrawn, so the grid doesn't jump under the
 * player's finger.
 */
#include "ui/screens/heroes/CCharacterSelectMainPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/widgets/ScrollRect.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxCharacterItem.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/heroes/CCharacterSelectionPanel.h"
#include "ui/screens/lottery/CLotteryRewardPopup.h"

#include <boost/json.hpp>

namespace {

// Borrows the lottery's reward popup for a look at a character the player can't summon yet; the
// flag limits it to the demonstration.
void ShowDemonstration(const ZCharacterInfo& info) {
    const auto popup = ShowPopup<CLotteryRewardPopup>("LotteryRewardPopup");
    if (!popup) return;
    popup->SetDoOnlyShowHeroDemo(true);
    popup->SetShowHeroDemoID(info._ID());
}

}  // namespace

CCharacterSelectMainPanel::CCharacterSelectMainPanel(CCharacterSelectionPanel& screen)
    : UxPart(engine::Need(screen.ParentPanel, "MainPanel")),
      mParentPanel(screen),
      mBoard(Need<CUxScrollView>("Characters")) {
    mTabs.Bind(Owner(), {{"TabHero"}, {"TabPet"}}, {this, &CCharacterSelectMainPanel::_SetCharType});
    OnTap("//ViewRecruitedHero/CheckBox", &CCharacterSelectMainPanel::OnClickCheckBox);
}

void CCharacterSelectMainPanel::OnEnter() {
    Me().ForeUpdateHeroNotification();
    // Before a tab has been chosen the current index can lie below 0, and the maximum turns it
    // into Heroes: -1 becomes 0, while 1 stays Pets. Selecting the tab again is what fills the
    // grid on entry.
    mTabs.Select(std::max<int>(mTabs.Current(), Heroes));
    SetEnableScroll(true);
}

void CCharacterSelectMainPanel::SetCharRole(std::string roleType) {
    // The same role again changes nothing, which spares a full rebuild when the screen restores
    // its filter on entry.
    if (roleType == mCurCharRole) return;
    mCurCharRole = std::move(roleType);
    Rebuild();
}

void CCharacterSelectMainPanel::SetEnableScroll(bool enable) {
    engine::May<engine::ScrollRect>(mBoard.Owner(), "")->SetEnabled(enable);
}

void CCharacterSelectMainPanel::_SetCharType(int tab) {
    Rebuild();
    Lobby::TellTutorial(mParentPanel, tab == Pets ? "tabPet" : "tabHero");
}

void CCharacterSelectMainPanel::OnClickCheckBox() {
    // The mode lives in the user cache, not in this panel, so ListCharacters and the tick both
    // read it from there.
    CUserCache::SetViewOwnedCharacterMode(!CUserCache::IsViewOwnedCharacterMode());
    Rebuild();
}

void CCharacterSelectMainPanel::_LoadNotiForTabs() {
    ZUserProfile& player = Me();
    // The counts are worked out anew first; HeroNoti and PetNoti would otherwise still hold their
    // former values.
    player.UpdateHeroNotificationCheck();
    Need("TabHero/Noti").Show(player.HeroNoti > 0);
    Need("TabPet/Noti").Show(player.PetNoti > 0);
}

void CCharacterSelectMainPanel::Rebuild() {
    // The hero's screen steps through the profile's lists, in the order of this grid.
    Me().SortCharactersByStrength();
    std::vector<Info> characters = ListCharacters();
    Need("//ViewRecruitedHero//Tick").Show(CUserCache::IsViewOwnedCharacterMode());
    Need("Nobody").Show(characters.empty());
    _LoadNotiForTabs();
    // The closing step lifts the flag that the screen set in OnInit, once the grid is filled.
    mBoard->Fill<CUxCharacterItem>(this, std::move(characters),
                                   [this](CUxCharacterItem& row, const Info& info) { ShowRow(row, info); },
                                   {this, [this] { mParentPanel.IsTurnOffPreload = false; }});
}

std::vector<CCharacterSelectMainPanel::Info> CCharacterSelectMainPanel::ListCharacters() const {
    const ZUserProfile& player = Me();
    CDataManager& tables = *CDataManager::Instance();
    // Anything but Pets counts as heroes, so a role set before a tab is chosen lists heroes.
    const bool arePets = mTabs.Current() == Pets;
    ZUserProfile::Characters owned;
    arePets ? player.FilterPetByRole(mCurCharRole, owned) : player.FilterHeroByRole(mCurCharRole, owned);
    const auto all =
        arePets ? tables.FilterPetInfoByRole(mCurCharRole) : tables.FilterHeroInfoByRole(mCurCharRole);

    std::vector<Info> listed, others;
    for (const auto& info : all) {
        // Characters who aren't owned are split by whether their souls suffice. Say A can be
        // summoned, B can't and C is owned: the result is A, C, B. With the check box on it is A,
        // C, so those ready to be summoned stay visible even then.
        if (!player.GetCharacter(info->_ID())) (info->HasSoulsToSummon() ? listed : others).push_back(info);
    }
    for (const auto& character : owned) listed.push_back(character->Info());
    if (!CUserCache::IsViewOwnedCharacterMode()) listed.insert(listed.end(), others.begin(), others.end());
    return listed;
}

void CCharacterSelectMainPanel::ShowRow(CUxCharacterItem& row, const Info& info) {
    // Ownership is looked up in the profile on each call, which lets the same method redraw a row
    // after its character was summoned.
    const auto owned = Me().GetCharacter(info->_ID());
    row.Init();
    owned ? row.SetData(owned) : row.SetData(info);
    row.Refresh();
    // The handler holds the row rather than the character, so a tap acts on what the row shows at
    // that moment.
    OnTap(row.Button(), [this, &row] { OnClickCharacterItem(row); });
}

void CCharacterSelectMainPanel::OnClickCharacterItem(CUxCharacterItem& row) {
    // Remembered for the answer to a summon, which redraws this row.
    mCurCharacterItem = &row;
    // A row has character data when it was set from an owned character, and that settles the tap
    // at once.
    if (row.CharacterData()) return mParentPanel.ShowHeroInfo(*row.CharacterData());
    // A shared copy, because the question and the request outlast this call and the row may be
    // filled with someone else meanwhile.
    const Info info = row.CharacterInfo();
    Lobby::TellTutorial(mParentPanel, "chooseCharacter");
    if (!info->HasSoulsToSummon()) return ShowDemonstration(*info);
    const std::string question =
        CLanguageManager::LoadKey(info->IsPet() ? "_main_txtSummonPet" : "_main_txtSummonHero");
    Dialogs::AskYesNo(info->IsPet() ? "_main_txtNewPet" : "_main_txtNewHero",
                      engine::Format(question, info->Name()),
                      {this, [this, info] { _OnCharacterSummon(info); }});
}

void CCharacterSelectMainPanel::_OnCharacterSummon(const Info& info) {
    if (Lobby::IsInTutorial()) {
        constexpr std::string_view Step = "03003_SummonPet1";
        Lobby::SaveTutorialCheckPoint("summonFirstPet");
        Lobby::TellTutorial(mParentPanel, "summonCharacter");
        // The progress report goes out just when the profile stands at this very step; the
        // checkpoint and the tutorial's signal don't depend on it.
        if (Me().Tutorial() == CTutorialManager::GetTutorialCode(Step)) {
            CAnalyticTrackingMethod::_SendProgressionTutorialAnalyticReport(Step);
        }
    }
    // One handler serves both outcomes, since it judges success by the profile and not by the
    // answer.
    const auto answered = [this, info] { _OnCharacterSummonComplete(info); };
    Send(EOnlineAction::CharacterSummon, {{"charID", info->_ID()}}, answered, answered);
}

// The newcomer keeps its place until the grid is filled again.
void CCharacterSelectMainPanel::_OnCharacterSummonComplete(const Info& info) {
    _LoadNotiForTabs();
    // Not in the profile means that the summon failed, and the row stays as it is. The tabs' marks
    // were refreshed before this test, so they are right in either case.
    if (!Me().GetCharacter(info->_ID())) return;
    CAnalyticTrackingMethod::_SendProgressionCharLvUpAnalyticReport(*info);
    // The row may be gone or show another character by the time the answer comes. Then the effect
    // and the sound are left out, as they would play on the wrong one.
    if (!mCurCharacterItem || mCurCharacterItem->CharacterInfo() != info) return;
    ShowRow(*mCurCharacterItem, info);
    mCurCharacterItem->ShowFXSummon();
    PlayUiSound("sfx_summon");
}
