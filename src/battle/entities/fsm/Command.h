#pragma once

#include "battle/entities/fsm/Name.h"

#include <optional>

namespace ZFSM {

enum class OpCode : int32_t {
    OpVariableEval = 0,
    OpFunctionEval = 1,
    OpLT = 2,
    OpGT = 3,
    OpAdd = 4,
    OpSub = 5,
    OpMul = 6,
    OpDiv = 7,
    OpPow = 8,
    OpEqual = 9,
    OpAnd = 10,
    OpOr = 11,
    OpNot = 12,
    OpConstant = 13,  // kind of an operand: the integer itself
    OpVariable = 14,  // kind of an operand: a slot of the memory
    opResult = 15,
};

// One step of a compiled condition.
struct Command {
    OpCode opCode = OpCode::OpVariableEval;
    // Operands as pairs of kind and value; the text form writes an absent list like an empty one.
    std::optional<std::vector<int32_t>> Args;
    int32_t OutputVariableIndex = 0;
    Name DataName;

    // "opcode,name,slot,count,integers": how graph files store it.
    std::string GetString() const;
    // False, with the command left as it was, when the text is no command.
    bool LoadString(std::string_view data);

    bool operator==(const Command&) const = default;
};

using Program = std::vector<Command>;

// The commands in their order, joined by ':'.
std::string WriteByteCode(const Program& program);
std::optional<Program> ReadByteCode(std::string_view text);

}  // namespace ZFSM
