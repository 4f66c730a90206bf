/*
 * Calls the registering functions of the engine and of each part of the game, one after another,
 * and then tells the state transitions where their texts come from. It keeps no state of its own.
 * It has to run before anything is looked up by name.
 */
#include "app/Registration.h"

#include "battle/control/BattleControl.h"
#include "battle/entities/EntityClasses.h"
#include "battle/entities/fsm/CJsonStateTransitionInfo.h"
#include "data/CDlcUtility.h"
#include "data/DataClasses.h"
#include "engine/assets/AssetLoader.h"
#include "engine/drawing/Sprite.h"
#include "engine/templates/Template.h"
#include "engine/widgets/WidgetClasses.h"
#include "engine/world/WorldClasses.h"
#include "features/FeatureManagers.h"
#include "match/MatchClasses.h"
#include "match/modes/arena/CArenaV1Mode.h"
#include "match/modes/assault/CAssaultV2Mode.h"
#include "match/modes/boss/CBossMode.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "match/modes/castle/CCastleMode.h"
#include "match/modes/intro/CHookMode.h"
#include "match/modes/multi/CMultiMode.h"
#include "match/modes/replay/CReplayViewerMode.h"
#include "match/modes/robbery/CRobberyMode.h"
#include "presentation/PresentationClasses.h"
#include "session/SessionClasses.h"
#include "ui/framework/UxClasses.h"
#include "ui/screens/account/AccountScreens.h"
#include "ui/screens/arena/ArenaScreens.h"
#include "ui/screens/artisan/ArtisanScreens.h"
#include "ui/screens/assault/AssaultScreens.h"
#include "ui/screens/boss/BossScreens.h"
#include "ui/screens/campaign/CampaignScreens.h"
#include "ui/screens/castle/CastleScreens.h"
#include "ui/screens/chat/ChatScreens.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/crusade/CrusadeScreens.h"
#include "ui/screens/events/EventScreens.h"
#include "ui/screens/guild/GuildScreens.h"
#include "ui/screens/heroes/HeroScreens.h"
#include "ui/screens/inventory/InventoryScreens.h"
#include "ui/screens/journal/JournalScreens.h"
#include "ui/screens/lobby/LobbyScreens.h"
#include "ui/screens/lottery/LotteryScreens.h"
#include "ui/screens/mine/MineScreens.h"
#include "ui/screens/post/PostScreens.h"
#include "ui/screens/purchases/PurchaseScreens.h"
#include "ui/screens/realtime/RealTimeScreens.h"
#include "ui/screens/robbery/RobberyScreens.h"
#include "ui/screens/shop/ShopScreens.h"
#include "ui/screens/startup/StartupScreens.h"
#include "ui/screens/training/TrainingScreens.h"
#include "ui/screens/war/WarScreens.h"

// These are plain calls, so they run in the order written, unlike static objects in different
// source files, whose order of construction is not fixed. A new folder needs both its header above
// and its call here; a header alone registers nothing.
void RegisterGame() {
    engine::RegisterSprites();
    // Ties the template kind and the ending ".json" to the function that loads them. It passes the
    // function itself, so nothing is loaded here.
    engine::RegisterAssetLoader(engine::AssetKind::Template, ".json", engine::LoadTemplate);
    engine::RegisterWidgets();
    engine::RegisterWorldClasses();
    RegisterDataClasses();
    RegisterControlClasses();
    RegisterEntityClasses();
    RegisterMatchClasses();
    // Each mode of play has its own function, apart from the match classes they belong with, so a
    // mode can be added or left out by one line.
    RegisterAssaultMode();
    RegisterCampaignMode();
    RegisterCastleMode();
    RegisterArenaMode();
    RegisterBossMode();
    RegisterRobberyMode();
    RegisterReplayViewerMode();
    RegisterPresentationClasses();
    RegisterHookMode();
    RegisterMultiMode();
    RegisterSessionClasses();
    RegisterFeatureManagers();
    RegisterUxFramework();
    RegisterInventoryScreens();
    RegisterHeroScreens();
    RegisterGuildScreens();
    RegisterTrainingScreens();
    RegisterAssaultScreens();
    RegisterWarScreens();
    RegisterCampaignScreens();
    RegisterCastleScreens();
    RegisterArenaScreens();
    RegisterCrusadeScreens();
    RegisterPostScreens();
    RegisterMineScreens();
    RegisterBossScreens();
    RegisterArtisanScreens();
    RegisterPurchaseScreens();
    RegisterRobberyScreens();
    RegisterShopScreens();
    RegisterStartupScreens();
    RegisterLobbyScreens();
    RegisterChatScreens();
    RegisterEventScreens();
    RegisterJournalScreens();
    RegisterLotteryScreens();
    RegisterRealTimeScreens();
    RegisterAccountScreens();
    // The lambda runs when a text is asked for, not now, so no config is read during registration.
    // This is also the only place here that joins the transitions to CDlcUtility.
    CJsonStateTransitionInfo::SetTextSource(
        [](const std::string& resourcePath) { return CDlcUtility::GetConfig(resourcePath); });
}
