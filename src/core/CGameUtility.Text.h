#pragma once

#include "core/Value.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Texts of tables, servers and screens, there and back. A text that cannot be read gives none.
namespace CGameUtility {

// "59:59", "01:01:00"; up to 3659 seconds without hours, unless they are asked for.
std::string ConvertTime(int seconds, bool formatHour);
// "1,234,567".
std::string ConvertNumber(int value);
// The discount in percent of a price factor: 0.75 gives 25.
int ConvertPromotion(float percent);
// A player's name without the server's prefix: "s1:Bob" is Bob.
std::string ConvertName(std::string_view name);

std::optional<engine::Vector2> ConvertStringToVector2(std::string_view content, char splitChar);
std::optional<engine::Vector3> ConvertStringToVector3(std::string_view content, char splitChar);
// `splitChar1` stands between vectors, `splitChar2` between numbers.
std::optional<std::vector<engine::Vector3>> ConvertStringToArrayVector3(std::string_view content,
                                                                        char splitChar1, char splitChar2);
std::optional<std::vector<uint8_t>> ConvertStringToArrayByte(std::string_view content, char splitChar);
std::optional<std::vector<int>> ConvertStringToArrayInt(std::string_view content, char splitChar);
std::optional<std::vector<uint16_t>> ConvertStringToArrayUShort(std::string_view content, char splitChar);
std::string ConvertArrayStringToString(std::span<const std::string> content, char mergeChar);
std::string ConvertArrayIntToString(std::span<const int> content, char mergeChar);
std::vector<std::string> ConvertListObjectToArrayString(std::span<const Value> list);

// -1, 0 or 1, in whatever letter case; the shorter name first.
int CompareName(std::string_view name1, std::string_view name2);

// Cuts off the decimals behind the first `level` ones.
float Round(float value, int level);
// The digit at a place, counted from 1 at the right, or -1.
int GetNumberValueAtPosition(int originValue, int pos);
// Changes nothing.
int SetNumberValueAtPosition(int originValue, int pos, int newValueForPos);

// Whole seconds since 1970; the date is taken as UTC.
int64_t ConvertDateTimeToUnixTime(int64_t datetime);
int64_t ConvertUnixTimeToDateTime(double unixtime);

}  // namespace CGameUtility
