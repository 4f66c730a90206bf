#include "engine/device/Input.h"

#include <array>
#include <deque>
#include <variant>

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

struct KeyChange {
    Key key;
    bool down;
};
struct PointerChange {
    Vector2 position;
    bool down;
};
struct WheelTurn {
    float steps;
};
using Change = std::variant<KeyChange, PointerChange, WheelTurn, std::string>;

struct State {
    std::array<Seen, KeyCount> keys;
    Seen pointer;
    bool inFixedStep = false;

    std::deque<Change> fed;  // in the order in which it happened
    bool hasStroke = false;  // in this frame
    Vector2 position;
    Vector2 pressed;
    Vector2 move;
    float wheel = 0;
    std::string text;
    Vector2 screen = UsualScreen;
    float dpi = 0;
    bool typing = false;
};
State state;

const Switch& Now(const Seen& seen) { return state.inFixedStep ? seen.fixed : seen.frame; }
const Switch& Now(Key key) { return Now(state.keys[static_cast<size_t>(key)]); }

bool IsWaiting(Key key) {
    return std::ranges::any_of(state.fed, [key](const Change& change) {
        const auto* other = std::get_if<KeyChange>(&change);
        return other && other->key == key;
    });
}

// A stroke decides what becomes of the text around it: it may erase some, or begin another field. Within a
// frame nobody could tell which came first, so a frame sees text, or one stroke.
bool TakeStroke() {
    if (state.hasStroke || !state.text.empty()) return false;
    return state.hasStroke = true;
}

// False when the change has to wait for the next frame, and all behind it.
bool Take(const KeyChange& change) {
    Switch& key = state.keys[static_cast<size_t>(change.key)].frame;
    const bool edits = change.down && change.key != Key::A;
    if (!key.waiting.empty() || (edits && !TakeStroke())) return false;
    key.waiting.push_back(change.down);
    return true;
}

// Each press and release is seen where it happened.
bool Take(const PointerChange& change) {
    Switch& pointer = state.pointer.frame;
    if (!pointer.waiting.empty()) return false;
    if (change.down != pointer.down) {
        if (!TakeStroke()) return false;
        pointer.waiting.push_back(change.down);
        if (change.down) state.pressed = change.position;
    }
    state.position = change.position;
    return true;
}

bool Take(const WheelTurn& turn) {
    state.wheel += turn.steps;
    return true;
}

bool Take(const std::string& typed) {
    if (state.hasStroke) return false;
    state.text += typed;
    return true;
}

}  // namespace

bool IsDown(Key key) { return Now(key).down; }
bool WentDown(Key key) { return Now(key).changed && Now(key).down; }
bool WentUp(Key key) { return Now(key).changed && !Now(key).down; }

bool PointerHeld() { return Now(state.pointer).down; }
bool PointerWentDown() { return Now(state.pointer).changed && PointerHeld(); }
bool PointerWentUp() { return Now(state.pointer).changed && !PointerHeld(); }
Vector2 PointerPosition() { return state.position; }
Vector2 PressPosition() { return state.pressed; }
Vector2 PointerMove() { return state.move; }
float Wheel() { return state.wheel; }
const std::string& TypedText() { return state.text; }

Vector2 ScreenSize() { return state.screen; }
float ScreenDpi() { return state.dpi; }

void FeedKey(Key key, bool down) {
    Seen& seen = state.keys[static_cast<size_t>(key)];
    // A held key goes on editing, but no faster than frames can follow: whatever is done next would wait.
    const bool repeats = key != Key::Back && key != Key::Return && !IsWaiting(key);
    if (std::exchange(seen.fedDown, down) == down && !(down && repeats)) return;
    state.fed.push_back(KeyChange{key, down});
}

void FeedPointer(Vector2 position, bool down) { state.fed.push_back(PointerChange{position, down}); }
void FeedWheel(float steps) { state.fed.push_back(WheelTurn{steps}); }
void FeedText(std::string_view text) { state.fed.push_back(std::string(text)); }

void FeedScreen(Vector2 size, float dpi) {
    state.screen = size;
    state.dpi = dpi;
}

void SetTyping(bool typing) { state.typing = typing; }
bool IsTyping() { return state.typing; }

void BeginFrame() {
    const Vector2 before = state.position;
    state.hasStroke = false;
    state.wheel = 0;
    state.text.clear();
    const auto take = [](const auto& change) { return Take(change); };
    while (!state.fed.empty() && std::visit(take, state.fed.front())) state.fed.pop_front();
    for (Seen& key : state.keys) key.StepFrame();
    state.pointer.StepFrame();
    // A finger that comes down elsewhere has not moved there.
    state.move = PointerWentDown() ? Vector2() : state.position - before;
}

void BeginFixedStep() {
    state.inFixedStep = true;
    for (Seen& key : state.keys) key.fixed.Step();
    state.pointer.fixed.Step();
}

void EndFixedStep() { state.inFixedStep = false; }

void Reset() { state = State(); }

}  // namespace engine::Input
