#pragma once

#include "core/ZTimer.h"
#include "engine/Callback.h"

#include <memory>
#include <string>

namespace ZClientV2 {
class ZResponse;
}
class CAssaultV2MatchInfo;

// What follows an assault: the server hears of its outcome and of the potions, and after a moment the result
// is shown. When the server refuses or stays silent, a dialog says so in its place.
class AssaultEnding : public engine::Object {
public:
    struct Outcome {
        std::shared_ptr<const CAssaultV2MatchInfo> record;
        std::string result;  // "win" or "lose"
        std::string replayID;
        bool isGuildWar = false;
    };

    // `leave` leads back to the menus when there is no result to show.
    AssaultEnding(Outcome outcome, engine::Callback<> leave);

    // One fixed step; true once the result is shown, and never after a refusal.
    bool Update(float dt);

private:
    enum class Step { Report, AwaitAnswer, ShowResult, Shown, Refused };

    void _OnAssaultV2End();
    void _OnAssaultV2EndComplete(const ZClientV2::ZResponse* answer);
    // Ends with a dialog in place of the result. It leads back to the menus.
    void Refuse(std::string_view titleKey, std::string words);
    void ShowResult();

    const Outcome mOutcome;
    const engine::Callback<> mLeave;
    Step mEndingStep = Step::Report;
    ZCore::ZTimer mEndingTimer, mPatience;
};
