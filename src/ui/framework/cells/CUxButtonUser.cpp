#include "ui/framework/cells/CUxButtonUser.h"

#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"
#include "model/account/AvatarRows.h"
#include "model/account/ZUserVCard.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/cells/PlayerPicture.h"
#include "ui/framework/cells/PooledPart.h"

using engine::May;

engine::Bound<CUxButtonUser> CUxButtonUser::FindOrTake(engine::SceneObject* holder) {
    return May<CUxButtonUser>(FindOrTakePart(holder, "SampleUser"), "");
}

void CUxButtonUser::Init() {
    SetEnable(true);
    onClick.Clear();
}

void CUxButtonUser::SetData(std::shared_ptr<const ZUserVCard> card, bool isBot) {
    mUserData = nullptr;
    mUserVCardData = std::move(card);
    mIsBot = isBot;
}

void CUxButtonUser::SetData(std::shared_ptr<const ZUserProfile> profile, bool isBot) {
    mUserData = std::move(profile);
    mUserVCardData = nullptr;
    mIsBot = isBot;
}

std::string CUxButtonUser::Name() const {
    if (mUserData) return mUserData->Name();
    return mUserVCardData ? mUserVCardData->Name : "";
}

void CUxButtonUser::Refresh() {
    if (const ZUserProfile* profile = mUserData.get()) {
        Show(profile->AvatarInfo().get(), profile->FrameInfo().get(), profile->Level());
    } else if (const ZUserVCard* card = mUserVCardData.get()) {
        Show(card->AvatarInfo().get(), card->FrameInfo().get(), card->Level);
    }
}

void CUxButtonUser::Show(const ZAvatarInfo* avatar, const ZFrameInfo* frame, int level) {
    ShowPlayerPicture(Owner(), avatar, frame);
    May(Owner(), "Level").Show();
    May<engine::Label>(Owner(), "Level/Text")->SetText(engine::ToText(level));
}
