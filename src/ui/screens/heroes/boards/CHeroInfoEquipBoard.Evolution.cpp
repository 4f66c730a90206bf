/*
 * Carries a character through its three steps: grade, star and quality. A grade is raised locally
 * first and then flushed to the server, while star and quality are sent and celebrated only once
 * accepted. All three end in Celebrate, which plays an effect, floats the gains and queues the
 * celebration; OnUpdateUx waits for the animation, puts the effect to rest and opens the
 * confirming popup. The choice to use almighty souls is kept in CUserCache, where the bar, the
 * star's price check and its request read it.
 */
#include "ui/screens/heroes/boards/CHeroInfoEquipBoard.h"

#include "battle/skills/CAutoCastCompoment.h"
#include "core/CGameUtility.Scene.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/scene/Animator.h"
#include "model/heroes/ProgressionRows.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/audio/ScreenSounds.h"
#include "presentation/pools/CPoolerObjectUx_Text.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/heroes/CHeroInfoPanel.h"
#include "ui/screens/heroes/CHeroInfoRightPanel.h"
#include "ui/screens/heroes/EvolutionPopups.h"
#include "ui/screens/heroes/HeroNumbers.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
namespace Analytics = CAnalyticTrackingMethod;

// Celebrations are queued and told apart by their addresses, so these must stay single objects and
// not be copied.
const CHeroInfoEquipBoard::Celebration CHeroInfoEquipBoard::Promotion{
    "//Game_FXPromote", "FXUpPromote_Active", "FXUpPromote_Default", "sfx_level_up",
    "EvolveGradeConfirmPopup"};
const CHeroInfoEquipBoard::Celebration CHeroInfoEquipBoard::StarUp{
    "//Game_FXUpStar", "FXUpStar_Active", "FXUpStar_Default", "sfx_star", "EvolveStarConfirmPopup"};
// Shares its animation states and sound with StarUp, but plays them on an effect object of its
// own, so both may run at once.
const CHeroInfoEquipBoard::Celebration CHeroInfoEquipBoard::QualityUp{
    "//Game_FXUpQuality", "FXUpStar_Active", "FXUpStar_Default", "sfx_star", "EvolveQualityConfirmPopup"};

namespace {

void TellFailure() { Dialogs::Refuse(LoadKey("_ch_txtSomethingWrong")); }

// The flag travels as the text "1" or "0", not as a boolean.
engine::JsonObject StepArguments(const ZCharacter& character, bool useAlmighty) {
    return {{"heroID", character._ID()}, {"useAlmi", useAlmighty ? "1" : "0"}};
}

// "" for a step that gives nothing.
std::string Promise(std::string_view key, int step, const ZCharacter& character, const StatBonus& gains) {
    return gains.empty() ? "" : LoadKey(key, step, HeroNumbers::ListGains(character, gains));
}

}  // namespace

void CHeroInfoEquipBoard::InitEvolutions() {
    mSoulBar = SoulBar(Need("//SoulBar"));
    OnTap("//FXEvolveGrade", &CHeroInfoEquipBoard::OnClickEvolveGrade);
    OnTap("//FXEvolveStar", &CHeroInfoEquipBoard::OnClickEvolveStar);
    OnTap("//FXEvolveQuality", &CHeroInfoEquipBoard::OnClickEvolveQuality);
    OnTap("//UseAlmightySoul//BoxCheck", &CHeroInfoEquipBoard::OnClickUseSoulAlmighty);
}

void CHeroInfoEquipBoard::ShowEvolutions(const ZCharacter& character) {
    const auto showButton = [this](const std::string& step, bool isPossible, bool isOver) {
        // Each step has two widgets: the live button while the step can be taken, and the "Dis"
        // one once it is over. A character that isn't a hero gets neither for the grade.
        Need("//FXEvolve" + step).Show(isPossible && !isOver);
        Need("//Evolve" + step + "Dis").Show(isPossible && isOver);
    };
    showButton("Grade", character.IsHero(), character.CheckMaxEvolveGrade());
    showButton("Star", true, character.CheckMaxStar());
    showButton("Quality", true, character.CheckMaxStarDefault());

    const auto showNotice = [this](std::string_view path, const std::string& states, bool isDue) {
        // The states follow a naming rule: "FXHeroInfoV2_Equip" plays "FXHeroInfoV2_Equip01" when
        // due and "FXHeroInfoV2_Equip_Default" otherwise.
        Need<engine::Animator>(path)->Play(states + (isDue ? "01" : "_Default"));
    };
    showNotice("//EvolveGrade", "FXHeroInfoV2_Equip", character.IsNotiEvolveGrade());
    showNotice("//EvolveStar", "FXHeroInfoV2_EvolveStar", character.IsNotiEvolveStar());
    showNotice("//EvolveQuality", "FXHeroInfoV2_EvolveQuality", character.IsNotiEvolveQuality());
    if (character.IsNotiEvolveGrade()) Lobby::TellTutorial(Screen(), "canGradeUp");
    ShowPromises(character);
}

void CHeroInfoEquipBoard::ShowPromises(const ZCharacter& character) {
    using namespace HeroNumbers;
    // The promises are about the step after the present one: at star 2 the label tells what star 3
    // adds.
    const int grade = character.Grade() + 1, star = character.Star() + 1, quality = character.Quality() + 1;
    SetText("//GradePromise", Promise("_ch_txtNextGrade", grade, character, GainOfGrade(character, grade)));
    // Hides the label for non-heroes and at the top grade, whatever text it was just given.
    Need("//GradePromise").Show(character.IsHero() && !character.CheckMaxEvolveGrade());
    // Once the stars are full, the same label promises the next quality instead.
    SetText("//StarPromise",
            character.CheckMaxStar()
                ? Promise("_ch_txtNextQuality", quality, character, GainOfQuality(character, quality))
                : Promise("_ch_txtNextStar", star, character, GainOfStar(character, star)));
}

void CHeroInfoEquipBoard::_LoadStar(const ZCharacter& character) {
    const bool useAlmighty = CUserCache::GetAlmighty();
    // A missing row is shown like the last star, as there is no price to draw.
    if (!character.QualityInfo() || !character.StarInfo() || character.CheckMaxStar()) {
        return mSoulBar.ShowFull(LoadKey("_ch_desMaxStar"), useAlmighty);
    }
    mSoulBar.Show(SoulPrice::OfStar(character, useAlmighty));
}

void CHeroInfoEquipBoard::OnClickUseSoulAlmighty() {
    CUserCache::SetAlmighty(!CUserCache::GetAlmighty());
    // The bar must be drawn again because its price depends on the flag; RefreshSlotsItem gets
    // there through Refresh and _LoadStar.
    RefreshMarksAndSlots();
}

void CHeroInfoEquipBoard::OnClickEvolveGrade() {
    Lobby::HideTutorial();
    const auto hero = GetChosenChar();
    // A false result ends here, before the event is raised or anything is flushed.
    if (!hero->EvolveGrade()) {
        return Dialogs::Refuse("_ch_titlePromoteNotEnoughItem", LoadKey("_ch_contentPromoteNotEnoughItem"));
    }
    // Raised right after the local step, without waiting for the server's answer.
    RaiseOnGradeUpEvent();
    // The hero is captured so that the answer is applied to the one that was raised, even if
    // another has been chosen by then.
    ZAccount::Instance()->FlushAction(
        Await<bool>([this, hero](bool isSucessful) { _OnEvolveGradeComplete(*hero, isSucessful); }));
}

void CHeroInfoEquipBoard::_OnEvolveGradeComplete(const ZCharacter& hero, bool isSucessful) {
    // Redrawn on failure too, because the local step came before the answer.
    RefreshMarksAndSlots();
    if (!isSucessful) return TellFailure();
    Analytics::SendProgressionCharGradeUpAnalyticReport(hero);
    Celebrate(Promotion, HeroNumbers::BonusOfGrade(hero, hero.Grade()));
}

void CHeroInfoEquipBoard::OnClickEvolveStar() {
    const auto character = GetChosenChar();
    if (character->CheckMaxStar() || !character->StarInfo()) return;
    const bool useAlmighty = CUserCache::GetAlmighty();
    // Without an entry for the character's own stones the step is refused, even if almighty souls
    // alone would cover the price.
    if (!character->SoulStone() || !SoulPrice::OfStar(*character, useAlmighty).IsMet()) {
        return Dialogs::Refuse("_ch_titleEvolveNotEnoughSoul", LoadKey("_ch_contentEvolveNotEnoughSoul"));
    }
    const auto accepted = [this, character] { _OnEvolveStarComplete(*character); };
    Send(EOnlineAction::CharacterEvolveStar, StepArguments(*character, useAlmighty), accepted, TellFailure);
}

void CHeroInfoEquipBoard::_OnEvolveStarComplete(const ZCharacter& character) {
    Analytics::SendProgressionCharStarUpAnalyticReport(character);
    Screen().RightPanel().UpdateModelStarShader();
    // Star() is taken as the star just reached, so the character must already be updated when this
    // runs. Going from star 2 to 3, it asks for what star 3 adds.
    Celebrate(StarUp, HeroNumbers::GainOfStar(character, character.Star()));
    RefreshMarksAndSlots();
}

void CHeroInfoEquipBoard::OnClickEvolveQuality() {
    const auto character = GetChosenChar();
    // A quality step is open only once the stars of the present quality are full; the popup then
    // takes over with the character, this board and the cached almighty choice.
    if (!character->CheckMaxQualityStar()) return Dialogs::Refuse(LoadKey("_ch_txtNeedMaximumQualityStar"));
    const auto popup = ShowPopup<CEvolveQualityPopup>("EvolveQualityPopup");
    if (!popup) return;
    popup->SetCharacter(character);
    popup->SetHeroInfoEquipBoard(this);
    popup->SetUseAlmightySoul(CUserCache::GetAlmighty());
}

// The almighty choice comes as an argument and not from the cache, so the caller decides it for
// this one request.
void CHeroInfoEquipBoard::OnEvolveQuality(bool useAlmighty) {
    const auto character = GetChosenChar();
    // The price is read before sending, since QualityInfo() goes with the character's quality and
    // could give another row once the step is accepted.
    const auto accepted = [this, character, price = character->QualityInfo()->DiamondQuantity] {
        _OnEvolveQualityComplete(*character, price);
    };
    Send(EOnlineAction::CharacterEvolveQuality, StepArguments(*character, useAlmighty), accepted,
         TellFailure);
}

void CHeroInfoEquipBoard::_OnEvolveQualityComplete(const ZCharacter& character, int requiredDiamond) {
    Analytics::SendProgressionCharQualityUpAnalyticReport(character);
    Analytics::SendDiamondOutToUpgradeQualityAnalyticReport(character, requiredDiamond);
    Celebrate(QualityUp, HeroNumbers::GainOfQuality(character, character.Quality()));
    RefreshMarksAndSlots();
}

engine::Bound<engine::Animator> CHeroInfoEquipBoard::EffectOf(const Celebration& celebration) const {
    // The effects lie under the screen's panel and not under this board, hence the search from
    // there.
    return engine::Need<engine::Animator>(Screen().ParentPanel, celebration.effect);
}

void CHeroInfoEquipBoard::Celebrate(const Celebration& celebration, const StatBonus& gains) {
    // The next step asks for more.
    Screen().Rest();
    EffectOf(celebration)->Play(celebration.playing);
    PlayUiSound(celebration.sound);
    // Its own gains must have risen before the popup comes.
    Screen().m_pAutoCastComponent->ClearAllStatusText();
    Screen().FloatGains(gains);
    Screen().LoadStar();
    // A celebration that is still running starts its animation over but keeps its one place in the
    // queue, so a single popup follows.
    if (std::ranges::count(mCelebrations, &celebration) == 0) mCelebrations.push_back(&celebration);
}

void CHeroInfoEquipBoard::StopCelebrating() {
    // Those cut short here get no popup: the list is emptied, and OnUpdateUx finds nothing left to
    // wait for.
    for (const Celebration* celebration : std::exchange(mCelebrations, {})) {
        EffectOf(*celebration)->Play(celebration->resting);
    }
}

// They last equally long, so the first is the next to end.
void CHeroInfoEquipBoard::OnUpdateUx(float) {
    if (mCelebrations.empty()) return;
    const Celebration& celebration = *mCelebrations.front();
    if (!CGameUtility::CheckAnimationDone(EffectOf(celebration), celebration.playing)) return;
    // Taken out before the popup opens, so that the next frame doesn't open it again. The
    // reference stays valid, as it names the static object and not the list's entry.
    std::erase(mCelebrations, &celebration);
    EffectOf(celebration)->Play(celebration.resting);
    Screen().m_pAutoCastComponent->ClearAllStatusText();
    CPoolerObjectUx_Text::ReturnAll();
    if (const auto popup = ShowPopup<EvolutionPopup>(celebration.popup)) {
        // The popup gets the character chosen now. Leaving the board stops the celebrations, so
        // one for an earlier choice doesn't reach this point after OnInvisible.
        popup->SetCharacter(GetChosenChar());
    }
    // The figure may have earned a finer dress.
    if (&celebration != &Promotion) Screen().RightPanel()._Refresh(true);
}
