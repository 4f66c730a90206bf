/*
 * Shows the player's bouts as a list and one of them in detail. The list fetches the bouts first
 * and the cards of their players second, and fills its rows after that, because a row takes its
 * portrait from the cards already held. A tap on a row hands the bout to the second popup, which
 * works out the winner from the player's own result and his role, and offers a replay or, after a
 * defeat, a revenge.
 */
#include "ui/screens/arena/PKHistoryPopups.h"

#include "core/CGameUtility.Text.h"
#include "core/ZSystem.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/widgets/Label.h"
#include "features/cards/ZVCardManager.h"
#include "model/Reading.h"
#include "model/account/ZUserVCard.h"
#include "model/arena/ArenaRows.h"
#include "model/arena/ZArenaV1HistoryInfo.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/Replays.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/framework/cells/TeamRow.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/arena/Challenges.h"
#include "ui/screens/arena/PKTeamSelections.h"

#include <boost/json.hpp>

namespace {

using Side = ZArenaV1HistoryInfo::PlayerInfo;

const Side& SideOr(const std::optional<Side>& side) {
    // Static because a reference to it is returned; a local one would be gone by then. Thanks to
    // it the callers can read a missing side as an empty one.
    static const Side Nobody;
    return side ? *side : Nobody;
}
const Side& AttackerOf(const ZArenaV1HistoryInfo& bout) { return SideOr(bout.AttackerInfo); }
const Side& DefenderOf(const ZArenaV1HistoryInfo& bout) { return SideOr(bout.DefenderInfo); }

// Everything that depends on the player's role rests on this comparison. If he is not the attacker
// he is taken for the defender, and the opponent is then the attacker.
bool HasAttacked(const ZArenaV1HistoryInfo& bout) { return AttackerOf(bout)._ID == Me().ID(); }

const Side& OpponentOf(const ZArenaV1HistoryInfo& bout) {
    return HasAttacked(bout) ? DefenderOf(bout) : AttackerOf(bout);
}

std::string TimeAgo(const std::string& time) {
    // A bout without a time gets an empty label, and nothing is parsed.
    if (time.empty()) return "";
    const int64_t then =
        ZCore::ZSystem::ConvertDateLocalTimeToUnixTime(Reading::ServerDate(engine::Json(time)));
    return ZTimeManager::GetStringTimeAgo(then);
}

}  // namespace

void CPKHistoryPopup::OnInit() {
    mBoard = Need<CUxScrollView>("//Scroll");
    CloseWith({"Dim", "//Exit"});
}

void CPKHistoryPopup::OnEnter() { Send(EOnlineAction::ArenaV1History, {}, &CPKHistoryPopup::GetReplayData); }

// GetReplayData clears the count only if a history came. Leaving the popup clears it in any case,
// even when the request brought nothing.
void CPKHistoryPopup::OnExit() {
    Me().Notice().PKHistory = 0;
    mActionExit();
}

void CPKHistoryPopup::GetReplayData(const Answer& answer) {
    mArenaV1ReplayInfoList.clear();
    std::vector<std::string> players;
    if (const engine::Json* bouts = answer.ProfilePart("A1History")) {
        for (const engine::Json& data : engine::Items(*bouts)) {
            const auto bout = std::make_shared<ZArenaV1HistoryInfo>();
            bout->LoadJSON(data);
            // Both IDs are asked for, as the opponent may be on either side. Repeats are not
            // removed: three bouts give six entries.
            players.insert(players.end(), {bout->UserID, bout->EnemyID});
            mArenaV1ReplayInfoList.push_back(bout);
        }
        Me().Notice().PKHistory = 0;
    }
    // Stands outside the branch above, so that an answer without "A1History" shows the empty
    // list's sign too.
    Need("//Nobody").Show(mArenaV1ReplayInfoList.empty());
    ZServerManager::Find<ZVCardManager>()->QueryUserVCards(
        players, Await<const ZVCardManager::Found<ZUserVCard>&>(&CPKHistoryPopup::SetReplayData));
}

// New is what stands above the bout that was the first when the player last looked.
void CPKHistoryPopup::SetReplayData() {
    // Relies on the newest bout being first. If the third of five is the first known one, known
    // points to index 2, and the bouts at 0 and 1 are marked as new. If none is known, find_if
    // returns the end and all five are marked.
    const auto isKnown = [](const Bout& bout) { return !CUserCache::CheckNewPKHistory(bout->Time); };
    const auto known = std::ranges::find_if(mArenaV1ReplayInfoList, isKnown);
    std::vector<std::pair<Bout, bool>> lines;
    for (auto bout = mArenaV1ReplayInfoList.begin(); bout != mArenaV1ReplayInfoList.end(); ++bout)
        lines.emplace_back(*bout, bout < known);
    mBoard->Fill<engine::SceneObject>(
        this, std::move(lines),
        [this](engine::SceneObject& row, const auto& line) { ShowBout(row, line.first, line.second); });
    // Comes last, since the marks above are measured against the time of the former visit. An
    // empty list has no front and leaves the stored time alone.
    if (!mArenaV1ReplayInfoList.empty()) CUserCache::SetPKHistoryTime(mArenaV1ReplayInfoList.front()->Time);
}

void CPKHistoryPopup::ShowBout(engine::SceneObject& row, const Bout& bout, bool isNew) {
    const Side& opponent = OpponentOf(*bout);
    const bool isWon = bout->MatchResult == "win";
    engine::Need(&row, "Win").Show(isWon);
    engine::Need(&row, "Lose").Show(!isWon);
    SetText(row, "Info/Name", engine::Plain(opponent.Name));
    SetText(row, "Info/Time", TimeAgo(bout->Time));
    engine::Need(&row, "Detail/Notification").Show(isNew);
    // The tap shares ownership of the bout, so the record stays alive for the row even after the
    // list has been cleared.
    OnTap(engine::Need<CUxButton>(&row, "Detail"), [bout] {
        const auto popup = ShowPopupOnTop<CPKHistoryDetailPopup>("PKHistoryDetailPopup");
        if (popup) popup->SetPKMatchInfo(bout);
    });

    CUxButtonUser::ShowIn(engine::Need(&row, "Avatar"),
                          ZServerManager::Find<ZVCardManager>()->GetExistedUserVCard(opponent._ID));
}

void CPKHistoryDetailPopup::OnInit() {
    CloseWith({"Dim", "//Exit"});
    OnTap("//Revenge", &CPKHistoryDetailPopup::OnClickRevenge);
    OnTap("//Replay", [this] { Replays::Play(mArenaV1HistoryInfo->ReplayKey); });
}

void CPKHistoryDetailPopup::OnEnter() {
    if (!mArenaV1HistoryInfo) return;
    const ZArenaV1HistoryInfo& bout = *mArenaV1HistoryInfo;
    const bool hasWon = engine::ToLower(bout.MatchResult) == "win";
    // The result is told from the player's side and has to be turned into the attacker's. If he
    // attacked and won, true equals true; if he defended and lost, false equals false: the
    // attacker won both times. When the two differ, the defender won.
    const bool attackerWon = HasAttacked(bout) == hasWon;
    // The name is kept and not the ID, because LookUp searches by name.
    mRevengeEnemyID = CGameUtility::ConvertName(OpponentOf(bout).Name);
    Need("//Revenge").Show(!hasWon);
    ShowSide("//TeamDetail1", AttackerOf(bout), attackerWon);
    ShowSide("//TeamDetail2", DefenderOf(bout), !attackerWon);
    Need("//Message").Show(attackerWon);
    // Only a winning attacker leaves words here, which is why ShowMessage can sign them with the
    // attacker's name without asking who won.
    if (attackerWon) ShowMessage();
}

void CPKHistoryDetailPopup::ShowSide(std::string_view path, const Side& side, bool isWinner) const {
    engine::SceneObject* root = Need(path);
    SetText(*root, "//Name/Text", engine::Plain(CGameUtility::ConvertName(side.Name)));
    engine::Need(root, "//Win").Show(isWinner);
    engine::Need(root, "//Lose").Show(!isWinner);
    std::vector<std::shared_ptr<ZCharacter>> team;
    for (const std::string& id : side.ListCharID) team.push_back(side.GetCharacter(id));
    ShowTeam(engine::Need(root, "//Grid"), team);
}

void CPKHistoryDetailPopup::ShowMessage() const {
    const auto message = CDataManager::Instance()->GetPKMessageByID(mArenaV1HistoryInfo->PokeID);
    const std::string words = message ? CLanguageManager::LoadKey(message->PKMessage) : "";
    const std::string author = CGameUtility::ConvertName(AttackerOf(*mArenaV1HistoryInfo).Name);
    SetText("//Message/Content", words);
    // Without words the name goes too, so that no name and colon are left standing alone.
    SetText("//Message/Name", words.empty() ? "" : engine::Plain(author) + ": ");
}

void CPKHistoryDetailPopup::OnClickRevenge() {
    // The ticket is settled before the opponent is looked up, so a player who buys none causes no
    // request.
    Challenges::WithTicket(
        Own([this] { Challenges::LookUp(mRevengeEnemyID, CPKAttackTeamSelection2DPanel::Open); }));
}
