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

#include <boost/json.hpp>

namespace {

using namespace engine;
using VORN::ELanguage;

class Localisation : public testing::Test {
protected:
    void SetUp() override {
        mContent.Ship("Configs/Localization/vi.txt",
                      R"({"_fight": "Chiến đấu", "_seven": 7, "_none": null})");
        mContent.Ship("Configs/Localization/en.txt", R"({"_fight": "Fight"})");
        mContent.Ship("Configs/Localization/cn.txt", "[]");
    }
    void TearDown() override {
        Frame::Reset();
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
    EXPECT_EQ(CLanguageManager::LoadKey("_none"), "_none");
    EXPECT_EQ(CLanguageManager::LoadKey("_unknown"), "_unknown");
    CLanguageManager::LoadLanguage(ELanguage::EN);
    Preferences::Save();
    DropAllSingletons();
    EXPECT_EQ(CLanguageManager::LoadKey("_fight"), "Fight");
    EXPECT_EQ(CLanguageManager::defaultLanguage, ELanguage::EN);
    CLanguageManager::LoadLanguage(ELanguage::CN);
    EXPECT_FALSE(CLanguageManager::IsLanguageLoaded());
    EXPECT_EQ(CLanguageManager::LoadKey("_fight"), "_fight");
    EXPECT_EQ(CUserCache::GetDefaultLanguage(), ELanguage::CN);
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
    Frame::Advance(0.1f);
    EXPECT_EQ(fight->Text(), "Chiến đấu!");

    gone->Owner()->Destroy();
    CLanguageManager::LoadLanguage(ELanguage::EN);
    CLanguageManager::RefreshLocalize();
    EXPECT_EQ(fight->Text(), "Fight!");
    EXPECT_EQ(caption->Text(), "Fight");
    EXPECT_EQ(both->Text(), "Fight?");
    fight->Owner()->SetActive(false);
    EXPECT_EQ(fight->Text(), "_fight");
    fight->Owner()->SetActive(true);
    EXPECT_EQ(fight->Text(), "Fight!");

    CLanguageManager::RemoveAllLocalize();
    CLanguageManager::LoadLanguage(ELanguage::VI);
    CLanguageManager::RefreshLocalize();
    EXPECT_EQ(fight->Text(), "Fight!");
}

TEST_F(Localisation, TypesTextsOut) {
    Label* label = Show("Đấu!");
    auto* utility = label->Owner()->Add<CUxTextUtility>();
    utility->isLocalization = false;
    utility->AutoTyping(0.4f);
    EXPECT_EQ(label->Text(), "Đ");
    for (int i = 0; i < 2; ++i) Frame::Advance(0.11f);
    EXPECT_EQ(label->Text(), "Đấu");
    for (int i = 0; i < 3; ++i) Frame::Advance(0.11f);
    EXPECT_EQ(label->Text(), "Đấu!");
}

TEST_F(Localisation, ExpandsWhatServersWrite) {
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

TEST(Languages, HaveTheSameKeys) {
    std::set<std::string> keys[3];
    for (size_t i = 0; i < 3; ++i) {
        const std::string name = ToLower(EnumName(static_cast<ELanguage>(i)));
        const auto file = GameFolders().content / "Configs/Localization" / (name + ".txt");
        const std::optional<Json> table = ParseJson(ReadFile(file).value_or(""));
        ASSERT_TRUE(table && table->is_object()) << name;
        for (const auto& [key, text] : table->get_object()) {
            EXPECT_FALSE(Text(text).empty()) << name << " " << key;
            EXPECT_TRUE(keys[i].insert(key).second) << name << " " << key;
        }
    }
    EXPECT_EQ(keys[0], keys[2]);
    EXPECT_EQ(keys[1], keys[2]);
}

}  // namespace
