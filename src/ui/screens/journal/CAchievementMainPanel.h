#pragma once

#include "ui/framework/UxView.h"

#include <vector>

class CAchievementPanel;
class CUxAchievementInvestment;
class CUxButton;
class CUxScrollView;
class ZTask;

// The pages of the journal: the main quest alone, a list of quests, or the offers.
class CAchievementMainPanel : public UxPart {
public:
    // One quest in a row, or on the main quest's page.
    class QuestItem;

    CAchievementMainPanel(engine::SceneObject* root, CAchievementPanel& journal);

    void OnVisible();
    void OnInvisible();
    void OnUpdate();
    // Builds the page of a tab from the profile.
    void SetQuest(std::string_view tab, std::string_view subTab);

private:
    using Task = std::shared_ptr<ZTask>;

    void _Clear();
    void ShowOffers(std::string_view offerID);
    void ShowMainQuest();
    void ShowList();
    void Rebuild();

    void OnClaimRewardClick(const Task& task);
    void OnClaimRewardComplete(const ZTask& task, bool success);
    void OnClaimAllRewardClick();
    void OnClaimAllRewardComplete(bool success);

    CAchievementPanel& mParentScript;
    engine::Bound<> mMainQuest, mNoQuest;
    engine::Bound<CUxScrollView> mBoardNormalQuest;
    engine::Bound<CUxButton> mClaimAll;
    engine::Bound<CUxAchievementInvestment> mAchievementInvestment;
    std::string CurrentFilter;     // the tab
    std::vector<Task> mListQuest;  // its quests, also those without a row
};
