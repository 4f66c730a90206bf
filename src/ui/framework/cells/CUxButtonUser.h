#pragma once

#include "engine/scene/Bound.h"
#include "ui/framework/buttons/CUxButton.h"

#include <string>

class ZAvatarInfo;
class ZFrameInfo;
class ZUserProfile;
class ZUserVCard;

// The portrait of a player, on the template "SampleUser": picture, frame and level.
class CUxButtonUser : public CUxButtonBasic {
public:
    // The portrait among the children of an object; when there is none, one from the pool is put there.
    static engine::Bound<CUxButtonUser> FindOrTake(engine::SceneObject* holder);
    // For one that comes from the pool: open to taps, and without its last user's click handlers.
    void Init();

    // In place of the record that it had. Refresh shows it, as it is then.
    void SetData(std::shared_ptr<const ZUserVCard> card, bool isBot = false);
    void SetData(std::shared_ptr<const ZUserProfile> profile, bool isBot = false);
    void Refresh();

    // "" without a record.
    std::string Name() const;
    bool IsBot() const { return mIsBot; }

private:
    void Show(const ZAvatarInfo* avatar, const ZFrameInfo* frame, int level);

    std::shared_ptr<const ZUserProfile> mUserData;
    std::shared_ptr<const ZUserVCard> mUserVCardData;
    bool mIsBot = false;
};
