#include "engine/drawing/Window.h"

#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/assets/Asset.h"
#include "engine/device/Input.h"
#include "engine/drawing/ScreenPainter.h"

#include <SDL.h>

#include <filesystem>

namespace engine {

namespace {

constexpr int LeastWidth = 480, LeastHeight = 270;
constexpr int HighestTitleBar = 40;

// For a new screen, in seconds: at most, and for the pictures of each try.
constexpr double LongestWait = 1, FirstPatience = 0.01;
// What a new screen asks for, such as its figures, comes with its second frame.
enum class NewScreen { None, Begins, IsThere };
NewScreen newScreen = NewScreen::IsThere;

struct KeyCode {
    SDL_Keycode code;
    Input::Key key;
};
constexpr KeyCode KeyCodes[] = {
    {SDLK_ESCAPE, Input::Key::Back},
    {SDLK_AC_BACK, Input::Key::Back},
    {SDLK_RETURN, Input::Key::Return},
    {SDLK_KP_ENTER, Input::Key::Return},
    {SDLK_BACKSPACE, Input::Key::Erase},
    {SDLK_DELETE, Input::Key::Delete},
    {SDLK_LEFT, Input::Key::Left},
    {SDLK_RIGHT, Input::Key::Right},
    {SDLK_HOME, Input::Key::Home},
    {SDLK_END, Input::Key::End},
    {SDLK_a, Input::Key::A},
};

// Where no display answers, SDL takes a driver that shows nothing, also when nobody asked for it.
bool IsUnseen() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return (driver == "offscreen" || driver == "dummy") && !SDL_getenv("SDL_VIDEODRIVER");
}

bool HasGraphicsCard() {
    std::error_code error;
    for (const auto& device : std::filesystem::directory_iterator("/dev/dri", error)) {
        if (device.path().filename().string().starts_with("render")) return true;
    }
    return std::filesystem::exists("/dev/nvidiactl", error);
}

}  // namespace

std::unique_ptr<Window> Window::Open(const char* title, int width, int height) {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        LogWarning(std::string("There is no display: ") + SDL_GetError());
        return nullptr;
    }
    std::unique_ptr<Window> window(new Window);
    if (IsUnseen()) {
        LogWarning("There is no display: none answers.");
        return nullptr;
    }
    if (!HasGraphicsCard()) {
        // An imitated graphics card takes five times the processor that drawing without one does.
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "software");
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    }
    // What stands at the edges must not lie beside a small display. How high the title bar is, nobody knows
    // before the window is shown: one that leaves no room for it fills the display instead.
    Uint32 flags = SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) == 0) {
        width = std::min(width, room.w);
        height = std::min(height, room.h);
        if (room.h - height < HighestTitleBar) flags |= SDL_WINDOW_MAXIMIZED;
    }
    window->mWindow =
        SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    if (window->mWindow)
        window->mRenderer = SDL_CreateRenderer(window->mWindow, -1, SDL_RENDERER_PRESENTVSYNC);
    if (!window->mRenderer) {
        LogError(std::string("The window cannot be opened: ") + SDL_GetError());
        return nullptr;
    }
    SDL_SetWindowMinimumSize(window->mWindow, LeastWidth, LeastHeight);
    window->MakePainter();
    window->Measure();
    return window;
}

Window::~Window() {
    mPainter = nullptr;
    if (mRenderer) SDL_DestroyRenderer(mRenderer);
    if (mWindow) SDL_DestroyWindow(mWindow);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::MakePainter() {
    mPainter = std::make_unique<ScreenPainter>(mRenderer);
    mPainter->SetPatience(ScreenPainter::UsualPatience);
}

void Window::Listen() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) Hear(event);
    const bool takesText = SDL_IsTextInputActive() == SDL_TRUE;
    if (Input::IsTyping() && !takesText) SDL_StartTextInput();
    if (!Input::IsTyping() && takesText) SDL_StopTextInput();
}

void Window::Hear(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT: Frame::Quit(); break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            for (const KeyCode& known : KeyCodes) {
                if (known.code == event.key.keysym.sym) Input::FeedKey(known.key, event.type == SDL_KEYDOWN);
            }
            break;
        case SDL_TEXTINPUT: Input::FeedText(event.text.text); break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT) break;
            HearPointer(event.button.x, event.button.y, event.type == SDL_MOUSEBUTTONDOWN);
            break;
        case SDL_MOUSEMOTION: HearPointer(event.motion.x, event.motion.y, mPressed); break;
        case SDL_MOUSEWHEEL: Input::FeedWheel(event.wheel.preciseY); break;
        case SDL_WINDOWEVENT: HearWindow(event.window.event); break;
        // The graphics card has lost all images.
        case SDL_RENDER_DEVICE_RESET: MakePainter(); break;
    }
}

void Window::HearWindow(int change) {
    if (change == SDL_WINDOWEVENT_SIZE_CHANGED) {
        mPainter->ForgetFrame();
        Measure();
    }
    if (change != SDL_WINDOWEVENT_MINIMIZED && change != SDL_WINDOWEVENT_RESTORED) return;
    const bool hidden = change == SDL_WINDOWEVENT_MINIMIZED;
    if (hidden != mHidden) Frame::Pause(hidden);
    mHidden = hidden;
}

void Window::HearPointer(int x, int y, bool down) {
    mPressed = down;
    int width = 0, height = 0;
    SDL_GetWindowSize(mWindow, &width, &height);
    const Vector2 canvas = CanvasSize(width, height);
    const float scale = canvas.y / static_cast<float>(std::max(height, 1));
    Input::FeedPointer({static_cast<float>(x) * scale, canvas.y - static_cast<float>(y) * scale}, down);
}

void Window::Measure() {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(mRenderer, &width, &height);
    float dpi = 0;
    if (SDL_GetDisplayDPI(std::max(0, SDL_GetWindowDisplayIndex(mWindow)), &dpi, nullptr, nullptr) != 0)
        dpi = 0;
    Input::FeedScreen(CanvasSize(width, height), dpi);
}

void Window::BeginScreen() {
    if (newScreen == NewScreen::None) newScreen = NewScreen::Begins;
}

double Window::Show(const std::function<void(Painter&)>& paint) {
    double stood = 0;
    if (!mHidden) {
        const auto draw = [&] {
            mPainter->Begin();
            paint(*mPainter);
            mPainter->End();
        };
        draw();
        if (newScreen == NewScreen::Begins) {
            AssetStore::FinishLoads(AssetStore::Loads::All);
            newScreen = NewScreen::IsThere;
        } else {
            if (std::exchange(newScreen, NewScreen::None) == NewScreen::IsThere) stood = DrawWhole(draw);
            SDL_RenderPresent(mRenderer);
        }
    }
    // Where the display does not hold the game back enough, or the window is hidden. One frame more than
    // wanted, so that a display of that rate misses none.
    const double rest = mLastShown + 1.0 / (Frame::Rate() + 1) - SecondsSinceStart();
    if (rest > 0) SDL_Delay(Truncate<Uint32>(rest * 1000));
    mLastShown = SecondsSinceStart();
    return stood;
}

double Window::DrawWhole(const std::function<void()>& draw) {
    const double start = SecondsSinceStart();
    double passed = 0;
    mPainter->SetPatience(FirstPatience);
    while (!mPainter->IsWhole() && passed < LongestWait) {
        SDL_Delay(1);  // other threads draw the largest pictures
        draw();
        passed = SecondsSinceStart() - start;
    }
    mPainter->SetPatience(ScreenPainter::UsualPatience);
    return passed;
}

}  // namespace engine
