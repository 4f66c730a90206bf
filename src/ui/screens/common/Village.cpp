/*
 * Hides or shows the current main menu together with the ads button of its bar.
 */
#include "ui/screens/common/Village.h"

#include "ui/framework/CUxManager.h"
#include "ui/screens/common/CHUDPanel.h"

void Village::SetCovered(bool isCovered) {
    const CUxManager* screens = CUxManager::Instance();
    auto* village = screens->GetPanel<Village>("MainMenuPanel");
    if (!village || !screens->CheckIsPanelCurrent("MainMenuPanel")) return;
    // An active village is an uncovered one, so a repeated call ends here and OnUncovered runs
    // once per return.
    if (village->ParentPanel->IsActive() != isCovered) return;
    if (CHUDPanel* bar = CHUDPanel::Find()) bar->ShowAdsButton(!isCovered);
    village->ParentPanel.Show(!isCovered);
    if (!isCovered) village->OnUncovered();
}
