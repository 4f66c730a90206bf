#include "app/Registration.h"

#include "app/StartupScreen.h"
#include "data/DataClasses.h"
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
    RegisterDataClasses();
    engine::RegisterComponent<StartupScreen>("StartupScreen");
}
