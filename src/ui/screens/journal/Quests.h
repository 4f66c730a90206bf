#pragma once

#include "engine/Callback.h"
#include "ui/framework/cells/RewardCells.h"

class ZTask;
class ZTaskInfo;

// What all screens do alike that show a task and let the player claim it.
namespace Quests {

// What its row promises; for a subscription, today's reward.
std::vector<RewardEntry> ListPromised(const ZTaskInfo& row);
// The same as a bundle; none without a reward row.
std::shared_ptr<ZReward> PromisedReward(const ZTaskInfo& row);
// As many of them as the template has cells.
void ShowWhatFits(engine::SceneObject* cells, std::vector<RewardEntry> entries);
// "3/5" in the label of a group, and the same in its bar "Fill".
void ShowProgress(engine::SceneObject* group, const ZTask& task);

// With the action that its kind asks for.
void QueueClaim(const ZTask& task);
// Sends what is queued, and tells whether the server accepted it.
void Flush(engine::Callback<bool> answered);
// Both: `Quests::Claim(*quest, Await<bool>(&CMyPanel::OnClaimed))`.
void Claim(const ZTask& task, engine::Callback<bool> answered);

// Opens the reward popup with what the claim has brought, and answers that; none when it brought nothing.
std::shared_ptr<ZReward> ShowClaimed(const ZTask& task);
void ShowClaimFailure();

}  // namespace Quests
