#include "support/chance/Monkey.h"

#include "data/CUserCache.h"
#include "devserver/DevServer.h"
#include "devserver/game/World.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/InputField.h"
#include "engine/world/WorldShape.h"
#include "support/Sight.h"
#include "support/TestLog.h"
#include "support/chance/RandomProfile.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/UxRegistry.h"

using engine::SceneObject;
using engine::Vector2;
namespace Input = engine::Input;

namespace {

// One transfer in so many goes wrong.
constexpr int Lines[] = {15, 60, 300};
constexpr Vector2 Screens[] = {Input::UsualScreen, {2048, 1536}, {2560, 1152}};
constexpr float Absences[] = {2, 90, 4000, 100'000};  // seconds

// Longer than a row of requests that all time out.
constexpr float LongestSpinner = 150;
// Longer than any battle.
constexpr float LongestStay = 900;
constexpr int MostDeedsOnScreen = 400;
constexpr float Patience = 3;

// Ways that are too long to be found often by chance. It follows them as far as they lead.
const std::vector<std::string_view> Errands[] = {
    {"TypeGuest"},
    {"Btn_L", "Btn_R", "Btn_L", "Btn_R", "Btn_A", "Btn_B", "Btn_A", "Btn_B"},
};

bool IsAtRest() { return !CUxManager::Existing() || CUxManager::Existing()->IsAtRest(); }

// Buttons and text fields, whether a finger would reach them or not.
std::vector<SceneObject*> ShownControls() {
    std::vector<SceneObject*> controls;
    const std::function<void(SceneObject&)> collect = [&](SceneObject& object) {
        if (!object.IsActive()) return;
        if (object.Get<engine::Button>() || object.Get<engine::InputField>()) controls.push_back(&object);
        for (SceneObject* child : object.Children()) collect(*child);
    };
    for (const engine::Canvas* canvas : engine::Canvas::InOrder()) collect(*canvas->Owner());
    return controls;
}

// The rows of a list count as one button, and so do the nodes of the map.
std::string KindOf(const SceneObject& control) {
    std::string name = control.Parent()->Name() + "/" + control.Name();
    std::erase_if(name, [](char letter) { return letter >= '0' && letter <= '9'; });
    return name;
}

// Nobody looks at it; drawing can go wrong, too.
void Paint() {
    engine::PaintPicture(128, 72, [](engine::Painter& painter) {
        engine::PaintWorld(painter);
        engine::Canvas::PaintAll(painter);
    });
}

}  // namespace

const Monkey::Deed Monkey::Deeds[] = {
    {"taps", &Monkey::TapButton, 600, 15},
    {"drums", &Monkey::DrumOnButton, 60, 5},
    {"holds", &Monkey::HoldButton, 25, 3},
    {"drags", &Monkey::DragButton, 30, 3},
    {"taps anywhere", &Monkey::TapAnywhere, 40, 100},
    {"drags anywhere", &Monkey::DragAnywhere, 30, 50},
    {"turns the wheel", &Monkey::Wheel, 30, 5},
    {"presses back", &Monkey::PressBack, 25, 10},
    {"casts", &Monkey::CastSkill, 0, 200},
    {"gives an order", &Monkey::OrderHero, 0, 200},
    {"runs an errand", &Monkey::RunErrand, 60, 0},
    {"watches", &Monkey::Watch, 15, 400},
    {"looks away", &Monkey::LookAway, 4, 4},
    {"starts again", &Monkey::Restart, 1, 1},
};

Monkey::Monkey(uint32_t seed, ScreenCounts& seen)
    : mDice(seed),
      mLine(mDice.NewSeed(), mDice.Pick(Lines)),
      mHand([this] { Frame(); }, mDice),
      mProfile(mDice.OneIn(4) ? std::nullopt : std::optional(RandomProfile(mDice))),
      mSeen(seen) {
    Launch();
}

void Monkey::Play(int deeds) {
    for (; deeds > 0 && !mIsStuck; --deeds) {
        const Deed& deed = mDice.Pick(Deeds, mScreen == "PlayPanel" ? &Deed::inBattle : &Deed::inMenus);
        engine::LogInfo(engine::Format("The monkey {0} on {1}", deed.name, mScreen));
        ++mDeedsOnScreen;
        (this->*deed.act)();
        if (Input::IsTyping()) mHand.Type();
        // Half of the time it does not wait for what it has set going.
        mDice.OneIn(2) ? AwaitRest(Patience) : Pass(mDice.Between(0.0f, 0.3f));
        if (engine::Frame::HasQuit()) Launch();
    }
    AwaitRest(LongestSpinner + 1);
    // The game tells its log of a battle that the server has not granted in time.
    if (mLine.Mishaps() > 0) AllowErrors("OnMatchStart Failed");
}

std::vector<std::string> Monkey::ScreensNotIn(const ScreenCounts& seen) {
    std::vector<std::string> names;
    for (const auto& [name, entry] : UxRegistry::Get().entries) {
        if (!seen.contains(name)) names.push_back(name);
    }
    return names;
}

void Monkey::TapButton() { mHand.Press(ChooseButton()); }

void Monkey::DrumOnButton() {
    const Vector2 place = ChooseButton();
    for (int taps = mDice.Between(2, 6); taps > 0; --taps) mHand.Press(place);
}

void Monkey::HoldButton() { mHand.Press(ChooseButton(), mDice.Between(10, 120)); }
void Monkey::DragButton() { mHand.Drag(ChooseButton()); }
void Monkey::TapAnywhere() { mHand.Press(mHand.Anywhere()); }
void Monkey::DragAnywhere() { mHand.Drag(mHand.Anywhere()); }
void Monkey::Wheel() { mHand.Wheel(mHand.Anywhere()); }
void Monkey::PressBack() { mHand.Strike(Input::Key::Back); }
void Monkey::OrderHero() { mHand.OrderHero(); }
void Monkey::Watch() { Pass(mDice.Between(0.5f, 8.0f)); }

void Monkey::CastSkill() {
    if (!mHand.TapIfThere("Skill_Combination"))
        mHand.TapIfThere(engine::Format("SkillV2_{0}", mDice.Between(1, 3)));
}

void Monkey::RunErrand() {
    for (const std::string_view button : mDice.Pick(Errands)) {
        if (mHand.TapIfThere(button)) AwaitRest(Patience);
    }
}

// The game goes to the background, for a moment or until tomorrow.
void Monkey::LookAway() {
    engine::Frame::Pause(true);
    const float absence = mDice.Pick(Absences);
    mPlayer->clock.Pass(absence);
    mScreenSince += absence;
    mLastRest += absence;
    engine::Frame::Pause(false);
}

// Without a word to the game, as when the battery dies, or in order.
void Monkey::Restart() {
    if (mDice.OneIn(2)) engine::Frame::Quit();
    Launch();
}

Vector2 Monkey::ChooseButton() {
    std::map<std::string, std::vector<SceneObject*>> kinds;
    for (SceneObject* control : ShownControls()) kinds[mScreen + " " + KindOf(*control)].push_back(control);
    while (!kinds.empty()) {
        const std::string kind = mDice.Pick(kinds, [this](const auto& one) {
                                          return std::pow(1.0 + mUses[one.first], -2);
                                      }).first;
        std::vector<SceneObject*> controls = std::move(kinds.extract(kind).mapped());
        mDice.Shuffle(controls);
        for (const SceneObject* control : controls) {
            if (!Sight::IsReachable(*control)) continue;
            ++mUses[kind];
            engine::LogInfo("  " + control->Parent()->Name() + "/" + control->Name());
            return Gestures::MiddleOf(*control);
        }
    }
    return mHand.Anywhere();
}

void Monkey::Launch() {
    const std::optional<int64_t> date = mPlayer ? std::optional(mPlayer->clock.utc) : std::nullopt;
    mPlayer.reset();
    mPlayer.emplace("BootScene", [this] { Input::FeedScreen(mDice.Pick(Screens), 0); });
    mPlayer->clock.utc = date.value_or(mPlayer->clock.utc);
    if (mProfile) {
        mPlayer->Server().GameWorld().onNewPlayer = [this](devserver::Player& account) {
            mProfile->ApplyTo(account);
        };
    }
    mScreen.clear();
    mLastRest = mPlayer->clock.seconds;
    NoteScreen();
}

void Monkey::Frame() {
    if (engine::Frame::HasQuit() || mIsStuck) return;
    mPlayer->Step();
    NoteScreen();
    CheckWayOn();
}

void Monkey::Pass(float seconds) {
    const double end = mPlayer->clock.seconds + seconds;
    while (mPlayer->clock.seconds < end && !engine::Frame::HasQuit() && !mIsStuck) Frame();
}

void Monkey::AwaitRest(float seconds) {
    constexpr float Glance = 0.1f;
    for (float waited = 0; waited < seconds; waited += Glance) {
        Pass(Glance);
        if (IsAtRest()) return;
    }
}

void Monkey::NoteScreen() {
    const std::string screen = Sight::ScreenName();
    if (screen == mScreen) return;
    mScreen = screen;
    mScreenSince = mPlayer->clock.seconds;
    mDeedsOnScreen = 0;
    ++mSeen[std::string(engine::Split(screen, '+').back())];
    if (mDice.OneIn(10)) Paint();
}

void Monkey::CheckWayOn() {
    const double now = mPlayer->clock.seconds;
    if (IsAtRest()) mLastRest = now;
    const bool spins = now - mLastRest > LongestSpinner;
    mIsStuck = spins || (now - mScreenSince > LongestStay && mDeedsOnScreen > MostDeedsOnScreen);
    if (!mIsStuck) return;
    ADD_FAILURE() << (spins ? "The screen does not come to rest.\n" : "Nothing leads away from here.\n")
                  << Sight::Describe();
    mPlayer->Picture("stuck");
}
