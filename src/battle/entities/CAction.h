#pragma once

#include "engine/Math.h"

#include <array>
#include <cstdint>
#include <span>
#include <type_traits>

namespace VORN {

enum class EAction {
    NONE,
    PARTICLE_SPAWN,
    PARTICLE_UNSPAWN_BY_UDID,
    PARTICLE_UNSPAWN_BY_IDPROFILE,
    PARTICLE_REMOVE_BY_UDID,
    PARTICLE_REMOVE_BY_IDPROFILE,
    CHARACTER_MOVE,
    CHARACTER_SELECT_TARGET,
    CHARACTER_PLAY_SKILL,
    CHARACTER_INPUT_MOVE,
    CHARACTER_INPUT_SELECT_TARGET,
    CHARACTER_INPUT_SELECT_NEXT_TARGET,
    CHARACTER_INPUT_PLAY_SKILL,
    PROJECTILE_SPAWN,
    PROJECTILE_SPAWN_ANIMATION_PATH,
    SKILL_SPAWN_INSTANCE,
    SKILL_SPAWN_TARGETPOSITION,
    SKILL_SPAWN_TARGETENTITY,
    SKILL_UNSPAWN,
};

}  // namespace VORN

// An order to one entity. CEntity::Order takes it from the pool and writes its
// arguments; from then on it belongs to the entity, which returns it after its next step.
class CAction {
public:
    static constexpr size_t MaxArguments = 128;

    CAction() = default;
    // A record of one's own, which the pool never hands out.
    explicit CAction(VORN::EAction opCode, std::span<const uint8_t> arguments = {}) : OpCode(opCode) {
        SetArgs(arguments);
    }

    VORN::EAction OpCode = VORN::EAction::NONE;
    // Where the next argument is written or read. Readers begin by setting it to 0.
    uint8_t Offset = 0;

    void Write(uint8_t value) { WriteBytes(value, 1); }
    void Write(uint16_t value) { WriteBytes(value, 2); }
    void Write(int16_t value) { WriteBytes(static_cast<uint16_t>(value), 2); }
    void Write(uint32_t value) { WriteBytes(value, 4); }
    void Write(int32_t value) { WriteBytes(static_cast<uint32_t>(value), 4); }
    void Write(float source);
    // Three floats.
    void Write(engine::Vector3 point);
    template <class Enum>
    requires std::is_enum_v<Enum>
    void Write(Enum value) { Write(static_cast<std::underlying_type_t<Enum>>(value)); }

    uint8_t ReadByte() { return static_cast<uint8_t>(ReadBytes(1)); }
    uint16_t ReadUInt16() { return static_cast<uint16_t>(ReadBytes(2)); }
    int16_t ReadInt16() { return static_cast<int16_t>(ReadBytes(2)); }
    uint32_t ReadUInt32() { return ReadBytes(4); }
    int32_t ReadInt32() { return static_cast<int32_t>(ReadBytes(4)); }
    float ReadFloat();
    engine::Vector3 ReadVector3() { return {ReadFloat(), ReadFloat(), ReadFloat()}; }

    uint8_t DataLength() const { return Offset; }
    std::span<const uint8_t, MaxArguments> Args() const { return mArguments; }
    // Replaces all arguments, ready to be read. At most MaxArguments.
    void SetArgs(std::span<const uint8_t> arguments);

    // The free record nearest the start of the pool; none, and an error in the log, when all are in use.
    static CAction* Create(VORN::EAction cmd);
    static void Return(CAction* cmd);
    // Free in the pool.
    bool IsActive() const { return mIsFree; }
    // Every record is free again: for the end of a battle.
    static void Reset();
    static void InitPool() { Reset(); }

private:
    void WriteBytes(uint32_t value, int count);
    uint32_t ReadBytes(int count);

    bool mIsFree = true;
    std::array<uint8_t, MaxArguments> mArguments{};
};
