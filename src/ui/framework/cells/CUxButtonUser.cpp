/*
 * Shows a player or guild from any of five kinds of record. Each kind is first reduced to a Face,
 * so Refresh and Name need not know which one they hold. SetData just stores the record, and
 * nothing changes on screen until Refresh. Taps go to one challenge callback that all the
 * portraits share.
 */
#include "ui/framework/cells/CUxButtonUser.h"

#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"
#include "features/chat/ZChatInfo.h"
#include "model/account/AvatarRows.h"
#include "model/account/ZUserVCard.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildVCard.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/cells/PlayerPicture.h"
#include "ui/framework/cells/PooledPart.h"

using engine::May;

namespace {

// Read at the tap, so portraits that were set up earlier follow a later SetChallenge.
engine::Callback<const CUxButtonUser&> onChallenge;

// What the records have in common; a field left out stays null, "" or 0.
struct Face {
    std::shared_ptr<const ZAvatarInfo> avatar;
    std::shared_ptr<const ZFrameInfo> frame;
    std::string name;
    int level = 0;
};

Face Look(const ZUserProfile& player) {
    return {player.AvatarInfo(), player.FrameInfo(), player.Name(), player.Level()};
}
Face Look(const ZUserVCard& card) { return {card.AvatarInfo(), card.FrameInfo(), card.Name, card.Level}; }
Face Look(const ZChatInfo& line) { return {line.AvatarInfo(), line.FrameInfo(), line.Name(), line.Level()}; }
// Nobody can challenge a guild, and it has no level here.
Face Look(const ZGuild& guild) { return {guild.AvatarInfo(), guild.FrameInfo()}; }
Face Look(const ZGuildVCard& card) { return {card.AvatarInfo(), card.FrameInfo()}; }

Face FaceOf(const CUxButtonUser::Record& record) {
    // The type of the held pointer picks the overload of Look, so a new kind of record needs its
    // own. A null pointer gives the empty Face.
    return std::visit([](const auto& held) { return held ? Look(*held) : Face{}; }, record);
}

}  // namespace

void CUxButtonUser::SetChallenge(engine::Callback<const CUxButtonUser&> challenge) {
    onChallenge = std::move(challenge);
}

engine::Bound<CUxButtonUser> CUxButtonUser::FindOrTake(engine::SceneObject* holder) {
    return May<CUxButtonUser>(FindOrTakePart(holder, "SampleUser"), "");
}

void CUxButtonUser::ShowIn(engine::SceneObject* holder, Record record) {
    const auto portrait = FindOrTake(holder);
    portrait->Init();
    portrait->SetData(std::move(record));
    // Must follow Init, which opens the portrait to taps.
    portrait->SetEnable(false);
    portrait->Refresh();
}

void CUxButtonUser::Init() {
    SetEnable(true);
    // The handler is set anew because a pooled portrait may come from another screen.
    onClick.Set(this, [this](const engine::PointerEvent*) { onChallenge(*this); });
}

void CUxButtonUser::SetData(Record record, bool isBot) {
    mRecord = std::move(record);
    mIsBot = isBot;
}

std::string CUxButtonUser::Name() const { return FaceOf(mRecord).name; }

void CUxButtonUser::Refresh() {
    const Face face = FaceOf(mRecord);
    ShowPlayerPicture(Owner(), face.avatar.get(), face.frame.get());
    // Guilds and empty records have level 0, so their level is hidden; the text is still written
    // below.
    May(Owner(), "Level").Show(face.level > 0);
    SetLevel(face.level);
}

void CUxButtonUser::SetLevel(int level) {
    May<engine::Label>(Owner(), "Level/Text")->SetText(engine::ToText(level));
}
