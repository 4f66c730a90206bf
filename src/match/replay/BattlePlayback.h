#pragma once

#include "engine/Object.h"
#include "match/replay/CReplayViewerInfo.h"

#include <map>

class CCharacter;
class CEntity;
class CInput;
class CProjectile;
struct EntityOrder;
namespace engine {
class SceneObject;
}
namespace VORN {
enum class ETeam : uint8_t;
}

// Shows a battle that is not fought here, from the commands of its recording: it creates the entities, moves
// them, and brings on their effects, texts and sounds. Nothing is simulated. Replays and real-time battles
// add what is their own.
class BattlePlayback : public engine::Object {
public:
    using Command = CReplayViewerInfo::SReplayKeyframe;

    virtual ~BattlePlayback() = default;
    // False when it does not know the command. One whose arguments are missing or make no sense is dropped.
    bool Play(const Command& command);

protected:
    // Whose UDID stands at that place of the arguments, or none.
    static CEntity* EntityOf(const Command& command, size_t place = 0);
    // The effect, which may be none, under the UDID that the recording knows it by.
    static engine::SceneObject* Numbered(engine::SceneObject* effect, uint32_t udid);

    virtual void PrepareOrder(EntityOrder& /*order*/) {}
    virtual void OnCreated(CEntity& /*entity*/) {}
    virtual void SetTeam(CCharacter& character, VORN::ETeam team);
    virtual void SetFury(CCharacter& character, float fury);
    // How far it may go in a frame until it has reached its place.
    virtual void SetGlide(CProjectile& projectile, float step);
    virtual void ProcessUpdateInputController(CInput& /*input*/, const Command& /*command*/) {}
    // The particle that is to go, or none.
    virtual engine::SceneObject* FindParticle(uint16_t udid, const std::string& pool) const;
    // Whether a value that no character has ends what is told of him; else it alone is left out.
    virtual bool StopsAtStrangeValues() const { return false; }

    // An EntityInfo has groups of a key and its values, from the argument behind the UDID on.
    class Groups {
    public:
        explicit Groups(const Command& command) : mCommand(command) {}
        bool Next() const { return !mCommand.IsOutOfParams(mPlace); }
        EReplayPropertiesKey Key() { return static_cast<EReplayPropertiesKey>(Int()); }
        int32_t Int() { return mCommand.GetAsInt(mPlace++); }
        uint8_t Byte() { return mCommand.GetAsByte(mPlace++); }
        float Float() { return mCommand.GetAsFloat(mPlace++); }

    private:
        const Command& mCommand;
        size_t mPlace = 1;
    };

private:
    using Handler = void (BattlePlayback::*)(const Command&);
    static Handler FindHandler(EReplayCommandHeader header);

    void ProcessCreateEntity(const Command& command);
    void ApplyExtraEntityData(CCharacter& character, const std::string& id, const std::string& extra);
    void ProcessUpdateEntity(const Command& command);
    void ProcessUpdateCharacterEntity(CCharacter& character, Groups groups);
    void ProcessUpdateProjectileController(CProjectile& projectile, Groups groups);
    static void ProcessUpdateSkillController(CEntity& skill, Groups groups);
    void ProcessPlayAnimation(const Command& command);
    void ProcessSpawnParticles(const Command& command);
    void ProcessUnSpawnParticles(const Command& command);
    void ProcessSpawnLineRender(const Command& command);
    void ProcessUnSpawnLineRender(const Command& command);
    void ProcessSpawnText(const Command& command);
    void ProcessSpawnText_V2(const Command& command);
    void ProcessStatusIconAdd(const Command& command);
    void ProcessStatusIconAdd_V2(const Command& command);
    void ProcessStatusIconRemove(const Command& command);
    void ProcessPlaySFX(const Command& command);
    void ProcessPlaySFXTransform(const Command& command);
    void ProcessPlayVoice(const Command& command);
    void ProcessMappingInfo(const Command& command);
    std::string FullName(const Command& command, size_t place) const;

    std::map<std::string, std::string, std::less<>> mShortNames;
};
