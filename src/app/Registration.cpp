#include "app/Registration.h"

#include "app/Sentry.h"
#include "app/WelcomeScreen.h"
#include "engine/AssetLoader.h"
#include "engine/ComponentClass.h"
#include "engine/Sprite.h"
#include "engine/Template.h"
#include "engine/WidgetClasses.h"
#include "engine/WorldClasses.h"

void RegisterGame() {
    engine::RegisterSprites();
    engine::RegisterAssetLoader(engine::AssetKind::Template, ".json", engine::LoadTemplate);
    engine::RegisterWidgets();
    engine::RegisterWorldClasses();
    engine::RegisterComponent<Sentry>("Sentry");
    engine::RegisterComponent<WelcomeScreen>("WelcomeScreen");
}
