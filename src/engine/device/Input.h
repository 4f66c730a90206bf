#pragma once

#include "engine/Math.h"

#include <string>
#include <string_view>

// What the player does with the device. Each press and each release is seen by one frame (all its steps) and
// by one fixed step, the next to run; a release never together with its press, but one frame or step later.
namespace engine::Input {

// The canvas that screens are designed for, at 16:9. In other proportions it is wider or higher.
constexpr Vector2 UsualScreen{2048, 1152};

enum class Key { Back, Return, Erase, Delete, Left, Right, Home, End, A };

bool IsDown(Key key);
bool WentDown(Key key);
bool WentUp(Key key);

// The pointer: the mouse's left button or the first finger, on the canvas.
bool PointerHeld();
bool PointerWentDown();
bool PointerWentUp();
Vector2 PointerPosition();
// Where it last went down; a mouse has moved on since.
Vector2 PressPosition();
// How far it moved since the last frame.
Vector2 PointerMove();
float Wheel();
// What was typed in this frame.
const std::string& TypedText();

// The size of the canvas, and the dots per inch of the display; 0 when unknown.
Vector2 ScreenSize();
float ScreenDpi();

// The window, or a test, says what happened. It takes effect with the next frame.
void FeedKey(Key key, bool down);
void FeedPointer(Vector2 position, bool down);
void FeedWheel(float steps);
void FeedText(std::string_view text);
void FeedScreen(Vector2 size, float dpi);

// Whether somebody is being typed into: the window then takes text, and the device shows its keyboard.
void SetTyping(bool typing);
bool IsTyping();

// Between them, the functions above tell what a fixed step sees; else what the frame sees.
void BeginFixedStep();
void EndFixedStep();
void BeginFrame();
// Nothing is pressed, nothing was fed.
void Reset();

}  // namespace engine::Input
