/*
 * Keeps one table for the whole program that numbers texts in the order of their first use; a Name
 * holds just the number.
 */
#include "battle/entities/fsm/Name.h"

namespace ZFSM {

namespace {

struct AllNames {
    // The keys of numbers are views into these strings, so a deque is needed: growing at its end
    // doesn't move them.
    std::deque<std::string> texts{""};
    std::unordered_map<std::string_view, uint32_t> numbers{{texts[0], 0}};
};

AllNames& Names() {
    static AllNames names;
    return names;
}

}  // namespace

Name::Name(std::string_view text) {
    AllNames& names = Names();
    const auto known = names.numbers.find(text);
    if (known != names.numbers.end()) {
        mNumber = known->second;
        return;
    }
    mNumber = static_cast<uint32_t>(names.texts.size());
    names.numbers.emplace(names.texts.emplace_back(text), mNumber);
}

const std::string& Name::Text() const { return Names().texts[mNumber]; }

}  // namespace ZFSM
