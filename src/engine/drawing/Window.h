#pragma once

#include <functional>
#include <memory>

struct SDL_Renderer;
struct SDL_Window;
union SDL_Event;

namespace engine {

class Painter;
class ScreenPainter;

// The window that the game is played in. It tells Input.h what the player does.
class Window {
public:
    // None when there is no display.
    static std::unique_ptr<Window> Open(const char* title, int width, int height);
    Window(const Window&) = delete;
    ~Window();

    // Everything that has happened since the last call. Closing the window quits the game.
    void Listen();
    // Draws a frame and waits until it is time for the next. Answers for how many seconds the game stood
    // still before a new screen.
    double Show(const std::function<void(Painter&)>& paint);
    // A new screen is there, or much of one. What a player sees first of it is a whole picture of its second
    // frame: until then the last one stays.
    static void BeginScreen();

private:
    Window() = default;

    void MakePainter();
    void Hear(const SDL_Event& event);
    void HearWindow(int change);
    void HearPointer(int x, int y, bool down);
    void Measure();
    double DrawWhole(const std::function<void()>& draw);

    SDL_Window* mWindow = nullptr;
    SDL_Renderer* mRenderer = nullptr;
    std::unique_ptr<ScreenPainter> mPainter;
    bool mPressed = false;
    bool mHidden = false;
    double mLastShown = 0;
};

}  // namespace engine
