#pragma once

#include "support/Player.h"
#include "support/chance/BadLine.h"
#include "support/chance/Gestures.h"

#include <map>
#include <optional>

// How often each panel and popup came to the front.
using ScreenCounts = std::map<std::string, int>;

// Taps, drags, types and presses back at random through the whole game, on a bad line, as a new player or one
// who has come far. All of it follows from the seed, and what it does stands in the log. It fails the test when
// the game leaves it no way on.
class Monkey {
public:
    Monkey(uint32_t seed, ScreenCounts& seen);

    void Play(int deeds);
    // Of those that the game has, by their names.
    static std::vector<std::string> ScreensNotIn(const ScreenCounts& seen);

private:
    // Something that it does, and how much it likes that in the menus and in a battle.
    struct Deed {
        const char* name;
        void (Monkey::*act)();
        int inMenus, inBattle;
    };
    static const Deed Deeds[];

    void TapButton();
    void DrumOnButton();
    void HoldButton();
    void DragButton();
    void TapAnywhere();
    void DragAnywhere();
    void Wheel();
    void PressBack();
    void CastSkill();
    void OrderHero();
    void RunErrand();
    void Watch();
    void LookAway();
    void Restart();

    // The less it has used one, the likelier; anywhere when there is none.
    engine::Vector2 ChooseButton();
    void Launch();
    void Frame();
    void Pass(float seconds);
    void AwaitRest(float seconds);
    void NoteScreen();
    void CheckWayOn();

    Dice mDice;
    BadLine mLine;
    Gestures mHand;
    const std::optional<Profile> mProfile;  // none for a new player
    std::optional<Player> mPlayer;
    ScreenCounts& mSeen;
    std::map<std::string, int> mUses;  // by screen and button
    std::string mScreen;
    double mScreenSince = 0;  // by the player's clock
    int mDeedsOnScreen = 0;
    double mLastRest = 0;
    bool mIsStuck = false;
};
