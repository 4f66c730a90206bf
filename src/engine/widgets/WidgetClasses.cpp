#include "engine/widgets/WidgetClasses.h"

#include "engine/layout/GridGroup.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/LineGroup.h"
#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Icon.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/ScrollBar.h"
#include "engine/widgets/ScrollRect.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Tab.h"

namespace engine {

void CanvasGroup::Describe(ClassTable<CanvasGroup>& table) {
    table.Field("Opacity", &CanvasGroup::opacity).Field("HitTest", &CanvasGroup::hitTest);
}

void RegisterWidgets() {
    RegisterComponent<Button>("Button");
    RegisterComponent<Canvas>("Canvas");
    RegisterComponent<CanvasGroup>("CanvasGroup");
    RegisterComponent<GridGroup>("GridGroup");
    RegisterComponent<Icon>("Icon");
    RegisterComponent<Image>("Image");
    RegisterComponent<InputField>("InputField");
    RegisterComponent<Label>("Label");
    RegisterComponent<LayoutElement>("LayoutElement");
    RegisterComponent<LineGroup>("LineGroup");
    RegisterComponent<Rectangle>("Rectangle");
    RegisterComponent<ScrollBar>("ScrollBar");
    RegisterComponent<ScrollRect>("ScrollRect");
    RegisterComponent<Slider>("Slider");
    RegisterComponent<Tab>("Tab");
}

}  // namespace engine
