/*
 * Both loaders ask CDlcUtility for a configuration text and differ in how they report a missing
 * one: an emptied string and false, or nullopt instead of a stream.
 */
#include "data/CGameUtility.Resources.h"

#include "data/CDlcUtility.h"

namespace CGameUtility {

bool LoadResourceAsText(std::string_view resourcePath, std::string& data) {
    std::optional<std::string> text = CDlcUtility::GetConfig(resourcePath);
    data = text ? std::move(*text) : "";
    return text.has_value();
}

std::optional<std::istringstream> LoadResourceAsStream(std::string_view path) {
    std::optional<std::string> text = CDlcUtility::GetConfig(path);
    return text ? std::optional<std::istringstream>(std::move(*text)) : std::nullopt;
}

}  // namespace CGameUtility
