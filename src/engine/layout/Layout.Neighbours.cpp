// Neighbours of one kind share one size of letters: the smallest that any of them needs.
#include "engine/layout/Layout.h"

#include "engine/layout/LayoutItem.h"
#include "engine/scene/SceneObject.h"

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

// When a hidden one is shown, all of them are looked at again.
void Layout::MatchNeighbours(std::vector<LayoutItem*> items) {
    std::erase_if(items, IsHidden);
    while (!items.empty()) {
        const LayoutItem& first = *items.front();
        const auto others =
            std::ranges::stable_partition(items, [&](const LayoutItem* one) { return IsLike(first, *one); });
        Match({items.begin(), others.begin()});
        items.erase(items.begin(), others.begin());
    }
}

// Also what lies in them; but each list by itself.
void Layout::Match(std::span<LayoutItem* const> neighbours) {
    float smallest = 1;
    for (const LayoutItem* one : neighbours) smallest = std::min(smallest, one->ownScale);
    std::vector<LayoutItem*> parts;
    for (LayoutItem* one : neighbours) {
        const float before = std::min(one->ownScale, std::exchange(one->sharedScale, smallest));
        if (before != smallest) ArrangeAgain(*one);
        if (one->words.kind == Kind::List) {
            MatchNeighbours(one->content);
        } else {
            parts.insert(parts.end(), one->content.begin(), one->content.end());
        }
    }
    if (!parts.empty()) MatchNeighbours(std::move(parts));
}

void Layout::ArrangeAgain(const LayoutItem& item) {
    const bool isPlacedWithOthers = item.object->IsBox() || IsText(item.words.kind);
    SceneObject& owner = isPlacedWithOthers ? *item.object->Parent() : *item.object;
    ItemOf(owner).arrangedFor = {-1, -1};
    ArrangeInside(owner);
}

}  // namespace engine
