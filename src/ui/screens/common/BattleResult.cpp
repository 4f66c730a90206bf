/*
 * Holds the steps that battle results share: picking the title, filling in a side, opening the
 * damage statistics and shutting down what the battle still shows. The shutdown comes in layers.
 * EndBattle stops lessons, overlay and particles, HideBattleOverlay hides the characters as well,
 * and TakeOver then rests the result popup.
 */
#include "ui/screens/common/BattleResult.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Label.h"
#include "match/MatchRecords.h"
#include "match/hud/CPlayPanel.h"
#include "match/hud/CStatisticalDamagePopup.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/framework/dialogs/Dialogs.h"

namespace BattleResult {

namespace {

struct Titles {
    std::string_view won, lost;
};

// In the order of ELanguage.
constexpr Titles TitlesByLanguage[] = {
    {"Result_victory", "Result_defeated"},
    {"Result_shengli", "Result_shibai"},
    {"Result_chienthang", "Result_thatbai"},
};

}  // namespace

engine::Sprite* Title(bool isWon) {
    // The language is used as an index without a check, so a value of ELanguage needs its row in
    // the table before it can be the default. Value 1, for example, gives "Result_shengli" for a
    // win.
    const Titles& titles = TitlesByLanguage[static_cast<size_t>(CLanguageManager::defaultLanguage)];
    return CUxAssetManager::LoadAtlas_General2(isWon ? titles.won : titles.lost);
}

void ShowSide(engine::SceneObject* side, const std::shared_ptr<const ZUserProfile>& player, bool isWinner) {
    engine::Need(side, "Winner").Show(isWinner);
    engine::Need(side, "Loser").Show(!isWinner);
    // The marks for winner and loser are set by now; without a player the name and portrait stay
    // as they were.
    if (!player) return;
    engine::Need<engine::Label>(side, "//Name")->SetText(engine::Plain(player->Name()));
    CUxButtonUser::ShowIn(engine::Need(side, "Avatar"), player);
}

bool ShowStatistics(std::span<CCharacter* const> teamA, std::span<CCharacter* const> teamB) {
    const auto popup = ShowPopupOnTop<CStatisticalDamagePopup>("StatisticalDamagePopup");
    if (!popup) return false;
    popup->SetData(teamA, teamB);
    popup->SetShareable(false);
    return true;
}

std::shared_ptr<const ZNodeInfo> FoughtNode() {
    const auto& match = CDataManager::Instance()->CampaignMatchInfo;
    return match ? match->NodeInfo : nullptr;
}

void EndBattle() {
    // A battle may end in the middle of its lesson.
    CTutorialManager::Instance()->HideAll();
    CPlayPanel* overlay = CPlayPanel::Current();
    // Without an overlay only the lessons are hidden, and the particles are left alone.
    if (!overlay) return;
    overlay->HideAllUI();
    overlay->SetActiveUI({});
    // The battle stands still, so nothing on the field would end by itself any more.
    CPoolerManager::Instance()->StopParticles();
}

void EndBattle(std::string_view titleKey, std::string why, engine::Callback<> leave) {
    EndBattle();
    Dialogs::Tell(titleKey, std::move(why), std::move(leave));
    // The dialog is looked up by name, so this has to follow Tell. When none is found, it simply
    // gets no rest.
    if (const auto dialog = CUxManager::Instance()->GetPopup("Dialog1ButtonPopup"))
        dialog->Rest(CUxBase::SecondsToRead);
}

void HideBattleOverlay() {
    EndBattle();
    CPlayPanel::HideCharacters();
}

void TakeOver(CUxBase& result) {
    HideBattleOverlay();
    result.Rest(CUxBase::SecondsToRead);
}

}  // namespace BattleResult
