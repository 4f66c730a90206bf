/*
 * Loads templates written as text in the tests and checks the objects, fields, colours and
 * messages that come of them. Use puts the files into a store held in memory and makes it the
 * place where assets are looked up; Build and Need then work as they do for code of the game.
 * Lookups that fail are gathered and can be taken with TakeMissing. The last test turns from these
 * small files to the templates that ship.
 */
#include "app/Registration.h"
#include "engine/Frame.h"
#include "engine/Numbers.h"
#include "engine/assets/AssetLoader.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Caption.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/Tab.h"
#include "engine/widgets/WidgetClasses.h"
#include "support/Sight.h"
#include "support/TestLog.h"

#include <boost/json.hpp>

namespace {

using namespace engine;
using testing::ElementsAre;

class GiftRow : public Component {
public:
    Ref<SceneObject> face;
    Ref<Label> name;
    int rows = 0;
    std::string found;

    static void Describe(ClassTable<GiftRow>& table) {
        // A template fills these fields by name, as in \".GiftRow\": { \"Rows\": 3 }. For the two
        // references it gives the name of an object, which is then searched for.
        table.Field("Face", &GiftRow::face).Field("Name", &GiftRow::name).Field("Rows", &GiftRow::rows);
    }

protected:
    // Everything below it is there, hidden or not.
    void Created() override { found = Owner()->FindPath("Send/Text") ? "all" : "not all"; }
};

// Adds nothing: its fields have to come from the Describe it inherits.
class SmallGiftRow : public GiftRow {};

// Templates that exist only for a test.
class MemorySource : public AssetSource {
public:
    explicit MemorySource(std::map<std::string, std::string> files) : mFiles(std::move(files)) {
        // Goes over the member, since the parameter has been moved from. The list is kept because
        // Paths hands out a reference to it.
        for (const auto& [path, content] : mFiles) mPaths.push_back(path);
    }
    const std::vector<std::string>& Paths() const override { return mPaths; }
    bool Read(const std::string& path, std::string& content) const override {
        // Throws for a path that is not in the map, so it may be asked for those in Paths alone.
        content = mFiles.at(path);
        return true;
    }

private:
    std::map<std::string, std::string> mFiles;
    std::vector<std::string> mPaths;
};

// The resolver captures nothing and finds the current store here.
AssetStore* testedStore = nullptr;

class TemplateTest : public testing::Test {
protected:
    void SetUp() override {
        RegisterAssetLoader(AssetKind::Template, ".json", LoadTemplate);
        // The classes stay registered from test to test, and the presence of one tells that all
        // were registered before.
        if (FindComponentClass("GiftRow")) return;
        RegisterWidgets();
        RegisterSprites();
        RegisterComponent<GiftRow>("GiftRow");
        RegisterComponent<SmallGiftRow>("SmallGiftRow");
    }
    void TearDown() override {
        // The objects go first, while the store their templates came from still exists; the store
        // itself lasts until the fixture is destroyed. TakeMissing is called for its effect, so
        // that failed lookups do not show up in the next test.
        Frame::Reset();
        SetAssetResolver(nullptr);
        SetTranslator(nullptr);
        TakeMissing();
    }

    void Use(std::map<std::string, std::string> files) {
        // A second call within a test gives up the store before it, and the pointer has to follow.
        mStore = std::make_unique<AssetStore>(std::make_unique<MemorySource>(std::move(files)));
        testedStore = mStore.get();
        SetAssetResolver([](std::string_view path, AssetKind kind) { return testedStore->Load(path, kind); });
    }

    std::unique_ptr<AssetStore> mStore;
};

TEST_F(TemplateTest, BuildsWhatCodeLooksUp) {
    ExpectError("nothing fits");
    ExpectError("Row has no");
    Use({{"Row.json", R"_({ ".": "card tight", ".GiftRow": { "Face": "Face", "Name": "Name", "Rows": 3 },
            ".states": { "Idle": "1.2 loop", "Hit": "0.3 then Idle when State=3 show Send" },
            "Face": "image left 100x100",
            "(words)": { ".": "column left", "Name": "text gold = _name", "Gift": "small" },
            "Slot_0..2": "cell", "Raid, Raid_N": "",
            "Send": { ".": "button hidden", "Text": "text" } })_"},
         {"Other.json", R"_({ "Gift": { ".": "Row", "Name": "= _other", "More": "icon @gift" } })_"},
         {"Same.json", R"_("Row")_"}});
    SceneObject* row = Build("Row");
    ASSERT_TRUE(row);
    EXPECT_EQ(row->Name(), "Row(Clone)");
    std::vector<std::string> names;
    for (const SceneObject* child : row->Children()) names.push_back(child->Name());
    // Names in round brackets are boxes for the layout and no children: Name and Gift take their
    // place in the row. \"Slot_0..2\" stands for three objects and \"Raid, Raid_N\" for two, which
    // makes nine.
    EXPECT_THAT(names,
                ElementsAre("Face", "Name", "Gift", "Slot_0", "Slot_1", "Slot_2", "Raid", "Raid_N", "Send"));

    const auto gift = Need<GiftRow>(row, "");
    ASSERT_TRUE(gift);
    // Created was called when the whole tree stood, including the hidden Send and its text.
    EXPECT_EQ(gift->found, "all");
    EXPECT_EQ(gift->face, row->Child(0));
    EXPECT_EQ(gift->name, Need<Label>(row, "Name"));
    EXPECT_EQ(gift->rows, 3);
    EXPECT_EQ(Need(row, "//Text"), Need(row, "Send/Text"));
    // Meets the condition \"when State=3\" of Hit, which shows Send.
    row->Get<Animator>()->SetInteger("State", 3);
    EXPECT_TRUE(row->FindChild("Send")->IsActiveInHierarchy());

    const SceneObject* other = Build("Other");
    // Gift is a whole Row whose Name gets another text, while More is added to it. Without a
    // translator the key itself is shown.
    EXPECT_EQ(other->FindPath("Gift/Name")->Get<Label>()->Text(), "_other");
    EXPECT_TRUE(other->FindPath("Gift/More"));
    EXPECT_EQ(Build("Same")->ChildCount(), 9);
    EXPECT_TRUE(TakeMissing().empty());

    EXPECT_FALSE(Need<Animator>(row, "Send/Text"));
    EXPECT_FALSE(Need(row, "Board//Exit"));
    Use({{"Bad.json", R"_({ ".GiftRow": { "Face": "Fase" } })_"}});
    Build("Bad");
    // In the order of the failures: two from Need, one from a field of Bad that names no object.
    EXPECT_THAT(TakeMissing(),
                ElementsAre("Row has no Animator at 'Send/Text'", "Row has no SceneObject at 'Board//Exit'",
                            "Bad(Clone): nothing fits GiftRow's Face = 'Fase'"));
}

TEST_F(TemplateTest, CodeMovesOnToAnotherTab) {
    Use({{"Tabs.json", R"_({ "Goods": "tab lit = _goods", "Guild": "tab = _guild", "Vip": "tab gold = _vip",
            "Row": { ".": "", ".SmallGiftRow": { "Rows": 2 } } })_"}});
    SceneObject* tabs = Build("Tabs");
    const auto colorOf = [tabs](std::string_view name) {
        // The words of a tab are in a box of its own, which is not among its children.
        return tabs->FindChild(name)->Boxes().front()->Get<Label>()->GetColor();
    };
    const Color current = colorOf("Goods"), other = colorOf("Guild"), own = colorOf("Vip");
    EXPECT_TRUE(Need<Tab>(tabs, "Goods")->IsCurrent());
    EXPECT_NE(current, other);
    // True for Guild and Vip, false for Goods, whose second letter is an 'o'.
    for (const char* name : {"Goods", "Guild", "Vip"}) Need<Tab>(tabs, name)->SetCurrent(name[1] != 'o');
    EXPECT_EQ(colorOf("Goods"), other);
    EXPECT_EQ(colorOf("Guild"), current);
    EXPECT_EQ(colorOf("Vip"), own) << "its colour is the template's";
    EXPECT_EQ(Need<GiftRow>(tabs, "Row")->rows, 2) << "a derived class has the fields of its base";
}

TEST_F(TemplateTest, TheGroundOfAListIsDarkWhereItsRowsNeedIt) {
    Use({{"Lists.json", R"_({ ".": "canvas", "Room": { ".": "panel row",
            "Cards": "list 300x300", "Lines": "list dark 300x300",
            "Board": { ".": "card row 700x400", "Cards": "list 300x300", "Lines": "list dark 300x300" } } })_"}});
    SceneObject* lists = Build("Lists");
    // Half the size of the 2048 x 1152 that places are measured in, hence the factor 0.5 below.
    const Bitmap picture = PaintPicture(1024, 576, [](Painter& painter) { Canvas::PaintAll(painter); });
    const auto lightOf = [&](std::string_view list) {
        const Vector2 middle = Sight::MiddleOf(*Need(lists, list)) * 0.5f;
        // Places count from the lower edge and rows from the upper one, so y is turned round. The
        // shift and mask pick one byte of the pixel as a measure of its brightness.
        return picture.Row(576 - Round(middle.y))[Round(middle.x)] >> 8 & 0xFF;
    };
    EXPECT_GT(lightOf("Room/Cards"), lightOf("Room/Lines"));
    // On a card both lists have the same ground, so \"dark\" makes a difference on the panel
    // alone.
    EXPECT_EQ(lightOf("Room/Board/Cards"), lightOf("Room/Board/Lines"));
}

TEST_F(TemplateTest, ScenesHoldTheWorldAndTheInterface) {
    Use({{"Scenes/Town.json", R"_({
        "Eye": { ".position": "0 6 -12", ".rotation": "25 0 0", ".tag": "MainCamera" },
        "Ground": { ".scale": 2, "Tower": { ".position": "3 0 4", ".layer": 8 } },
        "Canvas": { ".": "canvas", "Panels": "", "(top)": { "Town": "Town" } } })_"},
         {"Town.json", R"_({ ".": "panel", "Name": "title" })_"}});
    SceneObject* listener = SceneObject::Create("Listener");
    // The load clears the scene before it calls its listeners; one that went with it would hear
    // nothing.
    listener->SurviveSceneLoads();
    std::string found;
    // Called when the new scene stands, so it can already find the Tower.
    Scene::OnLoad().Add(listener, [&found] { found = Scene::Name() + "/" + Scene::Find("Tower")->Name(); });
    ASSERT_TRUE(Scene::Load("Town"));
    EXPECT_EQ(found, "Town/Tower");
    // Removed so that the count below covers just Eye, Ground and Canvas.
    listener->DestroyNow();
    EXPECT_EQ(Scene::Roots().size(), 3u);
    EXPECT_EQ(Scene::FindTagged("MainCamera"), Scene::Find("Eye"));
    // Ground is scaled by 2, which turns 3, 0, 4 into 6, 0, 8.
    EXPECT_TRUE(Close(Scene::Find("Tower")->Position(), {6, 0, 8}));
    EXPECT_EQ(Scene::Find("Tower")->Layer(), 8);
    EXPECT_FALSE(Scene::Find("Tower")->Rect());
    // Both fill the canvas. The box \"(top)\" has no part in the path.
    EXPECT_EQ(Scene::Find("Canvas/Town")->Rect()->Size(), Scene::Find("Canvas")->Rect()->Size());
    EXPECT_EQ(Scene::Find("Canvas/Panels")->Rect()->Size(), Scene::Find("Canvas")->Rect()->Size());
}

TEST_F(TemplateTest, CaptionsComeBackInTheCurrentLanguage) {
    Use({{"Row.json", R"_({ "Name": "text = _name" })_"}});
    SceneObject* name = Build("Row")->FindChild("Name");
    auto* label = name->Get<Label>();
    EXPECT_EQ(label->Text(), "_name");
    SetTranslator([](std::string_view key) { return key == "_name" ? "Name" : "?"; });
    // The label built before the translator was set shows the new words without being built again.
    EXPECT_EQ(label->Text(), "Name");
    // Words set by code stay while the object is hidden. Showing it brings the caption back.
    label->SetText("Ilse");
    name->SetActive(false);
    EXPECT_EQ(label->Text(), "Ilse");
    name->SetActive(true);
    EXPECT_EQ(label->Text(), "Name");
}

TEST_F(TemplateTest, NamesEveryMistake) {
    AllowErrors();
    struct Case {
        std::string file;
        std::string mistake;
    };
    // Each file has one mistake, and the message names the path to it, or the line where the text
    // itself is wrong. A box does not make a name unique, and a range counts with each of its
    // names: \"Slot_0..2\" already contains Slot_1.
    const Case cases[] = {
        {R"_({ "Board": { "Exit": "clsoe" } })_", "Board/Exit: unknown word 'clsoe', did you mean 'close'?"},
        {R"_({ "Board": "buton left" })_", "Board: unknown word 'buton', did you mean 'button'?"},
        {R"_({ "Sword": "icon @swrd" })_", "Sword: unknown icon 'swrd'"},
        {"{ \"A\": \"text\",\n \"A\": \"text\" }", "line 2: 'A' is there twice"},
        {R"_({ "A": "", "(box)": { "A": "" } })_", "'A' is there twice"},
        {R"_({ "Slot_0..2": "", "Slot_1": "" })_", "'Slot_1' is there twice"},
        {R"_({ "Slot_2..0": "" })_", "'Slot_2..0' names nothing"},
        {R"_({ "Row": { ".GiftRow": { "Fase": "x" } } })_", "Row: GiftRow has no field 'Fase'"},
        {R"_({ ".Gift": {} })_", "there is no component 'Gift'"},
        {R"_({ "Face": "GiftLine" })_", "Face: there is no template 'GiftLine'"},
        {R"_({ "Rows": "list of GiftLine" })_", "Rows: there is no template 'GiftLine'"},
        {R"_({ "Again": "Prefabs/Tested" })_", "Again: consists of itself: 'Prefabs/Tested'"},
        {R"_({ ".states": { "Hit": "0.3 than Idle" } })_",
         ".states/Hit: unknown word 'than', did you mean 'then'?"},
        {R"_({ ".states": { "Won": "1 show Glow" }, "Board": { "Glow": "" } })_", "Won finds no 'Glow'"},
        {R"_({ "A_0..2147483647": "" })_", "'A_0..2147483647' names nothing"},
        {R"_({ ".states": { "Spin": "1e-9 loop" } })_", ".states/Spin: too short to loop: '1e-9 loop'"},
        {R"_({ ".scale": 3000 })_", "'.scale' is unknown, or its value is not of its kind"},
        {R"_({ "Wide": "1e38x100" })_", "Wide: unknown word '1e38x100'"},
        {R"_({ ".layer": 32 })_", "'.layer' is unknown, or its value is not of its kind"},
        {R"_({ ".postion": "0 0 0" })_", "'.postion' is unknown, or its value is not of its kind"},
    };
    for (const Case& one : cases) {
        // A new store for each case, so nothing is left of the file that had the same path before.
        Use({{"Prefabs/Tested.json", one.file}});
        EXPECT_THAT(CheckTemplates(*mStore), ElementsAre("Prefabs/Tested.json: " + one.mistake)) << one.file;
    }
    Use({{"Prefabs/A.json", R"_({ "A": "clsoe", "B": "buton" })_"}, {"Prefabs/B.json", "{ \"A\": \n ]"}});
    // Two unknown words in A and a B that cannot be read: the check goes on after the first
    // mistake, within a file and from file to file.
    EXPECT_EQ(CheckTemplates(*mStore).size(), 3u);
}

TEST_F(TemplateTest, EverythingThatShipsIsRight) {
    // The templates name the game's own components, which must be known before they are checked.
    RegisterGame();
    // Compared with an empty list instead of its size, so a failure prints the mistakes.
    EXPECT_THAT(CheckTemplates(), ElementsAre());
    // A store without files would have no mistakes either; this makes sure that there was
    // something to check.
    EXPECT_GT(AssetStore::BuiltIn().LoadAll("Prefabs/Ux/Panels").size(), 5u);
}

}  // namespace
