#include "model/Reading.Answers.h"

#include "core/ZLog.h"
#include "data/CLanguageManager.h"

namespace ZLog = ZCore::ZLog;

namespace Reading {

void ReportFault(std::string_view what, const engine::ParseError& error) {
    ZLog::Log(ZLog::LOG_EXCEPTION, "[{0}] {1}", what, error.text);
}

const engine::Json& Below(const engine::Json& data, std::string_view key) {
    // Static, because a reference to it is returned; a found value instead lives only as long as
    // `data`.
    static const engine::SharedJson Null = engine::ParseShared("null");
    const engine::Json* value = engine::Find(data, key);
    return value ? *value : *Null;
}

const engine::Json* ObjectAt(const engine::Json& data, std::string_view key) {
    const engine::Json* found = engine::Find(data, key);
    return found && engine::IsObject(*found) ? found : nullptr;
}

const engine::Json* InOwnLanguage(const engine::Json& byLanguage) {
    const std::string language = engine::ToLower(engine::EnumName(CLanguageManager::defaultLanguage));
    // The fallback is for a missing language only: if its key holds no object, the result is none,
    // not "def".
    return ObjectAt(byLanguage, engine::Find(byLanguage, language) ? language : "def");
}

}  // namespace Reading
