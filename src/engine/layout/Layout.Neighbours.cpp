// Neighbours of one kind share one size of letters: the smallest that any of them needs.
#include "engine/layout/Layout.h"

#include "engine/layout/LayoutItem.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Rectangle.h"

namespace engine {

namespace {

bool IsHidden(const LayoutItem* item) { return !item->object->IsActive(); }

// Made alike: tabs, rows of one template, cards with the same things on them.
bool IsLike(const LayoutItem& one, const LayoutItem& other) {
    const auto isAlike = [](const LayoutItem* a, const LayoutItem* b) {
        return a->words.kind == b->words.kind && a->words.width == b->words.width &&
               a->words.height == b->words.height;
    };
    return isAlike(&one, &other) &&
           (IsWidget(one.words.kind) || std::ranges::equal(one.content, other.content, isAlike));
}

}  // namespace

// Only where something has changed.
void Layout::MatchNeighbours(const SceneObject& object) {
    if (!object.Rect() || !object.Rect()->mStale) return;
    const auto matchIn = [](const LayoutItem& container) {
        // When a hidden one is shown, all of them are looked at again.
        std::vector<LayoutItem*> rest = container.content;
        std::erase_if(rest, IsHidden);
        while (rest.size() > 1) {
            const LayoutItem& first = *rest.front();
            const auto others = std::ranges::stable_partition(
                rest, [&](const LayoutItem* one) { return IsLike(first, *one); });
            const std::vector<LayoutItem*> neighbours(rest.begin(), others.begin());
            if (neighbours.size() > 1) Match(neighbours);
            rest.erase(rest.begin(), others.begin());
        }
    };
    matchIn(ItemOf(object));
    for (const SceneObject* box : object.Boxes()) matchIn(ItemOf(*box));
    for (const SceneObject* child : object.Children()) MatchNeighbours(*child);
}

// Also what lies at the same place in each of them.
void Layout::Match(const std::vector<LayoutItem*>& neighbours) {
    float smallest = 1;
    for (const LayoutItem* one : neighbours) smallest = std::min(smallest, one->ownScale);
    for (LayoutItem* one : neighbours) {
        const float before = std::min(one->ownScale, std::exchange(one->sharedScale, smallest));
        if (before != std::min(one->ownScale, smallest)) ArrangeAgain(*one);
    }
    const LayoutItem& first = *neighbours.front();
    if (first.words.kind == Kind::List) return;
    for (size_t place = 0; place < first.content.size(); ++place) {
        std::vector<LayoutItem*> parts;
        for (const LayoutItem* one : neighbours) {
            LayoutItem* part = place < one->content.size() ? one->content[place] : nullptr;
            if (part && !IsHidden(part) && IsLike(*first.content[place], *part)) parts.push_back(part);
        }
        if (parts.size() > 1) Match(parts);
    }
}

void Layout::ArrangeAgain(const LayoutItem& item) {
    const bool isPlacedWithOthers = item.object->IsBox() || IsText(item.words.kind);
    SceneObject& owner = isPlacedWithOthers ? *item.object->Parent() : *item.object;
    ItemOf(owner).arrangedFor = {-1, -1};
    ArrangeInside(owner);
}

}  // namespace engine
