/*
 * Checks the three stages that a condition can pass through: the compiler that turns text into
 * byte code, the parser that evaluates text directly, and the executor that runs byte code. The
 * executor tests mostly feed on the compiler's output, and use code written by hand where a fault
 * is wanted. Parser and executor do not agree on all operators, so their expected values are kept
 * apart.
 */
#include "battle/entities/fsm/ExpressionCompiler.h"
#include "battle/entities/fsm/ExpressionExecution.h"
#include "battle/entities/fsm/Function.h"

namespace {

using namespace ZFSM;

// A compiled condition, or what is wrong with it.
std::string Compiled(std::string_view condition) {
    ExpressionCompiler compiler;
    const std::optional<engine::ParseError> error = compiler.Compile(condition);
    return error ? error->text : compiler.GetString();
}

TEST(Condition, CompilesToTheStoredByteCode) {
    // An expected text is either byte code or an error, as Compiled returns both in one string. A
    // minus sign cannot lead a term, hence 0-3 for a negative number. In the last row !(a & b) and
    // (!a & b) get the same name inside the compiler, which must refuse them rather than take one
    // for the other.
    const struct {
        const char *condition, *code;
    } cases[] = {
        {"IsStun()", "1,IsStun,0,2,13,0:15,,0,0"},
        {"True", "0,True,0,0:15,,0,0"},
        {" IsStun() & !IsTargetNull() ",
         "1,IsStun,0,2,13,0:1,IsTargetNull,1,2,13,0:12,,2,4,13,0,14,1:10,,3,4,14,0,14,2:15,,3,0"},
        {"f(a, 2) = 0-3", "0,a,0,0:1,f,1,4,13,2,14,0:5,,2,4,13,0,13,3:9,,3,4,14,1,14,2:15,,3,0"},
        {"a % b", "_GetOpCode Not Found %"},
        {"a / 0", "Divide by Zero."},
        {"a ? b", "_GetOpCode Not Found ?"},
        {"1.2.3", "Not a number: 1.2.3"},
        {"f(,)", "An argument is missing."},
        {"a <= b", "Nothing stands to the left of <."},
        {"a & -b", "Nothing stands to the left of &."},
        {"IsStun() IsFreeze()", "The terms do not join to one value."},
        {"", "The terms do not join to one value."},
        {"1", "Nothing computes 1."},
        {"Health() < 0.5", "Byte code holds whole numbers only, not 0.5."},
        {"!(a & b) = (!a & b)", "Two different terms read null!a&b."},
    };
    for (const auto& [condition, code] : cases) EXPECT_EQ(Compiled(condition), code) << condition;
}

TEST(Condition, ParserEvaluatesInItsOwnOrder) {
    Ostrel::Math::Function function;
    std::vector<std::string> arguments;
    function.DefaultVariableEvaluation = [](const std::string& name) { return name == "pi" ? 3 : 2; };
    function.DefaultFunctionEvaluation = [&](const std::string& name, const auto& args) {
        for (const auto& arg : args) arguments.push_back(arg.m_name);
        return Ostrel::Math::Symbol{name + "()", 7, Ostrel::Math::Type::Result};
    };
    const auto value = [&](std::string_view text) {
        function.Parse(text);
        function.Infix2Postfix();
        function.EvaluatePostfix();
        return function.Result();
    };
    // Powers run from left to right: (2^3)^2 = 64. & binds more tightly than <, so 1 < 2 & 1 is 1
    // < 1, which is 0. To the logical operators a 2 counts as false: 0|2 gives 0 and !2 gives 1.
    // Brackets of different kinds may close each other.
    const struct {
        const char* text;
        double value;
    } cases[] = {
        {"2^3^2", 64},  {"-5", -5},  {"4/-2", -2},       {"4/(0-2)", -2}, {"2x", 2},
        {"7%4", 3},     {"pi+1", 4}, {"1 < 2 & 1", 0},   {"3 <= 3", 1},   {"0|2", 0},
        {"1.5 & 1", 1}, {"!2", 1},   {") [1+1} * 4", 8}, {"h(1)", 7},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(value(text), expected) << text;

    // The table's h(1) has left an entry here. g() is evaluated first and sees the one argument
    // null for its empty list; then f gets its own arguments from last to first.
    arguments.clear();
    EXPECT_EQ(value("f(a, 5, g())"), 7);
    EXPECT_EQ(arguments, (std::vector<std::string>{"null", "g()", "5", "a"}));
    value("4/0");
    EXPECT_TRUE(function.Error());
    EXPECT_EQ(function.ErrorDescription(), "Divide by Zero.");
    EXPECT_THROW(value("1+2)"), engine::ParseError);
}

class Execution : public testing::Test {
protected:
    Execution() {
        mExe.FunctionEvalHandler = [this](Name name) -> std::optional<double> {
            mCalls += name.Text();
            if (name == Name("Broken")) return std::nullopt;
            return name == Name("No") ? 0 : 1;
        };
        mExe.VariableEvalHandler = [](Name name) { return name == Name("half") ? 0.5 : 0; };
    }

    double Run(const std::string& byteCode) {
        mCalls.clear();
        EXPECT_TRUE(mExe.LoadExpression(byteCode)) << byteCode;
        mExe.Eval();
        return mExe.Result;
    }

    ExpressionExecution mExe;
    std::string mCalls;
};

TEST_F(Execution, CallsEveryFunction) {
    // The first No() already settles the result, yet the other two are called as well. Nothing is
    // skipped, so functions with side effects still run.
    EXPECT_EQ(Run(Compiled("No() & Yes() & No()")), 0);
    EXPECT_EQ(mCalls, "NoYesNo");
    EXPECT_EQ(Run(Compiled("Yes() | Yes()")), 1);
    EXPECT_EQ(mCalls, "YesYes");
    EXPECT_FALSE(mExe.HasError);
}

TEST_F(Execution, ComputesAsWritten) {
    // Here a value other than 0 counts as true, so No() | 2 is 1 where the parser above gives 0.
    // Dividing by a computed 0 gives infinity and no fault, unlike a written 0, which does not
    // compile.
    const struct {
        const char* condition;
        double value;
    } cases[] = {
        {"half", 0.5},
        {"half + half", 1},
        {"!half", 0},
        {"half & Yes()", 1},
        {"No() | 2", 1},
        {"3 < 4", 1},
        {"3 > 4", 0},
        {"half * 8 - 1", 3},
        {"2 ^ 3", 8},
        {"3 = 3", 1},
        {"Yes() / No()", INFINITY},
    };
    for (const auto& [condition, value] : cases) EXPECT_EQ(Run(Compiled(condition)), value) << condition;
}

TEST_F(Execution, StopsAtAFault) {
    // The result stored before the fault is kept, and the Yes behind Broken is no longer called.
    EXPECT_EQ(Run("1,Yes,0,0:15,,0,0:1,Broken,0,0:1,Yes,0,0"), 1);
    EXPECT_TRUE(mExe.HasError);
    EXPECT_EQ(mExe.ErrorCode, "[ExpressionExecution] Error at \nBroken has failed.");
    EXPECT_EQ(mCalls, "YesBroken");
    for (const char* code : {"1,Yes,0,0", "1,Yes,100,0:15,,0,0", "15,,-1,0", "4,,0,4,14,100,13,1:15,,0,0",
                             "4,,0,3,13,1,13:15,,0,0", "12,,0,0:15,,0,0"}) {
        EXPECT_EQ(Run(code), 0) << code;
        EXPECT_TRUE(mExe.HasError) << code;
    }
    // Operations that the executor does not know are passed over without a fault, and the flag
    // from the run before is cleared.
    EXPECT_EQ(Run("99,,0,0:13,,0,0:15,,99,-1"), 0);
    EXPECT_FALSE(mExe.HasError);
    // These are refused on loading, before anything runs: fields that are missing or not numbers,
    // fewer arguments than announced, and a number too large for an int.
    for (const char* code :
         {"", ":", "1,Yes,0", "x,,0,0", "4,,0,2000000000,1", "4,,0,2,13", "4,,0,1,99999999999"}) {
        EXPECT_FALSE(mExe.LoadExpression(std::string(code))) << code;
    }
}

}  // namespace
