/*
 * Reads a recipe tablet and tests gems against its condition. LoadJSON takes the document first,
 * because FillData needs the type from it to find the row with the conditions. The gem counts of
 * that row become a list with one element for each place, and GemsCorrect uses these places up gem
 * by gem. Prices depend on the mean offset of the abilities that were read.
 */
#include "model/gems/ZRecipe.h"

#include "model/Reading.h"
#include "model/gems/GemAbility.h"
#include "model/gems/GemTables.h"
#include "model/gems/ZGem.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"

#include <numeric>

using engine::Json;
using VORN::EElemental;

namespace {

// No condition can ask for more gems of one element.
constexpr int GemSlots = 5;

// Physical is not among the elements tried, so its name gives Unknown, like a misspelt one.
EElemental GemElement(std::string_view name) {
    using enum EElemental;
    for (const EElemental element : {Fire, Ice, Lightning, Poison, Arcane}) {
        if (engine::EnumName(element) == name) return element;
    }
    return Unknown;
}

std::vector<EElemental> ReadGemCondition(const Json& counts) {
    std::vector<EElemental> gems;
    for (const auto& [name, value] : engine::Members(Reading::Object(counts))) {
        // The limits keep a negative count from turning into a huge size. Two of Fire and one of
        // Ice give three places: Fire twice and Ice once.
        const int count = std::clamp(Reading::Value<int>(value), 0, GemSlots);
        gems.insert(gems.end(), static_cast<size_t>(count), GemElement(name));
    }
    return gems;
}

ZRecipeInfo::RecipeOffsetObject PriceRow(const ZRecipe& tablet) {
    return RowOrEmpty(ZRecipeInfo::Instance()->RecipeOffsetDictionary, tablet.Offset());
}

}  // namespace

std::optional<engine::ParseError> ZRecipe::LoadJSON(const Json& data) {
    static const engine::JsonField<ZRecipe> DataFields[] = {
        {"level", &ZRecipe::Level},
        {"skill", [](const Json& list, ZRecipe& tablet) { tablet.ReadAbilities(list); }},
    };
    static const engine::JsonField<ZRecipe> Fields[] = {
        {"_id", [](const Json& value, ZRecipe& tablet) { engine::ReadValue(value, tablet._ID); }},
        {"type", &ZRecipe::mType},
        {"equip", &ZRecipe::isEquiped},
        {"data", [](const Json& value, ZRecipe& tablet) { Reading::Nested(value, tablet, DataFields); }},
    };
    Quantity = 1;
    isEquiped = false;
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    return FillData();
}

void ZRecipe::ReadAbilities(const Json& list) {
    const auto abilities = Reading::Value<std::vector<GemAbility>>(list);
    // Unlike a gem's five slots, these lists take as many abilities as arrive, and nothing of the
    // former ones is kept.
    Abilities.clear();
    AbilityOffsets.clear();
    DescriptionDebug.clear();
    // Both lists stay equally long, whatever an entry lacks.
    for (const GemAbility& ability : abilities) {
        // Ahead of the push, the size of the list is this ability's position, counted from 0.
        DescriptionDebug += ability.DebugText(Abilities.size());
        Abilities.push_back(ability.skillID.value_or(0));
        AbilityOffsets.push_back(ability.offset.value_or(0));
    }
}

std::optional<engine::ParseError> ZRecipe::FillData() {
    static const engine::JsonField<Condition> Fields[] = {
        {"CharID", &Condition::heroes},
        {"Star", &Condition::star},
        {"Grade", &Condition::grade},
        {"Gems", [](const Json& counts, Condition& condition) { condition.gems = ReadGemCondition(counts); }},
    };
    const std::shared_ptr<ZItemInfo> info = Info();
    // The filter points into the row's extra data, so `info` has to be held until the reading is
    // over.
    const Json* filter = info && info->ExtraData ? engine::Find(*info->ExtraData, "filter") : nullptr;
    if (!filter) return std::nullopt;
    // Emptied first, or a condition that the new filter lacks would live on from an earlier
    // reading.
    mCondition = {};
    return Reading::Try([&] {
        Reading::Nested(*filter, mCondition, Fields);
        if (const Json* texts = engine::Find(*info->ExtraData, "Description"))
            ReadDescriptions(*texts, *filter);
    });
}

void ZRecipe::ReadDescriptions(const Json& descriptions, const Json& filter) {
    for (const auto& [key, text] : engine::Members(Reading::Object(descriptions))) {
        // A text is taken only for a condition that the filter has; "LevelUp" is no condition and
        // is taken regardless.
        if (key == "LevelUp" || engine::Find(filter, key))
            mDescriptions[std::string(key)] = engine::Text(text);
    }
}

std::string ZRecipe::DescriptionOf(std::string_view condition) const {
    const auto found = mDescriptions.find(condition);
    return found != mDescriptions.end() ? found->second : ".....";
}

bool ZRecipe::IsContainHero(std::string_view heroID) const {
    // An empty list of heroes admits nobody.
    return std::ranges::find(mCondition.heroes, heroID) != mCondition.heroes.end();
}

bool ZRecipe::GemsCorrect(std::span<const std::string> gemIDs) const {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return false;
    // A copy, since each gem takes its place away. With places for Fire, Fire and Ice, the gems
    // Fire and Ice pass and leave one place free, while a third Fire fails. Free places do no
    // harm, so an empty list of gems passes too.
    std::vector<EElemental> freePlaces = mCondition.gems;
    for (const std::string& id : gemIDs) {
        const auto gem = std::dynamic_pointer_cast<ZGem>(player->GetItem(id));
        // An ID that names no gem is treated like a gem without a place.
        const auto place = gem ? std::ranges::find(freePlaces, gem->eElemental) : freePlaces.end();
        if (place == freePlaces.end()) return false;
        freePlaces.erase(place);
    }
    return true;
}

int ZRecipe::Offset() const {
    if (AbilityOffsets.empty()) return 0;
    // Summed as size_t, so the 16-bit offsets cannot overflow. The division rounds down: 1, 2 and
    // 2 make 5 / 3, which is 1.
    const size_t sum = std::accumulate(AbilityOffsets.begin(), AbilityOffsets.end(), size_t{0});
    return static_cast<int>(sum / AbilityOffsets.size());
}

int ZRecipe::RemovePrice() const { return PriceRow(*this).RemovePrice; }
std::string ZRecipe::RemoveCurrency() const { return PriceRow(*this).RemoveCurrency; }
int ZRecipe::SellPrice() const { return PriceRow(*this).SellPrice; }
std::string ZRecipe::SellCurrency() const { return PriceRow(*this).SellCurrency; }
