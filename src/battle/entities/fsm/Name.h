#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace ZFSM {

// A name that a graph or a condition uses, as a number: equal texts give equal numbers for the whole run.
// Making one looks its text up, so whatever is stepped keeps its names; comparing them costs nothing.
class Name {
public:
    Name() = default;
    Name(std::string_view text);
    Name(const std::string& text) : Name(std::string_view(text)) {}
    Name(const char* text) : Name(std::string_view(text)) {}

    const std::string& Text() const;
    uint32_t Number() const { return mNumber; }
    bool Empty() const { return mNumber == 0; }
    bool operator==(const Name&) const = default;

private:
    uint32_t mNumber = 0;
};

// What a machine calls by name: condition functions, actions, state objects. T() means none.
template <class T>
class NameTable {
public:
    void Set(Name name, T value) {
        if (name.Number() >= mValues.size()) mValues.resize(name.Number() + 1);
        mValues[name.Number()] = std::move(value);
    }
    T Get(Name name) const { return name.Number() < mValues.size() ? mValues[name.Number()] : T(); }

private:
    std::vector<T> mValues;
};

}  // namespace ZFSM
