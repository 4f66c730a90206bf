/*
 * Builds the document that goes to the server with an action, and translates the action into the
 * server's name for it. ServerNames is the list to edit; ActionMapping is worked out from it at
 * compile time, as an array with the action's number as index, so GetActionMapping is a single
 * array access. The constructor does not look at the names: an action without one is built like
 * the rest, and the gap shows only when somebody asks for the name.
 */
#include "session/ZOnlineAction.h"

#include "session/OnlineActionTypes.h"
#include "session/ZTimeManager.h"

#include <boost/json.hpp>

namespace {

using enum EOnlineAction;

// One row of the table. The name is a view of a string literal, which lives as long as the
// program, so what GetActionMapping returns stays valid.
struct ServerName {
    EOnlineAction action;
    std::string_view name;
};

// Rows may stand in any order, since the action's number decides where its name lands. Of two rows
// with the same action the later one wins silently. The names follow the server and not the
// enumerators: RecipeEquip is "ActionHeroEquipTablet", UserSellItem is "ActionSelItem". Changing a
// spelling here therefore changes the name that the server knows. A new action needs a row, or its
// name stays empty.
constexpr ServerName ServerNames[] = {
    {GetOnlineConfig, "ActionGetConfig"},
    {Tutorial, "ActionTutorial"},
    {GetLeaderboard, "ActionGetLeaderboard"},
    {GetCheckLeaderboard, "ActionCheckRankLeaderboard"},
    {ChooseStartedHero, "ActionTutorialChoiceHero"},
    {CraftItem, "ActionCraftItem"},
    {UserBuyItemInShopPack, "ActionBuyItemInShopPackage"},
    {UserSellItem, "ActionSelItem"},
    {UserUseEXPPotion, "ActionExpPotion"},
    {Lottery, "ActionLottery"},
    {RefreshShopPack, "ActionRefreshShopPackage"},
    {ActionShopPackCheck, "ActionShopPackCheck"},
    {MailGiftRecieve, "ActionRecieveGift"},
    {MailGiftRecieveGlobal, "ActionRecieveGiftGlobal"},
    {TaskComplete, "ActionTaskComplete"},
    {SetAvatar, "ActionSetAvatar"},
    {SetFrame, "ActionSetAvatarFrame"},
    {CheckName, "ActionCheckName"},
    {SetName, "ActionSetName"},
    {LinkFacebook, "ActionSetFacebook"},
    {EventInvidualTaskCheckLimit, "ActionEventInvidualTaskCheckLimit"},
    {EventTaskComplete, "ActionEventInvidualTaskComplete"},
    {CharacterEquipItem, "ActionHeroEquipItem"},
    {CharacterEvolveGrade, "ActionHeroEvolution"},
    {CharacterEvolveStar, "ActionHeroEvolutionStar"},
    {CharacterSummon, "ActionHeroSummon"},
    {CharacterUnsummon, "ActionHeroUnSummon"},
    {ChacacrerSkillLevelUp, "ActionHeroSkillUp"},
    {CharacterEvolveQuality, "ActionHeroEvolutionQuality"},
    {CampaignRaid, "ActionRaidTicketCampaign"},
    {CampaignEliteReset, "ActionResetCampaign"},
    {CastleGetOwner, "ActionCastleGetDefend"},
    {CastleGetOwnerLayout, "ActionCastleGetDefendLayout"},
    {CastleSetDefend, "ActionCastleSetDefend"},
    {CastleMatchStart, "ActionCastleStart"},
    {CastleMatchEnd, "ActionCastleEnd"},
    {CastleWorship, "ActionCastleWorship"},
    {CastleCheckStatus, "ActionCastleCheckStatus"},
    {CastleGetHistory, "ActionCastleHistoryIndividual"},
    {CastleGetNodeHistory, "ActionCastleHistory"},
    {CrusadeStart, "ActionCrusadeStart"},
    {CrusadeEnd, "ActionCrusadeEnd"},
    {CrusadeAbandon, "ActionEndVorn"},
    {CrusadeRestore, "ActionRestoreVorn"},
    {CrusadePickTreasure, "ActionPickTreasureVorn"},
    {VORNRequestResult, "ActionMissionEndVorn"},
    {ArenaSetDefendTeam, "ActionSetDefenseTeam"},
    {ArenaV1StartMatch, "ActionArenaStart"},
    {ArenaV1SetDefend, "ActionArenaSetDefend"},
    {ArenaV1EndMatch, "ActionArenaEnd"},
    {ArenaV1TranslateName, "ActionTranslateName"},
    {ArenaV1History, "ActionArenaHistory"},
    {ArenaV1LeavePkMessage, "ActionPkMessage"},
    {RobberySetDefend, "ActionRobSetDefend"},
    {RobberyMatching, "ActionRobMatching"},
    {RobberyHistory, "ActionRobHistory"},
    {RobberyStart, "ActionRobStart"},
    {RobberyEnd, "ActionRobEnd"},
    {RobRevenge, "ActionRobRevenge"},
    {AssaultV2Init, "ActionAssaultInit"},
    {AssaultV2Upgrade, "ActionAssaultUpgrade"},
    {AssaultV2History, "ActionAssaultHistory"},
    {AssaultV2SetDefend, "ActionAssaultSetDefend"},
    {AssaultV2MatchingRank, "ActionAssaultMatching"},
    {AssaultV2Start, "ActionAssaultStart"},
    {AssaultV2End, "ActionAssaultEnd"},
    {TournamentgGeneralInfo, "ActionTournamentRefresh"},
    {TournamentgDetailedInfo, "ActionTournamentDetail"},
    {TournamentGeneralMatches, "ActionTournamentRefreshMatch"},
    {TournamentMatchDetail, "ActionTournamentMatchDetail"},
    {TournamentSetDefense, "ActionTournamentSetDefend"},
    {TournamentSetDefaultDefense, "ActionTournamentSetDefendDefault"},
    {NewArenaInit, "ActionArenaV2Init"},
    {NewArenaFindOpponents, "ActionArenaV2Matching"},
    {NewArenaAbandonCampaign, "ActionArenaV2Abandon"},
    {NewArenaCampaignTimeOut, "ActionArenaV2Timeout"},
    {NewArenaStartMatch, "ActionArenaV2StartMission"},
    {NewArenaEndMatch, "ActionArenaV2EndMission"},
    {NewArenaUpgrade, "ActionArenaV2Upgrade"},
    {NewArenaUsePhoenixDown, "ActionArenaV2UsePhoenixDown"},
    {NewArenaUseHealthPotion, "ActionArenaV2UseHealthPotion"},
    {NewArenaUseFuryPotion, "ActionArenaV2UseFuryPotion"},
    {NewArenaSetDefendTeam, "ActionArenaV2SetDefend"},
    {GuildApprove, "ActionGuildApprove"},
    {GuildCreate, "ActionGuildCreate"},
    {GuildGet, "ActionGuildGet"},
    {GuildJoin, "ActionGuildJoin"},
    {GuildKick, "ActionGuildKick"},
    {GuildLeave, "ActionGuildLeave"},
    {GuildReject, "ActionGuildReject"},
    {GuildSetRole, "ActionGuildRole"},
    {GuildSetSearch, "ActionGuildSearch"},
    {GuildSuggest, "ActionGuildSuggest"},
    {GuildAttendance, "ActionGuildAttendence"},
    {GuildAttendanceReward, "ActionGuildAttendenceReward"},
    {GuildCheckName, "ActionGuildCheckName"},
    {GuildChangeName, "ActionGuildChangeName"},
    {GuildChangeAvatar, "ActionGuildChangeAvatar"},
    {GuildChangeSetting, "ActionGuildUpdateSetting"},
    {GuildChangeNotice, "ActionGuildUpdateNotice"},
    {GuildSendWish, "ActionGuildSendWish"},
    {GuildRecieveWish, "ActionGuildReceiveWish"},
    {GuildReplyWish, "ActionGuildReplyWish"},
    {GuildHistory, "ActionGuildHistory"},
    {GuildHistoryV2, "ActionGuildHistoryV2"},
    {GuildDonate, "ActionGuildDonateItem"},
    {GuildBossAutoStart, "ActionGuildBossAutoStart"},
    {GuildBossStart, "ActionGuildBossStart"},
    {GuildBossMatchMissionStart, "ActionGuildBossMatchStart"},
    {GuildBossMatchMissionEnd, "ActionGuildBossMatchEnd"},
    {GuildBossCurrentRank, "ActionGuildBossInfo"},
    {GuildWarCheckRank, "ActionGuildWarRank"},
    {GuildWarRegister, "ActionGuildWarRegister"},
    {GuildWarMatching, "ActionGuildWarStart"},
    {GuildWarRevenge, "ActionGuildWarRevenge"},
    {GuildWarEnd, "ActionGuildWarBattleEnd"},
    {GuildWarBattleInfo, "ActionGuildWarBattleInfo"},
    {GuildWarBattleHistory, "ActionGuildWarBattleLog"},
    {GuildWarMatchStart, "ActionGuildWarMatchStart"},
    {GuildWarMatchEnd, "ActionGuildWarMatchEnd"},
    {GuildWarBattleQueryDefender, "ActionGuildWarBattleQueryDefender"},
    {TaskInvestmentBuy, "ActionBuyOffer"},
    {HeroTraining, "ActionHeroTraining"},
    {HeroTrainingAccept, "ActionHeroTrainingAccept"},
    {HeroTrainingAuto, "ActionHeroTrainingAuto"},
    {HeroTrainingLevelUp, "ActionHeroTrainingLevelUp"},
    {GemEquip, "ActionHeroEquipGem"},
    {GemRemove, "ActionHeroRemoveGem"},
    {GemUpgrade, "ActionHeroUpgradeGem"},
    {RecipeEquip, "ActionHeroEquipTablet"},
    {RecipeRemove, "ActionHeroRemoveTablet"},
    {GemSell, "ActionSellGem"},
    {RecipeSell, "ActionSellTablet"},
    {MineCollect, "ActionMineCollect"},
    {MineUpgrade, "ActionMineUpgrade"},
    {ResetCurrencyBlock, "ActionResetBlock"},
    {EquipCheer, "ActionHeroEquipCheer"},
    {SendGiftCode, "ActionGiftCode"},
    {SendRefCode, "ActionRefCode"},
    {EventPromoPackCheckLimit, "ActionEventPromoPackCheckLimit"},
    {EventPromoPackBuy, "ActionEventPromoPackBuy"},
    {EventClaimBankChest, "ActionEventBankCollect"},
    {IAPPurchase, "ActionVipAddPoint"},
    {Subscription, "ActionClaimSubscription"},
    {IAPMapping, "ActionIAPMapping"},
    {QuickBuyItem, "ActionQuickByItem"},
    {SelectGiftItem, "ActionOpenGiftBox"},
    {GameResume, "ActionDeviceResume"},
};

// By the number of the action.
constexpr auto ActionMapping = [] {
    // GameResume sets the size, so it has to keep the highest number in the table. A row with a
    // higher one would index past the end, which stops the compilation because this runs as a
    // constant expression. The 1 makes room for number 0: if the highest were 145, there would be
    // 146 places.
    std::array<std::string_view, static_cast<size_t>(GameResume) + 1> names;
    // Numbers without a row keep this value, such as None at 0. Unlike a default view, "" has a
    // data() that is not null.
    names.fill("");
    // GemEquip is 139, so names[139] becomes "ActionHeroEquipGem". The cast is needed because a
    // scoped enum does not turn into an index by itself.
    for (const auto& [action, name] : ServerNames) names[static_cast<size_t>(action)] = name;
    return names;
}();

}  // namespace

ZOnlineAction::ZOnlineAction(EOnlineAction action, const engine::JsonObject& arguments) : Action(action) {
    // Read once, here: an action that waits for a flush keeps the time at which it was made, not
    // that of sending.
    engine::JsonObject data{{"_time", ZTimeManager::GetServerTimeNow()}};
    // The arguments come second and overwrite, so one called "_time" would replace the server's
    // time. An argument "key" simply stands beside it; with no arguments the time is all there is.
    for (const auto& [key, value] : arguments) data[key] = value;
    // Shared and read-only: copies of the action point to the same document, so a growing or
    // copied list does not duplicate the JSON, and no holder can change it for another.
    Data = std::make_shared<const engine::Json>(std::move(data));
}

std::string_view ZOnlineAction::GetActionMapping(EOnlineAction key) {
    // There is no check of the range: the key must lie between 0 and GameResume, which matters for
    // a value cast from a plain number.
    return ActionMapping[static_cast<size_t>(key)];
}
