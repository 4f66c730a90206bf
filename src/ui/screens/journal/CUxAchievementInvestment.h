#pragma once

#include "engine/Event.h"
#include "ui/framework/UxView.h"

#include <vector>

class CUxScrollView;
class ZTask;
class ZTaskInfo;
class ZTaskInvestment;

// The journal's page of offers: a tab for each, the price while it is on sale, and its missions.
class CUxAchievementInvestment : public UxRow {
public:
    using Offer = std::shared_ptr<ZTaskInvestment>;

    // It is on sale, or bought and has rewards left.
    static bool HasPage(const ZTaskInvestment& offer);

    void SetData(const std::vector<Offer>& offers);
    // For an offer without a page it hides.
    void SetTab(Offer offer);
    // Each frame.
    void RefreshTime();

    // An offer was bought, has paid its last reward or has gone off sale: the page must be built anew.
    engine::Event<> OnChanged;
    engine::Event<> OnClaimed, OnNothingToShow;

protected:
    void Created() override;

private:
    bool IsOnSale() const;
    void MarkTab();
    void LoadPicture();
    void ShowPrice();
    void ShowMissions();
    void OnClickBuy();
    void _OnClickYes();
    void OnMissionAnswered();

    Offer mData;
    std::vector<Offer> mOffers;  // one for each tab
    engine::Bound<CUxScrollView> mBoardTab, mBoardTask;
    bool mIsShowTime = false;
};

// A mission of an offer, on the template "InvestmentMission".
class CUxAchievementInvestmentSub : public UxRow {
public:
    // The player has no quest before the offer is bought. Without both, the row hides.
    void SetData(std::shared_ptr<ZTask> quest, std::shared_ptr<ZTaskInfo> info);

    // Its claim was answered, whatever the answer.
    engine::Event<> OnAnswered;

protected:
    void Created() override;

private:
    void _RefreshProgress();
    void OnClickClaim();

    std::shared_ptr<ZTask> mData;
};
