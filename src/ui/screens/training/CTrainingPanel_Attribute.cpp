/*
 * Draws the trained hero with his values, limits and any undecided result, and guards that result
 * until the player keeps or drops it. Whether one waits is kept in ZTraining and not here, so
 * Reload can rebuild everything from there. Whatever would lose the result, such as a change of
 * hero, goes through GoOn, which asks first. The hero comes back from the selection popup through
 * SelectHero.
 */
#include "ui/screens/training/CTrainingPanel_Attribute.h"

#include "core/Fraction.h"
#include "data/CLanguageManager.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Slider.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/training/ZTraining.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CCharacterSmall.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/MenuModels.h"
#include "ui/screens/training/CSelectCharacterPopup.h"
#include "ui/screens/training/TrainedStats.h"
#include "ui/screens/training/Workshop.h"

#include <boost/json.hpp>

using engine::ToText;

CTrainingPanel_Attribute::CTrainingPanel_Attribute(engine::SceneObject* root) : UxPart(root) {
    OnTap("Left/CharacterSmall", &CTrainingPanel_Attribute::ActionChangeHero);
    OnTap("Left/btnChangeHero", &CTrainingPanel_Attribute::ActionChangeHero);
    OnTap("Middle/Buttons/btnAccept", &CTrainingPanel_Attribute::OnClickAccept);
    OnTap("Middle/Buttons/btnDeny", [this] { SetWaitingSave(false); });
}

void CTrainingPanel_Attribute::Reload() {
    const ZTraining& training = *ZTraining::Instance();
    const bool isWaiting = training.IsUndecided();
    // Set before the check for a hero, so that the buttons are right even when there is none.
    for (const char* button : {"Middle/Buttons/btnAccept", "Middle/Buttons/btnDeny"})
        Need<CUxButton>(button)->SetUsable(isWaiting);
    const std::shared_ptr<ZCharacter> hero = training.Character();
    if (!hero) return;
    // Has to come before the power is written below, which reads the refreshed value.
    hero->UpdatePower(true);
    CCharacterSmall(Need("Left/CharacterSmall"), hero);
    SetText("Left/HeroName", hero->Info() ? hero->Info()->Name() : "");
    SetText("Left/Power/Text", ToText(hero->Power()));

    const auto trained = TrainedStats::Of(*hero);
    const auto result = TrainedStats::Shown(training.TrainHP, training.TrainDamage, training.TrainSkillPower);
    const auto limits = TrainedStats::Shown(training.LimitHP, training.LimitDamage, training.LimitSkillPower);
    // One index stands for the same stat in all of these arrays and in Names: 0 is health, 1
    // damage, 2 skill power.
    for (size_t i = 0; i < trained.size(); ++i) {
        engine::SceneObject& row = *Need(engine::Format("Middle/Attributes/{0}", TrainedStats::Names[i]));
        const int digits = TrainedStats::Digits(i);
        SetText(row, "//Value",
                engine::Format("{0} / {1}", trained[i], TrainedStats::Text(limits[i], digits)));
        engine::Need<engine::Slider>(&row, "Fill")->SetValue(Fraction(trained[i], limits[i]));
        // The Train fields are not cleared when a result is decided, so without this check old
        // numbers would stay on show.
        SetText(row, "//NewValue", isWaiting ? ToText(result[i]) : "");
        SetText(row, "//AdditionValue", isWaiting ? TrainedStats::Change(trained[i], result[i], digits) : "");
    }
}

void CTrainingPanel_Attribute::ReloadPower() {
    Reload();
    // After Reload, so that the new number is in place when the animation starts.
    Need<engine::Animator>("Left/Power")->Play("Refresh");
}

void CTrainingPanel_Attribute::SetWaitingSave(bool isWaiting) {
    ZTraining& training = *ZTraining::Instance();
    if (isWaiting) {
        // The mark is the hero himself and not a flag. Clearing it is all that Deny does: nothing
        // is sent to the server for it.
        training.Undecided = training.Character();
    } else if (training.IsUndecided()) {
        training.Undecided.reset();
    }
    Reload();
}

void CTrainingPanel_Attribute::GoOn(std::string_view questionKey, const engine::Callback<>& next) {
    if (!ZTraining::Instance()->IsUndecided()) return next();
    const auto forget = Own([this, next] {
        // Dropped before the next step runs, which may put another hero in place and must not find
        // this result still waiting.
        SetWaitingSave(false);
        next();
    });
    Dialogs::AskYesNo("_txtWarning", CLanguageManager::LoadKey(questionKey), forget);
}

void CTrainingPanel_Attribute::OnClickAccept() {
    // The result stops waiting only in here. When the server refuses, it stays undecided and the
    // player can decide again.
    const auto keep = [this] {
        SetWaitingSave(false);
        ReloadPower();
        PlayUiSound("sfx_equip");
    };
    Send(EOnlineAction::HeroTrainingAccept, {}, keep, Workshop::TellRefusal);
}

// A result that waits is this hero's alone.
void CTrainingPanel_Attribute::ActionChangeHero() {
    GoOn("_txtWarning_training_hero", Own(&CTrainingPanel_Attribute::OpenHeroes));
}

void CTrainingPanel_Attribute::OpenHeroes() {
    // The popup is kept in a member so that the next opening can take over its filter; OnExit lets
    // go of it.
    CSelectCharacterPopup::Open(m_pSelectCharacterPopup, Own<const std::shared_ptr<ZCharacter>&>(
                                                             &CTrainingPanel_Attribute::SelectHero));
}

void CTrainingPanel_Attribute::SelectHero(const std::shared_ptr<ZCharacter>& hero) {
    // Must come before ReloadPower, which takes the hero from ZTraining and not from this
    // parameter. Without a hero the model stays as it was and Reload stops after the buttons.
    ZTraining::Instance()->SelectCharacter(hero);
    if (hero) MenuModels::Stand(*Need("Left//Feet"), *hero);
    ReloadPower();
}
