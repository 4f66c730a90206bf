/*
 * Fetches configuration texts through CDlcUtility and parses them into shared JSON. ReadIndex
 * builds on Read and Read on Parse, while NeedText hands out the raw text.
 */
#include "tables/ConfigFile.h"

#include "data/CDlcUtility.h"
#include "engine/Log.h"
#include "model/Reading.h"

namespace ConfigFile {

engine::SharedJson Parse(std::string_view text, std::string* why) {
    return engine::ParseShared(text, why, engine::JsonComments::Allow);
}

// No `why` is passed on, so the caller cannot tell a missing file from a malformed one.
engine::SharedJson Read(std::string_view path) { return Parse(CDlcUtility::GetConfig(path).value_or("")); }

std::vector<std::string> ReadIndex(std::string_view path) {
    const engine::SharedJson index = Read(path);
    return index ? Reading::TextsOfList(*index) : std::vector<std::string>();
}

std::optional<std::string> NeedText(std::string_view path, std::string_view loader) {
    std::optional<std::string> text = CDlcUtility::GetConfig(path);
    if (!text) engine::LogError(engine::Format("[CDataManager] {0}: Could not find file {1}.", loader, path));
    return text;
}

void ReportFault(std::string_view path, std::string_view fault) {
    engine::LogError(engine::Format("{0}: {1}", path, fault));
}

}  // namespace ConfigFile
