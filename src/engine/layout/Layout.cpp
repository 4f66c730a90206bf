#include "engine/layout/Layout.h"

#include "engine/device/Input.h"
#include "engine/layout/Arrangement.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/Trimming.h"

namespace engine {

namespace {

// How far these reach over the corner that they sit on.
constexpr float CloseOverlap = 28;
constexpr float StrikeHeight = 5;
constexpr Vector2 BadgeOverlap{12, 14};
// The ends of a ribbon, and what stays free beside them: the corners, or the button that closes.
constexpr float RibbonEnds = 250, BesideRibbon = 100, BesideClose = 140;
constexpr float RibbonRise = 4;
// Of the letters on a panel's sign: beside the button that leads back.
constexpr Rect SignPlace{222, 20, 560, 96};

bool IsWholeScreen(Kind kind) {
    return kind == Kind::Canvas || kind == Kind::Panel || kind == Kind::Popup || kind == Kind::Hud;
}

// How large the letters of a card's title may be.
float RibbonScale(const LayoutItem& card, float width, float letters) {
    const bool closes = std::ranges::any_of(
        card.content, [](const LayoutItem* item) { return item->words.kind == Kind::Close; });
    const float room = std::max(width - (closes ? BesideClose : BesideRibbon), 1.0f);
    return std::min(1.0f, room / (std::max(letters, Trimming::NarrowestRibbon) + RibbonEnds));
}

bool IsOneLine(const SceneObject& object) {
    const auto* label = object.Get<Label>();
    return label && !label->Wraps();
}

void ForgetMeasures(LayoutItem& item) {
    item.known = true;
    item.content.clear();
    item.wantedWidth = -1;
    item.heights[0] = item.heights[1] = {};
    item.arrangedFor = {-1, -1};
}

// Of what lies over a parent of this size: all of it, or in its middle what has a size of its own.
Rect PlaceInMiddle(LayoutItem& item, Vector2 size) {
    const Kind kind = item.words.kind;
    const bool isMoved = item.placedByCode && !LiesOnTop(item.words);
    const bool hasOwnSize = isMoved || kind == Kind::Close || kind == Kind::Badge || IsText(kind) ||
                            (item.words.width > 0 && kind != Kind::Fill);
    if (!hasOwnSize) return {0, 0, size.x, size.y};
    const float widest = std::max(size.x, item.words.width);
    float width = item.WantedWidth();
    // A line of news is longer than the window that code moves it through.
    if (width > widest && !(isMoved && IsOneLine(*item.object))) width = widest;
    const float height = item.HeightsAt(width).wanted;
    return {(size.x - width) / 2, (size.y - height) / 2, width, height};
}

}  // namespace

LayoutItem& Layout::ItemOf(const SceneObject& object) {
    Rectangle& rectangle = *object.Rect();
    if (!rectangle.mItem) {
        rectangle.mItem = std::make_shared<LayoutItem>();
        rectangle.mItem->object = rectangle.Owner();
    }
    return *rectangle.mItem;
}

void Layout::SetWords(SceneObject& object, const Words& words) {
    LayoutItem& item = ItemOf(object);
    item.words = words;
    item.measures = MeasuresOf(words);
    // Glyphs and pictures are square when only their width is given.
    const bool isSquare = words.kind == Kind::Icon || words.kind == Kind::Image || words.kind == Kind::Cell;
    if (isSquare && words.height == 0) item.words.height = words.width;
    // Code may make it smaller.
    if (words.kind == Kind::Cell) item.words.markedFor = std::max(words.markedFor, words.width);
}

void Layout::SetPlace(SceneObject& object, SceneObject* box, int order) {
    if (!object.Rect()) return;
    ItemOf(object).box = box;
    ItemOf(object).order = order;
}

bool Layout::IsSelfContained(const Rectangle& rectangle) {
    // A group tells the group above it what its children need.
    return rectangle.mItem && rectangle.mItem->IsSelfContained() && !rectangle.GetParts().layoutGroup;
}

bool Layout::LiesOverSiblings(const SceneObject& object) {
    const Rectangle* around = object.Parent() ? object.Parent()->Rect() : nullptr;
    const LayoutItem* item = object.Rect()->mItem.get();
    return item && LiesOnTop(item->words) && around && !around->GetParts().layoutGroup;
}

void Layout::Forget(Rectangle& rectangle) {
    if (LayoutItem* item = rectangle.mItem.get()) item->known = false;
}

void Layout::ForgetPlace(Rectangle& rectangle) {
    if (!rectangle.mItem) return;
    rectangle.mItem->box = nullptr;
    rectangle.mItem->container = nullptr;
    rectangle.mItem->order = std::numeric_limits<int>::max();
}

std::span<SceneObject* const> Layout::Drawn(const SceneObject& object) {
    if (!object.Rect()) return object.Children();
    Refresh(object);
    return ItemOf(object).drawn;
}

// The children of an object and its layout boxes, in the order in which they were written.
std::vector<SceneObject*> Layout::AsWritten(const SceneObject& owner) {
    std::vector<SceneObject*> all(owner.Children().begin(), owner.Children().end());
    const auto orderOf = [](const SceneObject* one) {
        return one->Rect() ? ItemOf(*one).order : std::numeric_limits<int>::max();
    };
    for (SceneObject* box : owner.Boxes()) {
        const auto later = std::find_if(all.begin(), all.end(),
                                        [&](const SceneObject* one) { return orderOf(one) > orderOf(box); });
        all.insert(later, box);
    }
    return all;
}

// Puts an object into its layout box, or into the object around it.
void Layout::Join(const SceneObject& object, LayoutItem& around) {
    const Rectangle& rectangle = *object.Rect();
    LayoutItem& item = ItemOf(object);
    item.container = item.box ? &ItemOf(*item.box) : &around;
    item.placedByCode = rectangle.mPlacedByCode;
    if (rectangle.mSizedByCode) {
        item.words.width = rectangle.mSize.x;
        item.words.height = rectangle.mSize.y;
    }
    if (item.words.kind == Kind::Plain && item.words.Is(Words::Cover)) {
        item.measures = item.container->measures;
    }
    if (item.IsListContent()) item.measures.gap = item.container->measures.gap;
    item.container->content.push_back(&item);
}

// Finds out what lies where in an object and in its layout boxes, and forgets what was measured there.
void Layout::Refresh(const SceneObject& owner) {
    LayoutItem& whole = ItemOf(owner);
    if (whole.known) return;
    whole.drawn = AsWritten(owner);
    ForgetMeasures(whole);
    for (const SceneObject* box : owner.Boxes()) ForgetMeasures(ItemOf(*box));
    for (const SceneObject* one : whole.drawn) {
        if (one->Rect()) Join(*one, whole);
    }
    std::stable_partition(whole.drawn.begin(), whole.drawn.end(), [](const SceneObject* one) {
        const Kind kind = one->Rect() ? ItemOf(*one).words.kind : Kind::Plain;
        return kind != Kind::Badge && kind != Kind::Close;
    });
    // Measuring looks at everything below.
    for (const SceneObject* child : owner.Children()) {
        if (child->Rect()) Refresh(*child);
    }
}

void Layout::Place(SceneObject& top) {
    Refresh(top);
    LayoutItem& item = ItemOf(top);
    Rectangle& rectangle = *top.Rect();
    if (!rectangle.mSizedByCode) {
        Vector2 size = Input::UsualScreen;
        if (!IsWholeScreen(item.words.kind)) {
            size.x = std::min(item.WantedWidth(), Input::UsualScreen.x);
            size.y = item.HeightsAt(size.x).wanted;
        }
        rectangle.mSize = size;
    }
    ArrangeInside(top);
    MatchNeighbours(item.content);
}

void Layout::ArrangeInside(SceneObject& object) {
    Refresh(object);
    LayoutItem& item = ItemOf(object);
    const Vector2 size = object.Rect()->mSize;
    if (std::exchange(item.arrangedFor, size) != size) return ArrangeContent(item, size, {}, 1);
    if (!object.Rect()->mStale) return;
    // All keep their places, but something self-contained further down has changed.
    for (SceneObject* child : object.Children()) {
        if (child->Rect() && child->Rect()->mStale) ArrangeInside(*child);
    }
}

void Layout::ArrangeContent(LayoutItem& container, Vector2 size, Vector2 corner, float scale) {
    if (container.content.empty()) return;
    const KindMeasures& inset = container.measures;
    const Vector2 room{std::max(size.x - 2 * inset.side, 0.0f),
                       std::max(size.y - inset.top - inset.bottom, 0.0f)};
    const Vector2 start = corner + Vector2{inset.side, inset.top} * scale;
    const auto put = [&](const Arrangement::Place& place) {
        const Vector2 at = start + Vector2{place.at.x, place.at.y} * scale;
        Put(*place.item, {at.x, at.y, place.at.width, place.at.height}, place.scale * scale);
    };
    const Arrangement all(container);
    container.ownScale = all.ScaleIn(room);
    const float contentScale = std::min(container.ownScale, container.sharedScale);
    for (const Arrangement::Place& place : all.PlacesIn(room, contentScale)) put(place);
    for (LayoutItem* item : container.content) {
        if (item->TakesRoom()) continue;
        if (!item->TakesRoom(true)) {
            PlaceOnTop(*item, container, size, corner, scale);
            continue;
        }
        // It is hidden, and lies where it will lie when it is shown.
        const Arrangement withIt(container, item);
        for (const Arrangement::Place& place : withIt.PlacesIn(room, withIt.ScaleIn(room))) {
            if (place.item == item) put(place);
        }
    }
}

// What lies over its parent: as large as that, in its middle or on its corner.
void Layout::PlaceOnTop(LayoutItem& item, const LayoutItem& container, Vector2 size, Vector2 corner,
                        float scale) {
    Rect place = PlaceInMiddle(item, size);
    const Kind kind = item.words.kind;
    if (kind == Kind::Ribbon || kind == Kind::Sign) {
        const bool isSign = kind == Kind::Sign;
        place.width = item.WantedWidth();
        item.ownScale = isSign ? std::min(1.0f, SignPlace.width / std::max(place.width, 1.0f))
                               : RibbonScale(container, size.x, place.width);
        const float fit = std::min(item.ownScale, item.sharedScale);
        const Vector2 at{isSign ? SignPlace.x : (size.x - place.width * fit) / 2,
                         (isSign ? SignPlace.Center().y : -RibbonRise) - place.height * fit / 2};
        return Put(item, {corner.x + at.x * scale, corner.y + at.y * scale, place.width, place.height},
                   scale * fit);
    }
    if (kind == Kind::Close) {
        const float overlap = IsWholeScreen(container.words.kind) ? -CloseOverlap : CloseOverlap;
        place.x = size.x - place.width + overlap;
        place.y = -overlap;
    } else if (kind == Kind::Badge) {
        place.x = size.x - place.width + BadgeOverlap.x;
        place.y = -BadgeOverlap.y;
    } else if (kind == Kind::Fill) {
        const KindMeasures& inset = container.measures;
        place = {inset.side, inset.top, size.x - 2 * inset.side, size.y - inset.top - inset.bottom};
    } else if (kind == Kind::Dim && !IsWholeScreen(container.words.kind)) {
        const Vector2 around = Input::UsualScreen;
        place = {-around.x, -around.y, size.x + 2 * around.x, size.y + 2 * around.y};
    }
    if (kind == Kind::Plain && item.words.Is(Words::Strike)) {
        place.y = (size.y - StrikeHeight) / 2;
        place.height = StrikeHeight;
    }
    Put(item, {corner.x + place.x * scale, corner.y + place.y * scale, place.width, place.height}, scale);
}

// `place` has its upper left corner measured downwards in its owner, and the size that it has before it is
// scaled.
void Layout::Put(LayoutItem& item, Rect place, float scale) {
    SceneObject& object = *item.object;
    Rectangle& rectangle = *object.Rect();
    const Rectangle& owner = *object.Parent()->Rect();
    const Vector2 size{place.width, place.height};
    if (!rectangle.mSizedByCode && size != rectangle.mSize) {
        const Vector2 growth = size - std::exchange(rectangle.mSize, size);
        for (const SceneObject* child : object.Children()) {
            if (child->Rect() && child->Rect()->mPlacedByCode)
                child->Rect()->Follow(growth, rectangle.mPivot);
        }
    }
    if (!rectangle.mPlacedByCode) {
        if (scale != item.fit)
            object.SetLocalScale(object.LocalScale() * (scale / std::exchange(item.fit, scale)));
        const Vector2 visible = rectangle.mSize * scale;
        const Vector2 pivot = rectangle.mPivot;
        rectangle.MoveTo(
            {place.x + pivot.x * visible.x - owner.mPivot.x * owner.mSize.x,
             owner.mSize.y - place.y - (1 - pivot.y) * visible.y - owner.mPivot.y * owner.mSize.y});
    }
    if (object.IsBox()) {
        ArrangeContent(item, rectangle.mSize, {place.x, place.y}, scale);
    } else {
        ArrangeInside(object);
    }
}

}  // namespace engine
