/*
 * Takes colour tags out of a text and notes where they stood. ReadMarkup consumes its source from
 * the front, and each change refers to a byte offset in the cleaned text, so the changes come out
 * in order.
 */
#include "engine/widgets/Markup.h"

#include "engine/HexColor.h"

namespace engine {

namespace {

constexpr std::string_view ColorTag = "<color=#";
constexpr std::string_view ColorEnd = "</color>";

// The colour of a tag at the start of `text`, and the tag's length; 0 when there is none.
size_t ReadColorTag(std::string_view text, Color& color) {
    const size_t end = text.starts_with(ColorTag) ? text.find('>') : text.npos;
    if (end == text.npos) return 0;
    const std::optional<Color> read = ParseHexColor(text.substr(ColorTag.size(), end - ColorTag.size()));
    if (!read) return 0;
    color = *read;
    // For "<color=#F2B84B>" the end is at 14 and the length 15; it is never 0, which means no tag.
    return end + 1;
}

}  // namespace

MarkedText ReadMarkup(std::string_view source) {
    MarkedText marked;
    // Colours of the tags still open, so that closing an inner one returns to the outer.
    std::vector<Color> open;
    while (!source.empty()) {
        const size_t tag = std::min(source.find('<'), source.size());
        marked.text += source.substr(0, tag);
        source.remove_prefix(tag);
        if (source.empty()) break;
        Color color;
        // Tested first, so "<<color=#F2B84B>" shows the tag as text.
        if (source.starts_with("<<")) {
            marked.text += '<';
            source.remove_prefix(2);
        } else if (const size_t length = ReadColorTag(source, color)) {
            open.push_back(color);
            marked.changes.push_back({marked.text.size(), color, true});
            source.remove_prefix(length);
        } else if (source.starts_with(ColorEnd) && !open.empty()) {
            open.pop_back();
            marked.changes.push_back(
                {marked.text.size(), open.empty() ? Color() : open.back(), !open.empty()});
            source.remove_prefix(ColorEnd.size());
        } else {
            // Takes only the "<", so what follows is read afresh.
            marked.text += '<';
            source.remove_prefix(1);
        }
    }
    return marked;
}

}  // namespace engine
