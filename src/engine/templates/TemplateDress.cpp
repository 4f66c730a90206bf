#include "engine/SceneObject.h"
#include "engine/drawing/Palette.h"
#include "engine/drawing/Sprite.h"
#include "engine/templates/Caption.h"
#include "engine/templates/Kinds.h"
#include "engine/templates/TemplateBuilder.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Icon.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/ScrollRect.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Tab.h"

namespace engine {

namespace {

// A question mark when nobody knows the picture that a template names.
Sprite* PictureNamed(std::string_view name) {
    static const std::unique_ptr<Sprite> unknown = MakeSprite("", "@help");
    auto* sprite = ResolveAsset<Sprite>(name);
    return sprite ? sprite : unknown.get();
}

void DressText(SceneObject& object, const Words& words) {
    auto* label = object.Add<Label>();
    label->SetStyle(TextStyleOf(words));
    label->SetWraps(words.kind == Kind::Para);
    if (words.Is(Words::FromLeft)) label->SetAlignment(Align::Left);
    label->strike = words.Is(Words::Strike);
    if (words.caption.empty()) return;
    label->SetText(Translate(words.caption));
    object.Add<Caption>()->SetKey(words.caption);
}

void DressIcon(SceneObject& object, const Words& words) {
    auto* icon = object.Add<Icon>();
    icon->name = words.icon;
    icon->size = words.width > 0 ? words.width : 40;
    icon->color = words.colored ? words.color : Palette::Text;
}

void DressImage(SceneObject& object, const Words& words) {
    auto* image = object.Add<Image>();
    if (!words.icon.empty()) image->SetSprite(PictureNamed(words.icon));
    if (words.colored) image->color = words.color;
}

}  // namespace

void DressObject(SceneObject& object, const Words& words) {
    if (IsText(words.kind)) return DressText(object, words);
    if (words.kind == Kind::Icon) return DressIcon(object, words);
    if (words.kind == Kind::Image) return DressImage(object, words);
    if (const std::optional<BoxLook> look = LookOf(words)) {
        auto* image = object.Add<Image>();
        image->SetLook(*look);
        if (words.kind == Kind::Fill) image->color = words.colored ? words.color : Palette::Green;
    }
    switch (words.kind) {
        case Kind::Canvas: object.Add<Canvas>(); break;
        case Kind::Button:
        case Kind::Primary:
        case Kind::Close:
        case Kind::Prev:
        case Kind::Next: object.Add<Button>(); break;
        case Kind::Tab:
            object.Add<Button>();
            object.Add<Tab>()->SetCurrent(words.Is(Words::Lit));
            break;
        case Kind::Input:
            object.Add<InputField>();
            object.Add<Caption>()->SetKey(words.caption);
            break;
        case Kind::List: object.Add<ScrollRect>()->padding = MeasuresOf(words).top; break;
        case Kind::Bar: object.Add<Slider>()->color = words.colored ? words.color : Palette::Blue; break;
        default: break;
    }
}

}  // namespace engine
