/*
 * Shows a tab as open or locked by switching its child objects. No flag is kept beside them:
 * IsEnable and IsActive read the objects "Enable" and "Active" themselves, so these must be
 * switched only through the setters.
 */
#include "ui/screens/campaign/CUxCampaignNodeInfoTab.h"

#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"
#include "ui/framework/buttons/CUxButton.h"

using engine::Need;

void CUxCampaignNodeInfoTab::Created() {
    mEnable = Need(Owner(), "Enable");
    mDisable = Need(Owner(), "Disable");
    mActive = Need(Owner(), "Active");
    mButton = Need<CUxButton>(Owner(), "");
}

void CUxCampaignNodeInfoTab::SetEnable(bool isOpen) {
    mEnable.Show(isOpen);
    mDisable.Show(!isOpen);
    mButton->SetInteractable(isOpen);
    // SetCondition changes the words alone; whether they are seen is decided here.
    Need(Owner(), "Condition").Show(!isOpen);
}

void CUxCampaignNodeInfoTab::SetCondition(std::string words) {
    Need<engine::Label>(Owner(), "Condition")->SetText(std::move(words));
}

bool CUxCampaignNodeInfoTab::IsEnable() const { return mEnable->IsActive(); }

bool CUxCampaignNodeInfoTab::IsActive() const { return mActive->IsActive(); }

engine::Color CUxCampaignNodeInfoTab::Color() const {
    return Need<engine::Label>(Owner(), "Text")->GetColor();
}
