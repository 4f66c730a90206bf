/*
 * Turns recorded commands into bytes or JSON and reads them back from a message. The two binary
 * forms share one head, the header and the argument count, and differ in whether a type code
 * stands before each value. The file form joins the JSON of the commands into one list, which is
 * then compressed and written.
 */
#include "match/replay/RCommand.h"

#include "core/ZFileHelper.h"
#include "engine/Text.h"
#include "netstate/ZMessageBuffer.h"
#include "netstate/ZObjectState.h"

#include <fmt/core.h>
#include <utf8proc.h>

using RCommand = CReplayManager::RCommand;
using ZNetworkLayer::ZMessageBuffer;
using ZNetworkLayer::ZObjectState;

namespace {

void WriteLetter(int32_t letter, std::string& json) {
    constexpr std::string_view Special = "\"\\\b\t\n\f\r", Escapes = "\"\\btnfr";
    constexpr int32_t FirstOfTwoUnits = 0x10000;
    // Without the bound the cast would cut U+0122 down to 0x22 and escape it as a quote.
    const size_t special = letter <= '~' ? Special.find(static_cast<char>(letter)) : Special.npos;
    if (special != Special.npos) {
        json += {'\\', Escapes[special]};
    } else if (letter >= ' ' && letter <= '~') {
        json += static_cast<char>(letter);
    } else if (letter < FirstOfTwoUnits) {
        json += fmt::format("\\u{:04x}", letter);
    } else {
        const int32_t bits = letter - FirstOfTwoUnits;
        json += fmt::format("\\u{:04x}\\u{:04x}", 0xD800 + (bits >> 10), 0xDC00 + (bits & 0x3FF));
    }
}

void WriteText(std::string_view text, std::string& json) {
    constexpr int32_t Unreadable = 0xFFFD;
    json += '"';
    while (!text.empty()) {
        int32_t letter = 0;
        const auto length =
            utf8proc_iterate(reinterpret_cast<const uint8_t*>(text.data()), std::ssize(text), &letter);
        WriteLetter(length > 0 ? letter : Unreadable, json);
        // An unreadable byte is replaced and skipped alone, so the loop still ends and the text
        // after it survives.
        text.remove_prefix(length > 0 ? static_cast<size_t>(length) : 1);
    }
    json += '"';
}

void WriteArgument(const Value& argument, std::string& json) {
    if (argument.Type() == ValueType::Text) {
        WriteText(argument.Text(), json);
    } else if (argument.Type() == ValueType::Float) {
        const float number = *argument.To<float>();
        // JSON knows neither infinity nor NaN, so zero takes their place.
        json += engine::ToExactText(std::isfinite(number) ? number : 0.0f);
    } else {
        const std::optional<int64_t> whole = argument.To<int64_t>();
        json += whole ? std::to_string(*whole) : "null";
    }
}

// The count goes out as one byte, so a command may hold at most 255 arguments.
void WriteHead(const RCommand& command, ZMessageBuffer& message) {
    message.Write(static_cast<uint8_t>(command.Header));
    message.Write(static_cast<uint8_t>(command.Args.size()));
}

}  // namespace

void RCommand::WriteToMessage(ZMessageBuffer& message) const {
    WriteHead(*this, message);
    for (const Value& argument : Args) {
        message.Write(ZObjectState::_MappingTypeCode(argument.Type()));
        ZObjectState::_Write(message, argument);
    }
}

bool RCommand::ReadFromMessage(ZMessageBuffer& message) {
    Header = static_cast<EReplayCommandHeader>(message.Read<uint8_t>());
    Args.resize(message.Read<uint8_t>());
    for (Value& argument : Args) argument = ZObjectState::_Read(message, message.Read<uint8_t>());
    // Asked only after all reads, so on false the header and arguments may already be overwritten
    // and must not be used.
    return message.Ok();
}

// ReadFromMessage can't read this form, as it expects a type code before each value.
void RCommand::WriteToStream(ZMessageBuffer& stream) const {
    WriteHead(*this, stream);
    for (const Value& argument : Args) ZObjectState::_Write(stream, argument);
}

void RCommand::WriteToJson(std::string& json) const {
    json += "{\"h\":" + std::to_string(static_cast<int>(Header)) + ",\"d\":[";
    for (const Value& argument : Args) {
        // Comparing addresses finds the first argument, the only one without a comma before it.
        if (&argument != Args.data()) json += ',';
        WriteArgument(argument, json);
    }
    json += "]}";
}

bool RCommand::WriteFile(const std::string& path, std::span<const RCommand> commands) {
    std::string json = "[";
    for (const RCommand& command : commands) {
        if (&command != commands.data()) json += ',';
        command.WriteToJson(json);
    }
    json += ']';
    return ZCore::ZFileHelper::WriteCompressTextToFile(path, json);
}
