#pragma once

#include "model/crusade/CrusadeRows.h"
#include "ui/framework/CUxBase.h"

class TicketBlock;
class ZNodeInfo;

// One level of an errand: what waits there, who goes, and the way to the battle.
class CCrusadeNodeInfoPanel final : public CUxBase {
public:
    CCrusadeNodeInfoPanel();
    ~CCrusadeNodeInfoPanel() override;

private:
    using IDs = std::vector<std::string>;

    void OnInit() override;
    void OnEnter() override;
    void OnBack() override;

    // That of the errand and level that the player has chosen; false when there is none.
    bool _Refresh();
    void ShowParty();
    void ShowRewards() const;
    // Shows whether the party is what the errand asks for.
    bool _CheckRequirement(const IDs& party);

    void OnClickChange();
    void OnClickFight();
    void OnCrusadeStart(const IDs& party);
    void _OnCrusadeStartComplete(const Answer& answer);
    static void Refuse(const Answer& answer);

    std::shared_ptr<const ZCrusadePackageInfo> mPackInfo;
    std::shared_ptr<const ZCrusadePackageInfo::LevelInfo> mLevelInfo;
    std::shared_ptr<const ZNodeInfo> mNode;
    std::unique_ptr<TicketBlock> mBlock;
};
