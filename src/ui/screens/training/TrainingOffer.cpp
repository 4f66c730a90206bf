/*
 * Works out what a number of trainings costs in the chosen mode, in training points and in money,
 * and checks it against what the player has. The mode lives in CUserCache as text; an offer reads
 * it once when it is built, so after StepMode a new offer is needed.
 */
#include "ui/screens/training/TrainingOffer.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Enum.h"
#include "model/account/ZVIP.h"
#include "model/profile/ZUserProfile.h"
#include "model/training/TrainingTables.h"
#include "model/training/ZTraining.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/training/Workshop.h"

using CLanguageManager::LoadKey;

namespace {

ETrainingMode ChosenMode() {
    // A stored text that names no mode counts as Low.
    return engine::ParseEnum<ETrainingMode>(CUserCache::GetTrainingMode()).value_or(ETrainingMode::Low);
}

int PointsOfTraining() {
    const auto& levels = ZHeroTraining_Level::Instance()->TrainingLevelDictionary;
    const auto row = levels.find(ZTraining::Instance()->TrainingLevel);
    return row == levels.end() ? 0 : row->second.RequiredTrainingPoint;
}

}  // namespace

TrainingOffer::TrainingOffer(int times)
    : mode(ChosenMode()),
      points(times * PointsOfTraining()),
      price(times * ZTraining::Instance()->GetPricePerTrain(mode)),
      currency(ZTraining::Instance()->GetCurrencyPerTrain(mode)) {}

void TrainingOffer::StepMode(bool forward) {
    const int last = static_cast<int>(Me().VIP()._VIP > 0 ? ETrainingMode::Extreme : ETrainingMode::High);
    const int first = static_cast<int>(ETrainingMode::Low);
    int mode = static_cast<int>(ChosenMode()) + (forward ? 1 : -1);
    // The modes go round in a circle. Without VIP, a step forward from High leads to Low, and a
    // step back from Low to High.
    if (mode > last) mode = first;
    if (mode < first) mode = last;
    CUserCache::SetTrainingMode(engine::EnumName(static_cast<ETrainingMode>(mode)));
}

std::string TrainingOffer::ModeName() const {
    if (mode == ETrainingMode::Extreme) return engine::Format("VIP {0}", Me().VIP()._VIP);
    return LoadKey("_txt" + std::string(engine::EnumName(mode)));
}

bool TrainingOffer::CheckBalances() const {
    if (points < Me().TrainingPoint()) return Workshop::CheckMoney(price, currency);
    // Points come before money: a player short of both is told about the points only.
    Dialogs::Refuse("_txtWarning", LoadKey("_txtError_NotEnoughTrainingPoint"));
    return false;
}
