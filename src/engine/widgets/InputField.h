#pragma once

#include "engine/Event.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Widget.h"

#include <string>

namespace engine {

// A line that the player types. A tap begins, a tap elsewhere or the return key ends.
class InputField : public Widget, public PointerListener {
public:
    // Raised at every edit, whoever makes it.
    Event<const std::string&> onChange;
    Event<const std::string&> onReturn;

    // For passwords: every letter is shown as a dot.
    bool masked = false;
    bool interactable = true;
    // In 16-bit units; 0 for as long as you like.
    int maxLength = 0;
    // Shown while it is empty.
    std::string hint;

    const std::string& Text() const { return mText; }
    void SetText(std::string_view text);
    // A text that is marked, and that the player's first letter replaces.
    void Suggest(std::string_view text);
    bool IsFocused() const;
    void Focus();
    void Leave();

    void Paint(Painter& painter, const Rect& place) override;
    bool Listens() const override { return interactable && IsActiveNow(); }
    void PointerClicked(const PointerEvent& event) override;

    static void Describe(ClassTable<InputField>& table);

protected:
    void FrameStep(float seconds) override;
    void Disabled() override;

private:
    void Insert(std::string_view typed);
    void Erase(size_t begin, size_t end);
    void PressKeys();
    void Changed();
    size_t Before(size_t at) const;
    size_t Behind(size_t at) const;
    // What is drawn for the first `bytes` of the text.
    std::string Shown(size_t bytes) const;

    std::string mText;
    bool mIsSuggested = false;
    size_t mCaret = 0;
    float mBlink = 0;
    float mScroll = 0;  // how much of a long text has left at the left end
};

}  // namespace engine
