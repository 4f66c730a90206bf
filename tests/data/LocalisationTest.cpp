/*
 * Checks how texts get into the player's language, first with small made-up files and then with
 * the game's real ones. The fixture's tests go from looking up a key, through choosing and
 * remembering a language, to labels that change on screen and macros inside server texts. The
 * Languages tests use no fixture: they read the shipped files and the server's sources as text and
 * compare them, so an edit to either can fail here without any change to the code.
 */
#include "data/CGameUtility.Localisation.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "data/CUxTextUtility.h"
#include "engine/Frame.h"
#include "engine/Json.h"
#include "engine/Singleton.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Caption.h"
#include "engine/widgets/Label.h"
#include "support/OwnContent.h"
#include "support/TestLog.h"

#include <boost/json.hpp>

#include <ranges>

namespace {

using namespace engine;
using VORN::ELanguage;

class Localisation : public testing::Test {
protected:
    void SetUp() override {
        mContent.Ship("Configs/Localization/vi.txt",
                      R"({"_fight": "Chiến đấu", "_seven": 7, "_none": null})");
        mContent.Ship("Configs/Localization/en.txt", R"({"_fight": "Fight"})");
        // Valid JSON but not an object, which makes Chinese the language that cannot be loaded.
        mContent.Ship("Configs/Localization/cn.txt", "[]");
    }
    void TearDown() override {
        Frame::Reset();
        // The translator is set globally and would otherwise go on translating in the tests that
        // follow.
        SetTranslator(nullptr);
    }

    static Label* Show(const std::string& text) {
        auto* label = SceneObject::Create("Label")->Add<Label>();
        label->SetText(text);
        return label;
    }

    const OwnContent mContent;
};

TEST_F(Localisation, AnswersInTheLanguageOfThePlayer) {
    EXPECT_EQ(CLanguageManager::LoadKey("_fight"), "Chiến đấu");
    EXPECT_EQ(CLanguageManager::LoadKey("_seven"), "7");
    // A null entry is treated like an absent one and answers with the key, while the number 7
    // becomes text.
    EXPECT_EQ(CLanguageManager::LoadKey("_none"), "_none");
    EXPECT_EQ(CLanguageManager::LoadKey("_unknown"), "_unknown");
    CLanguageManager::LoadLanguage(ELanguage::EN);
    Preferences::Save();
    DropAllSingletons();
    // The first lookup after the restart loads the remembered language by itself.
    EXPECT_EQ(CLanguageManager::LoadKey("_fight"), "Fight");
    EXPECT_EQ(CLanguageManager::defaultLanguage, ELanguage::EN);
    CLanguageManager::LoadLanguage(ELanguage::CN);
    // A failed load also drops the language before it, so keys show as they are instead of in
    // English. The choice is remembered all the same.
    EXPECT_FALSE(CLanguageManager::IsLanguageLoaded());
    EXPECT_EQ(CLanguageManager::LoadKey("_fight"), "_fight");
    EXPECT_EQ(CUserCache::GetDefaultLanguage(), ELanguage::CN);
}

TEST_F(Localisation, AMissingCommaIsToldOnceAndWithItsLine) {
    mContent.Ship("Configs/Localization/en.txt", "{\"_fight\": \"Fight\"\n\"_flee\": \"Flee\"}");
    ExpectError("Configs/Localization/en: line 2: syntax error");
    CLanguageManager::LoadLanguage(ELanguage::EN);
    EXPECT_EQ(CLanguageManager::LoadKey("_fight"), "_fight");
    EXPECT_EQ(CLanguageManager::LoadKey("_flee"), "_flee");
    // Two lookups followed the failure, so this also shows that a lookup does not try the broken
    // file again.
    EXPECT_THAT(TestLog::Errors(), testing::SizeIs(1));
}

TEST_F(Localisation, TheDesktopDecidesUntilThePlayerHasChosen) {
    // Each call is a new start of the game. The suggestion has to be made before the default
    // language is loaded, or it would come too late to count.
    const auto start = [](ELanguage desktop) {
        Preferences::Save();
        DropAllSingletons();
        CUserCache::SuggestLanguage(desktop);
        CLanguageManager::LoadDefaultLanguage();
        return CLanguageManager::defaultLanguage;
    };
    EXPECT_EQ(start(ELanguage::EN), ELanguage::EN);
    EXPECT_EQ(start(ELanguage::CN), ELanguage::CN);
    CLanguageManager::LoadLanguage(ELanguage::EN);
    CUserCache::SetLanguageChosen();
    // The desktop says Chinese, but once the choice is marked as the player's the suggestion no
    // longer counts.
    EXPECT_EQ(start(ELanguage::CN), ELanguage::EN);
}

TEST_F(Localisation, ChangesEveryLabelOnTheScreen) {
    Label* fight = Show("_fight");
    fight->Owner()->Add<CUxTextUtility>()->suffixLocalization = "!";
    Label* gone = Show("_fight");
    gone->Owner()->Add<CUxTextUtility>();
    Label* caption = Show("");
    caption->Owner()->Add<Caption>()->SetKey("_fight");
    // As templates write it: a caption, and a suffix for it.
    Label* both = Show("");
    both->Owner()->Add<Caption>()->SetKey("_fight");
    both->Owner()->Add<CUxTextUtility>()->suffixLocalization = "?";
    // The components translate when they get their first frame, not when they are added.
    Frame::Advance(0.1f);
    EXPECT_EQ(fight->Text(), "Chiến đấu!");

    // A destroyed label must not disturb the refresh of the others.
    gone->Owner()->Destroy();
    CLanguageManager::LoadLanguage(ELanguage::EN);
    CLanguageManager::RefreshLocalize();
    EXPECT_EQ(fight->Text(), "Fight!");
    EXPECT_EQ(caption->Text(), "Fight");
    EXPECT_EQ(both->Text(), "Fight?");
    fight->Owner()->SetActive(false);
    // Switching off puts the key back, and switching on translates it anew, suffix included.
    EXPECT_EQ(fight->Text(), "_fight");
    fight->Owner()->SetActive(true);
    EXPECT_EQ(fight->Text(), "Fight!");

    CLanguageManager::RemoveAllLocalize();
    CLanguageManager::LoadLanguage(ELanguage::VI);
    CLanguageManager::RefreshLocalize();
    // After the removal a refresh no longer reaches the label, so it keeps its English text
    // although Vietnamese is loaded.
    EXPECT_EQ(fight->Text(), "Fight!");
}

TEST_F(Localisation, TypesTextsOut) {
    Label* label = Show("Đấu!");
    auto* utility = label->Owner()->Add<CUxTextUtility>();
    utility->isLocalization = false;
    // Four letters in 0.4 seconds make 0.1 each, with the first shown at once. Two frames of 0.11
    // reach 0.22 and so three letters. The letters take up to three bytes in UTF-8, so the text
    // must be cut between characters, not bytes.
    utility->AutoTyping(0.4f);
    EXPECT_EQ(label->Text(), "Đ");
    for (int i = 0; i < 2; ++i) Frame::Advance(0.11f);
    EXPECT_EQ(label->Text(), "Đấu");
    for (int i = 0; i < 3; ++i) Frame::Advance(0.11f);
    EXPECT_EQ(label->Text(), "Đấu!");
}

TEST_F(Localisation, ExpandsWhatServersWrite) {
    // Values are expanded again: "{all}" becomes "{n} {mode}" and then "Bob" and the text looked
    // up for "_fight". "{loop}" names itself, so the expansion has to stop somewhere.
    const std::map<std::string, Value> macro{
        {"n", "Bob"}, {"mode", "loc:_fight"}, {"all", "{n} {mode}"}, {"loop", "{loop}"}};
    const std::pair<const char*, const char*> macros[] = {
        {"Hi {n}!", "Hi Bob!"},         {"{n}", "Bob"}, {"{who}?", "[missing]?"},
        {" {all}.", " Bob Chiến đấu."}, {"a {", "a {"},
    };
    for (const auto& [text, expanded] : macros) {
        EXPECT_EQ(CGameUtility::ExpandStringMacroWithLoc(text, macro, "loc:"), expanded);
    }
    EXPECT_LT(CGameUtility::ExpandStringMacroWithLoc("a {loop} b", macro, "loc:").size(), 1000u);

    // A key ends at a space, a comma or a tag, and each word gets a space after it, the last one
    // too. An empty key leaves nothing but that space or comma.
    const std::pair<const char*, const char*> words[] = {
        {"a _loc._fight, b", "a Chiến đấu, b "},
        {"(_loc._fight,", "(Chiến đấu, "},
        {"<color=#FF0000>_loc._fight</color>", "<color=#FF0000>Chiến đấu</color> "},
        {"</color>_loc._fight", "</color>Chiến đấu "},
        {"_loc.", " "},
        {"_loc.,", ", "},
    };
    for (const auto& [text, expanded] : words) {
        EXPECT_EQ(CGameUtility::ConvertLocalizedKeysInString(text), expanded);
    }
}

// The file is named after the language in small letters, so EN reads en.txt. A missing file gives
// an empty text.
std::string FileOf(ELanguage language) {
    const std::string name = ToLower(EnumName(language)) + ".txt";
    return ReadFile(GameFolders().content / "Configs/Localization" / name).value_or("");
}

std::map<std::string, std::string> TextsOf(ELanguage language) {
    std::map<std::string, std::string> texts;
    // A file that does not parse gives an empty map, not an error of its own.
    ReadValue(ParseJson(FileOf(language)).value_or(JsonObject()), texts);
    return texts;
}

// What stands in braces, for the game to fill in.
std::set<std::string_view> PlacesIn(std::string_view text) {
    std::set<std::string_view> places;
    // The piece before the first brace is no place, so it is dropped: "Hi {n}, {m}!" splits into
    // "Hi ", "n}, " and "m}!", which leaves n and m. The views point into the text, which has to
    // outlive them.
    for (const std::string_view piece : Split(text, '{') | std::views::drop(1))
        places.insert(piece.substr(0, piece.find('}')));
    return places;
}

TEST(Languages, HaveTheSameKeysWithTheSamePlaces) {
    const auto english = TextsOf(ELanguage::EN);
    for (const ELanguage language : {ELanguage::EN, ELanguage::VI, ELanguage::CN}) {
        SCOPED_TRACE(EnumName(language));
        auto texts = TextsOf(language);
        EXPECT_EQ(texts.size(), english.size());
        const std::string file = FileOf(language);
        const auto isEntry = [](std::string_view line) { return Trim(line).starts_with('"'); };
        // A map hides a key that is written twice, but counting the lines that begin with a quote
        // does not. This needs each entry on a line of its own.
        EXPECT_EQ(std::ranges::count_if(Split(file, '\n'), isEntry), std::ssize(texts))
            << "a key stands twice";
        for (const auto& [key, text] : english) {
            // Asking for a missing key adds it with an empty text, which fails here. Together with
            // the equal sizes above, this makes the sets of keys the same.
            EXPECT_NE(texts[key], "") << key;
            EXPECT_EQ(PlacesIn(texts[key]), PlacesIn(text)) << key;
        }
    }
}

// "30,000".
bool HasNumberInGroups(std::string_view text) {
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    // Starts at 1 so that there is a character before the mark. In "30,000" the mark is at 2 and
    // "000" follows, so it counts; in "1.5 s" the group is "5 s" and does not.
    for (size_t mark = text.find_first_of(".,", 1); mark < text.size();
         mark = text.find_first_of(".,", mark + 1)) {
        const std::string_view group = text.substr(mark + 1, 3);
        // The size is checked because all_of would also accept the short or empty group at the end
        // of a text.
        if (isDigit(text[mark - 1]) && group.size() == 3 && std::ranges::all_of(group, isDigit)) return true;
    }
    return false;
}

// The screens count to 30000, below such a text.
TEST(Languages, WriteNumbersAsTheScreensDo) {
    for (const ELanguage language : {ELanguage::EN, ELanguage::VI, ELanguage::CN}) {
        for (const auto& [key, text] : TextsOf(language)) {
            EXPECT_FALSE(HasNumberInGroups(text)) << EnumName(language) << " " << key << ": " << text;
        }
    }
}

// The server's sources below that folder, line by line.
std::vector<std::string> LinesOfServer(std::string_view folder) {
    // Needs the sources beside the content folder. If the folder is missing, the iterator throws,
    // so the tests cannot pass by reading nothing.
    std::vector<std::string> lines;
    for (const auto& file :
         std::filesystem::recursive_directory_iterator(GameFolders().content / "../src/devserver" / folder)) {
        const std::string text = file.is_regular_file() ? ReadFile(file.path()).value_or("") : "";
        for (const std::string_view line : Split(text, '\n')) lines.emplace_back(line);
    }
    return lines;
}

bool IsSentence(std::string_view text) {
    // An empty text fails the first test, so its first character is never read. "Not enough gold."
    // passes; a single word or a file name does not.
    return text.ends_with('.') && text.find(' ') != text.npos && text[0] >= 'A' && text[0] <= 'Z';
}

// A key that is a whole sentence is a refusal's reason. Reworded on the server alone, it would show in
// English.
TEST(Languages, KnowTheServersReasonsByTheirPresentWords) {
    const std::string server = Join(LinesOfServer(""), "\n");
    for (const auto& [key, text] : TextsOf(ELanguage::EN)) {
        if (!key.ends_with('.')) continue;
        // Searched with its quotes, so the reason must stand in the source as one whole literal.
        EXPECT_NE(server.find('"' + key + '"'), std::string::npos) << key;
    }
}

TEST(Languages, ExplainEveryRefusalOfAnAction) {
    const auto english = TextsOf(ELanguage::EN);
    for (const char* folder : {"actions", "game"}) {
        for (const std::string& line : LinesOfServer(folder)) {
            const std::vector<std::string_view> parts = Split(line, '"');
            // Splitting at the quotes puts what stands between them at the odd places: in
            // Refuse("No gold."); that is part 1.
            for (size_t quoted = 1; quoted < parts.size(); quoted += 2) {
                if (!IsSentence(parts[quoted])) continue;
                // English is enough to check, as another test holds the other languages to the
                // same keys.
                EXPECT_TRUE(english.contains(std::string(parts[quoted])))
                    << "Players will read this in English: " << parts[quoted]
                    << "\nGive it a line in each file of content/Configs/Localization.";
            }
        }
    }
}

}  // namespace
