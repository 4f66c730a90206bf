#pragma once

#include "engine/Json.h"

class ZAccountAvatarInfo;
class ZAccountFrameInfo;
class ZAssault;
class ZCharacter;

// An opponent of the older assault: who it is, its base, and those who defend it.
class ZAssaultEnemyInfo {
public:
    // The defenders are always replaced.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // The table's first row for an unknown avatar. No opponent tells its frame.
    std::shared_ptr<ZAccountAvatarInfo> AvatarInfo() const;
    std::shared_ptr<ZAccountFrameInfo> FrameInfo() const;

    // The first defender with that ID, or none.
    std::shared_ptr<ZCharacter> GetCharacter(std::string_view charID) const;
    // Of all defenders.
    int GetTotalPower(bool isRecalculate) const;
    // Of the strongest node of its base; 0 without a base.
    int GetNodeHighestPower(bool isRecalculate) const;

    std::string _ID, Name;
    int Level = 1;
    std::shared_ptr<ZAssault> Assault;
    std::vector<std::shared_ptr<ZCharacter>> ListDefenseCharacter;  // heroes, then pets

private:
    int mAvatar = 0;
};
