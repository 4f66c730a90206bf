#include "engine/layout/LayoutItem.h"

#include "engine/layout/Arrangement.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"

namespace engine {

namespace {

constexpr float LeastListHeight = 180;
// A card that floats over a screen.
constexpr float NarrowestBoard = 768;
constexpr float WidestBoard = 1200;

}  // namespace

uint16_t LayoutItem::Edges() const {
    if (words.kind == Kind::Prev) return Words::Left;
    if (words.kind == Kind::Next) return Words::Right;
    return words.flags & Words::Edges;
}

bool LayoutItem::TakesRoom(bool shown) const {
    const bool keepsPlace = words.kind == Kind::Prev || words.kind == Kind::Next || shown;
    if (LiesOnTop(words) || placedByCode || (!object->IsActive() && !keepsPlace)) return false;
    if (const auto* label = IsText(words.kind) ? object->Get<Label>() : nullptr)
        return !label->Text().empty();
    if (words.kind != Kind::Plain || words.width > 0 || !words.caption.empty() || !words.icon.empty())
        return true;
    if (std::any_of(content.begin(), content.end(), [](const LayoutItem* one) { return one->TakesRoom(); })) {
        return true;
    }
    return object->Get<Widget>() != nullptr;
}

bool LayoutItem::IsListContent() const {
    return container && container->words.kind == Kind::List && words.kind == Kind::Plain && !LiesOnTop(words);
}

bool LayoutItem::InSideColumn() const {
    const Words* around = container ? &container->words : nullptr;
    return around && around->flow == Flow::Column && around->Is(Words::Left | Words::Right);
}

bool LayoutItem::IsFloatingBoard() const {
    if (words.kind != Kind::Card || words.height > 0) return false;
    const LayoutItem* around = container;
    while (around && around->words.kind == Kind::Plain) around = around->container;
    return around && (around->words.kind == Kind::Popup || around->words.kind == Kind::Hud);
}

bool LayoutItem::IsSelfContained() const {
    if (words.width > 0) return words.height > 0;
    return words.Is(Words::Cover) && (words.kind == Kind::Plain || words.kind == Kind::Image);
}

bool LayoutItem::Holds(Kind kind) const {
    if (words.kind == kind) return true;
    if (IsSelfContained()) return false;
    return std::any_of(content.begin(), content.end(),
                       [&](const LayoutItem* one) { return one->Holds(kind); });
}

bool LayoutItem::GrowsWide() const {
    if (words.width > 0 || IsFloatingBoard()) return false;
    if (words.kind != Kind::Plain) return RowOf(words.kind).Is(KindRow::GrowsWide);
    if (words.flow == Flow::Grid) return true;
    return std::any_of(content.begin(), content.end(), [](const LayoutItem* one) {
        return one->TakesRoom() && (one->Edges() & (Words::Left | Words::Right) || one->GrowsWide());
    });
}

bool LayoutItem::GrowsHigh() const {
    if (words.height > 0 || IsFloatingBoard()) return false;
    if (words.kind != Kind::Plain) return RowOf(words.kind).Is(KindRow::GrowsHigh);
    if (words.flow == Flow::Grid) return true;
    return std::any_of(content.begin(), content.end(),
                       [](const LayoutItem* one) { return one->TakesRoom() && one->GrowsHigh(); });
}

bool LayoutItem::IsAlone(float lineWidth) {
    if (RowOf(words.kind).Is(KindRow::OwnLine)) return true;
    return Holds(Kind::List) || Holds(Kind::Input) || WantedWidth() > lineWidth / 2;
}

float LayoutItem::WantedWidth() {
    if (words.width > 0) return words.width;
    if (wantedWidth >= 0) return wantedWidth;
    if (const auto* label = IsText(words.kind) ? object->Get<Label>() : nullptr) {
        return wantedWidth = label->WantedWidth();
    }
    float inner = Arrangement(*this).WantedWidth() + 2 * measures.side;
    // What code has put on a container counts, too.
    if (words.kind == Kind::Plain) {
        for (const Widget* widget : object->Rect()->GetParts().widgets) {
            inner = std::max(inner, widget->WantedWidth());
        }
    }
    if (IsFloatingBoard()) return wantedWidth = std::clamp(inner, NarrowestBoard, WidestBoard);
    return wantedWidth = std::max(inner, measures.width);
}

LayoutItem::Heights LayoutItem::HeightsAt(float width) {
    for (const Heights& before : heights) {
        if (before.width == width) return before;
    }
    heights[1] = heights[0];
    Heights answer{width};
    if (words.height > 0) {
        answer.wanted = answer.least = words.height;
    } else if (const auto* label = IsText(words.kind) ? object->Get<Label>() : nullptr) {
        answer.wanted = answer.least = label->HeightAt(width);
    } else if (measures.height > 0) {
        answer.wanted = answer.least = measures.height;
    } else {
        const Heights inner = Arrangement(*this).HeightsAt(width - 2 * measures.side);
        answer.wanted = inner.wanted + measures.top + measures.bottom;
        answer.least = inner.least + measures.top + measures.bottom;
        if (words.kind == Kind::Plain) {
            for (const Widget* widget : object->Rect()->GetParts().widgets) {
                const float own = widget->HeightAt(width);
                answer.wanted = std::max(answer.wanted, own);
                answer.least = std::max(answer.least, own);
            }
        }
        if (words.kind == Kind::List) answer.least = std::min(answer.wanted, LeastListHeight);
    }
    return heights[0] = answer;
}

}  // namespace engine
