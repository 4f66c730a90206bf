#pragma once

// Tells analytics how far a new player has come in the battles of the tutorial.
namespace CampaignProgress {

void ReportEnteredNode();
void ReportLearntLesson();
// When the server's answer has opened the next node.
void ReportWonNode();

}  // namespace CampaignProgress
