/*
 * Lists the past wars of the guild, opens the deeds of its members in one of them and lets those
 * with the right to do so pay for revenge. The list is requested when the panel is shown while its
 * refresh flag is set, then stored in the profile and drawn from there. A tap on a row opens the
 * popup, which first queries the members' cards and then fills its own list.
 */
#include "ui/screens/war/CGuildWarHistoryPanel.h"

#include "data/CLanguageManager.h"
#include "features/ZGuildManager.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/war/WarRows.h"

using CLanguageManager::LoadKey;

void CGuildWarHistoryPanel::SetActive(bool isActive) {
    Show(isActive);
    // The order of the tests matters: hiding the panel leaves the flag alone. When shown, the flag
    // falls before the answer is there, so switching tabs meanwhile does not send a second
    // request.
    if (!isActive || !std::exchange(mIsRefresh, false)) return;
    const auto refused = [this](const Answer& answer) {
        // Raised again, so that the next showing retries.
        mIsRefresh = true;
        UxWork::ShowRefusal(answer);
    };
    GuildHall::Requests().GuildWarBattleHistory(
        AwaitAnswer(&CGuildWarHistoryPanel::_OnGuildWarHistoryComplete, refused));
}

void CGuildWarHistoryPanel::_OnGuildWarHistoryComplete(const Answer& answer) {
    const engine::Json* list = answer.ProfilePart("GWBattleLog");
    if (!list) return;
    Me().GuildWar().LoadBattleHistory(*list);
    const auto me = Me().Guild().MyInfo;
    // A player without a member record has no right to revenge, like a junior.
    const bool canRevenge = me && me->Role != "junior";
    // The handlers hold the shared pointer to their war, so it lives on even if the history is
    // loaded anew.
    const auto show = [this, canRevenge](CUxGuildWarHistory& row, const Entry& war) {
        row.SetData(war, canRevenge);
        OnTap(row.BG(), [this, war] { OnClickHistory(war); });
        OnTap(row.Revenge(), [this, war] { OnClickRevenge(war); });
        row.Refresh();
    };
    const auto& wars = Me().GuildWar().ListHistory;
    Need("Nothing").Show(wars.empty());
    Need<CUxScrollView>("Scroll")->Fill<CUxGuildWarHistory>(this, wars, show);
}

void CGuildWarHistoryPanel::OnClickHistory(const Entry& war) const {
    // Picks the side of the player's own guild, whichever it was.
    const bool hasAttacked = war->AttackerID == Me().Guild()._ID;
    if (const auto popup = ShowPopup<CGuildWarHistoryPopup>("GuildWarHistoryPopup"))
        popup->SetData(hasAttacked ? war->Attackers : war->Defenders);
}

void CGuildWarHistoryPanel::OnClickRevenge(const Entry& war) {
    if (war->IsRevenged) return;
    Dialogs::AskYesNo("_g_titleGWRevengeConfirm",
                      LoadKey("_g_contentGWRevengeConfirm", GuildHall::Rules().War.DiamondForRevenge),
                      Own([this, war] { _OnGuildWarRevenge(war); }));
}

// Runs after consent and checks the values of that moment, not those from when the question was
// put. Revenge takes no second war beside a present one, and needs both guild points and the
// player's own diamonds; the exact amounts suffice.
void CGuildWarHistoryPanel::_OnGuildWarRevenge(const Entry& war) {
    const ZGuildInfo::WarInfo& rules = GuildHall::Rules().War;
    const ZGuild& guild = Me().Guild();
    if (!guild.War._ID.empty())
        return Dialogs::Refuse("_g_titleGWHappening", LoadKey("_g_contentGWHappening"));
    if (guild.GuildPoint < rules.RegisterGuildPoint || Me().Diamond() < rules.DiamondForRevenge)
        return Dialogs::TellNotEnoughMoney();
    // Attacker A, defender B and time 1700 give "A_B_1700".
    const std::string logID = engine::Format("{0}_{1}_{2}", war->AttackerID, war->DefenderID, war->Time);
    GuildHall::Requests().GuildWarRevenge(logID, AwaitAnswer([] {
                                              Dialogs::Tell("_g_titleGWRegisterSuccessful",
                                                            LoadKey("_g_contentGWRegisterSuccessful"));
                                          }));
}

void CGuildWarHistoryPopup::OnInit() { CloseWith({"Dim", "Board/Exit"}); }

void CGuildWarHistoryPopup::SetData(std::vector<ZGuildWar::MemberAchivement> members) {
    std::vector<std::string> players;
    // The IDs must be gathered before the list is moved into the callback below, which leaves it
    // empty.
    for (const auto& member : members) players.push_back(member.ID);
    const auto known = [this, members = std::move(members)] {
        const auto show = [](CUxGuildWarMiniHistory& row, const ZGuildWar::MemberAchivement& member) {
            row.SetData(member, GuildHall::CardOf(member.ID));
        };
        Need<CUxScrollView>("Board/Scroll")->Fill<CUxGuildWarMiniHistory>(this, members, show);
    };
    // The rows are filled once the cards are there, as each looks up its member's card.
    GuildHall::QueryCards(players, Await<const GuildHall::Cards&>(known));
}
