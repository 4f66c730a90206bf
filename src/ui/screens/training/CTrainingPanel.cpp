/*
 * Holds the six views of the training screen together and decides which of them reload after each
 * event. OnInit builds them, OnEnter picks the hero and sets the starting view, and the On...
 * methods are called back once a training or a level-up has happened. The views share their state
 * through ZTraining, so a change in one shows in another only after its Reload.
 */
#include "ui/screens/training/CTrainingPanel.h"

#include "data/CUserCache.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/ScreenSounds.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/training/CTrainingPanel_Attribute.h"
#include "ui/screens/training/CTrainingPanel_AutoLog.h"
#include "ui/screens/training/TrainingLevelViews.h"
#include "ui/screens/training/TrainingOptionViews.h"

CTrainingPanel::CTrainingPanel() = default;
CTrainingPanel::~CTrainingPanel() = default;

void CTrainingPanel::OnInit() {
    mAttributeView = std::make_unique<CTrainingPanel_Attribute>(Need("ManualTrainingView"));
    mTrainingLevelView = std::make_unique<CTrainingPanel_TrainingLevel>(Need("//TrainingLevelView"), *this);
    mTrainingLevelUpView =
        std::make_unique<CTrainingPanel_TrainingLevelUp>(Need("TrainingLevelUpPopup"), *this);
    mTrainingManualView = std::make_unique<CTrainingPanel_TrainingManual>(Need("//ManualOptionView"), *this);
    mTrainingAutoView = std::make_unique<CTrainingPanel_TrainingAuto>(Need("AutoTrainingView"), *this);
    // "Again" in the log goes the same way as the training button of the automatic view. The
    // lambda looks that view up when it is called, not now.
    mAutoLogView = std::make_unique<CTrainingPanel_AutoLog>(
        Need("AutoTrainingLogView"), Own([this] { mTrainingAutoView->OnClickTraining(); }));
}

void CTrainingPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Gold, Diamond, TrainingPoint}, Own(&CTrainingPanel::OnClickBack));
    // Makes the hero from the cache the trained one in ZTraining. It comes first, so that the
    // views after it already find him there.
    mAttributeView->SelectHero(Me().GetHero(CUserCache::GetSelectedHero()));
    mTrainingLevelView->Reload();
    mTrainingAutoView->OnEnter();
    mTrainingLevelUpView->Hide();
    mAutoLogView->Hide();
    ShowManualView();
    Lobby::SaveTutorialCheckPoint("training", true, true);
}

void CTrainingPanel::OnExit() { mAttributeView->OnExit(); }

void CTrainingPanel::OnManualTraining() {
    // Marks the fresh result as undecided, which fills in the new values and makes Accept and Deny
    // usable.
    mAttributeView->SetWaitingSave(true);
    mTrainingLevelView->Reload();
    // The next drill takes the place of this result.
    Rest();
}

void CTrainingPanel::OnAutoTraining() {
    mAttributeView->ReloadPower();
    PlayUiSound("sfx_equip");
    mTrainingLevelView->Reload();
    mAutoLogView->Show();
    mAutoLogView->Reload();
    // "Again" costs as much once more.
    Rest();
}

void CTrainingPanel::OnTrainingLevelUp() {
    PlayUiSound("sfx_level_up");
    // A level moves the limits, the progress towards the next level and the points that a training
    // takes, so the views are read anew, the level-up popup among them as it may stay open.
    mAttributeView->Reload();
    mTrainingLevelView->Reload();
    mTrainingLevelUpView->Reload();
    mTrainingManualView->Reload();
    // The next one is dearer.
    Rest();
}

void CTrainingPanel::ShowManualView() {
    mTrainingAutoView->Hide();
    mTrainingManualView->Reload();
}

void CTrainingPanel::ShowAutoView() {
    // Only this way drops the result; ShowManualView leaves one that waits as it is.
    mAttributeView->SetWaitingSave(false);
    mTrainingAutoView->Show();
    mTrainingAutoView->Reload();
}

void CTrainingPanel::ShowLevelUpView() {
    mTrainingLevelUpView->Show();
    mTrainingLevelUpView->Reload();
}

void CTrainingPanel::OnClickBack() {
    // With nothing undecided it goes back at once, otherwise only after the player has said yes.
    mAttributeView->GoOn("_txtWarning_training_exit", Own([] { CUxManager::Instance()->GoBack(); }));
}
