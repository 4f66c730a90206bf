#pragma once

#include "ui/screens/heroes/CHeroInfoLeftPanel.h"

#include <span>

// Base of the boards behind the tabs of the hero's screen. A board never keeps the character that it shows:
// it asks for the chosen one each time.
class CHeroInfoBaseBoard : public UxPart {
public:
    using EBoardType = CHeroInfoLeftPanel::EBoardType;

    // Its root is the one named after its type: "Board_Skill".
    CHeroInfoBaseBoard(CHeroInfoPanel& screen, EBoardType type);

    // Binds the widgets, once.
    virtual void OnInit() {}
    // Shows the chosen character; there is one.
    virtual void OnEnter() {}
    virtual void OnUpdateUx(float /*seconds*/) {}
    // Before it is hidden, before another character is shown, and when the screen is left; may come twice.
    virtual void OnInvisible() {}
    virtual void SetActive(bool active) { Show(active); }

    CHeroInfoPanel& Screen() const { return mScreen; }

    const EBoardType BoardType;
    engine::Event<> OnGradeUp;

protected:
    // The items that the chosen hero's grade asks for: six, or none.
    static std::span<const std::string> GetCurrentGradeItemList();
    void RaiseOnGradeUpEvent();

    // Shows an effect from its start.
    static void Restart(const engine::Bound<>& effect);

private:
    CHeroInfoPanel& mScreen;  // owns this
};
