#pragma once

#include "core/Value.h"
#include "engine/Json.h"
#include "match/replay/ReplayTypes.h"

#include <deque>

class ZNodeInfo;
namespace VORN {
enum class EEntityType : uint8_t;
}

// The match record of a replay: reads its file, and hands the commands out as their time comes.
class CReplayViewerInfo {
public:
    // One command. Its arguments count from the one behind the time; an accessor throws engine::ParseError
    // for one that is missing or does not fit, which ends the handling of this command.
    struct SReplayKeyframe {
        bool IsOutOfParams(size_t index) const { return index >= Args.size(); }
        std::string GetAsString(size_t index) const;
        uint8_t GetAsByte(size_t index) const;
        VORN::EEntityType GetAsEntityType(size_t index) const;
        uint16_t GetAsUShort(size_t index) const;
        int32_t GetAsInt(size_t index) const;
        uint32_t GetAsUInt(size_t index) const;
        // 0 for one that is missing.
        float GetAsFloat(size_t index) const;

        float Time = 0;
        EReplayCommandHeader Header = EReplayCommandHeader::MatchInfo;
        std::vector<Value> Args;
    };

    // False for a file that is missing, damaged, or that no battle can have written.
    bool LoadData();
    // The same for the text inside the file.
    bool LoadText(std::string_view json);
    // The next command, when its time has come.
    bool PopKeyFrame(float time, SReplayKeyframe& keyframe);
    bool IsOver() const { return KeyFrames.empty(); }

    std::string LocalFilePath;
    std::string SceneID = "ArenaScene01";  // unless its node is known
    EReplayGameType GameType = EReplayGameType::Campaign;
    std::shared_ptr<ZNodeInfo> NodeInfo;
    engine::SharedJson Extra;  // the line-ups, or none
    std::deque<SReplayKeyframe> KeyFrames;

private:
    void _LoadMatchData();
};
