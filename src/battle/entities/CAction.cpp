#include "battle/entities/CAction.h"

#include "engine/Log.h"

#include <algorithm>
#include <bit>

namespace {

std::array<CAction, 1024> ActionPool;
// No record before this one is free.
size_t FirstFreeAction = 0;

}  // namespace

CAction* CAction::Create(VORN::EAction cmd) {
    while (FirstFreeAction < ActionPool.size() && !ActionPool[FirstFreeAction].mIsFree) ++FirstFreeAction;
    if (FirstFreeAction == ActionPool.size()) {
        engine::LogError("[CAction] Pool Is Empty !");
        return nullptr;
    }
    CAction& action = ActionPool[FirstFreeAction++];
    action.mIsFree = false;
    action.OpCode = cmd;
    action.Offset = 0;
    return &action;
}

void CAction::Return(CAction* cmd) {
    cmd->mIsFree = true;
    if (cmd < &ActionPool.front() || cmd > &ActionPool.back()) return;
    FirstFreeAction = std::min(FirstFreeAction, static_cast<size_t>(cmd - ActionPool.data()));
}

void CAction::Reset() {
    for (CAction& action : ActionPool) action.mIsFree = true;
    FirstFreeAction = 0;
}

void CAction::Write(float source) { Write(std::bit_cast<uint32_t>(source)); }

void CAction::Write(engine::Vector3 point) {
    Write(point.x);
    Write(point.y);
    Write(point.z);
}

float CAction::ReadFloat() { return std::bit_cast<float>(ReadUInt32()); }

void CAction::SetArgs(std::span<const uint8_t> arguments) {
    // What an earlier order left behind must not be read as part of this one.
    mArguments = {};
    std::copy_n(arguments.begin(), std::min(arguments.size(), MaxArguments), mArguments.begin());
    Offset = 0;
}

void CAction::WriteBytes(uint32_t value, int count) {
    if (Offset + count > static_cast<int>(MaxArguments))
        return engine::LogError("[CAction] No room for an argument");
    for (; count > 0; --count, value >>= 8) mArguments[Offset++] = static_cast<uint8_t>(value);
}

uint32_t CAction::ReadBytes(int count) {
    if (Offset + count > static_cast<int>(MaxArguments)) {
        engine::LogError("[CAction] There is no such argument");
        return 0;
    }
    uint32_t value = 0;
    for (int i = 0; i < count; ++i) value |= static_cast<uint32_t>(mArguments[Offset++]) << 8 * i;
    return value;
}
