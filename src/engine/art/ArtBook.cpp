/*
 * Reads named entries of text from the "Art" folder and looks them up by section and name. The
 * files are read once, when the first lookup creates the Book, and again after the singletons are
 * dropped. Find leaves a missing name to the caller, while Entry and Number throw a ParseError.
 * The views that Find and Entry return point into the Book and end with it.
 */
#include "engine/art/ArtBook.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/device/Files.h"

#include <array>
#include <map>

namespace engine::ArtBook {

namespace {

// The position is the number of the Section, so both have to keep the same order.
constexpr std::array<const char*, 4> SectionNames{"Drawings", "Inks", "Figures", "Moves"};

using Entries = std::map<std::string, std::string, std::less<>>;

// An entry is "name: words", and lines that begin with a space continue it. Blank lines and those
// that start with "//" are passed over without ending the entry. A file that cannot be read adds
// nothing.
void ReadEntries(const std::filesystem::path& file, Entries& entries) {
    const std::string text = ReadFile(file).value_or("");
    // Points into the map, whose elements stay where they are when others are added.
    std::string* words = nullptr;
    for (const std::string_view line : Split(text, '\n')) {
        if (Trim(line).empty() || Trim(line).starts_with("//")) continue;
        if (line.front() == ' ' && words) {
            *words += line;
            continue;
        }
        const size_t colon = line.find(':');
        // emplace does not overwrite: of two entries with one name, the words read first stay.
        const auto [entry, isNew] = entries.emplace(line.substr(0, colon), Trim(line.substr(colon + 1)));
        if (!isNew || colon == line.npos) {
            LogError(Format("{0}: '{1}' is no new name", file.filename().string(), entry->first));
        }
        words = &entry->second;
    }
}

struct Book : Singleton<Book> {
    Book() {
        for (size_t i = 0; i < sections.size(); ++i) {
            const std::filesystem::path path = GameFolders().content / "Art" / SectionNames[i];
            ReadEntries(path.string() + ".txt", sections[i]);
            // With an error code a missing folder gives no files instead of an exception, so a
            // section may consist of its ".txt" file alone.
            std::error_code noFolder;
            for (const auto& file : std::filesystem::directory_iterator(path, noFolder)) {
                ReadEntries(file, sections[i]);
            }
        }
    }

    std::array<Entries, SectionNames.size()> sections;
};

const Entries& EntriesOf(Section section) { return Book::Instance()->sections[static_cast<size_t>(section)]; }

}  // namespace

std::optional<std::string_view> Find(Section section, std::string_view name) {
    const Entries& entries = EntriesOf(section);
    const auto found = entries.find(name);
    if (found == entries.end()) return std::nullopt;
    return found->second;
}

std::string_view Entry(Section section, std::string_view name) {
    if (const std::optional<std::string_view> words = Find(section, name)) return *words;
    throw ParseError{Format("Art/{0} has no '{1}'", SectionNames[static_cast<size_t>(section)], name)};
}

std::vector<std::string> Names(Section section) {
    std::vector<std::string> names;
    // The map is ordered, so the names come out sorted.
    for (const auto& [name, words] : EntriesOf(section)) names.push_back(name);
    return names;
}

std::vector<std::string_view> Words(std::string_view text) {
    std::vector<std::string_view> words = Split(text, ' ');
    // Split leaves an empty piece between neighbouring spaces: "a  b" has three pieces, of which
    // two are words.
    std::erase(words, "");
    return words;
}

float Number(std::string_view word) {
    if (const std::optional<float> number = ParseNumber<float>(word)) return *number;
    throw ParseError{Format("'{0}' is no number", word)};
}

}  // namespace engine::ArtBook
