/*
 * Turns the records of a leaderboard into BoardEntry values and draws them as one of two kinds of
 * row. The factories join rank and score from the record with a name, facts and portrait from a
 * card or from the player's own profile, so the rows need not know the source. Whether player or
 * guild is set then steers the rows: the shade behind them, and what a tap may do. The boss row
 * keeps its entry, because its taps need it after Show has returned.
 */
#include "ui/screens/post/LeaderboardRows.h"

#include "core/CGameUtility.Text.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "model/account/ZUserVCard.h"
#include "model/account/ZVIP.h"
#include "model/boss/BossRows.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildVCard.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/arena/CUserProfilePopup.h"
#include "ui/screens/arena/Challenges.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/post/LeaderboardRewardPopups.h"

using engine::ToText;
using Lobby::Me;

namespace {

std::string Label(std::string_view key) { return CLanguageManager::LoadKey(key) + ":"; }

// The keys are held as views, so they have to be literals or other text that outlives the entry.
std::vector<BoardEntry::Fact> FactsOfPlayer(const std::string& guildName, int vip) {
    return {{"_lb_txtGuild", engine::Plain(guildName)}, {"_lb_txtVIP", ToText(vip)}};
}

// False for guilds, for the own row, which has no player, and for the player's own record among
// the others, which is told by its ID.
bool IsRival(const BoardEntry& entry) {
    return entry.player && entry.player->_ID != ZAccount::Instance()->_ID();
}

// The card must not be null; the rows enable this tap for rivals alone.
void ShowCard(const std::shared_ptr<ZUserVCard>& player) {
    CUserCache::SetGameMode(VORN::EGameMode::ArenaV1_Attack);
    if (const auto popup = ShowPopupOnTop<CUserProfilePopup>("UserProfilePopup")) popup->SetData(player);
}

// What lies behind rows of even and odd ranks. The player's own row keeps its look.
struct Shades {
    engine::Color even, odd;
};

void ShowCommon(engine::SceneObject& row, const BoardEntry& entry, const Shades& shades) {
    // Neither is set by OfMe and OfMyGuild, so those rows keep the background of their template.
    const bool isListed = entry.player || entry.guild;
    if (isListed)
        engine::Need<engine::Image>(&row, "BG")->color = entry.rank % 2 == 0 ? shades.even : shades.odd;
    const auto portrait = CUxButtonUser::FindOrTake(engine::Need(&row, "Avatar"));
    portrait->Init();
    portrait->SetData(entry.portrait);
    // The portrait follows the same rule as the rows: a player cannot open his own card from it.
    portrait->SetEnable(IsRival(entry));
    portrait->Refresh();
    SetText(row, "Rank", ToText(entry.rank));
    SetText(row, "NameBox/Name", engine::Plain(entry.name));
}

}  // namespace

BoardEntry BoardEntry::Of(const Record& record, std::shared_ptr<ZUserVCard> card) {
    // Built from the record's ID, name and avatar, so that the code below can read a card in
    // either case.
    if (!card) card = std::make_shared<ZUserVCard>(record._ID, record.Name, 1, record.Avatar, 0);
    return {.rank = record.Rank,
            .score = record.Score,
            .name = card->Name,
            .facts = FactsOfPlayer(card->GuildName, card->VIP),
            .portrait = std::shared_ptr<const ZUserVCard>(card),
            .player = card};
}

// Unlike a player's card, a guild's has no substitute here and must not be null.
BoardEntry BoardEntry::Of(const Record& record, const std::shared_ptr<ZGuildVCard>& card) {
    return {.rank = record.Rank,
            .score = record.Score,
            .name = card->Name,
            .facts = {{"_lb_txtMember", ToText(card->Member)}},
            .portrait = std::shared_ptr<const ZGuildVCard>(card),
            .guild = card};
}

// Rank and score come from the board, the rest from the live profile. The player is left unset,
// which is what marks the own row.
BoardEntry BoardEntry::OfMe(const Record& record) {
    return {.rank = record.Rank,
            .score = record.Score,
            .name = Me().Name(),
            .facts = FactsOfPlayer(Me().Guild().Name(), Me().VIP()._VIP),
            .portrait = std::shared_ptr<const ZUserProfile>(Me().shared_from_this())};
}

BoardEntry BoardEntry::OfMyGuild(const Record& record) {
    // The guild is part of the profile, so the portrait's pointer shares ownership of the profile
    // while pointing at the guild. The guild thus cannot go away under the row.
    const ZGuild& guild = Me().Guild();
    return {.rank = record.Rank,
            .score = record.Score,
            .name = guild.Name(),
            .facts = {{"_lb_txtMember", ToText(guild.CountMember())}},
            .portrait = std::shared_ptr<const ZGuild>(Me().shared_from_this(), &guild)};
}

void CUxLeaderboardItem::Show(const BoardEntry& entry, std::string_view scoreKey) {
    ShowCommon(*Owner(), entry, {engine::Color::Hex(0x7B96B4), engine::Color::Hex(0x5D748C)});
    // A copy, since the score is added for this drawing only; scoreKey therefore need not outlive
    // the call.
    std::vector<BoardEntry::Fact> facts = entry.facts;
    if (!scoreKey.empty()) facts.push_back({scoreKey, ToText(entry.score)});
    // All three places are written, the unused ones with empty text. A guild has one fact, so with
    // a score key its score stands second and the third place is blank.
    for (size_t place = 0; place < 3; ++place) {
        const std::string info = "//Info_" + ToText(place + 1);
        const bool isTold = place < facts.size();
        SetText(info + "/Label", isTold ? Label(facts[place].key) : "");
        SetText(info + "/Text", isTold ? facts[place].value : "");
    }
    // The tap holds the player itself and not the entry, which may be gone by then. For a null
    // player it is disabled.
    OnTap("BG", [player = entry.player] { ShowCard(player); })->SetEnable(IsRival(entry));
}

void CUxLeaderboardItem2::Show(const BoardEntry& entry, int highest) {
    mEntry = entry;
    ShowCommon(*Owner(), entry, {engine::Color::Hex(0x5D748C), engine::Color::Hex(0x4D5F70)});
    SetText("//FillBox/Description", Label("_lb_txtHighestDamage"));
    SetText("//FillBox/Value", CGameUtility::ConvertNumber(entry.score));
    // A score of 300 beside a highest of 1200 fills 0.25 of the bar. Without a positive highest it
    // stays empty, which avoids dividing by zero.
    const float share = highest > 0 ? static_cast<float>(entry.score) / static_cast<float>(highest) : 0;
    Need<engine::Slider>("//FillBox/Fill")->SetValue(share);
    // Unlike in the other row, the player's own record can be tapped here, and so can a guild.
    OnTap("BG", &CUxLeaderboardItem2::OnClickReward)->SetEnable(entry.player || entry.guild);
}

void CUxLeaderboardItem2::OnClickReward() {
    const std::string damage = CGameUtility::ConvertNumber(mEntry.score);
    CDataManager* tables = CDataManager::Instance();
    if (mEntry.player) {
        const auto rewards = tables->BossRewardInfo();
        const BossRankReward* reward = rewards ? rewards->GetReward(mEntry.rank) : nullptr;
        // A rank that earns nothing, or a table that is not there, makes the tap do nothing.
        if (!reward || !reward->RewardData) return;
        const auto popup = ShowPopupOnTop<CLeaderboardPersonalRewardPopup>("LeaderboardPersonalRewardPopup");
        if (popup) popup->SetData(mEntry.player, reward->RewardData, Label("_lb_txtHighestDamage"), damage);
    } else if (const auto rewards = tables->GetBossGuildRewardInfo(mEntry.rank)) {
        const auto popup = ShowPopupOnTop<CLeaderboardGuildRewardPopup>("LeaderboardGuildRewardPopup");
        if (popup) popup->SetData(mEntry.guild, rewards, Label("_lb_txtHighestDamage"), damage);
    }
}

// Guild rows do nothing. For a player the arena must admit the user before the opponent is looked
// up by name; the fight popup opens when the profile arrives.
void CUxLeaderboardItem2::OnClickProfile() {
    if (!mEntry.player) return;
    CUserCache::SetGameMode(VORN::EGameMode::ArenaV1_Attack);
    if (!Lobby::Admit("Unlock_Arena")) return;
    const auto fight = [](const std::shared_ptr<ZUserProfile>& opponent) {
        // Stored before the popup opens, because that is opened by name and is handed no opponent.
        CDataManager::Instance()->FakeProfileB = opponent;
        Lobby::ShowPopupOnTop("ArenaV1FightPopup");
    };
    Challenges::LookUp(mEntry.name, Own<const std::shared_ptr<ZUserProfile>&>(fight));
}
