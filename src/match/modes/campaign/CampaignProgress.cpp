/*
 * Sends an analytics event when a player in the tutorial enters one of the first nodes, learns its
 * lesson or wins it. Each public function hands its own table to Report, which picks the row of
 * the highest node and compares the player's progress with that row's checkpoint. At most one
 * event goes out per call.
 */
#include "match/modes/campaign/CampaignProgress.h"

#include "model/campaign/ZCampaign.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "tutorial/CTutorialManager.h"

namespace CampaignProgress {

namespace {

// Reported when the player's highest node is this one, and his progress is as it says, compared with the
// checkpoint of the step.
struct Step {
    int highestNode;
    std::strong_ordering progress;
    const char* name;
};

constexpr auto Before = std::strong_ordering::less;
constexpr auto At = std::strong_ordering::equal;
constexpr auto Beyond = std::strong_ordering::greater;

constexpr Step Entered[] = {
    {20001, Before, "02004_Note1_01_Enter(1st)"},
    {20002, Before, "02006_Node2_01_Enter(1st)"},
    {20005, Before, "05001_Node5_01_Enter(1st)"},
};
constexpr Step Learnt[] = {
    {20001, Before, "02004_Note1_02_UseUlti(1st)"},
    {20002, Before, "02006_Node2_02_UseMovement(1st)"},
};
// These rows are keyed by the node that the win has opened: the finish of the first node stands
// under 20002.
constexpr Step Won[] = {
    {20002, At, "02004_Note1_03_Finish(1st)"}, {20003, At, "02006_Node2_03_Finish(1st)"},
    {20004, At, "03001_FinishNode3(1st)"},     {20005, Beyond, "03002_FinishNode4(1st)"},
    {20006, At, "05001_Node5_02_Finish(1st)"},
};

void Report(std::span<const Step> steps) {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player || !player->IsTutorial()) return;
    // Takes the first row that fits, so a second row for the same node in one table would never be
    // reached.
    const auto step = std::ranges::find(steps, player->Campaign().HighestNodeID, &Step::highestNode);
    if (step == steps.end()) return;
    // The name is both the key of the checkpoint and the name of the event. A row with Before
    // falls silent once the progress has reached its checkpoint.
    const int checkpoint = CTutorialManager::Instance()->GetTutorialCode(step->name);
    if ((player->Tutorial() <=> checkpoint) == step->progress)
        CAnalyticTrackingMethod::SendProgressionTutorialAnalyticReport(step->name, "");
}

}  // namespace

void ReportEnteredNode() { Report(Entered); }
void ReportLearntLesson() { Report(Learnt); }
void ReportWonNode() { Report(Won); }

}  // namespace CampaignProgress
