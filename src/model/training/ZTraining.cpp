/*
 * Fills the player's training from three parts of the profile and answers what a training costs.
 * Reading the level also looks up the limits that belong to it, so the attributes table has to be
 * loaded before the profile, or UpdateLimitValue called again afterwards. Prices are looked up at
 * each call and not kept here.
 */
#include "model/training/ZTraining.h"

#include "model/Reading.h"
#include "model/account/ZVIP.h"
#include "model/training/TrainedDamages.h"
#include "model/training/TrainingTables.h"

using engine::Json;

namespace {

// Tries every damage key on one and the same member. It is a template because the result is a
// single number, while the log is a list. The first error ends the search.
template <class Member>
std::optional<engine::ParseError> ReadDamage(const Json& data, ZTraining& training,
                                             Member ZTraining::*damage) {
    for (const std::string_view key : TrainedDamages) {
        if (auto error = engine::JsonField<ZTraining>(key, damage).ReadFrom(data, training)) return error;
    }
    return std::nullopt;
}

void ReadLevel(const Json& value, ZTraining& training) {
    engine::ReadValue(value, training.TrainingLevel);
    // Has to follow the reading of the level, from which the limits are taken.
    training.UpdateLimitValue();
}

std::optional<float> LimitOf(std::string_view attribute, int level) {
    const auto& attributes = ZHeroTraining_Attributes::Instance()->AttributeDictionary;
    const auto found = attributes.find(attribute);
    if (found == attributes.end()) return std::nullopt;
    const std::vector<float>& limits = found->second.arrLevelLimit;
    // Level 1 is at index 0. The check comes before the cast, which would turn level 0 or a
    // negative one into a huge index.
    if (level < 1 || level > std::ssize(limits)) return std::nullopt;
    return limits[static_cast<size_t>(level) - 1];
}

std::string NameOf(ETrainingMode mode) {
    if (mode == ETrainingMode::Low) return "Normal";
    if (mode == ETrainingMode::High) return "High";
    // Any mode but Low and High counts as VIP, and the player's own VIP info decides which: a
    // TrainningBonusVip of 2 gives "Vip2". Without that info the name is empty.
    const std::shared_ptr<ZVIPInfo> vip = ZVIP::InfoOfPlayer();
    return vip ? "Vip" + engine::ToText(vip->TrainningBonusVip) : "";
}

ZHeroTraining_General::TrainingBonusLevel RowOf(ETrainingMode mode) {
    const auto& modes = ZHeroTraining_General::Instance()->BonusLevelDictionary;
    const auto found = modes.find(NameOf(mode));
    // A copy, so that callers hold nothing that a reload of the table would destroy. The default
    // row supplies the price 0 and the empty currency.
    return found != modes.end() ? found->second : ZHeroTraining_General::TrainingBonusLevel();
}

}  // namespace

std::optional<engine::ParseError> ZTraining::LoadTraining(const Json& data) {
    static const engine::JsonField<ZTraining> Fields[] = {{"Lv", ReadLevel},
                                                          {"Exp", &ZTraining::TrainingExp}};
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZTraining::LoadTrainValue(const Json& data) {
    static const engine::JsonField<ZTraining> Fields[] = {
        {"HP", &ZTraining::TrainHP},
        {"SkillPower_Physical", &ZTraining::TrainSkillPower},
    };
    // An error here returns before the damage is read, so the damage keeps its former value.
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    return ReadDamage(data, *this, &ZTraining::TrainDamage);
}

std::optional<engine::ParseError> ZTraining::LoadAutoTrainLog(const Json& data) {
    static const engine::JsonField<ZTraining> Fields[] = {
        {"keep", &ZTraining::KeepLog},
        {"HP", &ZTraining::HPLog},
        {"SkillPower_Physical", &ZTraining::SkillPowerLog},
    };
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    return ReadDamage(data, *this, &ZTraining::DamageLog);
}

void ZTraining::UpdateLimitValue() {
    const std::optional<float> health = LimitOf("HP", TrainingLevel);
    const std::optional<float> damage = LimitOf("Damage", TrainingLevel);
    const std::optional<float> skillPower = LimitOf("SkillPower", TrainingLevel);
    // All three are looked up before one is assigned, so the limits change together or not at all.
    // With ten entries for "HP" but nine for "Damage", level 10 leaves all three as they were.
    if (!health || !damage || !skillPower) return;
    LimitHP = *health;
    LimitDamage = *damage;
    LimitSkillPower = *skillPower;
}

int ZTraining::GetPricePerTrain(ETrainingMode mode) const { return RowOf(mode).Price; }
std::string ZTraining::GetCurrencyPerTrain(ETrainingMode mode) const { return RowOf(mode).Currency; }
