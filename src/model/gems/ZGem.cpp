/*
 * Fills a gem from the server's document and answers what it is worth. LoadJSON reads the fields
 * first, then lifts the rarity to what the level has reached, and last takes description and
 * element from the table row, which can be found only once the type has been read. Prices are
 * looked up at each call, those for removal by level and those for sale by rarity. Whether the gem
 * is new is noted in the user cache under its ID, not in the gem.
 */
#include "model/gems/ZGem.h"

#include "data/CUserCache.Account.h"
#include "model/Reading.h"
#include "model/gems/GemAbility.h"
#include "model/gems/GemTables.h"
#include "model/items/ZItemInfo.h"

using engine::Json;

namespace {

ZGemRare::GemRareObject RarityRow(const ZGem& gem) {
    return RowOrEmpty(ZGemRare::Instance()->GemRareDictionary, gem.Rare);
}

}  // namespace

std::optional<engine::ParseError> ZGem::LoadJSON(const Json& data) {
    static const engine::JsonField<ZGem> DataFields[] = {
        {"level", &ZGem::Level},
        {"rare", &ZGem::Rare},
        {"bonus", &ZGem::BonusRate},
        {"skill", [](const Json& list, ZGem& gem) { gem.ReadAbilities(list); }},
    };
    static const engine::JsonField<ZGem> Fields[] = {
        {"_id", [](const Json& value, ZGem& gem) { engine::ReadValue(value, gem._ID); }},
        {"type", &ZGem::mType},
        {"equip", &ZGem::isEquiped},
        {"data", [](const Json& value, ZGem& gem) { Reading::Nested(value, gem, DataFields); }},
    };
    Quantity = 1;
    isEquiped = false;
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    CalculateRare();
    return FillData();
}

void ZGem::ReadAbilities(const Json& list) {
    DescriptionDebug.clear();
    const auto entries = engine::Items(list);
    // Entries past the fifth are ignored. One that is no object still uses up its position, so
    // those behind it keep matching their unlock levels.
    for (size_t position = 0; position < std::min(entries.size(), AbilityCount); ++position) {
        if (!engine::IsObject(entries[position])) continue;
        const auto ability = Reading::Value<GemAbility>(entries[position]);
        Abilities[position] = ability.skillID.value_or(Abilities[position]);
        AbilityOffsets[position] = ability.offset.value_or(AbilityOffsets[position]);
        DescriptionDebug += ability.DebugText(position);
    }
}

std::optional<engine::ParseError> ZGem::FillData() {
    static const engine::JsonField<ZGem> Fields[] = {
        {"Description", &ZGem::Description},
        {"Elemental", &ZGem::eElemental},
    };
    const std::shared_ptr<ZItemInfo> info = Info();
    if (!info || !info->ExtraData) return std::nullopt;
    // Extra data without an element make the gem physical; without extra data the element stays as
    // it was.
    if (!engine::Find(*info->ExtraData, "Elemental")) eElemental = VORN::EElemental::Physical;
    return engine::ReadRecord(*info->ExtraData, *this, Fields);
}

uint16_t ZGem::CalculateRare(int level) const {
    uint16_t rarity = Rare;
    // A rarity at or above the level is kept: 10 stays 10 at level 8. Rarity 1 at level 8 passes
    // the steps 1, 4 and 7 and becomes 7.
    if (rarity >= level) return rarity;
    for (const uint16_t step : UNLOCK_ABILITY) {
        if (step <= level) rarity = step;
    }
    return rarity;
}

bool ZGem::isNew() const { return CUserCache::CheckNewGem(_ID); }

void ZGem::SetIsNew(bool isNew) {
    if (isNew) {
        CUserCache::AddNewGem(_ID);
    } else {
        CUserCache::RemoveNewGem(_ID);
    }
}

int ZGem::RemovePrice() const { return ZGemLevelUp::AtLevel(Level).RemovePrice; }
std::string ZGem::RemoveCurrency() const { return ZGemLevelUp::AtLevel(Level).RemoveCurrency; }
int ZGem::SellPrice() const { return RarityRow(*this).SellPrice; }
std::string ZGem::SellCurrency() const { return RarityRow(*this).SellCurrency; }

void ZGemSkill::AddCondition(std::string_view condition, std::string_view detail) {
    if (!Filter || condition.empty() || detail.empty()) return;
    const std::string packed = engine::Replace(detail, " ", "");
    // The values are views into `packed`, which must live until they have been copied into the
    // filter.
    const std::vector<std::string_view> values = engine::Split(packed, ',');
    (*Filter)[std::string(condition)].assign(values.begin(), values.end());
}

void ZGemSkill::RemoveCondition(std::string_view condition) {
    if (Filter) Filter->erase(std::string(condition));
}
