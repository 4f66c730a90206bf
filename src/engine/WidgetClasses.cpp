/*
 * Registers the interface components under the names by which text refers to them, and ties two
 * fields of CanvasGroup to names of their own.
 */
#include "engine/WidgetClasses.h"

#include "engine/Button.h"
#include "engine/Canvas.h"
#include "engine/CanvasGroup.h"
#include "engine/ComponentClass.h"
#include "engine/GridGroup.h"
#include "engine/Icon.h"
#include "engine/Image.h"
#include "engine/InputField.h"
#include "engine/Label.h"
#include "engine/LayoutElement.h"
#include "engine/LineGroup.h"
#include "engine/Rectangle.h"
#include "engine/ScrollBar.h"
#include "engine/ScrollRect.h"
#include "engine/Slider.h"
#include "engine/Tab.h"

namespace engine {

void CanvasGroup::Describe(ClassTable<CanvasGroup>& table) {
    // The member pointers give the table access to the fields of any CanvasGroup. The names are
    // separate from the members, so renaming `opacity` leaves "Opacity" as it is.
    table.Field("Opacity", &CanvasGroup::opacity).Field("HitTest", &CanvasGroup::hitTest);
}

void RegisterWidgets() {
    // Each text is independent of its C++ type: renaming a class changes nothing for those who use
    // the name, while changing the text does.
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
