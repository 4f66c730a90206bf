#include "engine/drawing/Palette.h"
#include "engine/templates/Kinds.h"
#include "engine/templates/TemplateEntry.h"

namespace engine {

namespace {

constexpr float SmallIconSize = 28;
constexpr float IconSize = 40;
constexpr float LargeIconSize = 52;  // on buttons without a caption
constexpr float NoteWidth = 620;

float IconSizeOn(const Words& of) {
    if (of.kind == Kind::Badge || of.kind == Kind::Pill) return SmallIconSize;
    const bool isAlone =
        of.caption.empty() && of.kind != Kind::Box && of.kind != Kind::Tab && of.kind != Kind::Value;
    return isAlone ? LargeIconSize : IconSize;
}

TemplateEntry InnerIcon(const Words& of) {
    TemplateEntry entry{.name = "(icon)"};
    const float size = IconSizeOn(of);
    entry.words = {.kind = Kind::Icon,
                   .width = size,
                   .height = size,
                   .colored = true,
                   .color = of.color,
                   .icon = of.icon};
    // The colour of a button is that of its box.
    const bool isPainted = of.kind == Kind::Button || of.kind == Kind::Badge;
    if (!of.colored || isPainted) entry.words.color = TextStyleOf({.captionOf = of.kind}).color;
    return entry;
}

TemplateEntry InnerCaption(const Words& of) {
    TemplateEntry entry{.name = "(caption)"};
    entry.words = {.kind = Kind::Text, .caption = of.caption, .captionOf = of.kind};
    if (of.kind == Kind::Plain) entry.words.kind = Kind::Head;
    if (of.kind == Kind::Value || of.kind == Kind::Note) {
        entry.words.colored = true;
        entry.words.color = of.kind == Kind::Note ? Palette::Ink : Palette::Muted;
    }
    if (of.kind == Kind::Note) entry.words.kind = Kind::Para;
    const bool takesColor = of.kind == Kind::Tab || of.kind == Kind::Pill || of.kind == Kind::Plain;
    if (of.colored && takesColor && !of.Is(Words::Dark)) {
        entry.words.colored = true;
        entry.words.color = of.color;
    }
    return entry;
}

void AddListContent(TemplateEntry& list) {
    const bool named =
        std::any_of(list.children.begin(), list.children.end(), [](const TemplateEntry& child) {
            return !child.IsBox() && child.words.kind == Kind::Plain && !LiesOnTop(child.words);
        });
    if (!named) list.children.push_back({.name = "Grid"});
}

// Behind those of a board there is only its wood, from which their rows have to stand out.
void DarkenLists(TemplateEntry& board) {
    for (TemplateEntry& child : board.children) {
        if (child.words.kind == Kind::List) child.words.flags |= Words::Dark;
        DarkenLists(child);
    }
}

// In bubbles, and in columns at the left.
void AlignParagraphs(TemplateEntry& entry) {
    for (TemplateEntry& child : entry.children) {
        if (child.words.kind == Kind::Para) child.words.flags |= Words::FromLeft;
        if (child.IsBox()) AlignParagraphs(child);
    }
}

// What the template says of them is added.
void AddValueLabels(TemplateEntry& row) {
    const auto add = [&](const char* name, Kind kind, uint16_t edge, Color color) {
        TemplateEntry label{.name = name,
                            .words = {.kind = kind, .flags = edge, .colored = true, .color = color}};
        TemplateEntry* written = row.Child(name);
        if (!written) return row.children.push_back(std::move(label));
        label.Add(*written);
        *written = std::move(label);
    };
    add("Name", Kind::Text, Words::Left, Palette::Muted);
    add("Value", Kind::Head, Words::Right, Palette::Text);
    add("Gain", Kind::Text, Words::Right, Palette::Green);
}

// The title that a card begins with goes onto a ribbon, that of a panel onto a sign in the lobby bar.
void RaiseTitle(TemplateEntry& entry) {
    const auto first = std::ranges::find_if(entry.children, [](const TemplateEntry& child) {
        return !LiesOnTop(child.words) && !child.words.Is(Words::Hidden);
    });
    const bool isTitled = first != entry.children.end() && first->words.kind == Kind::Title;
    Words& words = entry.words;
    if (isTitled && words.kind == Kind::Panel && !first->words.Is(Words::Edges))
        first->words.kind = Kind::Sign;
    if (words.kind != Kind::Card || words.Is(Words::Tight | Words::Inset)) return;
    if (isTitled && !first->words.Is(Words::Left | Words::Right)) first->words.kind = Kind::Ribbon;
    const auto isRibbon = [](const TemplateEntry& child) { return child.words.kind == Kind::Ribbon; };
    if (std::ranges::any_of(entry.children, isRibbon)) words.flags |= Words::Ribboned;
}

void GiveSize(Words& words) {
    if (words.width > 0) return;
    if (words.kind == Kind::Note) words.width = NoteWidth;
    if (words.kind != Kind::Rank) return;
    words.width = MeasuresOf(words).width;
    words.height = MeasuresOf(words).height;
}

}  // namespace

void AddInnerEntries(TemplateEntry& entry) {
    RaiseTitle(entry);
    GiveSize(entry.words);
    if (entry.words.kind == Kind::Value) AddValueLabels(entry);
    if (entry.words.kind == Kind::Card) DarkenLists(entry);
    const bool isLeftColumn = entry.words.flow == Flow::Column && entry.words.Is(Words::Left);
    if (entry.words.kind == Kind::Bubble || isLeftColumn) AlignParagraphs(entry);
    for (TemplateEntry& child : entry.children) {
        // A text that code writes on a button looks like a caption.
        if (IsButton(entry.words.kind) && child.words.kind == Kind::Text)
            child.words.captionOf = entry.words.kind;
        AddInnerEntries(child);
    }
    Words& words = entry.words;
    if (words.kind == Kind::List) AddListContent(entry);
    if (DrawsItself(words.kind) || words.kind == Kind::Input) return;
    if (words.icon.empty()) words.icon = RowOf(words.kind).icon;
    std::vector<TemplateEntry> inner;
    if (!words.icon.empty()) inner.push_back(InnerIcon(words));
    if (!words.caption.empty()) inner.push_back(InnerCaption(words));
    if (words.kind == Kind::Value) {
        for (TemplateEntry& part : inner) part.words.flags |= Words::Left;
    }
    entry.children.insert(entry.children.begin(), inner.begin(), inner.end());
}

}  // namespace engine
