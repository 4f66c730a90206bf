#pragma once

#include "support/Player.h"

#include <vector>

class Spotlight;

// A new player who taps only what the lessons light. When nothing is lit he goes home, and fights the next
// battle of the campaign. His enemies fall at once, since somebody else judges the fights.
class Beginner : public Player {
public:
    using Player::Player;

    // From the start-up past the intro, with the hero of that name.
    Beginner& Arrive(std::string_view firstHero);
    // Until his progress has come that far.
    Beginner& LearnUntil(int progress);
    // One tap, or one fight. With a wait for whatever follows. He fails when he gets nowhere.
    void GoOn();

    static int Progress();
    // The lesson that shows him what to tap, or none.
    static const Spotlight* Lesson();
    // Its overlay, or "".
    static std::string LessonName();

    // The overlays whose light he has followed, and the fights between them ("fight").
    std::vector<std::string> steps;
    // He leaves the guilds' list as he found it.
    bool isLoner = false;

private:
    void Follow(const Spotlight& lesson);
    void Fight();
    void FindNextFight();
    void FormTeam();
    void LeavePopup();
    // Until his energy is back.
    void Rest();
    void TapOn(engine::SceneObject& control);

    int mLastProgress = 0, mStepsInVain = 0;
    bool mIsOnHisWay = false;  // from the village to a fight
};
