#include "engine/templates/Kinds.h"

#include "engine/drawing/Palette.h"
#include "engine/widgets/ValueLines.h"

namespace engine {

namespace {

using enum KindRow::Trait;
using namespace Dress;

constexpr float RoomBelowRibbon = 68;

// In the order of Kind. Measures: top, side, bottom; width, height; gap.
// clang-format off
constexpr KindRow Rows[] = {
    {Kind::Plain, "", GivesWay, {}, nullptr, Look::Head},
    {Kind::Canvas, "canvas", 0, {}, nullptr, Look::Text, AsCanvas},
    {Kind::Panel, "panel", OnTop, {132, 52, 36}, Look::Background, Look::Title},
    {Kind::Popup, "popup", OnTop, {36, 52, 36}, nullptr, Look::Title},
    {Kind::Hud, "hud", OnTop, {20, 40, 24}, nullptr, Look::Title},
    {Kind::Card, "card", GivesWay | GrowsWide | GrowsHigh | OwnLine, {32, 40, 36}, Look::Card, Look::Head, AsTrimmed},
    {Kind::List, "list", GivesWay | GrowsWide | GrowsHigh, {16, 16, 16, 0, 0, 20}, Look::List, Look::Text, AsList},
    {Kind::Cell, "cell", 0, {5, 5, 5, 140, 140, 4}, Look::Cell, Look::Small},
    {Kind::Bubble, "bubble", GivesWay, {14, 24, 16, 0, 0, 12}, nullptr, Look::Paragraph},
    {Kind::Value, "value", GivesWay | GrowsWide | OwnLine, {0, 20, 0, 380, 60, 14}, ValueRowLook, Look::Text},
    {Kind::Note, "note", OnTop, {150, 56, 52}, nullptr, Look::Text, AsTrimmed},
    {Kind::Button, "button", Widget | Clicks | Stretches, {0, 36, 7, 200, 96, 12}, Look::Button, Look::Caption},
    {Kind::Primary, "primary", Widget | Clicks | Stretches, {0, 36, 7, 200, 96, 12}, Look::Primary, Look::PrimaryCaption},
    {Kind::Tab, "tab", Widget | Clicks | Stretches, {0, 24, 0, 250, 84, 12}, nullptr, Look::Caption, AsTab},
    {Kind::Close, "close", Widget | Clicks | OnTop, {0, 0, 0, 84, 84}, Look::Close, Look::Caption, nullptr, "close"},
    {Kind::Prev, "prev", Widget | Clicks, {0, 0, 7, 84, 84}, Look::Round, Look::Caption, nullptr, "chevron-left"},
    {Kind::Next, "next", Widget | Clicks, {0, 0, 7, 84, 84}, Look::Round, Look::Caption, nullptr, "chevron-right"},
    {Kind::Input, "input", Widget | GivesWay | GrowsWide, {0, 28, 0, 300, 96}, Look::Input, Look::Text, AsInput},
    {Kind::Box, "box", Widget, {0, 22, 0, 130, 70, 12}, Look::Counter, Look::Text},
    {Kind::Badge, "badge", Widget | OnTop, {0, 14, 0, 40, 40, 8}, Look::Badge, Look::Small},
    {Kind::Pill, "pill", Widget, {0, 10, 0, 34, 34, 8}, Look::Pill, Look::Small},
    {Kind::Bar, "bar", GivesWay | GrowsWide, {3, 3, 3, 160, 22}, Look::Bar, Look::Small, AsBar},
    {Kind::Fill, "fill", OnTop, {}, Look::Fill, Look::Small, AsFill},
    {Kind::Dim, "dim", OnTop, {}, Look::Dim, Look::Text},
    {Kind::Icon, "icon", 0, {0, 0, 0, 40, 40}, nullptr, Look::Text, AsIcon},
    {Kind::Image, "image", 0, {0, 0, 0, 150, 150}, nullptr, Look::Text, AsImage},
    {Kind::Title, "title", OnlyText | OwnLine, {}, nullptr, Look::Title, AsText},
    {Kind::Big, "big", OnlyText, {}, nullptr, Look::Big, AsText},
    {Kind::Head, "head", OnlyText | OwnLine, {}, nullptr, Look::Head, AsText},
    {Kind::Text, "text", OnlyText, {}, nullptr, Look::Text, AsText},
    {Kind::Small, "small", OnlyText, {}, nullptr, Look::Small, AsText},
    {Kind::Para, "para", OnlyText | GivesWay | OwnLine, {}, nullptr, Look::Paragraph, AsText},
    {Kind::Values, "values", OnlyText | GivesWay | GrowsWide | OwnLine, {}, nullptr, Look::Text, AsValues},
    {Kind::Rank, "rank", OnlyText, {0, 0, 0, 120, 100}, nullptr, Look::Big, AsTrimmed},
    {Kind::Ribbon, "ribbon", OnlyText | OnTop, {}, nullptr, Look::Title, AsTrimmed},
    {Kind::Sign, "sign", OnlyText | OnTop, {}, nullptr, Look::Big, AsTrimmed},
};
// clang-format on

constexpr bool AreInOrder() {
    for (size_t i = 0; i < std::size(Rows); ++i) {
        if (Rows[i].kind != static_cast<Kind>(i)) return false;
    }
    return std::size(Rows) == static_cast<size_t>(Kind::Count);
}
static_assert(AreInOrder(), "every kind needs its row, in the order of Kind");

// Among those of other players: the colour of one's own chat messages.
BoxLook OwnRow() {
    BoxLook look = Look::Tab(true);
    look.face.top = Look::Bubble(true).box.top;
    look.face.bottom = Look::Bubble(true).box.bottom;
    return look;
}

}  // namespace

std::span<const KindRow> KindRows() { return Rows; }

const KindRow& RowOf(Kind kind) { return Rows[static_cast<size_t>(kind)]; }

KindMeasures MeasuresOf(const Words& words) {
    KindMeasures measures = RowOf(words.kind).measures;
    if (words.flow != Flow::Lines) measures.gap = std::min(measures.gap, 12.0f);
    const bool isButton = words.kind == Kind::Button || words.kind == Kind::Primary;
    if (isButton && words.caption.empty() && !words.icon.empty()) {
        measures.width = measures.height;
        measures.side = 8;
    }
    if (isButton && words.width > 0) measures.side = std::min(measures.side, words.width / 8);
    if (words.Is(Words::Ribboned)) measures.top = RoomBelowRibbon;
    if (!words.Is(Words::Tight)) return measures;
    const bool isCard = words.kind == Kind::Card;
    measures.gap = isCard ? 12 : 4;
    if (isCard) measures.top = measures.side = measures.bottom = 18;
    // Its columns lie below those of the list above it.
    if (isCard && words.Is(Words::Lit)) measures.side += RowOf(Kind::List).measures.side;
    return measures;
}

std::optional<BoxLook> LookOf(const Words& words) {
    if (words.kind == Kind::Card && words.Is(Words::Inset)) return Look::InsetCard();
    if (words.kind == Kind::Card && words.Is(Words::Lit)) return OwnRow();
    if (words.kind == Kind::List && words.Is(Words::Dark)) return Look::DarkList();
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
    BoxLook (*const look)() = RowOf(words.kind).look;
    return look ? std::optional(look()) : std::nullopt;
}

TextStyle TextStyleOf(const Words& words) {
    const bool isCaption = words.captionOf != Kind::Plain;
    TextStyle style = RowOf(isCaption ? words.captionOf : words.kind).text();
    if (words.colored) style.color = words.color;
    if (words.kind == Kind::Sign) style.color = Palette::Ink;
    if (style.color == Palette::Ink || style.color == Palette::OnGold) style.outline = 0;
    return style;
}

}  // namespace engine
