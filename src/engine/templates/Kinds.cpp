#include "engine/templates/Kinds.h"

#include "engine/drawing/Palette.h"

namespace engine {

namespace {

struct KindEntry {
    Kind kind;
    KindMeasures measures;
    BoxLook (*look)();
    TextStyle (*text)();
};

// In the order of Kind. Measures: top, side, bottom; width, height; gap.
constexpr KindEntry KindEntries[] = {
    {Kind::Plain, {}, nullptr, Look::Head},
    {Kind::Canvas, {}, nullptr, Look::Text},
    {Kind::Panel, {132, 52, 36}, Look::Background, Look::Title},
    {Kind::Popup, {36, 52, 36}, nullptr, Look::Title},
    {Kind::Hud, {20, 40, 24}, nullptr, Look::Title},
    {Kind::Card, {32, 40, 36}, Look::Card, Look::Head},
    {Kind::List, {16, 16, 16, 0, 0, 20}, Look::List, Look::Text},
    {Kind::Cell, {5, 5, 5, 140, 140, 4}, Look::Cell, Look::Small},
    {Kind::Bubble, {14, 24, 16, 0, 0, 12}, nullptr, Look::Paragraph},
    {Kind::Button, {0, 36, 7, 200, 96, 12}, Look::Button, Look::Caption},
    {Kind::Primary, {0, 36, 7, 200, 96, 12}, Look::Primary, Look::PrimaryCaption},
    {Kind::Tab, {0, 24, 0, 250, 84, 12}, nullptr, Look::Caption},
    {Kind::Close, {0, 0, 0, 84, 84}, Look::Close, Look::Caption},
    {Kind::Prev, {0, 0, 7, 84, 84}, Look::Round, Look::Caption},
    {Kind::Next, {0, 0, 7, 84, 84}, Look::Round, Look::Caption},
    {Kind::Input, {0, 28, 0, 300, 96}, Look::Input, Look::Text},
    {Kind::Box, {0, 22, 0, 130, 70, 12}, Look::Counter, Look::Text},
    {Kind::Badge, {0, 14, 0, 40, 40, 8}, Look::Badge, Look::Small},
    {Kind::Pill, {0, 10, 0, 34, 34, 8}, Look::Pill, Look::Small},
    {Kind::Bar, {3, 3, 3, 160, 22}, Look::Bar, Look::Small},
    {Kind::Fill, {}, Look::Fill, Look::Small},
    {Kind::Dim, {}, Look::Dim, Look::Text},
    {Kind::Icon, {0, 0, 0, 40, 40}, nullptr, Look::Text},
    {Kind::Image, {0, 0, 0, 150, 150}, nullptr, Look::Text},
    {Kind::Title, {}, nullptr, Look::Title},
    {Kind::Big, {}, nullptr, Look::Big},
    {Kind::Head, {}, nullptr, Look::Head},
    {Kind::Text, {}, nullptr, Look::Text},
    {Kind::Small, {}, nullptr, Look::Small},
    {Kind::Para, {}, nullptr, Look::Paragraph},
};

constexpr bool AreInOrder() {
    for (size_t i = 0; i < std::size(KindEntries); ++i) {
        if (KindEntries[i].kind != static_cast<Kind>(i)) return false;
    }
    return std::size(KindEntries) == static_cast<size_t>(Kind::Para) + 1;
}
static_assert(AreInOrder());

const KindEntry& EntryOf(Kind kind) { return KindEntries[static_cast<size_t>(kind)]; }

}  // namespace

KindMeasures MeasuresOf(const Words& words) {
    KindMeasures measures = EntryOf(words.kind).measures;
    if (words.flow != Flow::Lines) measures.gap = std::min(measures.gap, 12.0f);
    const bool isButton = words.kind == Kind::Button || words.kind == Kind::Primary;
    if (isButton && words.caption.empty() && !words.icon.empty()) {
        measures.width = measures.height;
        measures.side = 8;
    }
    if (isButton && words.width > 0) measures.side = std::min(measures.side, words.width / 8);
    if (!words.Is(Words::Tight)) return measures;
    const bool isCard = words.kind == Kind::Card;
    measures.gap = isCard ? 12 : 4;
    if (isCard) measures.top = measures.side = measures.bottom = 18;
    return measures;
}

std::optional<BoxLook> LookOf(const Words& words) {
    if (words.kind == Kind::Card && words.Is(Words::Inset)) return Look::InsetCard();
    if (words.kind == Kind::Card && words.Is(Words::Tight)) return Look::TightCard();
    if (words.kind == Kind::Tab) return Look::Tab(words.Is(Words::Lit));
    if (words.kind == Kind::Bubble) return Look::Bubble(words.colored);
    if (words.kind == Kind::Button && words.colored) return Look::Button(words.color);
    if (words.kind == Kind::Badge && words.colored) return Look::Badge(words.color);
    if (words.kind == Kind::Cell && words.colored) return Look::Frame(words.color);
    if (words.kind == Kind::Plain && words.Is(Words::Strike)) {
        const Color line = words.colored ? words.color : Palette::Red;
        return BoxLook{.box = {.top = line, .bottom = line, .corner = 2}};
    }
    if (words.Is(Words::Frame)) return Look::Frame(words.colored ? words.color : Palette::Gold);
    if (words.Is(Words::Lit)) return Look::Lit();
    if (words.Is(Words::Cover) && words.Is(Words::Dark)) return Look::Dark();
    BoxLook (*const look)() = EntryOf(words.kind).look;
    return look ? std::optional(look()) : std::nullopt;
}

TextStyle TextStyleOf(const Words& words) {
    const bool isCaption = words.captionOf != Kind::Plain;
    TextStyle style = EntryOf(isCaption ? words.captionOf : words.kind).text();
    if (words.colored) style.color = words.color;
    return style;
}

bool IsWidget(Kind kind) { return kind >= Kind::Button && kind <= Kind::Pill; }

bool LiesOnTop(const Words& words) {
    switch (words.kind) {
        case Kind::Panel:
        case Kind::Popup:
        case Kind::Hud:
        case Kind::Dim:
        case Kind::Close:
        case Kind::Badge:
        case Kind::Fill: return true;
        default: return words.Is(Words::Cover);
    }
}

}  // namespace engine
