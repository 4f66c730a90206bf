#pragma once

#include "model/Reading.h"

// The older assault writes its lists as texts, "a|b". The empty text is the empty list.

inline std::vector<std::string> NamesOrNone(const engine::Json& value) {
    return engine::Text(value).empty() ? std::vector<std::string>() : Reading::Texts(value);
}

// For tables of keys: `{"RequiredNodes", ReadNames<&Node::RequiredNodes>}`.
template <auto Names, class Record>
void ReadNames(const engine::Json& value, Record& record) {
    record.*Names = NamesOrNone(value);
}

// The same for numbers. The empty text leaves the list as it is.
template <auto Numbers, class Record>
void ReadNumbers(const engine::Json& value, Record& record) {
    if (!engine::Text(value).empty()) record.*Numbers = Reading::Numbers(value);
}

inline std::string ListText(const std::vector<std::string>& names) { return engine::Join(names, "|"); }

inline std::string ListText(const std::vector<int>& numbers) {
    std::vector<std::string> texts;
    for (const int number : numbers) texts.push_back(engine::ToText(number));
    return ListText(texts);
}
