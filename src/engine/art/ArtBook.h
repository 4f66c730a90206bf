#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// All that is written below `content/Art`. Each entry is a name, a colon and its words, which may go on in
// indented lines.
namespace engine::ArtBook {

// A folder of `Art`, or a file.
enum class Section { Drawings, Inks, Figures, Moves };

// The words of an entry, or none.
std::optional<std::string_view> Find(Section section, std::string_view name);
// The same; throws ParseError when there is no such entry.
std::string_view Entry(Section section, std::string_view name);
// In alphabetical order.
std::vector<std::string> Names(Section section);

// What stands between the blanks of a text.
std::vector<std::string_view> Words(std::string_view text);
// Throws ParseError when the word is none.
float Number(std::string_view word);

}  // namespace engine::ArtBook
