#pragma once

#include "engine/Callback.h"
#include "engine/Math.h"
#include "engine/scene/Component.h"
#include "match/replay/ReplayTypes.h"

#include <initializer_list>
#include <memory>
#include <span>
#include <string>
#include <string_view>

class CEntity;
class Value;
struct EntityOrder;
namespace VORN {
enum class EEntityType : uint8_t;
}
namespace ZClientV2 {
class ZResponse;
}

// Records a battle as a list of commands: whatever battle code reports through the hooks, and ten times a
// second what has changed about the entities. At the end it writes the file beside the game and uploads it.
// Outside a recording the hooks do nothing, so nobody needs to ask first.
class CReplayManager final : public engine::Component {
public:
    using EReplayCommandHeader = ::EReplayCommandHeader;
    using EReplayGameType = ::EReplayGameType;
    using EReplayPropertiesKey = ::EReplayPropertiesKey;
    class RCommand;
    class EntityInfoSnapshot;
    class CharacterInfoSnapshot;
    class ProjectileInfoSnapshot;
    class InputInfoSnapshot;
    // Gets the server's key of an uploaded replay, or the given name when no upload was asked for. An empty
    // text tells of a failure.
    using Completion = engine::Callback<const std::string&>;

    static constexpr int VERSION = 2;
    static constexpr float INFO_SNAPSHOT_INTERVAL = 0.1f;

    CReplayManager();
    ~CReplayManager() override;
    static CReplayManager* Instance();
    static CReplayManager* Existing();

    // Begins a new recording, whatever was under way.
    void Init();
    // The last thing in each fixed step of a battle.
    void UpdateReplayRecorder(float dt);
    // Ends the recording. The completion comes once, in a later step. False, and the recording goes on, for
    // an upload without a name.
    bool Stop(bool upload, std::string uploadName, Completion completion = nullptr);
    // Drops the recording, and the completion that is still to come: its battle is gone.
    void Abandon();
    bool IsEnable() const { return mRecording != nullptr; }
    const std::string& GetLastReplayUploadKey() const { return m_ReplayUploadName; }
    // Where the last finished recording lies.
    static std::string FilePath();

    // Puts the time before the arguments, and answers the command's ID; -1 when it is refused.
    int AddCmd(EReplayCommandHeader header, std::span<const Value> arguments);
    RCommand* GetCmd(int id) const;
    std::span<const RCommand> GetReplayData() const;
    bool SerialzieJson(const std::string& path) const;
    bool SerializeBinary(const std::string& path) const;

    // Records what has changed about it now, between two passes.
    void ForceUpdateEntityInfo(const CEntity* entity);
    EntityInfoSnapshot* FindEntitySnapshot(const CEntity* entity) const;
    // Turns the start time at the end of that command into a lifetime.
    void OnUpdateDeadTimeForSpawnParticles(int commandID);

    // The match.
    void OnMatchInfo(EReplayGameType type, std::string_view nodeID, std::string_view extra);
    void OnCreateMappingInfo();
    void OnPlayerInfo(std::string_view playersJson);
    void OnMatchStart();
    void OnMPMatchStart2();
    // A language key, and the number in its text.
    void OnShowStartingContent(std::string_view key, int round = 0);
    void OnShowScore(int scoreA, int scoreB, bool animate);
    void OnCameraChange(engine::Vector3 place, float duration);
    void OnBattlePiece(uint8_t index);
    void OnUsingItemStart();
    void OnUsingItemEnd();
    void OnUpdateTimeEnable();
    void OnUpdateTimeDisable();
    void OnResetTime();
    void OnStatistics_V2(std::string_view json);
    void OnEndMatch(bool teamAWon);

    // Entities.
    void OnCreateEntity(CEntity* entity, VORN::EEntityType type, std::string_view id,
                        std::string_view extraData, uint16_t index, std::string_view modelID, bool isBoss,
                        std::string_view extra);
    void OnPlayAnimation(const CEntity* entity, int animation, float speed);
    void OnCharacterDie(uint16_t udid);
    void OnStatusIconAdd(uint16_t udid, uint16_t field);
    void OnStatusIconAdd_V2(uint16_t udid, uint8_t statusID, std::string_view spriteName);
    void OnStatusRemove(uint16_t udid, uint16_t statusID);

    // Effects. While a projectile flies as it was told here, the passes leave it out.
    void OnSpawnProjectile(CEntity* entity, engine::Vector3 start, uint16_t targetUDID, uint16_t particleID,
                           uint16_t profileID, uint32_t particleUDID, int speed);
    void OnSpawnParticles(CEntity* entity, uint16_t particleID, uint16_t profileID, uint32_t particleUDID);
    void OnSpawnParticles(engine::Vector3 place, uint16_t particleID, uint16_t profileID,
                          uint32_t particleUDID);
    void OnParticleUnspawn(EParticleReturn function, uint16_t particleUDID, int particleID);
    void OnSpawnLineRendererDummyToDummy(uint16_t udid, uint8_t dummy, uint16_t targetUDID,
                                         uint8_t targetDummy, std::string_view lineID, float time,
                                         uint16_t lineUDID);
    void OnLineRendererUnspawn(uint16_t lineUDID, std::string_view lineID);
    void OnSpawnText(uint16_t udid, std::string_view textID, std::string_view value, engine::Color color,
                     uint8_t size, std::string_view animation, std::string_view font);
    void OnSpawnText_V2(uint16_t udid, std::string_view textID, std::string_view value, engine::Color color,
                        uint8_t size, std::string_view animation, std::string_view font);
    // The forms of older files; to use them is an error.
    int OnSpawnParticles_Deprecated(uint16_t udid, engine::Vector3 position, engine::Vector3 direction,
                                    uint16_t targetUDID, uint16_t particleID, uint16_t profileID,
                                    uint16_t trajectoryID, uint32_t particleUDID, float duration);
    void OnParticleUnspawn_Deprecated(EParticleReturn function, uint16_t particleUDID, int particleID,
                                      float duration);

    // Sounds.
    void OnPlaySFX(engine::Vector3 place, std::string_view folder, std::string_view clip);
    void OnPlaySFXTransform(uint16_t udid, std::string_view folder, std::string_view clip, bool loop);
    void OnPlayVoice(engine::Vector3 place, std::string_view folder, std::string_view clip);

    // The short name of a text that recurs; any other text as it is.
    static std::string_view _Convert(std::string_view text);

private:
    struct Recording;
    struct Delivery;

    int Record(EReplayCommandHeader header, std::initializer_list<Value> arguments);
    int StampWithTime(int commandID);
    void OnEntityMade(CEntity& entity, const EntityOrder& order);
    void UpdateSnapshotDB(CEntity& entity, VORN::EEntityType type);
    void TakeSnapshots();
    void FollowLandedProjectiles();
    void UpdateDelivery(float dt);
    void BeginUpload();
    void OnUploadComplete(const ZClientV2::ZResponse* answer);
    void Complete(std::string key);

    std::unique_ptr<Recording> mRecording;  // from Init until Stop
    std::unique_ptr<Delivery> mDelivery;    // from Stop until the completion
    std::string m_ReplayUploadName;
};
