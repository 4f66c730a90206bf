#include "engine/drawing/Palette.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Caption.h"
#include "engine/templates/Kinds.h"
#include "engine/templates/Template.h"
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
#include "engine/widgets/Trimming.h"
#include "engine/widgets/ValueLines.h"

namespace engine {

namespace {

Outfitter gameOutfitter = nullptr;

// A question mark when nobody knows the picture that a template names.
Sprite* PictureNamed(std::string_view name) {
    static const std::unique_ptr<Sprite> unknown = MakeSprite("", "@help");
    auto* sprite = ResolveAsset<Sprite>(name);
    return sprite ? sprite : unknown.get();
}

// What has more room than its letters need keeps to its edge.
Align AlignmentOf(const Words& words) {
    const bool hasRoom = words.kind == Kind::Para || (words.width > 0 && words.kind != Kind::Rank);
    if (words.Is(Words::FromLeft) || (hasRoom && words.Is(Words::Left))) return Align::Left;
    return hasRoom && words.Is(Words::Right) ? Align::Right : Align::Middle;
}

void Write(Label* label, const Words& words) {
    label->SetStyle(TextStyleOf(words));
    label->SetWraps(words.kind == Kind::Para);
    label->SetAlignment(AlignmentOf(words));
    label->strike = words.Is(Words::Strike);
    if (words.caption.empty()) return;
    label->SetText(Translate(words.caption));
    label->Owner()->Add<Caption>()->SetKey(words.caption);
}

Trimming::Form TrimmingOf(const Words& words) {
    switch (words.kind) {
        case Kind::Note: return Trimming::Form::Note;
        case Kind::Rank: return Trimming::Form::Medal;
        case Kind::Ribbon: return Trimming::Form::Ribbon;
        case Kind::Sign: return Trimming::Form::Sign;
        default: break;
    }
    if (words.Is(Words::Tight)) return Trimming::Form::SlimFrame;
    return words.Is(Words::Ribboned) ? Trimming::Form::LitFrame : Trimming::Form::Frame;
}

}  // namespace

void Dress::AsText(SceneObject& object, const Words& words) { Write(object.Add<Label>(), words); }

void Dress::AsValues(SceneObject& object, const Words& words) { Write(object.Add<ValueLines>(), words); }

void Dress::AsTrimmed(SceneObject& object, const Words& words) {
    if (words.Is(Words::Inset | Words::Lit)) return;
    object.Add<Trimming>()->form = TrimmingOf(words);
    if (IsText(words.kind)) AsText(object, words);
}

void Dress::AsIcon(SceneObject& object, const Words& words) {
    auto* icon = object.Add<Icon>();
    icon->name = words.icon;
    icon->size = words.width > 0 ? words.width : MeasuresOf(words).width;
    icon->color = words.colored ? words.color : Palette::Text;
}

void Dress::AsImage(SceneObject& object, const Words& words) {
    auto* image = object.Add<Image>();
    if (!words.icon.empty()) image->SetSprite(PictureNamed(words.icon));
    if (words.colored) image->color = words.color;
}

void Dress::AsCanvas(SceneObject& object, const Words&) { object.Add<Canvas>(); }

void Dress::AsTab(SceneObject& object, const Words& words) {
    object.Add<Tab>()->SetCurrent(words.Is(Words::Lit));
}

void Dress::AsInput(SceneObject& object, const Words& words) {
    object.Add<InputField>();
    object.Add<Caption>()->SetKey(words.caption);
}

void Dress::AsList(SceneObject& object, const Words& words) {
    object.Add<ScrollRect>()->padding = MeasuresOf(words).top;
    object.Add<Trimming>()->form = Trimming::Form::ScrollMark;
}

void Dress::AsBar(SceneObject& object, const Words& words) {
    object.Add<Slider>()->color = words.colored ? words.color : Palette::Blue;
}

void Dress::AsFill(SceneObject& object, const Words& words) {
    object.Get<Image>()->color = words.colored ? words.color : Palette::Green;
}

void DressObject(SceneObject& object, const Words& words) {
    const std::optional<BoxLook> look = DrawsItself(words.kind) ? std::nullopt : LookOf(words);
    if (look) object.Add<Image>()->SetLook(*look);
    if (const auto dress = RowOf(words.kind).dress) dress(object, words);
}

void SetOutfitter(Outfitter outfitter) { gameOutfitter = outfitter; }

void OutfitObject(SceneObject& object, const Words& words) {
    if (gameOutfitter) gameOutfitter(object, words);
    if (IsButton(words.kind)) object.GetOrAdd<Button>();
}

}  // namespace engine
