/*
 * Reads the command line, sets the game up, runs it and takes it down again. The options decide
 * between three ways to run: in a window, without one at the pace of the clock, or in fixed steps
 * towards a PNG file. Play loads the scene or template through Start and hands on to Run or
 * TakePicture, which both ask IsOver before each frame, where a signal turns into a quit.
 * SendTheRest then gives open requests a little time. It uses a singleton, so it must come before
 * these are dropped.
 */
#include "app/Desktop.h"
#include "app/PlayVideos.h"
#include "app/Registration.h"
#include "data/CUserCache.h"
#include "engine/Clock.h"
#include "engine/Enum.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/Text.h"
#include "engine/assets/Asset.h"
#include "engine/device/Files.h"
#include "engine/device/Input.h"
#include "engine/device/Memory.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/drawing/ScreenPainter.h"
#include "engine/drawing/Window.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Canvas.h"
#include "engine/world/AudioDevice.h"
#include "engine/world/WorldShape.h"
#include "session/connection/ZGMManagerClient.h"

#include <csignal>
#include <optional>
#include <string>
#include <thread>

using namespace engine;
using ZClientV2::ZGMManagerClient;

namespace {

// Goes to stderr when ReadOptions returns none. A new option needs its line here and its branch
// there.
constexpr const char* Usage =
    "vorn                   plays the game\n"
    "  --headless           without a window\n"
    "  --picture FILE       without a window, and writes a PNG file of what it would show\n"
    "  --size WxH           of the window or picture; 1280x720\n"
    "  --seconds S          how long the game runs; with --picture 2, else until it is quit\n"
    "  --scene NAME         begins with this scene\n"
    "  --template PATH      shows this template, over the scene if one is given: Prefabs/Ux/PopupOption\n"
    "  --language L         en, vi or cn, until the player has chosen one\n"
    "  --play-money         pretends purchases and videos, if the server does\n"
    "  --content DIR        where the game's content lies\n";

// Without a window.
constexpr std::chrono::milliseconds FrameLength(16);

// An empty string means that the option was not given. seconds can be none, because Run and
// TakePicture fill the gap differently: no end for the one, 2 seconds for the other.
struct Options {
    bool headless = false;
    bool isPlayMoney = false;
    std::string picture;
    int width = 1280;
    int height = 720;
    std::optional<float> seconds;
    std::string scene;
    std::string shown;  // a template
    std::string content;
    std::optional<VORN::ELanguage> language;
};

// A side that is no number becomes 0 and fails the same test as a real 0. So 640x360 passes, while
// 640, 640x0 and 20000x100 do not.
bool ReadSize(std::string_view text, Options& options) {
    const std::vector<std::string_view> sides = Split(text, 'x');
    if (sides.size() != 2) return false;
    options.width = ParseNumber<int>(sides[0]).value_or(0);
    options.height = ParseNumber<int>(sides[1]).value_or(0);
    return std::min(options.width, options.height) > 0 && std::max(options.width, options.height) <= 16384;
}

// None when the command line makes no sense.
std::optional<Options> ReadOptions(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view word = words[i];
        if (word == "--headless") {
            options.headless = true;
            continue;
        }
        if (word == "--play-money") {
            options.isPlayMoney = true;
            continue;
        }
        // From here on a word needs a value, so i moves on to it. After --size 640x360 the loop
        // goes on behind the 640x360, and a --size that ends the line is refused.
        if (++i == count) return std::nullopt;
        const std::string value = words[i];
        bool sound = true;
        if (word == "--picture") {
            options.picture = value;
        } else if (word == "--size") {
            sound = ReadSize(value, options);
        } else if (word == "--seconds") {
            options.seconds = ParseNumber<float>(value);
            sound = options.seconds && *options.seconds >= 0;
        } else if (word == "--scene") {
            options.scene = value;
        } else if (word == "--template") {
            options.shown = value;
        } else if (word == "--language") {
            options.language = ParseEnum<VORN::ELanguage>(value, Case::Ignore);
            sound = options.language.has_value();
        } else if (word == "--content") {
            options.content = value;
        } else {
            sound = false;
        }
        if (!sound) return std::nullopt;
    }
    // A template without a scene is shown alone, so BootScene steps in when neither is given.
    if (options.scene.empty() && options.shown.empty()) options.scene = "BootScene";
    return options;
}

bool Start(const Options& options) {
    if (!options.scene.empty() && !Scene::Load(options.scene)) return false;
    if (options.shown.empty()) return true;
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->Add<Canvas>()->order = 1;
    return Build(options.shown, canvas) != nullptr;
}

void Paint(Painter& painter) {
    PaintWorld(painter);
    Canvas::PaintAll(painter);
}

// A signal handler may write to a volatile object of this type. The loops see the change through
// IsOver.
volatile std::sig_atomic_t toldToEnd = 0;

// Ctrl+C ends the game in order, with a window or without; pressed again, it ends it at once.
void HearSignal(int signal) {
    toldToEnd = 1;
    std::signal(signal, SIG_DFL);
}

// Also passes Ctrl+C on: quitting calls the game's code, which no signal handler may do.
bool IsOver() {
    if (toldToEnd) Frame::Quit();
    return Frame::HasQuit();
}

bool TakePicture(const Options& options) {
    constexpr float FrameSeconds = 1.0f / 60;
    // The steps have a fixed length and wait for all loads, so the picture does not depend on the
    // speed of the machine. The usual 2 seconds make about 120 frames. With 0 seconds no frame
    // runs before the painting. A first Ctrl+C ends the loop early, but the picture is still
    // written.
    for (float left = options.seconds.value_or(2); left > 0 && !IsOver(); left -= FrameSeconds) {
        AssetStore::FinishLoads(AssetStore::Loads::All);
        Frame::Advance(FrameSeconds);
    }
    if (WritePng(options.picture, PaintPicture(options.width, options.height, Paint))) return true;
    LogError("cannot write " + options.picture);
    return false;
}

// Until the game is quit, or its time is over.
void Run(Window* window, const std::optional<float>& seconds) {
    const double start = SecondsSinceStart();
    double last = start;
    while (!IsOver() && (!seconds || last - start < *seconds)) {
        if (window) window->Listen();
        const double now = SecondsSinceStart();
        Frame::Advance(static_cast<float>(now - last));
        // Suppose now is 10.0 and Show returns 0.3: last becomes 10.3. If the next now is 10.35,
        // the game moves on by 0.05 and not by 0.35.
        last = now;
        if (window) {
            // A curtain lifts, and a popup fades in, before the player's eyes.
            last += window->Show(Paint);
        } else {
            // Without a window nothing else here slows the loop down. A sleep that takes longer
            // does not slow the game's time, as each step is measured by the clock.
            std::this_thread::sleep_for(FrameLength);
        }
    }
}

// What the player did last still reaches the server, if that answers soon.
void SendTheRest() {
    constexpr double Patience = 2;
    Frame::Quit();
    const double start = SecondsSinceStart();
    // Asks again after each frame, so it ends once the client is no longer busy, or after about 2
    // seconds. With nothing under way it does not wait at all.
    for (double last = start; ZGMManagerClient::GetInstance()->IsBusy() && last - start < Patience;) {
        std::this_thread::sleep_for(FrameLength);
        const double now = SecondsSinceStart();
        Frame::Advance(static_cast<float>(now - last));
        last = now;
    }
}

// False when it cannot start, or has no picture to show for it.
bool Play(const Options& options, Window* window) {
    if (!Start(options)) return false;
    if (!options.picture.empty()) return TakePicture(options);
    Run(window, options.seconds);
    return true;
}

}  // namespace

int main(int count, char** words) {
    PrepareMemory();
    const std::optional<Options> options = ReadOptions(count, words);
    if (!options) {
        std::fputs(Usage, stderr);
        return 2;
    }
    if (!options->content.empty()) {
        // Starts from the folders in use, so that the content folder changes and the others stay.
        Folders folders = GameFolders();
        folders.content = options->content;
        SetGameFolders(folders);
    }
    // Before SDL starts, which would take these signals for windows alone.
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, HearSignal);
    RegisterGame();
    if (options->language) CUserCache::SuggestLanguage(*options->language);
    // Lives until main returns, because SetGameDevice below is given its address.
    Desktop desktop(options->isPlayMoney);
    if (options->isPlayMoney) PlayVideos();
    std::unique_ptr<Window> window;
    // A picture needs no window, even without --headless. Should Open return none, the game takes
    // the branch without a window, and Run accepts the null pointer.
    if (!options->headless && options->picture.empty()) {
        window = Window::Open("Vorn", options->width, options->height);
    }
    if (window) {
        AudioDevice::Open();
        SetGameDevice(&desktop);
    } else {
        if (options->picture.empty()) LogInfo("The game runs without a window. Ctrl+C ends it.");
        Input::FeedScreen(CanvasSize(options->width, options->height), 0);
    }
    const bool succeeded = Play(*options, window.get());
    window = nullptr;  // the player has closed it, and need not wait
    SendTheRest();
    Frame::Reset();
    DropAllSingletons();
    // 1 stands for a start or a picture that failed, while 2 above stands for a command line that
    // makes no sense.
    return succeeded ? 0 : 1;
}
