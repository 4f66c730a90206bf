#pragma once

#include "ui/screens/journal/CAchievementMainPanel.h"

// Writes a quest into a row. The row's buttons then belong to the journal's page, so nobody needs to keep it.
class CAchievementMainPanel::QuestItem {
public:
    // What stands at the end of the row. With None the quest gets no row now.
    enum class Look { None, InProgress, Claimable, FreeEnergyAhead, MonthlyCard };

    static Look LookOf(const ZTask& quest);
    static bool IsFreeEnergy(const ZTask& quest);

    QuestItem(CAchievementMainPanel& parent, engine::SceneObject* root, Task task)
        : Parent(parent), Root(root), mTask(std::move(task)) {}

    void Show() const;

private:
    void _LoadQuestDailyFreeEnergy() const;
    void _LoadSubscriptionQuest() const;
    void _LoadReward() const;
    void ClaimWith(CUxButton& button) const;

    CAchievementMainPanel& Parent;
    engine::SceneObject* Root;
    Task mTask;
};
