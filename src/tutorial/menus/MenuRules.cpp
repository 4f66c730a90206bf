/*
 * Carries out one table for one moment: Holds tests each rule in turn, and Apply acts on a single
 * one, so a step that it sets is not tested again until the next call. The other functions are the
 * conditions and deeds that the tables share.
 */
#include "tutorial/menus/MenuRules.h"

#include "engine/templates/Template.h"
#include "model/campaign/ZCampaign.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/CAudioManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxBase.h"

namespace MenuRules {

namespace {

constexpr size_t PartyOfHeroes = 3;

// The condition is asked last, so it runs only when step, note and level already fit.
bool Holds(const Rule& rule, const Moment& moment) {
    return rule.at.Holds(moment.player.Tutorial()) && (rule.note.empty() || rule.note == moment.note) &&
           (rule.unlock.empty() || moment.player.Level() >= CTutorialManager::_GetUnlockLevel(rule.unlock)) &&
           (!rule.when || rule.when(moment));
}

// Those of the lobby bar lie on its own layer, and popups over them. The others lie over popups, and below
// the curtain, which lifts from a screen and its lesson at once.
engine::SceneObject* ParentOfOverlays(const CUxBase& screen) {
    if (screen.Name == "HUDPanel") return screen.HUDPanel;
    return engine::Need(screen.HUDPanel->Parent(), "Lessons");
}

}  // namespace

void Apply(std::span<const Rule> rules, const Moment& moment) {
    const auto rule = std::ranges::find_if(rules, [&](const Rule& each) { return Holds(each, moment); });
    if (rule == rules.end()) return;
    // 0 means to stay. The deed and the overlay that follow already find the new progress.
    if (rule->moveTo != 0) moment.player.SetTutorial(rule->moveTo);
    if (rule->first) rule->first(moment);
    // An empty overlay leaves the shown one in place, while Nothing hides it.
    if (rule->overlay.empty()) return;
    CTutorialManager* tutorial = CTutorialManager::Instance();
    if (rule->overlay == Nothing) return tutorial->HideTutorial();
    tutorial->ShowTutorialScene(ParentOfOverlays(moment.screen), rule->overlay);
}

bool HasReached(const Moment& moment, int node) { return moment.player.Campaign().HighestNodeID >= node; }

// The highest node is the one after the last win: node 5 counts as just won while it is 6, but not
// when replayed at 9.
bool HasJustWon(const Moment& moment, int node) {
    return TutorialSteps::NodeJustFought(moment.player) == node &&
           moment.player.Campaign().HighestNodeID == node + 1;
}

bool LacksThirdHero(const Moment& moment) { return moment.player.ListHero().size() < PartyOfHeroes; }
bool HasThirdHero(const Moment& moment) { return !LacksThirdHero(moment); }

bool AreThreeHeroesFull(const Moment& moment) {
    return HasThirdHero(moment) && CTutorialManager::_CheckHeroMaxLevel(PartyOfHeroes);
}

void StopVoices(const Moment&) { CAudioManager::Instance()->StopAllVoice2D(); }

}  // namespace MenuRules
