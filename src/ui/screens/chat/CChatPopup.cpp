/*
 * Shows the chat and sends what the player types. On entering, it listens for new lines and
 * replays the stored ones through the same AddChatLine, which keeps the board at a fixed length. A
 * timer refreshes the times on the lines. Typed text is tried as a command first, then held back
 * by the delay between messages, and only then sent.
 */
#include "ui/screens/chat/CChatPopup.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Numbers.h"
#include "engine/device/Input.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/InputField.h"
#include "features/chat/ZChatManager.h"
#include "model/constants/ZGeneralInfo.h"
#include "presentation/pools/CPoolerManager.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/chat/CDebugConsole.h"
#include "ui/screens/chat/CUxChatLine.h"
#include "ui/screens/common/CChatEvent.h"

namespace {

constexpr float FirstRefreshSeconds = 1, RefreshSeconds = 0.5f;
constexpr std::string_view Appear = "FXPopupChat_ON", Disappear = "FXPopupChat_OFF";

}  // namespace

void CChatPopup::OnInit() {
    mBoard = Need<CUxScrollView>("BG/Mid/Chats");
    mChatField = Need<engine::InputField>("BG/Bot/ChatBox");
    mAnimator = Need<engine::Animator>("");
    for (const char* button : {"Dim", "BG/Top/Exit"}) OnTap(button, &CChatPopup::Close);
    OnTap("BG/Bot/Send", &CChatPopup::OnClickSend);
}

void CChatPopup::OnEnter() {
    CChatEvent::Listen();
    CChatEvent::OnLine().Add(this, &CChatPopup::AddChatLine);
    // The stored lines run from FirstIndex on, and places still empty give null, which AddChatLine
    // ignores.
    for (int line = 0; line < CChatEvent::Length; ++line)
        AddChatLine(CChatEvent::GetInfo(CChatEvent::FirstIndex() + line));
    mTimerCountdown.SetCountDown(FirstRefreshSeconds);
    mAnimator->Play(Appear);
}

void CChatPopup::AddChatLine(ZChatInfo* info) {
    engine::SceneObject* row = info ? CPoolerManager::Instance()->UseUx("ChatLineNew") : nullptr;
    if (!row) return;
    // On a full board the oldest row, at 0, goes before the new one is added, so there are never
    // more than Length rows.
    if (mBoard->Count() == CChatEvent::Length) mBoard->RemoveItem(0);
    row->GetOrAdd<CUxChatLine>()->SetData(*info);
    mBoard->AddItem(row);
    mBoard->Reposition();
    mBoard->MoveToEndInstance();
}

void CChatPopup::OnUpdateUx(float seconds) {
    if (engine::Input::WentDown(engine::Input::Key::Return)) OnClickSend();
    mTimerCountdown.Update(seconds);
    // The countdown runs once, so it is set again after each refresh: first after 1 second, then
    // every 0.5.
    if (!mTimerCountdown.IsJustDone()) return;
    _RefreshTime();
    mTimerCountdown.SetCountDown(RefreshSeconds);
}

void CChatPopup::_RefreshTime() {
    for (const CUxScrollView::Item& row : mBoard->GetListItems()) {
        if (auto* line = row ? row->Get<CUxChatLine>() : nullptr) line->RefreshTime();
    }
}

void CChatPopup::OnClickSend() {
    const std::string text = mChatField->Text();
    // Commands come before the delay check, so they also work while the player must wait.
    if (text.empty() || CDebugConsole::HanldeDebugCmd(text)) return;
    const int64_t wait = CUserCache::GlobalChatDelayTime - ZTimeManager::GetServerTimeNow();
    if (wait > 0) {
        // The wait is in milliseconds and is shown in whole seconds, at least 1: 2500 gives 2, and
        // 400 gives 1 rather than 0. The text stays in the field, to be sent later.
        return Dialogs::Refuse(
            CLanguageManager::LoadKey("_main_txtWarningChatDelay", std::max<int64_t>(wait / 1000, 1)));
    }
    mChatField->SetText("");
    // Text of nothing but blanks clears the field, but is not sent and starts no delay.
    if (!engine::Trim(text).empty()) Say(text);
}

void CChatPopup::Say(const std::string& text) {
    CDataManager* data = CDataManager::Instance();
    ZServerManager::Find<ZChatManager>()->SendChat(data->ConvertForbiddenText(text));
    const float pause = data->GeneralInfo().Chat.GlobalDelaySecond;
    // A pause of 1.5 puts the next allowed moment 1500 ms after the present server time; 0 sets no
    // delay.
    if (pause > 0)
        CUserCache::GlobalChatDelayTime =
            ZTimeManager::GetServerTimeNow() + engine::Truncate<int64_t>(pause * 1000);
}

void CChatPopup::OnExit() {
    // Stops new lines from reaching the board that is emptied next.
    CChatEvent::OnLine().Remove(this);
    mBoard->RemoveAllItem();
    mAnimator->Play(Disappear);
}

bool CChatPopup::OnInvisible() { return mAnimator->IsDone(Disappear); }
