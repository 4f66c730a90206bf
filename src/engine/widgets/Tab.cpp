#include "engine/widgets/Tab.h"

#include "engine/drawing/Palette.h"
#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Icon.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

namespace engine {

namespace {

// Of a tab's icon or caption. A colour that the template gave it stays.
Color TabColor(Color color, bool current) {
    if (color != Palette::Text && color != Palette::Muted) return color;
    return current ? Palette::Text : Palette::Muted;
}

}  // namespace

void Tab::SetCurrent(bool current) {
    mCurrent = current;
    Owner()->GetOrAdd<Image>()->SetLook(Look::Tab(current));
    // Some captions are written by code, on a child.
    for (const auto parts : {Owner()->Boxes(), Owner()->Children()}) {
        for (const SceneObject* part : parts) {
            if (auto* label = part->Get<Label>()) label->SetColor(TabColor(label->GetColor(), current));
            if (auto* icon = part->Get<Icon>()) icon->color = TabColor(icon->color, current);
        }
    }
}

void Tab::Describe(ClassTable<Tab>& table) { table.Field("Current", &Tab::mCurrent); }

}  // namespace engine
