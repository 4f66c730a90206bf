#pragma once

#include "engine/Callback.h"
#include "engine/scene/Bound.h"
#include "ui/framework/buttons/CUxButton.h"

#include <string>
#include <variant>

class ZChatInfo;
class ZGuild;
class ZGuildVCard;
class ZUserProfile;
class ZUserVCard;

// The portrait of a player or a guild, on the template "SampleUser": picture, frame and a player's level. A
// tap on it challenges the player.
class CUxButtonUser : public CUxButtonBasic {
public:
    // Any of them may be none.
    using Record = std::variant<std::shared_ptr<const ZUserProfile>, std::shared_ptr<const ZUserVCard>,
                                std::shared_ptr<const ZChatInfo>, std::shared_ptr<const ZGuild>,
                                std::shared_ptr<const ZGuildVCard>>;

    // What a tap on any portrait does.
    static void SetChallenge(engine::Callback<const CUxButtonUser&> challenge);

    // The portrait among the children of an object; when there is none, one from the pool is put there.
    static engine::Bound<CUxButtonUser> FindOrTake(engine::SceneObject* holder);
    // Somebody in the portrait of an object, which takes no taps.
    static void ShowIn(engine::SceneObject* holder, Record record);
    // For one that comes from the pool: open to taps, and without its last user's click handlers.
    void Init();

    // In place of the record that it had. Refresh shows it, as it is then.
    void SetData(Record record, bool isBot = false);
    void Refresh();
    void SetLevel(int level);

    // "" for a guild, or without a record.
    std::string Name() const;
    bool IsBot() const { return mIsBot; }

private:
    Record mRecord;
    bool mIsBot = false;
};
