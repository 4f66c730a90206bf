/*
 * Reads the three training tables from lists of JSON rows into the dictionaries that the rest of
 * training looks things up in. Each loader empties or fills its own dictionary row by row and
 * returns the errors instead of stopping at the first bad row. The same document key ends up under
 * different names: "Bonus_Vip1" is "3" in the attributes table, but "Vip1" in the general one.
 * Whoever looks up a mode has to use the form of that table.
 */
#include "model/training/TrainingTables.h"

#include "model/Reading.h"

using engine::Json;
using engine::JsonField;
using enum engine::Presence;

namespace {

constexpr std::string_view NormalKey = "Bonus_Normal";
constexpr std::string_view HighKey = "Bonus_High";
constexpr std::string_view VipKey = "Bonus_Vip";

bool Contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

// Modes are counted from 1: normal, high, then those of VIPs. None for a key that names no mode.
std::optional<int64_t> ModeNumber(std::string_view key) {
    // The keys are searched for as parts of the text, so the first test that fits decides.
    if (Contains(key, NormalKey)) return 1;
    if (Contains(key, HighKey)) return 2;
    // "Bonus_Vip1" splits at its "p" into "Bonus_Vi" and "1", which gives 2 + 1 = 3. A key with an
    // earlier "p" would yield the wrong piece.
    if (Contains(key, VipKey)) return int64_t{2} + Reading::Number(engine::Split(key, 'p')[1]);
    return std::nullopt;
}

void ReadAttribute(const Json& row, ZHeroTraining_Attributes::TrainingAttribute& attribute) {
    using Attribute = ZHeroTraining_Attributes::TrainingAttribute;
    using Bonus = ZHeroTraining_Attributes::TrainingBonusLevel;
    static const JsonField<Attribute> Fields[] = {
        {"LevelLimit",
         [](const Json& value, Attribute& into) { into.arrLevelLimit = Reading::Numbers<float>(value); },
         Required},
    };
    static const JsonField<Bonus> BonusFields[] = {{"Base", &Bonus::Base, Required}};
    Reading::Nested(row, attribute, Fields);
    // Goes over all members of the row, as the number of VIP modes is not fixed here. "Attribute"
    // and "LevelLimit" name no mode and fall through.
    for (const auto& [key, value] : engine::Members(row)) {
        const std::optional<int64_t> mode = ModeNumber(key);
        if (mode) Reading::Nested(value, attribute.dicBonusLevel[engine::ToText(*mode)], BonusFields);
    }
}

void ReadPhases(const Json& list, ZHeroTraining_General::TrainingBonusLevel& mode) {
    using Phase = ZHeroTraining_General::TrainingPhase;
    static const JsonField<Phase> Fields[] = {
        {"A", &Phase::A, Required},
        {"B", &Phase::B, Required},
        {"C", &Phase::C, Required},
        {"Max", &Phase::Max, Required},
        {"TotalPhase", &Phase::Total, Required},
    };
    // Each phase gets its place in the list before it is read, so one that fails doesn't move the
    // later ones forward.
    const auto errors = Reading::EachRow(list, [&](const Json& phase) {
        Reading::Nested(phase, mode.ListTrainingPhase.emplace_back(), Fields);
    });
    Reading::Check(Reading::Together(errors));
}

}  // namespace

std::vector<engine::ParseError> ZHeroTraining_Attributes::LoadJSON(const Json& list) {
    AttributeDictionary.clear();
    return Reading::EachRow(list, [this](const Json& row) {
        const std::string name = engine::Get<std::string>(row, "Attribute");
        // Refused before the dictionary is touched, so that no entry without a name comes about.
        if (name.empty()) throw engine::ParseError{"Attribute is missing"};
        // It stays, as far as it can be read.
        AttributeDictionary[name] = {};
        // The entry was reset just before, so a second row of the same name replaces the first and
        // keeps none of its modes.
        ReadAttribute(row, AttributeDictionary[name]);
    });
}

std::vector<engine::ParseError> ZHeroTraining_General::LoadJSON(const Json& list) {
    static const JsonField<TrainingBonusLevel> Fields[] = {
        {"Currency", &TrainingBonusLevel::Currency, Required},
        {"Price", &TrainingBonusLevel::Price, Required},
        {"Phase", ReadPhases},
    };
    BonusLevelDictionary.clear();
    return Reading::EachRow(list, [this](const Json& row) {
        std::vector<engine::ParseError> errors;
        for (const auto& [key, value] : engine::Members(row)) {
            if (!Contains(key, NormalKey) && !Contains(key, HighKey) && !Contains(key, VipKey)) continue;
            TrainingBonusLevel mode;
            // The error is kept rather than thrown here: the mode is stored with what could be
            // read, and the row's other modes still get their turn.
            const auto error = engine::ReadRecord(value, mode, Fields);
            if (error) errors.push_back({std::string(key) + ": " + error->text});
            // The part behind the underscore is the name, "Vip1" for "Bonus_Vip1". ZTraining
            // builds the same names to find its prices, so both have to change together.
            BonusLevelDictionary[std::string(engine::Split(key, '_')[1])] = std::move(mode);
        }
        // Comes after the loop, so that one report covers all the faulty modes of the row.
        Reading::Check(Reading::Together(errors));
    });
}

std::vector<engine::ParseError> ZHeroTraining_Level::LoadJSON(const Json& list) {
    static const JsonField<TrainingLevel> Fields[] = {
        {"TrainingLevel", &TrainingLevel::Level, Required},
        {"LevelUpCurrency", &TrainingLevel::Currency, Required},
        {"LevelUpPrice", &TrainingLevel::LevelUpPrice, Required},
        {"ExpRequire", &TrainingLevel::ExpRequire, Required},
        {"LevelLimitPercent", &TrainingLevel::LevelLimitPercent, Required},
        {"RequiredTrainingPoint", &TrainingLevel::RequiredTrainingPoint, Required},
    };
    return Reading::KeyedRows(list, Fields, &TrainingLevel::Level, TrainingLevelDictionary);
}
