#pragma once

#include "battle/entities/fsm/CStateInfo.h"
#include "battle/entities/fsm/CTransitionInfo.h"
#include "engine/Json.h"

#include <optional>

// A state machine as content describes it: states and transitions in the order of the file. People
// write the short form of ShortGraph.h; tools may write the long one, with ids and byte code.
class CJsonStateTransitionInfo {
public:
    // The graph of a configuration text ("Configs/FSM/" and its name), or none when there is no such text or
    // it is no graph. Each is read once and lives as long as the game.
    static const CJsonStateTransitionInfo* LoadFromResource(const std::string& resourcePath);

    CJsonStateTransitionInfo() = default;
    // A fault in the text is only logged.
    explicit CJsonStateTransitionInfo(std::string_view content);

    // Replaces the lists. What was read before a fault stays.
    std::optional<engine::ParseError> Parse(std::string_view content);
    std::optional<engine::ParseError> Load(std::string_view data) { return Parse(data); }

    const std::vector<CStateInfo>& StateList() const { return mStateList; }
    const std::vector<CTransitionInfo>& TransitionList() const { return mTransitionList; }

    // "{1, 2, 255}"; none when a piece is no byte.
    static std::optional<std::vector<uint8_t>> ConvertStringtoByteArray(std::string_view text);

    // Where the texts come from: the data layer's packages once it has set them, else the built-in content.
    using TextSource = std::optional<std::string> (*)(const std::string& resourcePath);
    static void SetTextSource(TextSource source);

private:
    std::vector<CStateInfo> mStateList;
    std::vector<CTransitionInfo> mTransitionList;
};
