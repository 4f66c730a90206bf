#include "engine/device/Input.h"

#include <array>
#include <deque>

namespace engine::Input {

namespace {

constexpr size_t KeyCount = static_cast<size_t>(Key::A) + 1;

// A key or the pointer's button, as frames see it or as fixed steps do: one change a step.
struct Switch {
    std::deque<bool> waiting;
    bool down = false;
    bool changed = false;

    void Step() {
        changed = !waiting.empty();
        if (!changed) return;
        down = waiting.front();
        waiting.pop_front();
    }
    // While the game stands still no fixed step runs; the next one sees only the last press.
    void AddLatest(bool nowDown) {
        if (waiting.size() >= 2) waiting.erase(waiting.begin(), waiting.begin() + 2);
        waiting.push_back(nowDown);
    }
};

// As frames see it, and as fixed steps do.
struct Seen {
    Switch frame;
    Switch fixed;
    bool fedDown = false;

    void StepFrame() {
        frame.Step();
        if (frame.changed) fixed.AddLatest(frame.down);
    }
};

struct PointerChange {
    Vector2 position;
    bool down;
};

struct State {
    std::array<Seen, KeyCount> keys;
    Seen pointer;
    bool inFixedStep = false;

    std::deque<PointerChange> pointerChanges;
    Vector2 position;
    Vector2 move;
    float fedWheel = 0, wheel = 0;
    std::string fedText, text;
    Vector2 screen = UsualScreen;
    float dpi = 0;
    bool typing = false;
};
State state;

const Switch& Now(const Seen& seen) { return state.inFixedStep ? seen.fixed : seen.frame; }
const Switch& Now(Key key) { return Now(state.keys[static_cast<size_t>(key)]); }

// Follows the pointer up to its next press or release, so that each is seen where it happened.
void StepPointer() {
    const Vector2 before = state.position;
    while (!state.pointerChanges.empty()) {
        const PointerChange next = state.pointerChanges.front();
        state.pointerChanges.pop_front();
        state.position = next.position;
        if (next.down == state.pointer.frame.down) continue;
        state.pointer.frame.waiting.push_back(next.down);
        break;
    }
    state.pointer.StepFrame();
    // A finger that comes down elsewhere has not moved there.
    state.move = PointerWentDown() ? Vector2() : state.position - before;
}

}  // namespace

bool IsDown(Key key) { return Now(key).down; }
bool WentDown(Key key) { return Now(key).changed && Now(key).down; }
bool WentUp(Key key) { return Now(key).changed && !Now(key).down; }

bool PointerHeld() { return Now(state.pointer).down; }
bool PointerWentDown() { return Now(state.pointer).changed && PointerHeld(); }
bool PointerWentUp() { return Now(state.pointer).changed && !PointerHeld(); }
Vector2 PointerPosition() { return state.position; }
Vector2 PointerMove() { return state.move; }
float Wheel() { return state.wheel; }
const std::string& TypedText() { return state.text; }

Vector2 ScreenSize() { return state.screen; }
float ScreenDpi() { return state.dpi; }

void FeedKey(Key key, bool down) {
    Seen& seen = state.keys[static_cast<size_t>(key)];
    const bool repeats = key != Key::Back && key != Key::Return;  // a held key goes on editing
    if (std::exchange(seen.fedDown, down) == down && !(down && repeats)) return;
    seen.frame.waiting.push_back(down);
}

void FeedPointer(Vector2 position, bool down) { state.pointerChanges.push_back({position, down}); }
void FeedWheel(float steps) { state.fedWheel += steps; }
void FeedText(std::string_view text) { state.fedText += text; }

void FeedScreen(Vector2 size, float dpi) {
    state.screen = size;
    state.dpi = dpi;
}

void SetTyping(bool typing) { state.typing = typing; }
bool IsTyping() { return state.typing; }

void BeginFrame() {
    for (Seen& key : state.keys) key.StepFrame();
    StepPointer();
    state.wheel = std::exchange(state.fedWheel, 0.0f);
    state.text = std::exchange(state.fedText, {});
}

void BeginFixedStep() {
    state.inFixedStep = true;
    for (Seen& key : state.keys) key.fixed.Step();
    state.pointer.fixed.Step();
}

void EndFixedStep() { state.inFixedStep = false; }

void Reset() { state = State(); }

}  // namespace engine::Input
