/*
 * Checks text handling and the widgets built on it: markup, line breaking, typing, sliders,
 * labels, fonts, anchored rectangles and layout groups. The text tests call plain functions, while
 * the others put components on a canvas that the fixture makes anew and resets afterwards. Typing
 * tests queue pointer, key and text events and then advance frames, because a field takes them up
 * in order as frames pass. Layout tests read rectangles straight after a change, without a frame
 * in between, so sizes and places must be current whenever they are asked for.
 */
#include "engine/Frame.h"
#include "engine/Numbers.h"
#include "engine/Text.h"
#include "engine/device/Input.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Look.h"
#include "engine/drawing/Palette.h"
#include "engine/drawing/Picture.h"
#include "engine/layout/GridGroup.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/LineGroup.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/Slider.h"

namespace {

using namespace engine;

class WidgetTest : public testing::Test {
protected:
    void SetUp() override {
        mCanvas = SceneObject::Create("Canvas");
        mCanvas->Add<Canvas>();
    }
    void TearDown() override { Frame::Reset(); }

    SceneObject* mCanvas = nullptr;
};

TEST(MarkupTest, OnlyColourTagsAreMarkup) {
    struct Case {
        std::string source;
        std::string shown;
        // Positions in the shown text, not in the source, where the colour changes. In the first
        // case the tag opens before "gold" at 2 and closes after it at 6.
        std::vector<size_t> changes;
    };
    const Case cases[] = {
        {"a <color=#F2B84B>gold</color> ring", "a gold ring", {2, 6}},
        {"<color=#F2B84B80>a<color=#000000>b</color>c", "abc", {0, 1, 2}},
        {"1 < 2, <b>bold</b>, <color=red>x</color>, <color=#12>",
         "1 < 2, <b>bold</b>, <color=red>x</color>, <color=#12>",
         {}},
        {Plain("<color=#FF0000>me</color> << <3"), "<color=#FF0000>me</color> << <3", {}},
    };
    for (const Case& one : cases) {
        // Six and eight digits both count as a colour; a name or two digits leave the tag as
        // ordinary text. A tag left open, as in the second case, is no error. Plain() must make a
        // player's own "<" come out unchanged.
        const MarkedText marked = ReadMarkup(one.source);
        std::vector<size_t> changes;
        for (const MarkedText::Change& change : marked.changes) changes.push_back(change.at);
        EXPECT_EQ(marked.text, one.shown) << one.source;
        EXPECT_EQ(changes, one.changes) << one.source;
    }
}

TEST(Palette, OnlyLettersInFullRedOrDullGreyAreLightened) {
    // The green part starts at 0 and has to rise for the red to be readable, while the alpha of
    // 0.5 must come through untouched.
    const Color red = Palette::Readable(Color::Hex(0xE10000, 0.5f));
    EXPECT_GT(red.g, 0.3f);
    EXPECT_EQ(red.a, 0.5f);
    EXPECT_GT(Palette::Readable(Color::Hex(0x7A7A7A)).b, 0.6f);
    // These must come back exactly equal. The darker grey 0x444444 stays too, so it is not enough
    // for a colour to be grey.
    for (const Color other :
         {Palette::Red, Palette::Gold, Palette::Ink, Color::Hex(0x00C800), Color::Hex(0x444444)})
        EXPECT_EQ(Palette::Readable(other), other);
}

TEST(MarkupTest, LinesBreakAtBlanksAndBetweenChineseCharacters) {
    const TextStyle style = Look::Paragraph();
    const auto broken = [&](std::string_view text, float width) {
        std::string lines;
        // A line holds byte offsets into the source text. Blanks and line feeds at a break belong
        // to neither line, and two line feeds in a row leave an empty line between them.
        for (const TextLine& line : BreakLines(text, style, width)) {
            lines += std::string(text.substr(line.begin, line.end - line.begin)) + "|";
            EXPECT_LE(line.width, width + 1) << text;
        }
        return lines;
    };
    // One unit of slack keeps rounding from pushing out the last character of a text that should
    // just fit.
    const auto width = [&](std::string_view text) { return TextWidth(text, style) + 1; };
    EXPECT_EQ(broken("Take somebody who heals.", width("Take somebody")), "Take somebody|who heals.|");
    EXPECT_EQ(broken("one\n\ntwo", 1000), "one||two|");
    // Three characters fit, but then the comma would begin the second line, so the third character
    // moves down with it. The second line in turn stops after the comma, or the last character
    // would stand alone.
    EXPECT_EQ(broken("恭喜你，勇士", width("恭喜你")), "恭喜|你，|勇士|") << "a comma begins no line";
    EXPECT_EQ(broken("谁说“谢谢”。", width("谁说“谢谢")), "谁说|“谢谢”。|") << "nor does half a quotation";
    // Five characters would fit. The fifth moves down so that the last line has two characters
    // before its full stop.
    EXPECT_EQ(broken("造成十点伤害。", width("造成十点伤")), "造成十点|伤害。|")
        << "no character is left alone";
    // A word wider than the line is cut where it must be: eight letters become 3, 3 and 2. The "b"
    // no longer fits behind the last two.
    EXPECT_EQ(broken("aaaaaaaa b", width("aaa")), "aaa|aaa|aa|b|");
}

TEST_F(WidgetTest, AFieldTakesWhatIsTyped) {
    SceneObject* object = SceneObject::Create("Name", mCanvas);
    auto* field = object->Add<InputField>();
    object->Rect()->SetSize({400, 96});
    object->SetPosition({500, 500, 0});
    std::string heard;
    field->onChange.Add(field, [&](const std::string& text) { heard += text + "|"; });
    field->onReturn.Add(field, [&](const std::string& text) { heard += "return " + text; });
    field->maxLength = 5;

    const auto press = [](Input::Key key) {
        // Key down and key up are fed together, and two frames leave time for both to be taken up.
        Input::FeedKey(key, true);
        Input::FeedKey(key, false);
        Frame::Advance(0.1f);
        Frame::Advance(0.1f);
    };
    const auto type = [](std::string_view text) {
        Input::FeedText(text);
        Frame::Advance(0.1f);
    };
    type("lost");
    EXPECT_EQ(field->Text(), "") << "nobody tapped it";
    Input::FeedPointer({500, 500}, true);
    Input::FeedPointer({500, 500}, false);
    Frame::Advance(0.1f);
    Frame::Advance(0.1f);
    EXPECT_TRUE(Input::IsTyping());
    type("Đỗ");
    // The line feed is dropped: the text becomes three letters, and no return is told.
    type("ế\n");
    // The caret goes before the last letter, so erasing takes the middle one and later typing
    // lands between the two that remain.
    press(Input::Key::Left);
    press(Input::Key::Erase);
    EXPECT_EQ(field->Text(), "Đế");
    // The two letters take one unit each and an emoji takes two. The first brings the length to 4;
    // the second would need 6 of 5, so it is left out whole instead of being split.
    type("😀🙂");
    EXPECT_EQ(field->Text(), "Đ😀ế") << "five 16-bit units, and no half characters";
    press(Input::Key::Return);
    // Moving the caret tells nothing; the log has one entry per change of the text and then the
    // return, which also ends typing.
    EXPECT_EQ(heard, "Đỗ|Đỗế|Đế|Đ😀ế|return Đ😀ế");
    EXPECT_FALSE(Input::IsTyping());
    // Destroying a focused field must end typing as well, or the input would go on serving a field
    // that is gone.
    field->Focus();
    object->Destroy();
    Frame::Advance(0.1f);
    EXPECT_FALSE(Input::IsTyping());
}

// On a slow machine one frame brings all of this.
TEST_F(WidgetTest, FastTypingKeepsItsOrder) {
    const auto add = [&](const char* name, float y) {
        SceneObject* object = SceneObject::Create(name, mCanvas);
        auto* field = object->Add<InputField>();
        object->Rect()->SetSize({400, 96});
        object->SetPosition({500, y, 0});
        return field;
    };
    const InputField* name = add("Name", 700);
    const InputField* password = add("Password", 500);
    const auto tap = [](float y) {
        Input::FeedPointer({500, y}, true);
        Input::FeedPointer({500, y}, false);
    };
    // The whole sequence is queued before the first frame. If text were taken up ahead of the
    // taps, "moon" would end in the first field or be lost, and the erase must fall between "Lam"
    // and "n" to give "Lan".
    tap(700);
    Input::FeedText("Lam");
    Input::FeedKey(Input::Key::Erase, true);
    Input::FeedKey(Input::Key::Erase, false);
    Input::FeedText("n");
    tap(500);
    Input::FeedText("moon");
    for (int frame = 0; frame < 10; ++frame) Frame::Advance(0.1f);
    EXPECT_EQ(name->Text(), "Lan");
    EXPECT_EQ(password->Text(), "moon");
}

// The keyboard repeats a held key more often than a slow machine has frames.
TEST_F(WidgetTest, NothingWaitsBehindAHeldKey) {
    using Input::Key;
    auto* field = SceneObject::Create("Name", mCanvas)->Add<InputField>();
    struct Case {
        Key key;
        const char* text;
        std::string expected;
    };
    const std::string before(100, 'x');
    // Forty frames bring 120 repeats. Erasing happens once a frame, so 100 letters shrink to 60
    // and the surplus repeats are dropped, whereas typed text is kept in full and adds 120
    // letters.
    const Case cases[] = {{Key::Erase, "", std::string(60, 'x')},
                          {Key::Left, "", before},
                          {Key::A, "a", before + std::string(120, 'a')}};
    for (const Case& one : cases) {
        field->SetText(before);
        field->Focus();
        for (int frame = 0; frame < 40; ++frame) {
            for (int repeat = 0; repeat < 3; ++repeat) {
                Input::FeedKey(one.key, true);
                if (*one.text) Input::FeedText(one.text);
            }
            Frame::Advance(0.05f);
        }
        Input::FeedKey(one.key, false);
        // This tap is queued behind the repeats and shows when they are done. At one repeat a
        // frame, 80 of the 120 would still be waiting in front of it.
        Input::FeedPointer({5, 5}, true);
        Input::FeedPointer({5, 5}, false);
        int frames = 0;
        // Counts the frames that pass before the release is seen; the limit of 200 ends the loop
        // if it does not come.
        do Frame::Advance(0.05f);
        while (!Input::PointerWentUp() && ++frames < 200);
        EXPECT_LT(frames, 4) << one.expected;
        EXPECT_EQ(field->Text(), one.expected);
    }
}

TEST_F(WidgetTest, ASuggestedTextGivesWayToWhatIsTyped) {
    auto* field = SceneObject::Create("Name", mCanvas)->Add<InputField>();
    // The suggestion fills all eight places, so a letter can only get in by replacing it. "R" does
    // that, and "ob" is then added as usual.
    field->maxLength = 8;
    const auto type = [](std::string_view text) {
        Input::FeedText(text);
        Frame::Advance(0.1f);
    };
    field->Suggest("Hob Reed");
    field->Focus();
    type("R");
    type("ob");
    EXPECT_EQ(field->Text(), "Rob");
    field->Suggest("Hob Reed");
    // One erase removes the whole suggestion, not just its last letter.
    Input::FeedKey(Input::Key::Erase, true);
    Frame::Advance(0.1f);
    EXPECT_EQ(field->Text(), "");
}

TEST_F(WidgetTest, ASliderTellsWhenItsValueChanges) {
    auto* slider = mCanvas->Add<Slider>();
    std::vector<float> heard;
    slider->onChange.Add(slider, [&](float value) { heard.push_back(value); });
    // The second 0.5 changes nothing and is not told. 3 is limited to 1, so the final 1 is no
    // change either.
    for (const float value : {0.5f, 0.5f, 3.0f, 1.0f}) slider->SetValue(value);
    EXPECT_EQ(heard, (std::vector<float>{0.5f, 1}));
}

TEST_F(WidgetTest, OnAGreyButtonAllIsFainterButItsPlateIsSolid) {
    const auto show = [](SceneObject* parent, float width, Color color) {
        SceneObject* object = SceneObject::Create("Box", parent);
        object->Add<Image>()->SetLook({.box = {.top = color, .bottom = color}});
        object->Rect()->SetSize({width, 100});
        object->SetPosition({1000, 500, 0});
        return object;
    };
    // Three boxes share one centre: white ground from 550 to 1450, a black button from 700 to 1300
    // and a white child from 850 to 1150.
    show(mCanvas, 900, {1, 1, 1});  // the ground
    auto* button = show(mCanvas, 600, {0, 0, 0})->Add<Button>();
    show(button->Owner(), 300, {1, 1, 1});
    const auto brightness = [](float x) {
        const Bitmap picture = PaintPicture(256, 144, [](Painter& painter) { Canvas::PaintAll(painter); });
        // A picture dot covers 8 canvas units and rows count from the top, so height 500 is about
        // 63 rows from the bottom. The mask keeps the lowest colour byte, which is enough for
        // shades of grey.
        return picture.Row(144 - 63)[Round(x / 8)] & 255;
    };
    EXPECT_EQ(brightness(1000), 255);
    button->gray = true;
    // At 1000 the white child lets some of the black plate through. At 750 only the plate covers
    // the white ground, and a value of 0 proves that it hides the ground fully.
    EXPECT_NEAR(brightness(1000), 180, 20);
    EXPECT_EQ(brightness(750), 0);
}

TEST_F(WidgetTest, ALabelThatCodeMovesIsAsWideAsItsText) {
    SceneObject* mask = SceneObject::Create("Mask", mCanvas);
    mask->Add<Rectangle>()->SetSize({200, 50});
    SceneObject* news = SceneObject::Create("Text", mask);
    auto* label = news->Add<Label>();
    // The label stands far off and its parent is only 200 wide. Its width must come from the text
    // alone, ignore colour tags and leave the position as it was set.
    news->SetLocalPosition({99999, 0, 0});
    label->SetText("Ilse has summoned Ysra, a hero of five stars!");
    EXPECT_GT(news->Rect()->Size().x, 400);
    EXPECT_EQ(news->Rect()->Size().x, label->WantedWidth());
    label->SetText("Hi");
    const float width = news->Rect()->Size().x;
    EXPECT_EQ(width, label->WantedWidth());
    label->SetText("<color=#F2B84B>Hi</color>");
    EXPECT_EQ(news->Rect()->Size().x, width);
    EXPECT_EQ(news->LocalPosition().x, 99999);
}

TEST_F(WidgetTest, AFontKeepsSizeAndColour) {
    std::string why;
    const auto font = Font::Parse("Text_Blue", R"({"face": "Black", "bottom": "blue"})", why);
    ASSERT_TRUE(font) << why;
    auto* label = SceneObject::Create("Damage", mCanvas)->Add<Label>();
    label->SetSize(60);
    label->SetColor(Palette::Gold);
    // The font names a face and a lower colour, so just these are replaced; size and colour set
    // before it remain.
    label->SetFont(font.get());
    EXPECT_EQ(label->Style().face, Face::Black);
    EXPECT_EQ(label->Style().bottom, Palette::Blue);
    EXPECT_EQ(label->Style().size, 60);
    EXPECT_EQ(label->GetColor(), Palette::Gold);
    // A value that cannot be read gives no font at all, and the reason names the key and the
    // value.
    EXPECT_FALSE(Font::Parse("Text_Blue", R"({"face": "Blue"})", why));
    EXPECT_EQ(why, "face: not a value of its kind: Blue");
}

TEST_F(WidgetTest, EdgesFollowTheirAnchors) {
    SceneObject* parent = SceneObject::Create("Parent", mCanvas);
    auto* outer = parent->Add<Rectangle>();
    outer->SetSize({200, 100});
    outer->SetAnchoredPosition({0, 0});
    auto* inner = SceneObject::Create("Child", parent)->Add<Rectangle>();
    // With anchors in opposite corners the offsets are margins: 200 - 10 - 10 = 180 wide and 100 -
    // 20 - 20 = 60 high.
    inner->SetAnchors({0, 0}, {1, 1});
    inner->SetOffsets({10, 20}, {-10, -20});
    EXPECT_EQ(inner->Size(), (Vector2{180, 60}));
    // Changing the pivot does not move the rectangle. From then on the upper left corner at (924,
    // 626) stays fixed, and the added width goes to the right.
    outer->SetPivot({0, 1});
    outer->SetSize({300, 100});
    EXPECT_EQ(inner->Size(), (Vector2{280, 60}));
    EXPECT_EQ(inner->LowerOffset(), (Vector2{10, 20}));
    EXPECT_EQ(inner->UpperOffset(), (Vector2{-10, -20}));
    EXPECT_EQ(inner->OnCanvas(), (Rect{934, 546, 280, 60})) << "the upper left corner stayed";
    parent->SetLocalScale({0.5f, 0.5f, 1});
    // Scaling works around the pivot: the parent now begins at (924, 576), and the margins of 10
    // and 20 shrink to 5 and 10, which gives (929, 586).
    EXPECT_EQ(inner->OnCanvas(), (Rect{929, 586, 140, 30}));
    parent->SetLocalRotation(Quaternion::FromEuler({0, 0, 90}));
    EXPECT_NEAR(inner->OnCanvas().width, 30, 1e-3f);
    EXPECT_NEAR(inner->OnCanvas().height, 140, 1e-3f);
}

TEST_F(WidgetTest, GroupsPlaceTheirChildren) {
    const auto fill = [](SceneObject* object, int count) {
        for (int i = 0; i < count; ++i) SceneObject::Create("Cell", object)->Add<Rectangle>();
    };
    const auto placeOf = [](const SceneObject* object, int child) {
        return object->Child(child)->Rect()->InParent();
    };

    SceneObject* object = SceneObject::Create("Grid", mCanvas);
    auto* grid = object->Add<GridGroup>();
    object->Rect()->SetSize({320, 400});
    grid->SetSpacing({10, 10});
    grid->SetConstraint(GridConstraint::FixedColumnCount);
    grid->SetConstraintCount(3);
    fill(object, 7);
    // Places are measured from the parent's lower left corner. Three rows with two gaps take 320
    // of the 400, so the third row begins at 80.
    EXPECT_EQ(placeOf(object, 6), (Rect{0, 80, 100, 100})) << "first column, third row";
    EXPECT_EQ(grid->GetReport(Axis::Vertical).preferred, 320);
    // A hidden child takes no cell, so the seventh moves up to sixth: third column, second row.
    object->Child(0)->SetActive(false);
    EXPECT_EQ(placeOf(object, 6), (Rect{220, 190, 100, 100}));
    grid->SetConstraintCount(2);
    grid->SetStartCorner(GridCorner::LowerRight);
    // Child 1 is now the first one shown. Six cells in two columns make three rows, and the block
    // still hangs at the upper left, so its lower right cell is at (110, 80).
    EXPECT_EQ(placeOf(object, 1), (Rect{110, 80, 100, 100}));

    grid->SetConstraintCount(0);
    grid->SetStartCorner(GridCorner::UpperLeft);
    EXPECT_EQ(placeOf(object, 2), (Rect{0, 190, 100, 100})) << "there is always one column";

    SceneObject* column = SceneObject::Create("Column", mCanvas);
    auto* line = column->Add<LineGroup>();
    column->Rect()->SetSize({200, 300});
    line->SetVertical(true);
    line->SetSpacing(5);
    fill(column, 2);
    column->Child(0)->Add<LayoutElement>()->minimum = {0, 40};
    column->Child(1)->Add<LayoutElement>()->minimum = {80, 60};
    // Lines fill from the top: 300 - 40 - 5 - 60 = 195.
    EXPECT_EQ(placeOf(column, 1), (Rect{0, 195, 80, 60}));
}

}  // namespace
