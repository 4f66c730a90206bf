/*
 * Turns the text of a replay into a queue of keyframes and hands them out as playback reaches
 * their time. LoadData unpacks the file for LoadText, which reads and checks the commands and then
 * takes the match's own data off the front. A ParseError during loading becomes false, while one
 * from an accessor during playback reaches the caller. A failed load can leave part of its data
 * behind, so the queue may be used only after a true result.
 */
#include "match/replay/CReplayViewerInfo.h"

#include "battle/entities/CEntityManager.h"
#include "core/ZFileHelper.h"
#include "model/nodes/NodeValues.h"
#include "model/nodes/ZNodeInfo.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using engine::Json;
using engine::ParseError;
using Keyframe = CReplayViewerInfo::SReplayKeyframe;
using enum EReplayCommandHeader;

namespace {

constexpr float LongestSeconds = 24 * 60 * 60;
// Their texts become parts of resource paths.
constexpr EReplayCommandHeader NamingAssets[] = {EntityCreate,     SpawnLineRender, StatusIconAdd_V2, PlaySfx,
                                                 PlaySfxTransform, PlayVoice,       MappingInfo};

// Whole numbers, decimals and null keep their kind; whatever else the file holds becomes text.
Value ReadArgument(const Json& argument) {
    if (argument.is_int64()) return argument.get_int64();
    if (argument.is_double()) return argument.get_double();
    return argument.is_null() ? Value() : Value(engine::Text(argument));
}

// Two dots in a row are enough, so "a..b" is refused as well as "../a".
bool LeavesItsFolder(const Value& argument) { return argument.Text().find("..") != std::string::npos; }

// The header stands under "h", and "d" lists the time and then the arguments: [1.5, 7, "x"] gives
// Time 1.5 and the arguments 7 and "x", with 7 at index 0.
Keyframe ReadKeyframe(const Json& command) {
    const Json& header = NodeValues::Required(command, "h");
    const auto data = NodeValues::List(NodeValues::Required(command, "d"));
    if (!header.is_int64() || data.empty()) throw ParseError{"not a command"};

    Keyframe keyframe{.Time = Reading::Value<float>(data.front()),
                      .Header = static_cast<EReplayCommandHeader>(Reading::Value<int32_t>(header))};
    for (const Json& argument : std::span(data).subspan(1)) keyframe.Args.push_back(ReadArgument(argument));

    // Put as a negated range so that NaN, which fails both comparisons, is refused too.
    if (!(keyframe.Time >= 0 && keyframe.Time <= LongestSeconds)) throw ParseError{"no battle has that time"};
    if (std::ranges::count(NamingAssets, keyframe.Header) &&
        std::ranges::any_of(keyframe.Args, LeavesItsFolder)) {
        throw ParseError{"not the name of an asset"};
    }
    return keyframe;
}

}  // namespace

// The numeric accessors read this text, so it makes no difference to them whether the file held 7
// or "7". Decimals take the exact form to keep digits that GetAsFloat needs.
std::string Keyframe::GetAsString(size_t index) const {
    if (IsOutOfParams(index) || !Args[index]) throw ParseError{"no argument " + std::to_string(index)};
    const Value& argument = Args[index];
    return argument.Type() == ValueType::Double ? engine::ToExactText(*argument.To<double>())
                                                : argument.Text();
}

uint8_t Keyframe::GetAsByte(size_t index) const { return Reading::Number<uint8_t>(GetAsString(index)); }

VORN::EEntityType Keyframe::GetAsEntityType(size_t index) const {
    return static_cast<VORN::EEntityType>(GetAsByte(index));
}

uint16_t Keyframe::GetAsUShort(size_t index) const { return Reading::Number<uint16_t>(GetAsString(index)); }

int32_t Keyframe::GetAsInt(size_t index) const { return Reading::Number<int32_t>(GetAsString(index)); }

uint32_t Keyframe::GetAsUInt(size_t index) const { return Reading::Number<uint32_t>(GetAsString(index)); }

float Keyframe::GetAsFloat(size_t index) const {
    // Only an index past the end gives 0; an argument that is there still has to be a number.
    return IsOutOfParams(index) ? 0 : Reading::Number<float>(GetAsString(index));
}

bool CReplayViewerInfo::LoadData() {
    const std::optional<std::string> json = ZCore::ZFileHelper::ReadCompressTextFromFile(LocalFilePath);
    return json && LoadText(*json);
}

bool CReplayViewerInfo::LoadText(std::string_view json) {
    KeyFrames.clear();
    const std::optional<Json> commands = engine::ParseJson(json);
    if (!commands) return false;
    try {
        for (const Json& command : NodeValues::List(*commands)) KeyFrames.push_back(ReadKeyframe(command));
        // Must precede _LoadMatchData, which reads the front of the queue unasked.
        if (KeyFrames.empty()) return false;
        _LoadMatchData();
    } catch (const ParseError&) {
        return false;
    }
    // Creations must stay below the size of the entity manager's lookup table; exactly as many are
    // already too many.
    return std::ranges::count(KeyFrames, EntityCreate, &Keyframe::Header) < CEntityManager::LOOKUPTABLE_SIZE;
}

// Expects at least one keyframe. If the first is no MatchInfo, the queue and the match fields stay
// as they are.
void CReplayViewerInfo::_LoadMatchData() {
    if (KeyFrames.front().Header != MatchInfo) return;
    const Keyframe info = std::move(KeyFrames.front());
    KeyFrames.pop_front();

    GameType = static_cast<EReplayGameType>(info.GetAsByte(0));
    Extra = engine::ParseShared(info.GetAsString(2));
    // Whoever finds Extra set can rely on an object.
    if (Extra && !Extra->is_object()) Extra = nullptr;
    NodeInfo = CDataManager::Instance()->GetNodeInfo(info.GetAsInt(1));
    if (NodeInfo) SceneID = NodeInfo->SceneID;
}

// Gives one command per call, so a caller repeats it until false to get all that are due. Order is
// that of the file: a front command whose time has not come holds back those behind it. The
// keyframe is emptied even on false.
bool CReplayViewerInfo::PopKeyFrame(float time, Keyframe& keyframe) {
    keyframe = {};
    if (IsOver() || KeyFrames.front().Time > time) return false;
    keyframe = std::move(KeyFrames.front());
    KeyFrames.pop_front();
    return true;
}
