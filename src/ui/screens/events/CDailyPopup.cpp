/*
 * Shows the sign-in tasks of the player as a calendar and claims the one that is due. OnEnter
 * starts the opening animation and a short timer; OnUpdateUx fills the board when the timer ends
 * and closes the popup when the closing animation is done. A tap goes through OnClickRewardItem to
 * the claim, whose success fills the board anew.
 */
#include "ui/screens/events/CDailyPopup.h"

#include "data/CLanguageManager.h"
#include "engine/Clock.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "session/ZServerConfig.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/journal/Quests.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::Label;

namespace {

constexpr std::string_view Disappear = "FXPopupDaily_Disappear";

// A calendar that is reset belongs to the month before that moment, by the server's clock.
std::string TitleText() {
    constexpr int December = 12;
    const ZServerConfig* config = ZServerConfig::Instance();
    if (!config || !config->ResetDaily()) return LoadKey("_txt_dailyReward");
    // A reset on 1 March names month 2; one on 1 January would give 0 by subtraction, so it is
    // turned into 12.
    const int month = engine::ToDate(engine::ToUtc(config->ResetDaily()->ResetDay)).month;
    return LoadKey("_txt_dailyRewardMonth", month == 1 ? December : month - 1);
}

}  // namespace

void CDailyPopup::OnInit() {
    mScroll = Need<CUxScrollView>("Board/Scroll");
    mAnim = Need<engine::Animator>("");
    for (const char* button : {"Dim", "Board/Exit"}) OnTap(button, &CDailyPopup::OnClickClose);
}

void CDailyPopup::OnEnter() {
    constexpr float SecondsEmpty = 0.5f;
    mAnim->Play("FXPopupDaily_Appear");
    SetText("Board/Title", TitleText());
    SetText("Board/Dayleft", "");
    // The rows wait half a second, while the opening animation plays.
    mUntilFilled.SetCountDown(SecondsEmpty);
}

void CDailyPopup::OnUpdateUx(float seconds) {
    mUntilFilled.Update(seconds);
    if (mUntilFilled.IsJustDone()) Refresh();
    if (mAnim->IsDone(Disappear)) Close();
}

void CDailyPopup::Refresh() {
    std::vector<Day> days = Me().ListTask();
    // The list is a copy, so the player's other tasks stay where they are.
    std::erase_if(days, [](const Day& task) { return !task->Info()->IsSignInDay(); });
    // Counted before the days are moved into the board.
    const auto claimed = std::ranges::count(days, ZTask::REWARD_TAG, &ZTask::Status);
    SetText("Board/Dayleft", LoadKey("_txt_dailyAttendance", claimed));
    mScroll->Fill<engine::SceneObject>(
        this, std::move(days), [this](engine::SceneObject& row, const Day& day) { ShowDay(row, day); });
}

void CDailyPopup::ShowDay(engine::SceneObject& row, const Day& day) {
    const ZTaskInfo& info = *day->Info();
    SetText(row, "Day", info.Title());
    engine::Need<engine::Image>(&row, "Picture")->SetSprite(CUxAssetManager::LoadAvatar(info.SignInAva));
    SetText(row, "Value", engine::ToText(info.SignInQuantity));
    engine::Need(&row, "VIP").Show(info.SignInVIP >= 1);
    SetText(row, "VIP/txtVIP", Format("V{0}", info.SignInVIP));
    SetText(row, "VIP/txtMultiply", Format("x{0}", info.SignInMultiply));
    engine::Need(&row, "Taken").Show(day->Status == ZTask::REWARD_TAG);
    for (const char* mark : {"FX_Daily_Touch", "Due"})
        engine::Need(&row, mark).Show(day->Status == ZTask::DONE_TAG);
    // A day is taken, due or neither; the last shows no mark but plays the same animation as a due
    // one.
    engine::Need<engine::Animator>(&row, "")->Play(
        day->Status == ZTask::REWARD_TAG ? "FXVornRewardItem_Daily02" : "FXVornRewardItem 1");
    OnTap(engine::Need<CUxButton>(&row, ""), [this, day] { OnClickRewardItem(day); });
}

void CDailyPopup::OnClickRewardItem(const Day& day) {
    // Each row takes taps, so the status is tested at the tap, when it may have changed since the
    // row was filled.
    if (day->Status != ZTask::DONE_TAG) return;
    Quests::Claim(*day, Await<bool>([this, day](bool success) {
        if (!success) return Quests::ShowClaimFailure();
        Quests::ShowClaimed(*day);
        // The answer may come after the popup was closed: the claimed gift is still shown, but the
        // board is left alone.
        if (IsOpen()) Refresh();
    }));
}

void CDailyPopup::OnClickClose() {
    // Closing waits for this animation, whose end OnUpdateUx looks for.
    mAnim->Continue(Disappear);
    for (const CUxScrollView::Item& row : mScroll->GetListItems())
        engine::Need<engine::Animator>(row.Get(), "")->Continue("FXVornRewardItem -1");
}
