#pragma once

#include "app/Desktop.h"
#include "support/Player.h"
#include "support/Program.h"
#include "support/chance/BadLine.h"
#include "support/chance/Gestures.h"

#include <map>
#include <optional>

struct Errand;

// What monkeys have met, and how often.
struct Sightings {
    // Panels and popups that taps open, but that were never shown.
    std::vector<std::string> ScreensNeverSeen() const;

    std::map<std::string, int> screens;
    std::map<std::string, int> refusals;  // in the server's words
    int mishaps = 0;                      // of the line
};

// Taps, drags, types and presses back at random through the whole game, on a bad line, as a new player or one
// who has come far and starts in one of the modes. All of it follows from the seed, and what it does stands
// in the log. It fails the test when the game leaves it no way on.
class Monkey {
public:
    Monkey(uint32_t seed, Sightings& seen);
    ~Monkey();

    void Play(int deeds);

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
    void Pause();
    void RunErrand();
    void Run(const Errand& errand);
    void Watch();
    void LookAway();
    void Restart();

    // The less it has used one, the likelier; anywhere when there is none.
    engine::Vector2 ChooseButton();
    void GoHome();
    void Launch();
    void FurnishServer();
    void OpenRoom();
    void Frame();
    void Pass(float seconds);
    void AwaitRest(float seconds);
    void NoteScreen();
    void NoteRefusal();
    void CheckWayOn();
    bool RestsInRealTime();

    Dice mDice;
    BadLine mLine;
    Gestures mHand;
    const Errand& mHaunt;
    const std::optional<Profile> mProfile;  // none for a new player
    Desktop mDevice{/*isPlayMoney=*/true};
    std::optional<Program> mRoom;
    std::optional<Player> mPlayer;
    float mFrameSeconds = 0;
    Sightings& mSeen;
    std::map<std::string, int> mUses;  // by the kind of button
    std::set<std::string> mShown;
    std::shared_ptr<const void> mLastAnswer;
    std::string mScreen;
    double mScreenSince = 0;  // by the player's clock
    int mDeedsOnScreen = 0;
    double mLastRest = 0;
    bool mIsStuck = false;
};
