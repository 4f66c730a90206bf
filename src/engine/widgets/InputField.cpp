/*
 * Edits one line of text with keys that are read anew each frame. Edits by code enter through
 * SetText, those by the player through FrameStep, and both end in Changed, which tells the
 * listeners. The focus is one reference shared by all fields, so at most one of them is typed
 * into. The caret is a byte offset into UTF-8 text and has to stand between whole characters;
 * painting measures the text before it to place and scroll everything.
 */
#include "engine/widgets/InputField.h"

#include "engine/Frame.h"
#include "engine/Text.h"
#include "engine/device/Input.h"
#include "engine/drawing/Look.h"
#include "engine/drawing/Palette.h"
#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Rectangle.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr float FieldPadding = 28;
constexpr float BlinkSeconds = 1;

Ref<InputField> focusedField;

// UTF-8 bytes after a character's first look like 10xxxxxx: "é" is C3 A9, where A9 & C0 gives 80
// and C3 & C0 gives C0.
bool IsInsideLetter(char byte) { return (byte & 0xC0) == 0x80; }

// One line, without the control characters that a clipboard may bring.
std::string OneLine(std::string_view text) {
    std::string line;
    for (const char letter : text) {
        // Without the cast, a signed char would make the bytes of "é" negative, and they would be
        // dropped. Line breaks vanish without a blank: "a\nb" becomes "ab".
        if (static_cast<unsigned char>(letter) >= ' ' && letter != 127) line += letter;
    }
    return line;
}

}  // namespace

void InputField::SetText(std::string_view text) {
    mIsSuggested = false;
    std::string next = OneLine(maxLength > 0 ? Cut16(text, maxLength) : text);
    // An equal text raises no event, so a handler that sets the same text again does not loop.
    if (next == mText) return;
    mText = std::move(next);
    mCaret = mText.size();
    Changed();
}

void InputField::Suggest(std::string_view text) {
    SetText(text);
    // Comes last because SetText clears the mark.
    mIsSuggested = true;
}

void InputField::Changed() {
    mBlink = 0;
    const std::string text = mText;  // a handler may set another one
    onChange.Raise(text);
}

bool InputField::IsFocused() const { return focusedField == this; }

void InputField::Focus() {
    if (!interactable) return;
    // Taking the reference is enough to end another field's turn; typing simply stays on.
    focusedField = this;
    mCaret = mText.size();
    mBlink = 0;
    Input::SetTyping(true);
}

void InputField::Leave() {
    // A field that was destroyed is not found any more, but nobody types into it either.
    if (focusedField && !IsFocused()) return;
    focusedField = nullptr;
    Input::SetTyping(false);
}

void InputField::Disabled() { Leave(); }

void InputField::PointerClicked(const PointerEvent& event) {
    // A tap on a field that already has the focus accepts the suggestion, so the next letter is
    // inserted instead of replacing it.
    if (IsFocused()) mIsSuggested = false;
    Focus();
    if (!IsFocused()) return;
    // The caret goes to the gap nearest to the pointer.
    const float wanted = event.position.x - Owner()->Rect()->OnCanvas().x - FieldPadding + mScroll;
    // Measures what is shown, so a masked field is measured by its dots.
    const auto distance = [&](size_t at) { return std::abs(TextWidth(Shown(at), Look::Text()) - wanted); };
    // Walks right while the next gap is at least as near. With gaps at 0, 10 and 20 and 14 wanted,
    // the distances are 14, 4 and 6, so it stops at 10.
    mCaret = 0;
    while (mCaret < mText.size() && distance(Behind(mCaret)) <= distance(mCaret)) mCaret = Behind(mCaret);
}

// Steps back a whole character: in "aé" from 3 over the inner byte at 2 to 1. At 0 it stays.
size_t InputField::Before(size_t at) const {
    if (at > 0) --at;
    while (at > 0 && IsInsideLetter(mText[at])) --at;
    return at;
}

size_t InputField::Behind(size_t at) const {
    if (at < mText.size()) ++at;
    while (at < mText.size() && IsInsideLetter(mText[at])) ++at;
    return at;
}

void InputField::Insert(std::string_view typed) {
    const std::string line = OneLine(typed);
    if (line.empty()) return;
    // The suggestion goes before the room is counted, or its own letters would use up maxLength.
    if (std::exchange(mIsSuggested, false)) {
        mText.clear();
        mCaret = 0;
    }
    std::string_view fits = line;
    // With maxLength 8 and 6 units present, 2 more fit. A text that is already too long leaves
    // room for 0, not a negative number.
    if (maxLength > 0) fits = Cut16(line, std::max(0, maxLength - Length16(mText)));
    if (fits.empty()) return;
    mText.insert(mCaret, fits);
    mCaret += fits.size();
    Changed();
}

void InputField::Erase(size_t begin, size_t end) {
    // A marked text goes as a whole, whatever range the key asked for.
    if (std::exchange(mIsSuggested, false)) begin = 0, end = mText.size();
    if (begin == end) return;
    mText.erase(begin, end - begin);
    mCaret = begin;
    Changed();
}

void InputField::PressKeys() {
    using Input::Key;
    const size_t caret = mCaret;
    if (Input::WentDown(Key::Left)) mCaret = Before(mCaret);
    if (Input::WentDown(Key::Right)) mCaret = Behind(mCaret);
    if (Input::WentDown(Key::Home)) mCaret = 0;
    if (Input::WentDown(Key::End)) mCaret = mText.size();
    // Only a real move accepts a suggestion; Left at the very start leaves it marked.
    if (mCaret != caret) {
        mBlink = 0;
        mIsSuggested = false;
    }
    if (Input::WentDown(Key::Erase)) Erase(Before(mCaret), mCaret);
    if (Input::WentDown(Key::Delete)) Erase(mCaret, Behind(mCaret));
}

void InputField::FrameStep(float) {
    if (!IsFocused()) return;
    // Stays below BlinkSeconds: 0.9 and a frame of 0.2 give 0.1.
    mBlink = std::fmod(mBlink + Frame::RealSeconds(), BlinkSeconds);
    if (!Input::TypedText().empty()) Insert(Input::TypedText());
    PressKeys();
    if (Input::WentDown(Input::Key::Return)) {
        // Leaves before the event, so a handler can focus this or another field and keep it.
        Leave();
        const std::string text = mText;
        onReturn.Raise(text);
    } else if (Input::PointerWentDown() && !Owner()->Rect()->OnCanvas().Contains(Input::PointerPosition())) {
        Leave();
    }
}

std::string InputField::Shown(size_t bytes) const {
    if (!masked) return mText.substr(0, bytes);
    std::string dots;
    for (size_t i = 0; i < bytes; ++i) {
        // One dot for each character's first byte, so "é" does not give two.
        if (!IsInsideLetter(mText[i])) dots += "•";
    }
    return dots;
}

void InputField::Paint(Painter& painter, const Rect& place) {
    TextStyle style = Look::Text();
    const Rect inner{place.x + FieldPadding, place.y, std::max(0.0f, place.width - 2 * FieldPadding),
                     place.height};
    // Centres the letters, with y growing upwards: centre 50, ascent 20 and descent 6 give
    // baseline 43, and the line reaches from 37 to 63.
    const float baseline = inner.Center().y + (TextDescent(style) - TextAscent(style)) / 2;
    const float caret = TextWidth(Shown(mCaret), style);
    if (!IsFocused()) mScroll = 0;
    // Scrolls only as far as the caret needs. With the caret at 300 and a width of 200, any scroll
    // from 100 to 300 is kept.
    mScroll = std::clamp(mScroll, std::max(0.0f, caret - inner.width), std::max(0.0f, caret));

    painter.PushClip({inner.x - 2, inner.y, inner.width + 4, inner.height});
    if (mIsSuggested && IsFocused()) {
        const Rect mark{inner.x, baseline - TextDescent(style), caret,
                        TextAscent(style) + TextDescent(style)};
        const Color color = Palette::Blue.WithAlpha(0.6f);
        painter.Box(mark, {color, color, 4});
    }
    if (mText.empty() && !IsFocused()) {
        style.color = Palette::Muted;
        painter.Text({inner.x, baseline}, hint, style);
    } else {
        painter.Text({inner.x - mScroll, baseline}, Shown(mText.size()), style);
    }
    // Visible in the first half of each blink; edits and caret moves restart it, so the caret
    // shows at once.
    if (IsFocused() && mBlink < BlinkSeconds / 2) {
        const Rect line{inner.x - mScroll + caret, baseline - TextDescent(style), 3,
                        TextAscent(style) + TextDescent(style)};
        painter.Box(line, {Palette::Gold, Palette::Gold, 1});
    }
    painter.PopClip();
}

void InputField::Describe(ClassTable<InputField>& table) {
    table.Field("Masked", &InputField::masked)
        .Field("Interactable", &InputField::interactable)
        .Field("MaxLength", &InputField::maxLength)
        .Field("Hint", &InputField::hint)
        .Field("Text", &InputField::mText);
}

}  // namespace engine
