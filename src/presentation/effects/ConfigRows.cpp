/*
 * Reads a config's JSON list and hands its rows to a callback one by one. A row that fails is
 * logged with its number, counted from 1, and the rest are still read.
 */
#include "presentation/effects/ConfigRows.h"

#include "data/CDlcUtility.h"
#include "engine/Log.h"

bool ConfigRows::ForEach(std::string_view path, std::string_view key, const RowReader& read) {
    const std::string text = CDlcUtility::GetConfig(path).value_or("");
    // False means only that there was no text; a malformed config is logged and still answers
    // true.
    if (text.empty()) return false;
    std::string why = "it holds no list of rows";
    const engine::SharedJson config = engine::ParseShared(text, &why, engine::JsonComments::Allow);
    const engine::Json* list = config && !key.empty() ? engine::Find(*config, key) : config.get();
    if (!list || !engine::IsList(*list)) {
        engine::LogError(engine::Format("{0}: {1}", path, why));
        return true;
    }
    int number = 0;
    for (const engine::Json& row : engine::Items(*list)) {
        ++number;
        if (const std::optional<engine::ParseError> error = read(row)) {
            engine::LogError(engine::Format("{0}, row {1}: {2}", path, number, error->text));
        }
    }
    return true;
}
