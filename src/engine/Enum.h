#pragma once

#include "engine/Text.h"

#include <boost/describe/enum.hpp>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>

#include <optional>
#include <span>
#include <string>

// Enumerations that are read or written by name. Each is described once, behind its definition:
// `BOOST_DESCRIBE_ENUM(EGameMode, Campaign, Arena)`.
namespace engine {

struct EnumEntry {
    int64_t value;
    const char* name;
};

// Its names in declared order.
template <class E>
std::span<const EnumEntry> EnumEntries() {
    using Enumerators = boost::describe::describe_enumerators<E>;
    static constexpr auto Entries = []<template <class...> class List, class... D>(List<D...>) {
        return std::array<EnumEntry, sizeof...(D)>{EnumEntry{static_cast<int64_t>(D::value), D::name}...};
    }(Enumerators());
    return Entries;
}

namespace internal {
std::string EnumName(std::span<const EnumEntry> entries, int64_t value);
std::optional<int64_t> ParseEnum(std::span<const EnumEntry> entries, std::string_view text, Case letters);
}  // namespace internal

// Its name, or its number when it has none.
template <class E>
std::string EnumName(E value) {
    return internal::EnumName(EnumEntries<E>(), static_cast<int64_t>(value));
}

// The value of a name, or of the decimal number of one; none for anything else.
template <class E>
std::optional<E> ParseEnum(std::string_view text, Case letters = Case::Exact) {
    const std::optional<int64_t> value = internal::ParseEnum(EnumEntries<E>(), text, letters);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

}  // namespace engine
