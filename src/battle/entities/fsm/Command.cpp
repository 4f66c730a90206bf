/*
 * Writes compiled conditions as text and reads them back, with ',' between the fields of a command
 * and ':' between commands. Names are not escaped, so they must contain neither character.
 */
#include "battle/entities/fsm/Command.h"

#include "engine/Text.h"

#include <fmt/format.h>

namespace ZFSM {

std::string Command::GetString() const {
    // A "less than" that compares slot 0 with the constant 5 and writes slot 1 becomes
    // "2,,1,4,14,0,13,5".
    std::string text = fmt::format("{},{},{},{}", static_cast<int32_t>(opCode), DataName.Text(),
                                   OutputVariableIndex, Args ? Args->size() : 0);
    if (Args) {
        for (const int32_t arg : *Args) text += fmt::format(",{}", arg);
    }
    return text;
}

bool Command::LoadString(std::string_view data) {
    constexpr size_t FirstArg = 4;
    const std::vector<std::string_view> fields = engine::Split(data, ',');
    if (fields.size() < FirstArg) return false;
    const auto number = [&](size_t field) { return engine::ParseNumber<int32_t>(fields[field]); };
    const std::optional<int32_t> code = number(0), slot = number(2), count = number(3);
    // The count may be negative, which leaves the operand list absent; a plain comparison with the
    // unsigned size would reject it. Fields beyond the count are ignored.
    if (!code || !slot || !count || std::cmp_greater(*count, fields.size() - FirstArg)) return false;

    // Read into a separate command, so that a bad operand further on leaves this one unchanged.
    Command read{static_cast<OpCode>(*code), std::nullopt, *slot, fields[1]};
    if (*count >= 0) read.Args.emplace();
    for (int32_t i = 0; i < *count; ++i) {
        const std::optional<int32_t> arg = number(FirstArg + i);
        if (!arg) return false;
        read.Args->push_back(*arg);
    }
    *this = std::move(read);
    return true;
}

std::string WriteByteCode(const Program& program) {
    std::string text;
    for (const Command& command : program) {
        if (&command != program.data()) text += ':';
        text += command.GetString();
    }
    return text;
}

std::optional<Program> ReadByteCode(std::string_view text) {
    Program program;
    for (const std::string_view piece : engine::Split(text, ':')) {
        if (!program.emplace_back().LoadString(piece)) return std::nullopt;
    }
    return program;
}

}  // namespace ZFSM
