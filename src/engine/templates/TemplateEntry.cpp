#include "engine/templates/TemplateEntry.h"

#include "engine/Text.h"
#include "engine/drawing/Painter.h"
#include "engine/scene/ComponentClass.h"

#include <boost/json.hpp>

#include <set>

namespace engine {

namespace {

constexpr int LongestRange = 1000;
constexpr int LayerCount = 32;
constexpr float LargestScale = 100;

// "Slot_0..4" stands for five names, everything else for itself.
void AddNames(std::string_view piece, std::vector<std::string>& names) {
    const size_t dots = piece.find("..");
    if (dots != piece.npos) {
        const std::string_view start = piece.substr(0, dots);
        const std::string_view stem = start.substr(0, start.find_last_not_of("0123456789") + 1);
        const std::optional<int> first = ParseNumber<int>(start.substr(stem.size()));
        const std::optional<int> last = ParseNumber<int>(piece.substr(dots + 2));
        // One that is too long names nothing, which is reported.
        if (first && last && int64_t{*last} - *first >= LongestRange) return;
        if (first && last) {
            for (int64_t i = *first; i <= *last; ++i) names.push_back(std::string(stem) + ToText(i));
            return;
        }
    }
    names.emplace_back(piece);
}

// The names that one key stands for, as in "Raid, Raid_N". Layout boxes may be called anything.
std::vector<std::string> NamesOf(std::string_view key) {
    if (key.starts_with('(')) return {std::string(key)};
    std::vector<std::string> names;
    for (const std::string_view piece : Split(key, ',')) AddNames(Trim(piece), names);
    return names;
}

// The JSON library keeps the last of two equal keys, so they are looked for in the text itself.
void FindRepeatedKeys(std::string_view text, std::vector<std::string>& mistakes) {
    std::vector<std::set<std::string_view>> open;
    int line = 1;
    std::string_view last;  // the text before a colon is a key
    for (size_t i = 0; i < text.size(); ++i) {
        const char letter = text[i];
        if (letter == '\n') ++line;
        if (letter == '{') open.emplace_back();
        if (letter == '}' && !open.empty()) open.pop_back();
        if (letter == ':' && !open.empty() && !open.back().insert(last).second) {
            mistakes.push_back("line " + ToText(line) + ": '" + std::string(last) + "' is there twice");
        }
        if (letter == '/' && i + 1 < text.size()) {
            const bool toLineEnd = text[i + 1] == '/';
            const size_t end = std::min(toLineEnd ? text.find('\n', i) : text.find("*/", i), text.size());
            line += static_cast<int>(std::count(text.begin() + static_cast<ptrdiff_t>(i),
                                                text.begin() + static_cast<ptrdiff_t>(end), '\n'));
            i = toLineEnd ? end - 1 : end + 1;
        }
        if (letter == '"') {
            const size_t begin = ++i;
            while (i < text.size() && text[i] != '"') i += text[i] == '\\' ? 2 : 1;
            last = text.substr(begin, std::min(i, text.size()) - begin);
        }
    }
}

// Reads a tree of entries and knows where it is, for the reports.
class EntryReader {
public:
    explicit EntryReader(std::vector<std::string>& mistakes) : mMistakes(mistakes) {}

    void Read(const Json& value, TemplateEntry& entry) {
        if (const JsonObject* object = value.if_object()) {
            for (const auto& [key, member] : *object) ReadKey(key, member, entry);
            std::set<std::string_view> names;
            FindTwins(entry, names);
        } else if (value.is_string()) {
            ReadLine(value.get_string(), entry);
        } else {
            Report("wants a line of words, or an object");
        }
    }

private:
    void ReadKey(std::string_view key, const Json& value, TemplateEntry& entry) {
        if (!key.starts_with('.')) return ReadChildren(key, value, entry);
        const std::string_view about = key.substr(1);
        if (about.empty()) {
            ReadLine(Text(value), entry);
        } else if (about == "states") {
            ReadStates(value, entry);
        } else if (std::isupper(static_cast<unsigned char>(about.front()))) {
            ReadPart(about, value, entry);
        } else if (!ReadPlace(about, value, entry)) {
            Report("'" + std::string(key) + "' is unknown, or its value is not of its kind");
        }
    }

    void ReadChildren(std::string_view key, const Json& value, TemplateEntry& entry) {
        std::vector<std::string> names = NamesOf(key);
        if (names.empty()) Report("'" + std::string(key) + "' names nothing");
        for (std::string& name : names) {
            std::string above = std::exchange(mPath, PathBelow(mPath, name));
            TemplateEntry& child = entry.children.emplace_back();
            child.name = std::move(name);
            Read(value, child);
            mPath = std::move(above);
        }
    }

    void ReadLine(std::string_view line, TemplateEntry& entry) {
        std::vector<std::string> mistakes;
        entry.words = ReadWords(line, mistakes);
        for (const std::string& mistake : mistakes) Report(mistake);
    }

    void ReadStates(const Json& value, TemplateEntry& entry) {
        const JsonObject* states = value.if_object();
        if (!states) return Report("'.states' wants an object: state and seconds");
        for (const auto& [name, line] : *states) {
            std::vector<std::string> mistakes;
            entry.states.push_back(ReadAnimatorState(name, Text(line), mistakes));
            for (const std::string& mistake : mistakes)
                Report(".states/" + std::string(name) + ": " + mistake);
        }
    }

    void ReadPart(std::string_view component, const Json& value, TemplateEntry& entry) {
        const JsonObject* fields = value.if_object();
        if (!fields) return Report("'." + std::string(component) + "' wants an object: field and value");
        TemplateEntry::Part& part = entry.parts.emplace_back();
        part.component = component;
        for (const auto& [field, content] : *fields) part.fields.emplace_back(field, content);
    }

    static bool ReadVector(const Json& value, Vector3& vector) {
        float numbers[3] = {};
        if (!internal::ReadNumbers(value, numbers)) return false;
        vector = {numbers[0], numbers[1], numbers[2]};
        return true;
    }

    // One number for all three axes, or three.
    static bool ReadScale(const Json& value, Vector3& scale) {
        const std::optional<float> all = As<float>(value);
        Vector3 read = Vector3::One() * all.value_or(1);
        if (!all && !ReadVector(value, read)) return false;
        if (std::max({std::abs(read.x), std::abs(read.y), std::abs(read.z)}) > LargestScale) return false;
        scale = read;
        return true;
    }

    static bool ReadPlace(std::string_view key, const Json& value, TemplateEntry& entry) {
        if (key == "position") return ReadVector(value, entry.position);
        if (key == "rotation") return ReadVector(value, entry.angles);
        if (key == "scale") return ReadScale(value, entry.scale);
        if (key == "layer") {
            const std::optional<int> layer = As<int>(value);
            const bool exists = layer && *layer >= 0 && *layer < LayerCount;
            if (exists) entry.layer = *layer;
            return exists;
        }
        if (key != "tag") return false;
        entry.tag = Text(value);
        return true;
    }

    // Children of boxes are children of the object, too.
    void FindTwins(const TemplateEntry& entry, std::set<std::string_view>& names) {
        for (const TemplateEntry& child : entry.children) {
            if (child.IsBox()) {
                FindTwins(child, names);
            } else if (!names.insert(child.name).second) {
                Report("'" + child.name + "' is there twice");
            }
        }
    }

    void Report(const std::string& what) {
        const std::string line = MistakeAt(mPath, what);
        // A box and the object around it find the same twins.
        if (std::find(mMistakes.begin(), mMistakes.end(), line) == mMistakes.end()) mMistakes.push_back(line);
    }

    std::vector<std::string>& mMistakes;
    std::string mPath;
};

}  // namespace

TemplateEntry* TemplateEntry::Child(std::string_view childName) {
    for (TemplateEntry& child : children) {
        if (child.name == childName) return &child;
        if (!child.IsBox()) continue;
        if (TemplateEntry* found = child.Child(childName)) return found;
    }
    return nullptr;
}

void TemplateEntry::Add(const TemplateEntry& more) {
    words.Add(more.words);
    if (!more.states.empty()) states = more.states;
    parts.insert(parts.end(), more.parts.begin(), more.parts.end());
    if (!more.tag.empty()) tag = more.tag;
    if (more.layer) layer = more.layer;
    if (more.position != Vector3()) position = more.position;
    if (more.angles != Vector3()) angles = more.angles;
    if (more.scale != Vector3::One()) scale = more.scale;
    for (const TemplateEntry& child : more.children) {
        TemplateEntry* own = Child(child.name);
        if (own) {
            own->Add(child);
        } else {
            children.push_back(child);
        }
    }
}

std::string PathBelow(std::string_view path, std::string_view name) {
    return path.empty() ? std::string(name) : Format("{0}/{1}", path, name);
}

std::string MistakeAt(std::string_view path, std::string_view what) {
    return path.empty() ? std::string(what) : Format("{0}: {1}", path, what);
}

TemplateEntry ReadTemplateEntry(std::string_view file, std::vector<std::string>& mistakes) {
    TemplateEntry entry;
    std::string why;
    const std::optional<Json> value = ParseJson(file, &why, JsonComments::Allow);
    if (!value) {
        mistakes.push_back(why);
        return entry;
    }
    FindRepeatedKeys(file, mistakes);
    EntryReader(mistakes).Read(*value, entry);
    return entry;
}

}  // namespace engine
