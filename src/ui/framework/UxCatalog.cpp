/*
 * Holds the fixed tables of panels and popups, and answers questions about them by name or number.
 * Panels are grouped by scene, and their place in a group matters: the first is the default panel
 * and the last is the bar. Popups belong to no scene and stand in one table. UxRegistry::Add
 * refuses a name that Lists does not find, so a new screen needs its row here before its class can
 * be registered. The tables are constants, so the spans and pointers handed out stay valid for the
 * whole run.
 */
#include "ui/framework/UxCatalog.h"

#include "engine/Text.h"

namespace UxCatalog {

namespace {

using enum Loading;

// Fills the last place of a scene without a bar, with number 0 and no name. Without it the last
// real panel would be taken for the bar: LoginPanel at startup, PlayPanel in battle.
constexpr Panel NoBar;

// The default panel is DLCPanel, although LoginPanel has the lower number: order in the table
// decides, not the id.
constexpr Panel StartupPanels[] = {
    {2, "DLCPanel", WithScene},
    {1, "LoginPanel", WithScene},
    NoBar,
};

// MainMenuPanel comes first as the default and HUDPanel last as the bar, so new rows go between
// them. A row that gives no loading is OnDemand; it is written out only where a prefab name
// follows, because the values are filled by position. Several team selection panels share one
// prefab, such as TeamSelection2DPanel for numbers 13 to 16, and are told apart by name and number
// alone.
constexpr Panel LobbyPanels[] = {
    {3, "MainMenuPanel", WithScene},
    {31, "MailBoxPanel", WithScene},
    {30, "CharacterSelectionPanel"},
    {33, "HeroInfoPanel"},
    {40, "RobberyPanel"},
    {5, "MinePanel"},
    {6, "ArtisanPanel"},
    {38, "TrainingPanel"},
    {7, "UpgradeGemPanel"},
    {27, "LotteryPanel"},
    {20, "BossPanel"},
    {21, "BossFightPanel"},
    {22, "GuildsPanel"},
    {23, "GuildPanel"},
    {24, "GuildWarPanel"},
    {32, "AchievementPanel"},
    {34, "ShopPanel"},
    {26, "InventoryPanel"},
    {8, "CampaignMapPanel"},
    {25, "NodeInfoPanel"},
    {51, "CampaignNodeInfoPanel"},
    {52, "CastlePanel"},
    {9, "CrusadePanel"},
    {10, "CrusadeNodeInfoPanel"},
    {39, "AssaultV2Panel", OnDemand, "AssaultPanelV2"},
    {45, "CastleDefenseTeamSelection2DPanel", OnDemand, "TeamSelection2DPanel_3Teams"},
    {46, "CastleAttackTeamSelection2DPanel", OnDemand, "TeamSelection2DPanel_3Teams_Enemy"},
    {13, "CrusadeAttackTeamSelection2DPanel", OnDemand, "TeamSelection2DPanel"},
    {14, "BossAttackTeamSelection2DPanel", OnDemand, "TeamSelection2DPanel"},
    {15, "AssaultV2DefenseTeamSelection2DPanel", OnDemand, "TeamSelection2DPanel"},
    {16, "AssaultV2AttackTeamSelection2DPanel", OnDemand, "TeamSelection2DPanel"},
    {19, "ArenaV1TournamentTeamSelection2DPanel", OnDemand, "TeamSelection2DPanel"},
    {41, "RobberyDefenseTeamSelection2DPanel", OnDemand, "TeamSelection2DPanel"},
    {42, "RobberyAttackTeamSelection2DPanel", OnDemand, "TeamSelection2DPanel_Enemy"},
    {43, "PKDefenseTeamSelection2DPanel", OnDemand, "TeamSelection2DPanel"},
    {44, "PKAttackTeamSelection2DPanel", OnDemand, "TeamSelection2DPanel_Enemy"},
    {18, "GuildWarAttackTeamSelection2DPanel", OnDemand, "TeamSelection2DPanel"},
    {11, "TeamSelectionPanel"},
    {12, "ArenaV1Panel"},
    {28, "TestMPPanel"},
    {35, "IAPPanel"},
    {99, "AboutPanel"},
    {37, "StartingHeroPanel"},
    {36, "HUDPanel", WithScene},
};

// The panel is asked for as "PlayPanel", while its prefab is called "Play".
constexpr Panel BattlePanels[] = {
    {29, "PlayPanel", WithScene, "Play"},
    NoBar,
};

// Sorted by number, with gaps; no number occurs twice, and a new one must be free, since FindPopup
// stops at the first match. The third value is set for two popups only: LotteryRewardPopup is
// found as "LotteryReward" once open, and SelectCharacterPopup as "PopupSelectCharacter".
constexpr Popup AllPopups[] = {
    {301, "AccountPopup"},
    {306, "CampaignVictoryPopup"},
    {307, "GuildMemberDetailPopup"},
    {308, "CampaignDefeatPopup"},
    {309, "LoadingPopup"},
    {310, "Dialog0ButtonToastPopup"},
    {312, "Dialog1ButtonPopup"},
    {313, "Dialog2ButtonsPopup"},
    {314, "ItemEquipPopupV2"},
    {315, "OptionPopup"},
    {316, "ShopItemInfo"},
    {317, "InventorySellInfo"},
    {318, "UseExp"},
    {319, "MailDetail"},
    {320, "InventorySellAmountInfo"},
    {326, "NotificationPopup"},
    {327, "ChatPopup"},
    {328, "ShopPackRefresh"},
    {329, "LotteryRewardPopup", "LotteryReward"},
    {330, "ShopChangeCurrencyPopup"},
    {331, "PopupPause"},
    {332, "RaidPopup"},
    {333, "UpAccPopup"},
    {334, "DailyPopup"},
    {335, "PopupUpMine"},
    {336, "PopupVIPInfo"},
    {338, "MainEventPopup"},
    {339, "GuildCreatePopup"},
    {340, "GuildPointPopup"},
    {341, "GuildPackWishReplyPopup"},
    {342, "GuildWishPopup"},
    {343, "GuildReplyPopup"},
    {344, "VIPBonusRewardPopup"},
    {345, "GuildNamePopup"},
    {346, "GuildNoticePopup"},
    {347, "GuildDonatePopup"},
    {348, "ShopBlackMarketInfoPopup"},
    {349, "ShopGreenMarketInfoPopup"},
    {350, "MPPickHeroPopup"},
    {351, "ItemFindInfoPopup"},
    {352, "GuildWarEnemyMemberPopup"},
    {353, "GuildWarPersonalReportPopup"},
    {354, "CrusadeVictoryPopup"},
    {355, "CrusadeDefeatPopup"},
    {356, "GuildWarHistoryPopup"},
    {357, "ChangeAvatarPopup"},
    {358, "ChangeNamePopup"},
    {360, "EvolveQualityPopup"},
    {361, "LeaderboardPopup"},
    {365, "RewardPopup"},
    {366, "AccountCustomerServices"},
    {367, "ArenaV1MatchPopup"},
    {368, "UserProfilePopup"},
    {369, "ArenaV1FightPopup"},
    {370, "CheerHeroPopup"},
    {371, "InviteCodeRulePopup"},
    {372, "BossRulePopup"},
    {373, "BossResultPopup"},
    {375, "LeaveMessagePopup"},
    {376, "PKHistoryPopup"},
    {377, "PKHistoryDetailPopup"},
    {378, "LeaderboardPersonalRewardPopup"},
    {379, "LeaderboardGuildRewardPopup"},
    {380, "TournamentMatchHistoryPopup"},
    {381, "IAPFirstPopup_01"},
    {382, "ArenaResultPopup"},
    {383, "ServerListPopup"},
    {384, "TournamentRulePopup"},
    {385, "PopupCollectMine"},
    {386, "GuildAttendanceRewardPopup"},
    {387, "InviteCodePopup"},
    {388, "AssaultV2UsingItemPopup"},
    {389, "AssaultV2MyBasePopup"},
    {390, "AssaultV2EnemyPopup"},
    {391, "AssaultV2EnemyBasePopup"},
    {392, "AssaultV2ResultPopup"},
    {393, "AssaultV2BeatenPopup"},
    {394, "AssaultV2EndLeaguePopup"},
    {398, "GiftCodePopup"},
    {399, "DebugServerPopup"},
    {400, "GuildWarResultPopup"},
    {401, "GiftBoxPopup"},
    {402, "SelectCharacterPopup", "PopupSelectCharacter"},
    {403, "RobberyEnemyPopup"},
    {404, "RobberyResultPopup"},
    {405, "RobberyHistoryItemPopup"},
    {406, "RobberyStatisticsPopup"},
    {407, "EvolveGradeConfirmPopup"},
    {408, "EvolveStarConfirmPopup"},
    {409, "EvolveQualityConfirmPopup"},
    {410, "CastleResultPopup"},
    {411, "WatchAdsRewardPopup"},
    {412, "CastleWorshipPopup"},
    {413, "CastleNodeHistoryPopup"},
    {414, "StatisticalDamagePopup"},
};

}  // namespace

std::span<const SceneRow> Scenes() {
    // Startup, Lobby, Battle: reordering these rows without CUxScene::Kind would give a scene the
    // panels of another. The array is static because the returned span only points into it.
    static constexpr SceneRow All[] = {
        {"StartingupScene", StartupPanels}, {"MainMenuScene", LobbyPanels}, {"PlayScene01", BattlePanels}};
    return All;
}

std::span<const Popup> Popups() { return AllPopups; }

// Both "365" and "rewardpopup" find RewardPopup. The shown name is not compared, so
// "LotteryReward" finds nothing.
const Popup* FindPopup(std::string_view name) {
    const std::optional<int> number = engine::ParseNumber<int>(name);
    const Popup* found = std::ranges::find_if(AllPopups, [&](const Popup& popup) {
        // Text that is no number leaves `number` empty, and an empty optional equals no id, so
        // then only the name can match.
        return popup.id == number || engine::Equal(popup.name, name, engine::Case::Ignore);
    });
    return found == std::end(AllPopups) ? nullptr : found;
}

bool Lists(std::string_view name) {
    // Letter case counts here, unlike in FindPopup: "rewardpopup" is not listed. Prefab names and
    // shown names do not count either, so "TeamSelection2DPanel" is not listed although several
    // panels use that prefab.
    const auto isNamed = [name](const auto& row) { return row.name == name; };
    const auto hasIt = [&](const SceneRow& scene) { return std::ranges::any_of(scene.panels, isNamed); };
    return std::ranges::any_of(Scenes(), hasIt) || std::ranges::any_of(AllPopups, isNamed);
}

}  // namespace UxCatalog
