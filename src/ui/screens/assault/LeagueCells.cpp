/*
 * Fills the rows of two assault lists: the players on a leaderboard, and the ranges of ranks with
 * their rewards. Both compare with the player's own data from Me() and leave to Leagues the
 * question of where a rank leads, which decides their colours. The position given to a row just
 * picks among a zone's colours, so it is the place in the list and not the rank.
 */
#include "ui/screens/assault/LeagueCells.h"

#include "core/CGameUtility.Text.h"
#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "model/account/AvatarRows.h"
#include "model/assault/LeagueRows.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/PlayerPicture.h"
#include "ui/screens/assault/Leagues.h"

using engine::Image;
using engine::ToText;
using Leagues::Zone;

namespace {

constexpr std::string_view Gap = "..........";

std::string_view ProspectOf(Zone zone) {
    if (zone == Zone::Up) return "_as_txtReadyToUpLeague";
    return zone == Zone::Down ? "_as_txtReadyToDownLeague" : "_as_txtReadyToHoldLeague";
}

}  // namespace

void CUxAssaultV2LeaderboardMember::SetData(const ZArenaLeaderboard::LeaderboardEntry* entry, int position) {
    const auto league = Me().AssaultV2().LeagueInfo();
    // A missing league is treated like a gap, since no zone could be worked out without it.
    const bool isShown = entry && league;
    Need("Avatar").Show(isShown);
    Need("Name/ImgBG").Show(isShown);
    SetText("Rank", isShown ? ToText(entry->Rank) : "");
    // The gap sets the same texts and colour as a filled row does, so a row can switch between the
    // two without keeping old content.
    if (!isShown) {
        SetText("Name/Text", std::string(Gap));
        SetText("NextLeague", "");
        Need<Image>("ImgBG")->color = {0, 0, 0, 0.3f};
        return;
    }
    ShowPlayer(*entry);
    const Zone zone = Leagues::ZoneOf(*league, entry->Rank);
    SetText("NextLeague", CLanguageManager::LoadKey(ProspectOf(zone)));
    Need<Image>("ImgBG")->color = Leagues::ColorOf(zone, position);
}

// The player's own picture and name are newer than the board's.
void CUxAssaultV2LeaderboardMember::ShowPlayer(const ZArenaLeaderboard::LeaderboardEntry& entry) {
    const bool isMe = entry._ID == ZAccount::Instance()->_ID();
    CDataManager* tables = CDataManager::Instance();
    const auto avatar = isMe ? Me().AvatarInfo() : tables->GetAccountAvatarInfo(entry.Avatar);
    const auto frame = isMe ? Me().FrameInfo() : tables->GetAccountFrameInfo(entry.Frame);
    ShowPlayerPicture(Need("Avatar"), avatar.get(), frame.get());
    SetText("Name/Text", engine::Plain(CGameUtility::ConvertName(isMe ? Me().Name() : entry.MemberData)));
}

// The league must match too: the same rank exists in other leagues, and the reward list can show
// leagues the player is not in.
bool CUxAssaultV2LeagueReward::IsMine(const ZAssaultLeagueInfo& league, RankRange ranks) {
    const ZAssaultV2& assault = Me().AssaultV2();
    return assault.LeagueID == league._ID && ranks.Holds(assault.LeagueRank);
}

void CUxAssaultV2LeagueReward::SetData(const ZAssaultLeagueInfo& league, RankRange ranks, int position) {
    // The range is expected to lie within one zone and one reward, so its first rank speaks for
    // the whole: for 11-20, rank 11 decides the colour, the next league and the prizes.
    const int next = Leagues::NextLeague(league, ranks.From);
    // Those who can go no further stay.
    const Zone zone = next == league._ID ? Zone::Stay : Leagues::ZoneOf(league, ranks.From);
    Need("CurrentRank").Show(IsMine(league, ranks));
    Need<Image>("ImgBG")->color = Leagues::ColorOf(zone, position);
    Need<Image>("Line")->color = Leagues::LineColorOf(zone);
    SetText("Rank",
            ranks.From == ranks.To ? ToText(ranks.From) : engine::Format("{0}-{1}", ranks.From, ranks.To));
    Leagues::ShowNext(Owner(), next);
    Leagues::ShowPrizes(Owner(), league, ranks.From);
}
