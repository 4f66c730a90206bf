#pragma once

#include "battle/rules/Params.h"
#include "engine/Enum.h"
#include "engine/Object.h"

#include <array>

class CCharacter;

// A key and its other spellings, of which the first that is there counts: {"BuffTime", "bufftime"}.
struct ParamKey {
    ParamKey(const char* key, const char* second = "", const char* third = "")
        : spellings{key, second, third} {}
    ParamKey(std::string_view key) : spellings{key} {}
    ParamKey(const std::string& key) : spellings{key} {}

    std::array<std::string_view, 3> spellings;
};

// For Need and May: the text is an enumeration's name, in any letter case, or its number.
struct ByName {};

// Reads parameters into fields. The first key that is missing or does not parse ends the reading: what was
// read stays, and all later fields keep their values.
//
//     in.Need("BuffTime", mSeconds).Need("Target", mTarget).May("isDisplay", mIsShown);
//
// The type of the field picks the parser:
//     a number, a text   itself; a number out of the field's range does not parse
//     bool               an integer, of which only 1 means yes
//     an enumeration     its number
//     Ref<CCharacter>    a UDID; none when it is not that of a character
//     any other class    its `static std::optional<T> Parse(std::string_view)`
// Where a number is written as another type than it is kept, name that: `Need<uint16_t>("ScanMode", mMode)`.
class ParamReader {
public:
    explicit ParamReader(const Params& params) : mParams(params) {}

    template <class Written = void, class Field>
    ParamReader& Need(const ParamKey& key, Field& field) {
        return Read<Written>(Begin(key, true), field);
    }
    // Only when the key is there.
    template <class Written = void, class Field>
    ParamReader& May(const ParamKey& key, Field& field) {
        return Read<Written>(Begin(key, false), field);
    }
    // For a key that has to be there, although nothing is made of it.
    template <class Field>
    ParamReader& Skip(const ParamKey& key) {
        Field unused{};
        return Need(key, unused);
    }
    // Ends the reading for a reason of the caller's, in the name of the last key or of another.
    void Fail(std::string reason, std::string_view key = "");
    // Reads on after a failure, for keys that do not depend on those before.
    ParamReader& Resume();

    // Whether nothing has failed.
    explicit operator bool() const { return mFailure.empty(); }
    bool Has(const ParamKey& key) const { return Find(key) != nullptr; }
    // Empty when the key is missing.
    std::string Text(const ParamKey& key) const;
    const Params& All() const { return mParams; }
    // The key that was begun last, and what is wrong with it.
    const std::string& Key() const { return mKey; }
    const std::string& Failure() const { return mFailure; }
    // The first key that failed, even if the reading was resumed; empty when none did.
    const std::string& FirstBadKey() const { return mFirstBadKey; }

private:
    const Params::value_type* Find(const ParamKey& key) const;
    // The text to parse, or none.
    const std::string* Begin(const ParamKey& key, bool isNeeded);
    static std::optional<engine::Ref<CCharacter>> ParseCharacter(std::string_view text);

    template <class Written, class Field>
    static std::optional<Field> Parse(std::string_view text);
    template <class Written, class Field>
    ParamReader& Read(const std::string* text, Field& field) {
        if (!text) return *this;
        if (std::optional<Field> value = Parse<Written, Field>(*text)) {
            field = std::move(*value);
        } else {
            Fail("Not a value of its kind: " + *text);
        }
        return *this;
    }

    const Params& mParams;
    std::string mKey;
    std::string mFailure;
    std::string mFirstBadKey;
};

template <class Written, class Field>
std::optional<Field> ParamReader::Parse(std::string_view text) {
    if constexpr (std::is_same_v<Written, ByName>) {
        return engine::ParseEnum<Field>(text, engine::Case::Ignore);
    } else if constexpr (!std::is_void_v<Written>) {
        static_assert(std::is_integral_v<Written>);
        const std::optional<Written> number = engine::ParseNumber<Written>(text);
        if (!number) return std::nullopt;
        return static_cast<Field>(std::is_same_v<Field, bool> ? *number == 1 : *number);
    } else if constexpr (std::is_same_v<Field, bool>) {
        return Parse<int, bool>(text);
    } else if constexpr (std::is_enum_v<Field>) {
        return Parse<std::underlying_type_t<Field>, Field>(text);
    } else if constexpr (std::is_arithmetic_v<Field>) {
        return engine::ParseNumber<Field>(text);
    } else if constexpr (std::is_same_v<Field, std::string>) {
        return std::string(text);
    } else if constexpr (std::is_same_v<Field, engine::Ref<CCharacter>>) {
        return ParseCharacter(text);
    } else {
        return Field::Parse(text);
    }
}
