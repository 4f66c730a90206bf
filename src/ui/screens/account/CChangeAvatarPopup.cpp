/*
 * Lets the player pick one cell from a scroll list and saves its index. SetType decides which of
 * four lists is offered, and OnEnter reads that, so it has to come first. Each cell gets a Look
 * whose other half is the one in use, and IndexOf takes the half that counts for comparing and
 * saving. _Refresh locks what has run out, both on clicks and in the check that OnUpdateUx
 * repeats; _Choose moves mCurrentAvatar and sets the Save button.
 */
#include "ui/screens/account/CChangeAvatarPopup.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Label.h"
#include "features/ZGuildManager.h"
#include "model/account/AvatarRows.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CUxAvatarItem.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/account/CAccountPopup.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

constexpr int AvatarsAFrame = 5, FramesAFrame = 3;
constexpr int FramesBetweenRefreshes = 10;

// How long the player may still use a picture or frame; none when not at all.
template <class Row>
std::optional<std::string> Validity(const Row* row) {
    // An expiry below 0 means no end. One of 5000 at server time 4400 leaves 600, which goes into
    // the text; from 5000 on nothing is returned, and _Refresh locks the cell.
    if (!row || !row->CheckAvailable()) return std::nullopt;
    if (row->GetExpiredTime() < 0) return LoadKey("_ava_txtNoExpiryDate");
    const int64_t left = row->GetExpiredTime() - ZTimeManager::GetServerTimeNow();
    if (left <= 0) return std::nullopt;
    return LoadKey("_ava_txtExpireIn", ZTimeManager::GetStringTime(left));
}

}  // namespace

void CChangeAvatarPopup::SetType(EElementType elementType, EDataType dataType) {
    mElementType = elementType;
    mDataType = dataType;
}

void CChangeAvatarPopup::OnInit() {
    mBoard = Need<CUxScrollView>("Board/Scroll");
    mSave = OnTap("Board/Save", &CChangeAvatarPopup::OnClickSave);
    CloseWith({"Dim", "Board/Exit"});
}

void CChangeAvatarPopup::OnEnter() {
    Need<engine::Label>("Board/Title")
        ->SetText(LoadKey(IsForFrames() ? "_ava_titleFrame" : "_ava_titleAvatar"));
    EnableSave(false);
    // The server knows no way to change a guild's frame.
    mSave.Show(!IsForGuild() || !IsForFrames());
    mBoard->rowsPerFrame = IsForFrames() ? FramesAFrame : AvatarsAFrame;
    mBoard->Fill<CUxAvatarItem>(this, Offers(),
                                [this](CUxAvatarItem& cell, const Look& look) { ShowCell(cell, look); });
}

void CChangeAvatarPopup::OnUpdateUx(float) {
    // The tests go from left to right, so frames are counted only while the board is filled and a
    // cell is chosen. From 0 the count falls to -1 and the first refresh comes at once, then one
    // every ten frames.
    if (mBoard->IsFilling() || !mCurrentAvatar || --mCountToRefresh > 0) return;
    mCountToRefresh = FramesBetweenRefreshes;
    _Refresh(*mCurrentAvatar);
}

void CChangeAvatarPopup::OnExit() {
    if (Me().CheckAvatarExpire()) CAccountPopup::ShowChanges();
}

CChangeAvatarPopup::Look CChangeAvatarPopup::InUse() const {
    if (IsForGuild()) return {Me().Guild().AvatarInfo(), Me().Guild().FrameInfo()};
    return {Me().AvatarInfo(), Me().FrameInfo()};
}

// Frames that the player has yet to earn are listed; such pictures are not.
std::vector<CChangeAvatarPopup::Look> CChangeAvatarPopup::Offers() const {
    // A player with picture 3 in frame 7 is offered {1, 7} and {3, 7} among pictures, {3, 1} and
    // {3, 7} among frames, so that each offer is seen as it would look.
    const Look worn = InUse();
    std::vector<Look> offers;
    const auto offerAvatars = [&](const auto& rows) {
        for (const auto& avatar : rows) {
            if (IsForGuild() || avatar->CheckAvailable()) offers.push_back({avatar, worn.frame});
        }
    };
    const auto offerFrames = [&](const auto& rows) {
        for (const auto& frame : rows) offers.push_back({worn.avatar, frame});
    };
    CDataManager* data = CDataManager::Instance();
    if (IsForGuild()) {
        IsForFrames() ? offerFrames(data->ListGuildFrameInfo()) : offerAvatars(data->ListGuildAvatarInfo());
    } else {
        IsForFrames() ? offerFrames(data->ListAccountFrameInfo())
                      : offerAvatars(data->ListAccountAvatarInfo());
    }
    return offers;
}

int CChangeAvatarPopup::IndexOf(const Look& look) const {
    // A missing half counts as 0, so two missing ones compare as the same in IsInUse.
    if (IsForFrames()) return look.frame ? look.frame->_Index : 0;
    return look.avatar ? look.avatar->_Index : 0;
}

bool CChangeAvatarPopup::IsInUse(const CUxAvatarItem& cell) const {
    return IndexOf({cell.AvatarInfo(), cell.FrameInfo()}) == IndexOf(InUse());
}

void CChangeAvatarPopup::ShowCell(CUxAvatarItem& cell, const Look& look) {
    cell.SetData(look.avatar, look.frame);
    cell.SetLock(IsForFrames() && !IsForGuild() && !look.frame->CheckAvailable());
    OnTap(cell.BG, [this, &cell] { OnClickChoose(cell); });
    if (!IsInUse(cell) || cell.IsLocked()) return;
    // Chosen first, so that _Refresh sees this cell as the current one and can move on to another
    // if its time is over.
    _Choose(cell);
    _Refresh(cell);
}

void CChangeAvatarPopup::OnClickChoose(CUxAvatarItem& cell) {
    // The other way round than in ShowCell: an expired cell is locked first, and _Choose then
    // refuses it.
    _Refresh(cell);
    _Choose(cell);
}

std::optional<std::string> CChangeAvatarPopup::ValidityOf(const CUxAvatarItem& cell) const {
    if (IsForGuild()) return LoadKey("_ava_txtNoExpiryDate");
    return IsForFrames() ? Validity(cell.FrameInfo().get()) : Validity(cell.AvatarInfo().get());
}

void CChangeAvatarPopup::_Refresh(CUxAvatarItem& cell) {
    const std::optional<std::string> validity = ValidityOf(cell);
    if (validity) return Need<engine::Label>("Board/ExpiredTime")->SetText(*validity);
    cell.SetLock(true);
    // For a cell that is not the chosen one the lock is enough.
    if (mCurrentAvatar != &cell) return;
    // The time of the chosen one has run out.
    Me().CheckAvatarExpire();
    CAccountPopup::ShowChanges();
    // The choice falls back to the first cell, if there is one and it is not locked itself.
    const auto first = engine::May<CUxAvatarItem>(mBoard->GetItem(0), "");
    if (first && !first->IsLocked()) _Choose(*first);
}

void CChangeAvatarPopup::_Choose(CUxAvatarItem& cell) {
    if (cell.IsLocked()) {
        // UnlockInfo is looked up as a text key; where no account frame is at hand, the text for
        // expired ones takes its place.
        const auto* frame = dynamic_cast<const ZAccountFrameInfo*>(cell.FrameInfo().get());
        return Dialogs::Refuse(LoadKey(IsForFrames() && frame ? frame->UnlockInfo : "_ava_txtExpired"));
    }
    mCurrentAvatar->SetSelect(false);
    mCurrentAvatar = &cell;
    cell.SetSelect(true);
    EnableSave(!IsInUse(cell));
}

void CChangeAvatarPopup::EnableSave(bool enable) { mSave->SetUsable(enable); }

void CChangeAvatarPopup::OnClickSave() {
    // With nothing new to save, the popup closes without asking the server.
    if (!mCurrentAvatar || IsInUse(*mCurrentAvatar)) return Close();
    const int index = IndexOf({mCurrentAvatar->AvatarInfo(), mCurrentAvatar->FrameInfo()});
    const auto saved = [this] {
        CAccountPopup::ShowChanges();
        Close();
    };
    // A guild's frames do not get here, because OnEnter hides Save for them, so the index is that
    // of a picture.
    if (IsForGuild()) {
        const auto isHung = [this] {
            OnGuildAvatarChange.Raise();
            Close();
        };
        ZServerManager::Find<ZGuildManager>()->ChangeAvatarGuild(index, AwaitAnswer(isHung));
    } else if (IsForFrames()) {
        Send(EOnlineAction::SetFrame, {{"frameID", index}}, saved);
    } else {
        Send(EOnlineAction::SetAvatar, {{"avatarID", index}}, saved);
    }
}
