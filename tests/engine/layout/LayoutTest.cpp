/*
 * Builds small templates from text and compares where the layout puts their objects with numbers
 * worked out by hand. Show turns a text into a tree of objects, and PlaceOf reads a place back in
 * coordinates that start at the upper left. The later tests change a tree that stands already, by
 * hiding, showing, writing or moving, and ask again. Asking for a size or place is enough to bring
 * the layout up to date; most checks therefore need no frame in between.
 */
#include "engine/Frame.h"
#include "engine/Numbers.h"
#include "engine/layout/Layout.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"

namespace {

using namespace engine;

class LayoutTest : public testing::Test {
protected:
    void TearDown() override { Frame::Reset(); }

    static SceneObject* Show(const std::string& file) {
        std::string why;
        // Static, so that the template outlives this call and stays for as long as the test works
        // with the objects built from it. The next Show replaces it.
        static std::unique_ptr<Asset> asset;
        asset = LoadTemplate("Tested", file, why);
        return static_cast<TemplateAsset&>(*asset).Build();
    }
    // Seen from the upper left corner of its parent.
    static Rect PlaceOf(const SceneObject& object) {
        // InParent counts y upwards from the lower edge, hence the subtraction from the parent's
        // height. The scale is applied about the centre, so an icon of 440 at scale 0.5 and one of
        // 220 at scale 1 give the same answer. In a card of 300 x 300 with the centre at 150, 152
        // both come out as x = 150 - 110 = 40 and y = 300 - 152 - 110 = 38.
        const Rect place = object.Rect()->InParent();
        const float width = place.width * object.LocalScale().x,
                    height = place.height * object.LocalScale().y;
        return {place.Center().x - width / 2,
                object.Parent()->Rect()->Size().y - place.Center().y - height / 2, width, height};
    }
};

TEST_F(LayoutTest, PlacesFollowTheWords) {
    struct Case {
        const char* rule;
        const char* file;
        const char* path;
        Rect place;
    };
    // The numbers follow from sizes and gaps. Twelve buttons of 200 with gaps of 24 would fit
    // eight to a line, but equal lines make it six and six: a line is 6 * 224 - 24 = 1320 wide and
    // begins at (2048 - 1320) / 2 = 364, which is where B_6 opens the second one. With two buttons
    // in view the line is 424 wide and begins at 812, so the second stands at 812 + 224 = 1036,
    // whether or not a hidden one lies between them.
    const Case cases[] = {
        {"a corner", R"_({ ".": "panel", "A": "button top right @menu" })_", "A", {1900, 132, 96, 96}},
        {"side by side at one edge",
         R"_({ ".": "hud", "A, B": "button top left" })_",
         "B",
         {264, 20, 200, 96}},
        {"hidden ones take no room",
         R"_({ ".": "panel", "A": "button", "B": "button hidden", "C": "button" })_",
         "C",
         {1036, 576, 200, 96}},
        {"nothing to see, no room",
         R"_({ ".": "panel", "A": "button", "B": { "X": "" }, "C": "button" })_",
         "C",
         {1036, 576, 200, 96}},
        {"but arrows keep theirs",
         R"_({ ".": "panel", "A": "prev hidden", "L": "list of X" })_",
         "L",
         {160, 132, 1836, 984}},
        {"lines are equally long", R"_({ ".": "panel", "B_0..11": "button" })_", "B_6", {364, 636, 200, 96}},
        {"lists take what a column leaves",
         R"_({ ".": "panel", "(tabs)": { ".": "column left", "A, B": "tab" },
            "L": "list of X" })_",
         "L",
         {326, 132, 1670, 984}},
        {"a column at a side begins at the top",
         R"_({ ".": "panel", "(tabs)": { ".": "column left", "A, B": "tab" },
            "L": "list of X" })_",
         "B",
         {52, 228, 250, 84}},
        {"cards share a row",
         R"_({ ".": "panel", "R": { ".": "row", "A": "card", "B": "card 500x" } })_",
         "R/A",
         {0, 0, 1432, 984}},
        {"a badge sits on the corner",
         R"_({ ".": "card 400x300", "A": "badge 60x40" })_",
         "A",
         {352, -14, 60, 40}},
        {"small items form columns",
         R"_({ ".": "card 720x600", "L": { ".": "list of X", "Grid": {
            "C_0..4": "cell 180x180" } } })_",
         "L/Grid/C_4",
         {214, 200, 180, 180}},
        {"and begin at the left where there is room for more lines",
         R"_({ ".": "card 720x600", "L": { ".": "list of X", "Grid": {
            "C_0": "cell 180x180" } } })_",
         "L/Grid/C_0",
         {14, 0, 180, 180}},
        {"but in the middle of a single line",
         R"_({ ".": "card 720x600", "L": { ".": "list of X 608x212", "Grid": {
            "C_0": "cell 180x180" } } })_",
         "L/Grid/C_0",
         {198, 0, 180, 180}},
        {"a column in a list is as high as its items",
         R"_({ ".": "card 720x600", "L": { ".": "list of X", "Grid": { ".": "column",
            "A": "cell 600x100", "B": "cell 600x200" } } })_",
         "L/Grid",
         {16, 16, 608, 320}},
        {"a grid keeps its cells largest",
         R"_({ ".": "card 400x304", "G": { ".": "grid", "C_0..3": "cell 200x200" } })_",
         "G/C_3",
         {166, 124, 112, 112}},
        {"too big", R"_({ ".": "card 300x300", "A": "icon 440x440" })_", "A", {40, 38, 220, 220}},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.rule);
        const SceneObject* found = Show(one.file)->FindPath(one.path);
        // PlaceOf follows the pointer, so a path that leads nowhere has to end the test here.
        ASSERT_TRUE(found);
        const Rect place = PlaceOf(*found);
        EXPECT_NEAR(place.x, one.place.x, 1);
        EXPECT_NEAR(place.y, one.place.y, 1);
        EXPECT_NEAR(place.width, one.place.width, 1);
        EXPECT_NEAR(place.height, one.place.height, 1);
    }
}

TEST_F(LayoutTest, DrawsWhatIsThere) {
    SceneObject* screen = Show(R"_({ ".": "panel", "A": "badge", "(box)": "card", "B": "text" })_");
    const auto names = [&] {
        std::string all;
        for (const SceneObject* one : Layout::Drawn(*screen)) all += one->Name() + " ";
        return all;
    };
    // From back to front: the box lies behind everything, and the badge comes last although the
    // template names it first.
    EXPECT_EQ(names(), "(box) B A ");
    SceneObject* model = SceneObject::Create("Model", screen);
    screen->FindChild("B")->MoveToLast();
    // B is now the last child, yet the badge stays in front of it.
    EXPECT_EQ(names(), "(box) Model B A ");
    model->Destroy();
    screen->FindChild("B")->Rect()->Destroy();
    // Destroy is carried out with the next frame. B loses its Rectangle but not its place in the
    // order, while the model is gone.
    Frame::Advance(0.1f);
    EXPECT_EQ(names(), "(box) B A ");
    EXPECT_EQ(screen->Rect()->Size(), (Vector2{2048, 1152}));
}

TEST_F(LayoutTest, FollowsWhatCodeChanges) {
    const SceneObject* screen = Show(R"_({ ".": "panel", "A": "button", "B": "button hidden",
        "L": "list of X hidden", "T": "text" })_");
    SceneObject* a = screen->FindChild("A");
    SceneObject* b = screen->FindChild("B");
    const float alone = PlaceOf(*a).x;
    // Being hidden costs a button its room in the line, not its size.
    EXPECT_EQ(b->Rect()->Size(), (Vector2{200, 96}));
    // A hidden list is as large as it will be when it is shown.
    EXPECT_EQ(screen->FindChild("L")->Rect()->Size(), (Vector2{1944, 984 - 96 - 24}));
    b->SetActive(true);
    // B adds its 200 and a gap of 24 to a centred line, so A moves left by half of 224.
    EXPECT_FLOAT_EQ(PlaceOf(*a).x, alone - 112);
    // An empty text took no room until now; with words in it the line grows and A moves further
    // left.
    screen->FindChild("T")->Get<Label>()->SetText("More");
    EXPECT_LT(PlaceOf(*a).x, alone - 112);

    // A place set by code wins over the layout: hiding B would otherwise move A again.
    a->Rect()->SetAnchoredPosition({10, 20});
    b->SetActive(false);
    EXPECT_EQ(a->Rect()->AnchoredPosition(), (Vector2{10, 20}));
}

TEST_F(LayoutTest, FollowsChangesDeepInsideWhatKeepsItsSize) {
    const SceneObject* screen = Show(R"_({ ".": "panel", "Card": { ".": "card",
        "Box": { ".": "600x200", "Over": { ".": "cover", "A": "button", "B": "button hidden" } } } })_");
    SceneObject* over = screen->FindPath("Card/Box/Over");
    // A alone is centred in the 600 of the box: (600 - 200) / 2 = 200. With B the line is 424 wide
    // and begins at 88. The box keeps its 600 x 200 either way, so nothing above it changes size,
    // and the layout still has to find its way down to the change.
    EXPECT_EQ(PlaceOf(*over->FindChild("A")).x, 200);
    over->FindChild("B")->SetActive(true);
    EXPECT_EQ(PlaceOf(*over->FindChild("A")).x, 88);

    // It takes its change along when it leaves before the layout has come.
    over->FindChild("B")->SetActive(false);
    // No place is asked for between hiding B and this line, so the change is still pending.
    // Without a parent to cover, the object is as large as its content: 200 for A alone, where 424
    // would mean that B was still counted.
    over->SetParent(nullptr);
    EXPECT_EQ(over->Rect()->Size(), (Vector2{200, 96}));
}

TEST_F(LayoutTest, NeighboursOfOneKindShareOneSizeOfLetters) {
    // Three ways for labels to be neighbours: tabs in a column, texts inside boxes of cards, and
    // titles placed directly on cards.
    const char* screens[] = {
        R"_({ ".": "panel", "(tabs)": { ".": "column left", "A, B, C": { ".": "tab 250x84", "T": "text" } } })_",
        R"_({ ".": "panel", "R": { ".": "row",
            "A, B, C": { ".": "card 300x300", "(name)": { ".": "200x60", "T": "text" } } } })_",
        R"_({ ".": "panel", "R": { ".": "row", "A, B, C": { ".": "card 700x300", "T": "title" } } })_"};
    for (const char* file : screens) {
        const SceneObject* screen = Show(file);
        const auto label = [&](const char* name) {
            return screen->FindDescendant(name)->FindDescendant("T");
        };
        // Whole percents, so that the three scales can be compared exactly despite rounding in the
        // layout.
        const auto sizes = [&] {
            std::vector<int> percents;
            for (const char* name : {"A", "B", "C"})
                percents.push_back(Round(label(name)->LocalScale().x * 100));
            return percents;
        };
        const auto write = [&](const char* name, const char* text) {
            label(name)->Get<Label>()->SetText(text);
            screen->Rect()->Size();  // brings the layout up to date
        };
        for (const char* name : {"A", "B", "C"}) write(name, "Bag");
        EXPECT_EQ(sizes(), std::vector(3, 100)) << file;
        write("B", "The lamp that never flickers");
        // The long text has to shrink to fit, and A and C, which still say \"Bag\", must shrink
        // with it.
        const int smaller = sizes()[0];
        EXPECT_LT(smaller, 95) << file;
        EXPECT_EQ(sizes(), std::vector(3, smaller)) << file;
        // Who is hidden needs nothing.
        screen->FindDescendant("B")->SetActive(false);
        screen->Rect()->Size();
        EXPECT_EQ(sizes()[0], 100) << file;
        // Showing B again must lead to the same size as before: it depends on the texts in view,
        // not on what happened earlier.
        screen->FindDescendant("B")->SetActive(true);
        screen->Rect()->Size();
        EXPECT_EQ(sizes(), std::vector(3, smaller)) << file;
        write("B", "Bag");
        EXPECT_EQ(sizes(), std::vector(3, 100)) << file;
        // Also the last one is as large again as it can be.
        write("B", "The lamp that never flickers");
        // With B and C hidden, A has no neighbour left to take a smaller size from.
        for (const char* name : {"B", "C"}) screen->FindDescendant(name)->SetActive(false);
        screen->Rect()->Size();
        EXPECT_EQ(sizes()[0], 100) << file;
    }
}

}  // namespace
