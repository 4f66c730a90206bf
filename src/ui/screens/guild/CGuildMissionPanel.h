#pragma once

#include "model/guild/ZGuildInfo.h"
#include "ui/framework/CUxBase.h"
#include "ui/screens/guild/GuildTab.h"

namespace engine {
class Sprite;
}
class CUxGuildItemDonate;
class CUxScrollView;
class ZItem;
class ZVIPInfo;

// What the guild works on, and what comes after it.
class CGuildMissionPanel final : public GuildTab {
public:
    CGuildMissionPanel(CGuildPanel& hall, engine::SceneObject* root);

    void Refresh() const;
    // Others may have ended the work meanwhile.
    void Reload();

private:
    void OnVisible() override;
    void OnClickDonate();
};

// The player chooses from his things what the guild can use. A tap takes one, a finger that stays takes more.
class CGuildDonatePopup final : public CUxBase {
public:
    void SetTypeIcon(engine::Sprite* icon) const;

private:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }
    void ShowItem(CUxGuildItemDonate& cell, const std::shared_ptr<ZItem>& item);
    void _Select(CUxGuildItemDonate& cell);
    void OnHoldSelect(CUxGuildItemDonate& cell);
    void _LoadQuantity() const;
    void OnClickDonate();
    void OnDonated(const Answer& answer);

    engine::Bound<CUxScrollView> mBoard;
    std::shared_ptr<ZGuildTaskInfo> mTaskInfo;
    std::shared_ptr<ZVIPInfo> mNextVIPInfo;  // the next one with a greater bonus
    int mCurQuantity = 0, mTotalQuantity = 0;
    int mHoldDelay = 0;
};

// What guild points are, and how they are earned.
class CGuildPointPopup final : public CUxBase {
    void OnInit() override { CloseWith({"Dim", "Panel/Exit"}); }
    void OnBack() override { Close(); }
};
