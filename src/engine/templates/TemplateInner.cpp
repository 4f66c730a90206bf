#include "engine/templates/Kinds.h"
#include "engine/templates/TemplateEntry.h"

namespace engine {

namespace {

constexpr float SmallIconSize = 28;
constexpr float IconSize = 40;
constexpr float LargeIconSize = 52;  // on buttons without a caption

float IconSizeOn(const Words& of) {
    if (of.kind == Kind::Badge || of.kind == Kind::Pill) return SmallIconSize;
    const bool isAlone = of.caption.empty() && of.kind != Kind::Box && of.kind != Kind::Tab;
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

// In bubbles, and in columns at the left.
void AlignParagraphs(TemplateEntry& entry) {
    for (TemplateEntry& child : entry.children) {
        if (child.words.kind == Kind::Para) child.words.flags |= Words::FromLeft;
        if (child.IsBox()) AlignParagraphs(child);
    }
}

}  // namespace

void AddInnerEntries(TemplateEntry& entry) {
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
    entry.children.insert(entry.children.begin(), inner.begin(), inner.end());
}

}  // namespace engine
