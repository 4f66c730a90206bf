/*
 * Registers the shared interface components with the engine, each under a text name, and installs
 * Outfit, which gives buttons and lists made from templates their component. RegisterUxFramework
 * is the single way in and calls the four groups and the dialogs in turn. CUxConfig is private to
 * this code, so other code can reach it only by its registered name; once started, it hands its
 * scene name to CUxManager.
 */
#include "ui/framework/UxClasses.h"

#include "engine/scene/ComponentClass.h"
#include "engine/templates/Kinds.h"
#include "engine/templates/Template.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/ButtonParts.h"
#include "ui/framework/buttons/CUxButtonWithSlider.h"
#include "ui/framework/cells/CUxAvatarItem.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/framework/cells/CUxCharacterItem.h"
#include "ui/framework/cells/HeroSlots.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CScrollRect.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/framework/lists/ContentSizeFitter.h"
#include "ui/framework/lists/CustomViews.h"
#include "ui/framework/lists/GridLayoutGroups.h"
#include "ui/framework/widgets/CUxCountDown.h"
#include "ui/framework/widgets/CUxFollow.h"
#include "ui/framework/widgets/CUxNotification.h"
#include "ui/framework/widgets/SmallWidgets.h"

using engine::RegisterComponent;

namespace {

// Stands in the first scene that has an interface, and starts the manager there.
class CUxConfig : public engine::Component {
public:
    // Binds the text name "DefaultScene" to the member, so the value can come from data; changing
    // the text would break data that uses it.
    static void Describe(engine::ClassTable<CUxConfig>& table) {
        table.Field("DefaultScene", &CUxConfig::DefaultScene);
    }

protected:
    // Reads DefaultScene, so the field must have its value before the component starts.
    void Started() override { CUxManager::Init(DefaultScene); }

private:
    std::string DefaultScene;
};

// The two tests are independent of each other, and an object of any other kind is left as it is.
void Outfit(engine::SceneObject& object, const engine::Words& words) {
    // An object that already has an engine::Button keeps it, so a template can choose its own
    // button class without getting a second one.
    if (engine::IsButton(words.kind) && !object.Get<engine::Button>()) object.Add<CUxButton>();
    // A scroll view that is already there is kept, but its rowName is overwritten with the row
    // name from the template.
    if (words.kind == engine::Kind::List) object.GetOrAdd<CUxScrollView>()->rowName = words.rows;
}

// The text is the key by which a component is found, and the compiler does not tie it to the
// class. When a class is renamed, the text must stay, or the data that names it must change too.
void RegisterButtons() {
    RegisterComponent<CSwitchButton>("CSwitchButton");
    RegisterComponent<CUxAnimation>("CUxAnimation");
    RegisterComponent<CUxButton>("CUxButton");
    RegisterComponent<CUxButtonBasic>("CUxButtonBasic");
    RegisterComponent<CUxButtonSound>("CUxButtonSound");
    RegisterComponent<CUxButtonSpriteActive>("CUxButtonSpriteActive");
    RegisterComponent<CUxButtonSpriteSwitcher>("CUxButtonSpriteSwitcher");
    RegisterComponent<CUxButtonWithSlider>("CUxButtonWithSlider");
}

void RegisterLists() {
    RegisterComponent<ContentSizeFitter>("ContentSizeFitter");
    RegisterComponent<CScrollRect>("CScrollRect");
    RegisterComponent<CUxCustomGridView>("CUxCustomGridView");
    RegisterComponent<CUxCustomPanel>("CUxCustomPanel");
    RegisterComponent<CUxCustomScrollView>("CUxCustomScrollView");
    RegisterComponent<CUxGridLayoutGroup>("CUxGridLayoutGroup");
    RegisterComponent<CUxGridLayoutGroupV2>("CUxGridLayoutGroupV2");
    RegisterComponent<CUxScrollView>("CUxScrollView");
}

// What is filled with a hero, a user or a reward goes here, even when it is a button, like
// CUxButtonCharacter.
void RegisterCells() {
    RegisterComponent<CUxAvatarItem>("CUxAvatarItem");
    RegisterComponent<CUxButtonCharacter>("CUxButtonCharacter");
    RegisterComponent<CUxButtonSelection>("CUxButtonSelection");
    RegisterComponent<CUxButtonUser>("CUxButtonUser");
    RegisterComponent<CUxCharacterItem>("CUxCharacterItem");
    RegisterComponent<CUxHeroPickItem>("CUxHeroPickItem");
    RegisterComponent<CUxSampleItem>("CUxSampleItem");
    RegisterComponent<CUxSampleReward>("CUxSampleReward");
}

void RegisterWidgets() {
    RegisterComponent<CUxCountDown>("CUxCountDown");
    RegisterComponent<CUxDraggable>("CUxDraggable");
    RegisterComponent<CUxFollow>("CUxFollow");
    RegisterComponent<CUxNotification>("CUxNotification");
    RegisterComponent<CUxPop>("CUxPop");
    RegisterComponent<CUxPopupList>("CUxPopupList");
    RegisterComponent<CUxRectBox>("CUxRectBox");
    RegisterComponent<CUxSpin>("CUxSpin");
}

}  // namespace

// Must run before anything is built that names one of these components or relies on Outfit for its
// button or list.
void RegisterUxFramework() {
    engine::SetOutfitter(Outfit);
    RegisterComponent<CUxConfig>("CUxConfig");
    RegisterButtons();
    RegisterLists();
    RegisterCells();
    RegisterWidgets();
    Dialogs::Register();
}
