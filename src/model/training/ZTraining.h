#pragma once

#include "data/SettingTypes.h"
#include "engine/Json.h"
#include "engine/Singleton.h"

class ZCharacter;

// The player's training, as the server reports it. Dropped at each login, so that no account sees another's.
class ZTraining : public engine::Singleton<ZTraining> {
public:
    void SelectCharacter(const std::shared_ptr<ZCharacter>& hero) { mCharacter = hero; }
    // None once the player no longer has that hero.
    std::shared_ptr<ZCharacter> Character() const { return mCharacter.lock(); }
    // Whether he has a result that the player has neither taken nor left.
    bool IsUndecided() const { return Character() && Character() == Undecided.lock(); }
    // Whether another hero has: there is room for one result, so the next training would cost him his.
    bool IsAnotherUndecided() const { return !Undecided.expired() && !IsUndecided(); }

    // The keys "Training", "TrainValue" and "AutoTrainLog" of a profile.
    std::optional<engine::ParseError> LoadTraining(const engine::Json& data);
    std::optional<engine::ParseError> LoadTrainValue(const engine::Json& data);
    std::optional<engine::ParseError> LoadAutoTrainLog(const engine::Json& data);
    // Takes the limits of the training level; a level that the table lacks leaves them as they are.
    void UpdateLimitValue();

    // 0 and "" for a mode that the table lacks.
    int GetPricePerTrain(ETrainingMode mode) const;
    std::string GetCurrencyPerTrain(ETrainingMode mode) const;

    int TrainingLevel = 1;
    int TrainingExp = 0;  // a running total
    // The result that waits for the player's decision, and whose it is.
    float TrainHP = 0, TrainDamage = 0, TrainSkillPower = 0;
    std::weak_ptr<ZCharacter> Undecided;
    // The most that can be trained at this level.
    float LimitHP = 0, LimitDamage = 0, LimitSkillPower = 0;
    // Where the hero stood before the last automatic run; the screen notes it.
    float PreviousHP = 0, PreviousDamage = 0, PreviousSkillPower = 0;
    // For each training of that run: whether it was kept, and what it reached.
    std::vector<bool> KeepLog;
    std::vector<float> HPLog, DamageLog, SkillPowerLog;
    int HasChangeTrainValue = 1;

private:
    std::weak_ptr<ZCharacter> mCharacter;
};
