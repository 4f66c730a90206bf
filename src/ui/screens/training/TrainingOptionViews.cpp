/*
 * Shows and runs the two ways of training a hero, singly or as a pack. Each redraw and each tap on
 * the button builds a TrainingOffer anew, so no price or balance is kept here. A tap passes
 * through OnClickTraining, which checks the hero and the balances and may ask about an undecided
 * result, and ends in the Train of the derived class, which sends the request. Success is reported
 * to the CTrainingPanel, which also holds the chosen pack, and a refusal goes to Workshop.
 */
#include "ui/screens/training/TrainingOptionViews.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/training/ZTraining.h"
#include "session/OnlineActionTypes.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/training/CTrainingPanel.h"
#include "ui/screens/training/TrainedStats.h"
#include "ui/screens/training/TrainingOffer.h"
#include "ui/screens/training/Workshop.h"

#include <boost/json.hpp>

using engine::Format;
using engine::ToText;

namespace {

// Sizes of an automatic run. The panel's AutoPack is an index into this list and not a size, so 2
// stands for 25 trainings.
constexpr int Packs[] = {5, 10, 25, 50};

}  // namespace

TrainingOptions::TrainingOptions(engine::SceneObject* root, CTrainingPanel& panel)
    : UxPart(root), m_pTrainingPanel(panel) {
    OnTap("//TrainingMode/btnPre", [this] { StepMode(false); });
    OnTap("//TrainingMode/btnNext", [this] { StepMode(true); });
    OnTap("//btnTrain", &TrainingOptions::OnClickTraining);
}

// Times() is virtual: the manual view shows the price of one training, the automatic one that of
// its whole pack.
void TrainingOptions::Reload() const {
    const TrainingOffer offer(Times());
    SetText("//TrainingMode/txtPack", offer.ModeName());
    SetText("//Price/Value", ToText(offer.price));
    Need<engine::Image>("//Price/Currency")->SetSprite(CUxAssetManager::LoadAvatar("ava_" + offer.currency));
    SetText("//TrainingPoint/Value", ToText(offer.points));
}

void TrainingOptions::StepMode(bool forward) const {
    TrainingOffer::StepMode(forward);
    Reload();
}

void TrainingOptions::OnClickTraining() {
    const TrainingOffer offer(Times());
    ZTraining& training = *ZTraining::Instance();
    const std::shared_ptr<ZCharacter> hero = training.Character();
    // Without a hero the tap does nothing. CheckBalances tells the player itself when he is short,
    // so no message is needed here.
    if (!hero || !offer.CheckBalances()) return;
    // The mode and the hero are copied as text, because this function may have returned long
    // before the question below is answered.
    const auto train = [this, packID = ToText(static_cast<int>(offer.mode)), heroID = hero->_ID()] {
        Train(packID, heroID);
    };
    if (!training.IsAnotherUndecided()) return train();
    // The undecided result is dropped only on consent and just before the new request. If the
    // player declines, it stays.
    const auto forget = [train] {
        ZTraining::Instance()->Undecided.reset();
        train();
    };
    Dialogs::AskYesNo("_txtWarning", CLanguageManager::LoadKey("_txtWarning_training_hero"), Own(forget));
}

CTrainingPanel_TrainingManual::CTrainingPanel_TrainingManual(engine::SceneObject* root, CTrainingPanel& panel)
    : TrainingOptions(root, panel) {
    OnTap("//btnAutoTrain", [this] { m_pTrainingPanel.ShowAutoView(); });
}

void CTrainingPanel_TrainingManual::Train(const std::string& packID, const std::string& heroID) {
    Send(
        EOnlineAction::HeroTraining, {{"packID", packID}, {"heroID", heroID}},
        [this] { m_pTrainingPanel.OnManualTraining(); }, Workshop::TellRefusal);
}

CTrainingPanel_TrainingAuto::CTrainingPanel_TrainingAuto(engine::SceneObject* root, CTrainingPanel& panel)
    : TrainingOptions(root, panel) {
    // A step back is a step forward by one less than the number of packs, which keeps the unsigned
    // index from going below 0. From 0 it gives (0 + 3) % 4 = 3, the pack of 50; from 2 it gives 5
    // % 4 = 1, the pack of 10.
    OnTap("//TrainingAutoPack/btnPre", [this] { StepPack(std::size(Packs) - 1); });
    OnTap("//TrainingAutoPack/btnNext", [this] { StepPack(1); });
    for (size_t stat = 0; stat < m_isWatched.size(); ++stat)
        OnTap(Format("//Requirements/{0}", TrainedStats::Names[stat]),
              [this, stat] { Watch(stat, !m_isWatched[stat]); });
    OnTap("//Exit", [this] { m_pTrainingPanel.ShowManualView(); });
}

// Sets the switches from the hero's suggestion, over whatever was ticked before. Without a hero or
// his info, or past the end of a short suggestion, a stat is not watched. The step by 0 keeps the
// pack and just redraws its size and price.
void CTrainingPanel_TrainingAuto::OnEnter() {
    const auto hero = ZTraining::Instance()->Character();
    const auto info = hero ? hero->Info() : nullptr;
    for (size_t stat = 0; stat < m_isWatched.size(); ++stat)
        Watch(stat,
              info && stat < info->TrainingSuggestion().size() && info->TrainingSuggestion()[stat] == "1");
    StepPack(0);
}

int CTrainingPanel_TrainingAuto::Times() const { return Packs[m_pTrainingPanel.AutoPack]; }

void CTrainingPanel_TrainingAuto::StepPack(size_t steps) {
    size_t& pack = m_pTrainingPanel.AutoPack;
    pack = (pack + steps) % std::size(Packs);
    SetText("//TrainingAutoPack/txtPack", ToText(Times()));
    Reload();
}

void CTrainingPanel_TrainingAuto::Watch(size_t stat, bool isWatched) {
    m_isWatched[stat] = isWatched;
    const std::string button = Format("//Requirements/{0}", TrainedStats::Names[stat]);
    Need(button + "/On").Show(isWatched);
    Need(button + "/Off").Show(!isWatched);
}

// Needs a chosen hero, which OnClickTraining has tested. His stats are noted before the request
// goes out, since they are the values from before the training.
void CTrainingPanel_TrainingAuto::Train(const std::string& packID, const std::string& heroID) {
    ZTraining& training = *ZTraining::Instance();
    const CTrainingData& trained = training.Character()->TrainingData();
    training.PreviousHP = trained.HP();
    training.PreviousDamage = trained.Damage();
    training.PreviousSkillPower = trained.SkillPower();
    // The fourth is for a stat that cannot be trained any more.
    const std::string filter =
        Format("{0}|{1}|{2}|0", int{m_isWatched[0]}, int{m_isWatched[1]}, int{m_isWatched[2]});
    // With the first and the third stat watched, the filter reads "1|0|1|0".
    Send(
        EOnlineAction::HeroTrainingAuto,
        {{"packID", packID}, {"heroID", heroID}, {"number", ToText(Times())}, {"filter", filter}},
        [this] { m_pTrainingPanel.OnAutoTraining(); }, Workshop::TellRefusal);
}
