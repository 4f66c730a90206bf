#pragma once

#include "features/ZEventManager.h"
#include "model/tasks/ZTaskInfo.h"
#include "ui/framework/UxView.h"

class ZTask;

// The page of a chest that grows with a count. Each level that was reached gives something every day, once.
class CUxEventBankChest final : public UxPart {
public:
    explicit CUxEventBankChest(engine::SceneObject* root);

    // Place is the event's among all events: from the Counting House the player comes back to it.
    void SetData(std::shared_ptr<ZTask> task, std::shared_ptr<const ZEventManager::ZEvent> event, int place);
    // Each frame while it is shown: the time that is left, and a new day's gifts.
    void Update();

private:
    using Level = ZTaskInfo::ZBankChest;

    const std::vector<Level>& Levels() const;
    void Refresh();
    void SetBankChestLevel();
    // The gift that is due of a level; "" when there is none, or the player has it.
    std::string DueGift(const Level& level) const;
    void SetBankChestInfo();
    void SetBankChestUI();
    void FillRewardInfo();

    void OnClickBuyNow();
    void OnClickClaim();
    void OnClaimBankChestComplete(const Answer& answer);
    void OnRefused(const Answer& answer);

    std::shared_ptr<ZTask> mTask;
    std::shared_ptr<const ZEventManager::ZEvent> mEvent;
    int mPlace = 0;
    bool mIsReached = false;       // the first level, at least
    size_t mCurProgressLevel = 0;  // the highest that was reached
    size_t mNextLevel = 0;         // that one again when all were
    size_t mCurRewardLevel = 0;    // whose gifts are shown
    std::string mBankKey;          // of the gift that can be claimed
    int mShownDay = 0;
};
