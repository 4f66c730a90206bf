#include "engine/Json.h"
#include "engine/Text.h"
#include "engine/device/Files.h"

#include <unordered_set>

using namespace engine;

namespace {

std::vector<std::string_view> WordsIn(std::string_view text) {
    constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    std::vector<std::string_view> words;
    for (size_t end = 0;;) {
        const size_t begin = text.find_first_of(Letters, end);
        if (begin == text.npos) return words;
        end = std::min(text.find_first_not_of(Letters, begin), text.size());
        words.push_back(text.substr(begin, end - begin));
    }
}

// All words of the sources but those of their comments.
std::unordered_set<std::string> WordsOfTheCode() {
    std::unordered_set<std::string> words;
    for (const auto& file : std::filesystem::recursive_directory_iterator(GameFolders().content / "../src")) {
        const std::string text = file.is_regular_file() ? ReadFile(file.path()).value_or("") : "";
        for (const std::string_view line : Split(text, '\n')) {
            for (const std::string_view word : WordsIn(line.substr(0, line.find("// ")))) words.emplace(word);
        }
    }
    return words;
}

void GatherKeys(const Json& value, std::set<std::string>& keys) {
    for (const Json& item : Items(value)) GatherKeys(item, keys);
    for (const auto& [key, member] : Members(value)) {
        keys.emplace(key);
        GatherKeys(member, keys);
    }
}

// Those of figures and graphs of skills are followed by ShippedSkills, texts by Languages.
bool IsFollowedElsewhere(const std::filesystem::path& file) {
    const std::string folder = file.parent_path().filename();
    return folder == "Skills" || folder == "FSM" || folder == "Localization";
}

// Nobody would miss what a misspelt key should have said: the game takes the default.
TEST(ContentKeys, AreWordsOfTheCode) {
    // What the content calls things of its own: traits, the parts of a made-up name, codes of gifts.
    const std::set<std::string_view> names{"Heavy", "Raider", "Ranged", "Trade", "LANTERN", "miller"};
    const std::unordered_set<std::string> code = WordsOfTheCode();
    for (const char* folder : {"Configs", "Server"}) {
        for (const auto& file :
             std::filesystem::recursive_directory_iterator(GameFolders().content / folder)) {
            if (!file.is_regular_file() || IsFollowedElsewhere(file.path())) continue;
            std::set<std::string> keys;
            if (const auto json =
                    ParseShared(ReadFile(file.path()).value_or(""), nullptr, JsonComments::Allow))
                GatherKeys(*json, keys);
            for (const std::string& key : keys) {
                for (const std::string_view word : WordsIn(key)) {
                    EXPECT_TRUE(code.contains(std::string(word)) || names.contains(word))
                        << file.path().filename() << " has the key \"" << key << "\", which nothing reads";
                }
            }
        }
    }
}

}  // namespace
