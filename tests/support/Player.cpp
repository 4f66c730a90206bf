/*
 * Drives the game frame by frame: a step waits in real time for server, sockets and worker
 * threads, then moves the test's clock and the engine by the same amount. Actions feed pointer,
 * wheel, text or keys into the engine's input and let frames pass. Await is the loop beneath most
 * waiting: Reach and Locate use it before an input, Settle after one. The first failure sets
 * mFailed, after which Await and Wait take no more steps. Server, game and scene start in that
 * order, and the game ends before its server.
 */
#include "support/Player.h"

#include "app/Registration.h"
#include "core/ZThread.h"
#include "data/CLanguageManager.h"
#include "devserver/DevServer.h"
#include "devserver/game/world/World.h"
#include "engine/Frame.h"
#include "engine/Numbers.h"
#include "engine/assets/Asset.h"
#include "engine/device/Files.h"
#include "engine/device/Http.h"
#include "engine/device/Input.h"
#include "engine/device/WebSocket.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/ScrollRect.h"
#include "engine/world/Figure.h"
#include "engine/world/WorldShape.h"
#include "session/ZAccount.h"
#include "session/connection/ZGMManagerClient.h"
#include "support/Agreement.h"
#include "support/NewDevice.h"
#include "support/Sight.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/UxView.h"

#include <cstdlib>

using namespace engine;

namespace {

// A frame lasts 0.025 seconds, so a wait of 0.4 seconds is 16 frames.
constexpr float FrameSeconds = 1.0f / 40;
// Longer than the fades of curtain and dialogs.
constexpr int FramesOfRest = 12;
constexpr int FramesOfDrag = 10;
// The game waits as long before it ends.
constexpr double SecondsToAnswer = 2;

// One step, if it lies outside of a list.
void WheelTowards(const SceneObject& object) {
    const Vector2 middle = Sight::MiddleOf(object);
    for (const SceneObject* above = object.Parent(); above; above = above->Parent()) {
        const auto* list = above->Get<ScrollRect>();
        if (!list || above->Rect()->OnCanvas().Contains(middle)) continue;
        const Vector2 center = Sight::MiddleOf(*above);
        // Canvas y grows upwards, so what lies before the view has the greater y in a vertical
        // list, but the smaller x in a horizontal one. An object at y 700 in a vertical list
        // centred on 400 gets a step of +1.
        const bool liesBefore = list->vertical ? middle.y > center.y : middle.x < center.x;
        Input::FeedPointer(center, false);
        Input::FeedWheel(liesBefore ? 1 : -1);
    }
}

// English at 16:9, unless VORN_LANGUAGE, VORN_TABLET and VORN_PHONE ask for other pictures.
void ChooseDevice() {
    const char* language = std::getenv("VORN_LANGUAGE");
    const auto asked = ParseEnum<VORN::ELanguage>(language ? language : "", Case::Ignore);
    CLanguageManager::LoadLanguage(asked.value_or(VORN::ELanguage::EN));
    if (std::getenv("VORN_TABLET")) Input::FeedScreen({2048, 1536}, 0);
    if (std::getenv("VORN_PHONE")) Input::FeedScreen({2560, 1152}, 0);
}

// In suites of stories the game is played as it is at home.
bool IsStory() {
    // Null while no test is running.
    const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
    return test && std::string_view(test->test_suite_name()).ends_with("Stories");
}

std::string Quoted(std::string_view what) { return "\"" + std::string(what) + "\""; }

// Those who are to be pictured make room for each other from the start, as they do before a player.
void LookAtFighters() {
    for (const SceneObject* root : Scene::Roots()) {
        for (Figure* figure : root->GetAllBelow<Figure>()) {
            if (figure->IsActiveNow()) figure->FollowCrowd();
        }
    }
}

}  // namespace

Player::Player(std::string_view scene, const std::function<void()>& prepare) : mPrepare(prepare) {
    Start(scene);
}

void Player::Start(std::string_view scene) {
    // The server comes first, because its address has to be in the environment before the game is
    // registered and a scene loads.
    mServer = devserver::DevServer::Start(GameFolders().persistent / "server");
    if (mServer) {
        setenv("VORN_SERVER", mServer->Address().c_str(), 1);
        // AwaitOtherThreads reads the use count of this pointer: one is the world's own reference,
        // and more means that somebody still holds a copy.
        mServer->GameWorld().underWay = std::make_shared<int>();
    }
    RegisterGame();
    ChooseDevice();
    if (mPrepare) mPrepare();
    if (!mServer || !Scene::Load(scene)) Fail("The game does not start.");
    if (scene != "BootScene") CUxManager::Init(scene);
    Settle();
}

Player::Player(const Profile& profile, const std::function<void()>& prepare) : Player("BootScene", prepare) {
    if (mFailed) return;
    // Set between start-up and log-in, so that it is there when the log-in makes the account. The
    // profile is captured by value, as the server calls this later and the argument is often a
    // temporary.
    mServer->GameWorld().onNewPlayer = [profile](devserver::Player& account) { profile.ApplyTo(account); };
    LogIn();
}

// The game ends before its server and its clock do.
Player::~Player() {
    if (IsStory() && !testing::Test::HasFailure() && ZAccount::IsLoggedIn())
        ExpectAgreementAfterContact(*this);
    // Fail has already described the screen if the player himself failed; this covers a failed
    // expectation of the test.
    if (testing::Test::HasFailure() && !mFailed) std::fputs(Sight::Describe().c_str(), stderr);
    EndGame();
    unsetenv("VORN_SERVER");
}

void Player::AwaitOtherThreads() const {
    // An answer may come after a notice that it has caused, so the notices are looked at last.
    AwaitInRealTime([this] {
        return !IsHttpUnderWay() && !ZCore::ZThread::IsBusy() && !IsWebSocketConnecting() &&
               (!mServer || mServer->GameWorld().underWay.use_count() <= 1);
    });
}

void Player::Step() { Step(FrameSeconds); }

// Answers and assets are in before the clock moves, so how fast the machine is does not decide in
// which frame they arrive. The clock moves before the engine, and onFrame sees the finished frame.
void Player::Step(float seconds) {
    AwaitOtherThreads();
    AssetStore::FinishLoads(AssetStore::Loads::All);
    clock.Pass(seconds);
    if (std::getenv("VORN_PICTURES")) LookAtFighters();
    Frame::Advance(seconds);
    if (onFrame) onFrame();
}

Player& Player::LogIn() { return Tap("TypeGuest").WaitFor("MainMenuPanel"); }

Player& Player::Restart() {
    if (mFailed) return *this;
    Frame::Quit();
    // Two seconds of game time are about 80 steps, in which the client may finish what it is still
    // busy with.
    const double latest = clock.seconds + SecondsToAnswer;
    while (ZClientV2::ZGMManagerClient::GetInstance()->IsBusy() && clock.seconds < latest) Step();
    EndGame();
    // The old server has to be gone before Start opens a new one on the same folder; the
    // assignment there would let the old one go only after the new one had started.
    mServer.reset();
    Start("BootScene");
    return LogIn();
}

Player& Player::Hold(std::string_view what, float seconds) {
    const std::optional<Vector2> place = Reach(what);
    if (!place) return *this;
    Input::FeedPointer(*place, true);
    // Tap holds for 0 seconds, which would be no frame at all between press and release. At least
    // one frame has to see the pointer down.
    Wait(std::max(seconds, FrameSeconds));
    Input::FeedPointer(*place, false);
    return Settle();
}

Player& Player::Drag(std::string_view what, Vector2 way) {
    const std::optional<Vector2> from = Locate(what);
    if (!from) return *this;
    // Both ends count, so the finger is down for eleven frames: the first presses at the start,
    // and the last stands at the goal. A way of 200 units moves 20 units a frame.
    for (int frame = 0; frame <= FramesOfDrag; ++frame) {
        Input::FeedPointer(*from + way * (static_cast<float>(frame) / FramesOfDrag), true);
        Step();
    }
    Input::FeedPointer(*from + way, false);
    return Settle();
}

Player& Player::Wheel(std::string_view what, float steps) {
    const std::optional<Vector2> place = Locate(what);
    if (!place) return *this;
    // The pointer goes there first, not pressed, since the wheel itself names no place.
    Input::FeedPointer(*place, false);
    Input::FeedWheel(steps);
    return Settle();
}

Player& Player::Type(std::string_view what, std::string_view text) {
    Tap(what);
    if (mFailed) return *this;
    const SceneObject* found = FindReachable(what);
    auto* field = found ? found->GetBelow<InputField>() : nullptr;
    // Typed text names no field either, so without the focus it could not be known to land in this
    // one.
    if (!field || !field->IsFocused()) {
        Fail(Quoted(what) + " takes no text.");
        return *this;
    }
    field->SetText("");
    Input::FeedText(text);
    return Settle();
}

Player& Player::PressBack() {
    // No Reach or Locate waits here for the screen, as they do for pointer actions, so this does.
    Settle();
    Input::FeedKey(Input::Key::Back, true);
    Step();
    Input::FeedKey(Input::Key::Back, false);
    return Settle();
}

Player& Player::Wait(float seconds) {
    // Rounded to whole frames: 0.3 seconds are 12 frames, and 0.01 seconds are none.
    for (int frames = Round(seconds / FrameSeconds); frames > 0 && !mFailed; --frames) Step();
    return *this;
}

Player& Player::WaitFor(std::string_view what, float seconds) {
    Await([&] { return Sees(what); }, seconds, Quoted(what) + " does not appear.");
    return Settle();
}

Player& Player::WaitUntil(const std::function<bool()>& done, float seconds) {
    // Does not settle, unlike WaitFor, so the caller goes on in the very frame in which the
    // condition came true.
    Await(done, seconds, "What the player waits for does not happen.");
    return *this;
}

Player& Player::Settle() {
    int rested = 0;
    const auto rests = [&] {
        const CUxManager* manager = CUxManager::Existing();
        // Counts looks at rest in a row, and one restless look starts again from 0. Thirteen are
        // needed, so even a quiet screen costs 12 steps, or 0.3 seconds. Without a manager the
        // screen counts as resting.
        rested = !manager || manager->IsAtRest() ? rested + 1 : 0;
        return rested > FramesOfRest;
    };
    if (!Await(rests, Patience, "The screen does not come to rest.")) return *this;
    if (Screen() != mPictured) Picture(Screen());
    const std::string key = Sight::UntranslatedText();
    if (!key.empty()) Fail(Quoted(key) + " is no text for players.");
    return *this;
}

// Looks before each step and once more after the last: 30 seconds allow 1,200 steps and 1,201
// looks, and 0 seconds allow one look. Fail sets mFailed, which is what ends the loop when time is
// up.
bool Player::Await(const std::function<bool()>& done, float seconds, const std::string& failure) {
    for (int frames = Round(seconds / FrameSeconds); !mFailed; --frames) {
        if (done()) return true;
        frames > 0 ? Step() : Fail(failure);
    }
    return false;
}

SceneObject* Player::Find(std::string_view what) const {
    const std::vector<SceneObject*> found = Sight::Find(what);
    return found.empty() ? nullptr : found.front();
}

// May be another object than the one Find gives, when several bear the name and the first is
// covered or out of view.
SceneObject* Player::FindReachable(std::string_view what) const {
    for (SceneObject* object : Sight::Find(what)) {
        if (Sight::IsReachable(*object)) return object;
    }
    return nullptr;
}

bool Player::CanTap(std::string_view what) const {
    const SceneObject* object = FindReachable(what);
    // A text or image inside a button is switched off with it, so the nearest button above
    // decides. What has no button above it needs only to be reachable.
    const SceneObject* button = object;
    while (button && !button->Get<Button>()) button = button->Parent();
    return object && (!button || button->Get<Button>()->interactable);
}

std::optional<Vector2> Player::Locate(std::string_view what) {
    if (!Await([&] { return Sees(what); }, Patience, Quoted(what) + " is not there.")) return std::nullopt;
    // Await has seen it in this same frame, so Find cannot return null here.
    return Sight::MiddleOf(*Find(what));
}

std::optional<Vector2> Player::Reach(std::string_view what) {
    // Each look that finds it out of reach wheels one step towards it, and the frame that Await
    // then runs carries the step out. A reachable object still has to take taps, so the wait goes
    // on until it does.
    const auto comesInReach = [&] {
        if (const SceneObject* object = FindReachable(what)) return UxWork::TakesTaps(*object);
        if (const SceneObject* object = Find(what)) WheelTowards(*object);
        return false;
    };
    if (!Await(comesInReach, Patience, Quoted(what) + " cannot be tapped.")) return std::nullopt;
    // Taken before the tap, which may leave this screen for good.
    if (Screen() != mPictured) Picture(Screen());
    return Sight::MiddleOf(*FindReachable(what));
}

std::string Player::Reads(std::string_view what) {
    const SceneObject* object = Find(what);
    if (!object) Fail(Quoted(what) + " is not there.");
    return object ? Sight::TextOf(*object) : "";
}

std::string Player::Screen() const { return Sight::ScreenName(); }

Player& Player::Picture(std::string_view name) {
    // Noted even when no pictures are wanted, as Settle and Reach compare with it to tell a new
    // screen.
    mPictured = Screen();
    const char* all = std::getenv("VORN_PICTURES");
    if (!all) return *this;
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    const auto folder = std::filesystem::path(all) / Format("{0}.{1}", test.test_suite_name(), test.name());
    std::filesystem::create_directories(folder);
    constexpr int Width = 1280;
    // Keeps the shape of the screen: 2048 by 1536 gives a height of 960.
    const int height = Round(Width * Input::ScreenSize().y / Input::ScreenSize().x);
    const Bitmap picture = PaintPicture(Width, height, [](Painter& painter) {
        PaintWorld(painter);
        Canvas::PaintAll(painter);
    });
    // The running number comes first, so that the names sort in the order of play: "01-", then
    // "02-".
    EXPECT_TRUE(WritePng(folder / Format("{0:D2}-{1}.png", ++mPictures, name), picture));
    return *this;
}

void Player::Fail(const std::string& why) {
    // Only the first failure is reported, since later ones would merely follow from it.
    if (std::exchange(mFailed, true)) return;
    ADD_FAILURE() << why << "\n" << Sight::Describe();
    Picture("failure");
}
