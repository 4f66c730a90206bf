#pragma once

#include "core/ZTimer.h"
#include "engine/Callback.h"

#include <memory>
#include <string>

namespace ZClientV2 {
class ZResponse;
}
class CCampaignMatchInfo;
class MapPieces;
class ZUserProfile;

// What follows a battle of the campaign or the crusade: a win is reported to the server, and after a moment
// the result is shown. When the server refuses or stays silent, a dialog says so in its place.
class CampaignEnding : public engine::Object {
public:
    // How a battle went.
    struct Outcome {
        std::shared_ptr<const CCampaignMatchInfo> record;
        bool isCrusade = false;
        bool isWon = false;
        std::string replayID;
        std::string accountLevel;  // as analytics write it
    };

    // `leave` leads back to the menus when there is no result to show.
    CampaignEnding(Outcome outcome, const MapPieces& map, engine::Callback<> leave);

    // One fixed step; true once the result is shown, and never after a refusal.
    bool Update(float dt);

private:
    enum class Step { Report, AwaitAnswer, ShowResult, Shown, Refused };

    void Report();
    void ReportCampaignWin(const ZUserProfile& player);
    void _OnCampaignRequestRewardComplete(const ZClientV2::ZResponse* answer);
    void _OnCrusadeEnd();
    void _OnCrusadeEndComplete(const ZClientV2::ZResponse* answer);
    // Ends with a dialog in place of the result. It leads back to the menus.
    void Refuse(std::string_view titleKey, std::string words);

    void ShowResult();
    // False when the game has no such popup.
    bool OpenResultPopup() const;
    void TrackCampaignResult(const ZUserProfile& player) const;

    const Outcome mOutcome;
    const int mNodeID;
    const MapPieces& mMap;
    const engine::Callback<> mLeave;

    Step mEndingStep = Step::Report;
    ZCore::ZTimer mEndingTimer, mPatience;
    int mNumStar = 0;  // -1 on a node that gives none
    int mOldNodeStars = 0;
};
