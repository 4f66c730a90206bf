/*
 * Turns the text of an expression into symbols, and those into postfix order, where an operator
 * follows its operands and brackets aren't needed. Parse must run first: it fills mEquation
 * through AddToken and AddMark and empties mPostfix. Infix2Postfix then copies the symbols over,
 * holding operators, functions and open brackets on mStack until their operands are out.
 * SetVariables comes after that, since it writes into the postfix list.
 */
#include "battle/entities/fsm/Function.h"

#include "engine/Json.h"

#include <utf8proc.h>

#include <numbers>

namespace Ostrel::Math {

namespace {

// Digit and Numeric both start a number, but only Digit may go on inside a name, as in "hp2".
enum class Character { Letter, Digit, Numeric, Other };

// Takes the first character off the text. A damaged byte is a character of its own.
std::string_view TakeCharacter(std::string_view& text, Character& kind) {
    utf8proc_int32_t code = 0;
    const utf8proc_ssize_t read = utf8proc_iterate(reinterpret_cast<const utf8proc_uint8_t*>(text.data()),
                                                   static_cast<utf8proc_ssize_t>(text.size()), &code);
    // At least one byte is taken, or the loop in Parse wouldn't end on damaged text.
    const std::string_view taken = text.substr(0, read > 0 ? static_cast<size_t>(read) : 1);
    text.remove_prefix(taken.size());
    const utf8proc_category_t category = read > 0 ? utf8proc_category(code) : UTF8PROC_CATEGORY_CN;
    // utf8proc numbers its letter categories in a row from LU to LO, so names may use letters of
    // any script.
    if (category >= UTF8PROC_CATEGORY_LU && category <= UTF8PROC_CATEGORY_LO) {
        kind = Character::Letter;
    } else if (category == UTF8PROC_CATEGORY_ND) {
        kind = Character::Digit;
    } else if (category == UTF8PROC_CATEGORY_NL || category == UTF8PROC_CATEGORY_NO) {
        kind = Character::Numeric;
    } else {
        kind = Character::Other;
    }
    return taken;
}

// Other names start at 0, until SetVariables or a variable handler gives them a value.
double ValueOf(const std::string& name) {
    if (name == "pi") return std::numbers::pi;
    return name == "e" ? std::numbers::e : 0;
}

// Open brackets are left out: Precedence ranks them highest, so the loop in Infix2Postfix would
// otherwise pop them and lose the grouping.
bool Binds(const Symbol& symbol) {
    return symbol.m_type == Type::Operator || symbol.m_type == Type::Function || symbol.m_type == Type::Comma;
}

bool Opens(const Symbol& symbol) {
    return symbol.m_name == "(" || symbol.m_name == "[" || symbol.m_name == "{";
}

}  // namespace

void Function::Parse(std::string_view equation) {
    mError = false;
    mErrorDescription = "None";
    mEquation.clear();
    mPostfix.clear();

    const std::string text = engine::Replace(engine::Trim(equation), " ", "");
    std::string token;
    std::optional<Type> reading;  // while a token grows: Value or Variable
    // "Max(a_1,2.5)" gives the function Max, a bracket, the variable a_1, a comma, the value 2.5
    // and a bracket. The views point into text, which must stay unchanged meanwhile.
    for (std::string_view left = text; !left.empty();) {
        Character kind = Character::Other;
        const std::string_view character = TakeCharacter(left, kind);
        const bool numeric = kind == Character::Digit || kind == Character::Numeric;
        if (reading == Type::Value) {
            if (kind == Character::Letter) continue;  // "2x" is 2
            if (numeric || character == ".") {
                token += character;
                continue;
            }
        } else if (reading == Type::Variable) {
            if (kind == Character::Letter || kind == Character::Digit || character == "_") {
                token += character;
                continue;
            }
        } else if (numeric || kind == Character::Letter) {
            reading = numeric ? Type::Value : Type::Variable;
            token = character;
            continue;
        }
        // Only the character behind a name tells a function from a variable.
        if (reading == Type::Variable && character == "(") reading = Type::Function;
        if (reading) AddToken(std::exchange(token, {}), *reading);
        reading.reset();
        // What neither continues a token nor starts one is a mark by itself. An unknown character
        // becomes an operator too, which is refused only when it is evaluated.
        AddMark(std::string(character));
    }
    // The last token has no mark behind it that would have ended it.
    if (reading) AddToken(std::move(token), *reading);
}

void Function::AddToken(std::string token, Type type) {
    double value = type == Type::Variable ? ValueOf(token) : 0;
    if (type == Type::Value) {
        const std::optional<double> number = engine::ParseNumber<double>(token);
        // Parse lets any run of digits and dots through, so "1.2.3" arrives as one token and is
        // judged only here.
        if (!number) throw engine::ParseError{"Not a number: " + token};
        value = *number;
    }
    mEquation.push_back({std::move(token), value, type});
}

void Function::AddMark(std::string mark) {
    // An empty argument list holds one "null".
    if (mark == ")" && !mEquation.empty() && mEquation.back().m_name == "(") {
        // This gives the function a symbol of its own to take: in "a+f()" it would otherwise take
        // the a that belongs to the plus.
        mEquation.push_back({"null", 0, Type::Value});
    }
    Type type = Type::Operator;
    if (mark == ",") type = Type::Comma;
    if (std::string_view("()[]{}").find(mark) != std::string_view::npos) type = Type::Bracket;
    mEquation.push_back({std::move(mark), 0, type});
}

// The higher rank is done first. A function outranks the operators, so "f(a)^2" squares the answer
// of f.
int Function::Precedence(const Symbol& symbol) {
    if (symbol.m_type == Type::Bracket) return 5;
    if (symbol.m_type == Type::Function) return 4;
    if (symbol.m_type == Type::Comma) return 0;
    static const std::pair<std::string_view, int> Ranks[] = {{"^", 3}, {"*/%", 2}, {"+-!", 1}, {"&|=", 0}};
    for (const auto& [operators, rank] : Ranks) {
        if (operators.find(symbol.m_name) != std::string_view::npos) return rank;
    }
    return -1;
}

// Appends to mPostfix, so it should run once after each Parse. "a+b*c" becomes a b c * +.
void Function::Infix2Postfix() {
    mStack.clear();
    for (const Symbol& symbol : mEquation) {
        if (symbol.m_type == Type::Variable || symbol.m_type == Type::Value) {
            mPostfix.push_back(symbol);
        } else if (symbol.m_type != Type::Bracket) {
            // Equal ranks leave the stack too, so they group from the left: "8-3-2" becomes 8 3 -
            // 2 -, which is 3.
            while (!mStack.empty() && Binds(mStack.back()) &&
                   Precedence(mStack.back()) >= Precedence(symbol)) {
                mPostfix.push_back(Pop());
            }
            mStack.push_back(symbol);
        } else if (Opens(symbol)) {
            mStack.push_back(symbol);
        } else if (!mStack.empty()) {
            CloseBracket();
        }
    }
    while (!mStack.empty()) mPostfix.push_back(Pop());
}

// Brackets of different kinds may close each other.
void Function::CloseBracket() {
    while (!mStack.empty()) {
        Symbol symbol = Pop();
        // The bracket itself is dropped. A function name below it stays on the stack and so comes
        // out behind its arguments.
        if (Opens(symbol)) return;
        mPostfix.push_back(std::move(symbol));
    }
    throw engine::ParseError{"A bracket is closed that was never opened."};
}

std::vector<Symbol> Function::Variables() const {
    std::vector<Symbol> variables;
    for (const Symbol& symbol : mEquation) {
        if (symbol.m_type != Type::Variable) continue;
        // Whole symbols can be compared, because Parse gives equal names equal values.
        if (std::find(variables.begin(), variables.end(), symbol) == variables.end())
            variables.push_back(symbol);
    }
    return variables;
}

void Function::SetVariables(const std::vector<Symbol>& variables) {
    for (const Symbol& variable : variables) {
        for (Symbol& symbol : mPostfix) {
            // Each occurrence gets the value. It counts only without DefaultVariableEvaluation,
            // whose answers replace it during evaluation.
            if (symbol.m_type == Type::Variable && symbol.m_name == variable.m_name) {
                symbol.m_value = variable.m_value;
            }
        }
    }
}

}  // namespace Ostrel::Math
