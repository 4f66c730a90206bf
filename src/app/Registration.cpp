#include "app/Registration.h"

#include "app/Sentry.h"
#include "app/StartupScreen.h"
#include "app/WelcomeScreen.h"
#include "battle/control/BattleControl.h"
#include "battle/entities/EntityClasses.h"
#include "battle/entities/fsm/CJsonStateTransitionInfo.h"
#include "data/CDlcUtility.h"
#include "data/DataClasses.h"
#include "engine/ComponentClass.h"
#include "engine/assets/AssetLoader.h"
#include "engine/drawing/Sprite.h"
#include "engine/templates/Template.h"
#include "engine/widgets/WidgetClasses.h"
#include "engine/world/WorldClasses.h"
#include "features/FeatureManagers.h"
#include "match/MatchClasses.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "match/modes/intro/CHookMode.h"
#include "presentation/PresentationClasses.h"
#include "session/SessionClasses.h"
#include "ui/framework/UxClasses.h"
#include "ui/screens/inventory/InventoryScreens.h"

void RegisterGame() {
    engine::RegisterSprites();
    engine::RegisterAssetLoader(engine::AssetKind::Template, ".json", engine::LoadTemplate);
    engine::RegisterWidgets();
    engine::RegisterWorldClasses();
    RegisterDataClasses();
    RegisterControlClasses();
    RegisterEntityClasses();
    RegisterMatchClasses();
    RegisterCampaignMode();
    RegisterPresentationClasses();
    RegisterHookMode();
    RegisterSessionClasses();
    RegisterFeatureManagers();
    RegisterUxFramework();
    RegisterInventoryScreens();
    CJsonStateTransitionInfo::SetTextSource(
        [](const std::string& resourcePath) { return CDlcUtility::GetConfig(resourcePath); });
    engine::RegisterComponent<StartupScreen>("StartupScreen");
    engine::RegisterComponent<Sentry>("Sentry");
    engine::RegisterComponent<WelcomeScreen>("WelcomeScreen");
}
