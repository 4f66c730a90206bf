#include "app/Registration.h"
#include "app/TestCard.h"
#include "engine/Bitmap.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Scene.h"
#include "engine/ScreenPainter.h"
#include "engine/Singleton.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "engine/Window.h"

#include <optional>
#include <string>
#include <thread>

using namespace engine;

namespace {

constexpr const char* Usage =
    "vorn                   plays the game\n"
    "  --headless           without a window\n"
    "  --picture FILE       without a window, and writes a PNG file of what it would show\n"
    "  --size WxH           of the window or picture; 1280x720\n"
    "  --seconds S          how long the game runs; with --picture 2, else until it is quit\n"
    "  --scene NAME         begins with this scene\n"
    "  --template PATH      shows this template over the scene: Prefabs/Samples/Shop\n"
    "  --content DIR        where the game's content lies\n";

struct Options {
    bool headless = false;
    std::string picture;
    int width = 1280;
    int height = 720;
    std::optional<float> seconds;
    std::string scene;
    std::string shown;  // a template
    std::string content;
};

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
        } else if (word == "--content") {
            options.content = value;
        } else {
            sound = false;
        }
        if (!sound) return std::nullopt;
    }
    if (options.scene.empty() && options.shown.empty()) options.scene = "BootScene";
    return options;
}

bool Start(const Options& options) {
    if (!options.content.empty()) {
        Folders folders = GameFolders();
        folders.content = options.content;
        SetGameFolders(folders);
    }
    RegisterGame();
    if (!options.shown.empty()) {
        SceneObject* canvas = SceneObject::Create("Canvas");
        canvas->Add<Canvas>();
        return Build(options.shown, canvas) != nullptr;
    }
    if (IsTestCard(options.scene) || Scene::Load(options.scene)) return true;
    LogError("There is no scene " + options.scene);
    return false;
}

void Paint(Painter& painter, const Options& options) {
    if (!options.shown.empty()) {
        PaintTestCard(painter, options.scene);
        return Canvas::PaintAll(painter);
    }
    if (!PaintTestCard(painter, options.scene)) Canvas::PaintAll(painter);
}

int TakePicture(const Options& options) {
    constexpr float FrameSeconds = 1.0f / 60;
    Input::FeedScreen(CanvasSize(options.width, options.height), 0);
    for (float seconds = options.seconds.value_or(2); seconds > 0 && !Frame::HasQuit();
         seconds -= FrameSeconds) {
        AssetStore::FinishLoads(AssetStore::Loads::All);
        Frame::Advance(FrameSeconds);
    }
    const Bitmap picture = PaintPicture(options.width, options.height,
                                        [&options](Painter& painter) { Paint(painter, options); });
    if (WritePng(options.picture, picture)) return 0;
    LogError("cannot write " + options.picture);
    return 1;
}

// Until the game is quit, or its time is over.
void Run(const Options& options) {
    const std::unique_ptr<Window> window =
        options.headless ? nullptr : Window::Open("Vorn", options.width, options.height);
    if (!window) {
        LogInfo("The game runs without a window.");
        Input::FeedScreen(CanvasSize(options.width, options.height), 0);
    }
    const double start = SecondsSinceStart();
    double last = start;
    while (!Frame::HasQuit() && (!options.seconds || last - start < *options.seconds)) {
        if (window) window->Listen();
        const double now = SecondsSinceStart();
        Frame::Advance(static_cast<float>(now - last));
        last = now;
        if (window) {
            window->Show([&options](Painter& painter) { Paint(painter, options); });
        } else {
            std::this_thread::sleep_for(std::chrono::milliseconds(16));
        }
    }
}

}  // namespace

int main(int count, char** words) {
    const std::optional<Options> options = ReadOptions(count, words);
    if (!options) {
        std::fputs(Usage, stderr);
        return 2;
    }
    int result = 1;
    if (Start(*options)) {
        result = 0;
        if (options->picture.empty()) {
            Run(*options);
        } else {
            result = TakePicture(*options);
        }
    }
    DropAllSingletons();
    return result;
}
