#include "engine/Log.h"
#include "match/replay/CReplayViewerInfo.h"
#include "match/replay/RCommand.h"
#include "netstate/ZMessageBuffer.h"

#include <cstdlib>

namespace {

// As a viewer that expects any kind of argument at any place.
void AskEverything(const CReplayViewerInfo::SReplayKeyframe& keyframe) {
    using Keyframe = CReplayViewerInfo::SReplayKeyframe;
    for (size_t index = 0; index <= keyframe.Args.size(); ++index) {
        const auto ask = [&](auto accessor) {
            try {
                (keyframe.*accessor)(index);
            } catch (const engine::ParseError&) {
            }
        };
        ask(&Keyframe::GetAsString);
        ask(&Keyframe::GetAsByte);
        ask(&Keyframe::GetAsUShort);
        ask(&Keyframe::GetAsInt);
        ask(&Keyframe::GetAsUInt);
        ask(&Keyframe::GetAsFloat);
    }
}

// A file that loads can be played to its end.
void Play(std::string_view json) {
    CReplayViewerInfo reader;
    if (!reader.LoadText(json)) return;
    CReplayViewerInfo::SReplayKeyframe keyframe;
    while (reader.PopKeyFrame(std::numeric_limits<float>::max(), keyframe)) AskEverything(keyframe);
    if (!reader.IsOver()) abort();
}

}  // namespace

// Reads the input as the text of a replay file, and as a command in a message, which then goes through a
// file.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    Play({reinterpret_cast<const char*>(data), size});

    ZNetworkLayer::ZMessageBuffer message({data, data + size});
    CReplayManager::RCommand command;
    if (!command.ReadFromMessage(message)) return 0;
    std::string json;
    command.WriteToJson(json);
    if (!engine::ParseShared(json)) abort();
    Play("[" + json + "]");
    return 0;
}
