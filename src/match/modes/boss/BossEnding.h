#pragma once

#include "core/ZTimer.h"
#include "engine/Callback.h"

#include <string>

namespace ZClientV2 {
class ZResponse;
}

// What follows the fight with a guild's boss: the server hears of the score, and after a moment the result is
// shown. When the server does not accept it, a dialog says so in its place; when it stays silent, the battle
// is simply left.
class BossEnding : public engine::Object {
public:
    // `leave` leads back to the menus when there is no result to show.
    BossEnding(std::string matchID, int score, engine::Callback<> leave);

    // One fixed step.
    void Update(float dt);

private:
    enum class Step { Report, AwaitAnswer, ShowResult, Done };

    void Report();
    void _OnBossSendResultComplete(const ZClientV2::ZResponse* answer);
    void ShowResult();
    void Leave();

    const std::string mMatchID;
    const int mScore;
    const engine::Callback<> mLeave;
    Step mEndingStep = Step::Report;
    bool mIsInvalid = false;  // the server does not know the match
    ZCore::ZTimer mEndingTimer, mPatience;
};
