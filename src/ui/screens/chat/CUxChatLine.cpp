/*
 * Fills one chat line from a chat record. SetData parses the record, hides the whole line when it
 * is not valid, and else shows exactly one of the groups "Me", "User" and "System", by the kind of
 * record and by who sent it. Speech goes on to ShowSpeech, which also keeps the time label and the
 * time of sending. RefreshTime works from these two, so it can run again later without the record.
 */
#include "ui/screens/chat/CUxChatLine.h"

#include "data/CGameUtility.Localisation.h"
#include "data/CLanguageManager.h"
#include "engine/Text.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"
#include "features/chat/ZChatInfo.h"
#include "model/account/AvatarRows.h"
#include "model/account/ZUserVCard.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"
#include "session/ZTimeManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/screens/common/ChatNews.h"

using engine::Label;
using engine::Need;
using engine::Plain;

namespace {

// Built from the record alone, so a stranger's portrait needs no profile. A missing avatar or
// frame counts as index 0.
std::shared_ptr<const ZUserVCard> CardOf(const ZChatInfo& info) {
    const auto& avatar = info.AvatarInfo();
    const auto& frame = info.FrameInfo();
    return std::make_shared<ZUserVCard>(info.FromID(), info.Name(), info.Level(), avatar ? avatar->_Index : 0,
                                        frame ? frame->_Index : 0);
}

}  // namespace

void CUxChatLine::SetData(ZChatInfo& info) {
    info.ParseJSON();
    Owner()->SetActive(info.IsValid());
    if (!info.IsValid()) return;
    const bool isSpeech = info.Type() == ZChatInfo::EType::Chat;
    const bool isMine = isSpeech && info.FromID() == ZAccount::Instance()->_ID();
    Need(Owner(), "Me").Show(isMine);
    Need(Owner(), "User").Show(isSpeech && !isMine);
    Need(Owner(), "System").Show(!isSpeech);
    // The line may have shown speech before. Without this, RefreshTime would go on writing into
    // the label of a group that is now hidden.
    mTime = nullptr;
    if (isSpeech) return ShowSpeech(*Need(Owner(), isMine ? "Me" : "User"), info, isMine);
    Need<Label>(Owner(), "System/Chat")->SetText(ChatNews(info, "_c_txt"));
}

void CUxChatLine::ShowSpeech(engine::SceneObject& group, const ZChatInfo& info, bool isMine) {
    const auto portrait = CUxButtonUser::FindOrTake(Need(&group, "Avatar"));
    portrait->Init();
    if (isMine) {
        portrait->SetData(Me().shared_from_this());
    } else {
        portrait->SetData(CardOf(info));
    }
    portrait->Refresh();
    // The player's own portrait is not enabled.
    portrait->SetEnable(!isMine);

    Need<Label>(&group, "//Name")->SetText(Plain(info.Name()));
    Need<Label>(&group, "//VIP")
        ->SetText(engine::Format("[{0} {1}]", CLanguageManager::LoadKey("txtVIP"), info.VIP()));
    Need<Label>(&group, "//Chat")->SetText(Plain(CGameUtility::ReadSpeech(info.StringContent())));
    mTime = Need<Label>(&group, "//Time");
    mCreatedTime = info.Time();
    RefreshTime();
}

void CUxChatLine::RefreshTime() {
    if (mTime) mTime->SetText(ZTimeManager::GetStringTimeAgo(mCreatedTime));
}
