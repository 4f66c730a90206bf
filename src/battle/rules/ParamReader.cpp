/*
 * Looks up keys and keeps the failure state that Need and May in the header go through. Begin
 * hands out a key's text or records that it is missing. Once a failure is recorded, Begin gives no
 * text, so later reads leave their fields alone until Resume.
 */
#include "battle/rules/ParamReader.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"

// The first failure wins: until Resume, later calls change neither reason nor key. mFirstBadKey
// outlives Resume.
void ParamReader::Fail(std::string reason, std::string_view key) {
    if (!*this) return;
    if (!key.empty()) mKey = key;
    if (mFirstBadKey.empty()) mFirstBadKey = mKey;
    mFailure = std::move(reason);
}

ParamReader& ParamReader::Resume() {
    mFailure.clear();
    return *this;
}

std::string ParamReader::Text(const ParamKey& key) const {
    const Params::value_type* param = Find(key);
    return param ? param->second : "";
}

const Params::value_type* ParamReader::Find(const ParamKey& key) const {
    for (const std::string_view spelling : key.spellings) {
        if (spelling.empty()) break;
        const auto found = mParams.find(std::string(spelling));
        if (found != mParams.end()) return &*found;
    }
    return nullptr;
}

const std::string* ParamReader::Begin(const ParamKey& key, bool isNeeded) {
    if (!*this) return nullptr;
    const Params::value_type* param = Find(key);
    // Keeps the spelling that was found, so a later parse failure names the key as content wrote
    // it.
    mKey = param ? param->first : key.spellings.front();
    if (!param && isNeeded) Fail("The key is missing");
    return param ? &param->second : nullptr;
}

std::optional<engine::Ref<CCharacter>> ParamReader::ParseCharacter(std::string_view text) {
    const std::optional<uint16_t> udid = engine::ParseNumber<uint16_t>(text);
    if (!udid) return std::nullopt;
    return engine::Ref<CCharacter>(FindCharacter(*udid));
}
