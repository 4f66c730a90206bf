/*
 * Teaches the assault and the robbery. Several rules here move the progress as they show their
 * overlay, so repeated calls of Apply walk through a lesson without the player having to do
 * anything measurable.
 */
#include "tutorial/menus/MenuRules.h"

using namespace TutorialSteps;

namespace MenuRules {

namespace {

// Also takes a longer note with this ending, unlike the first assault rule, which needs the exact
// word.
bool IsTooLate(const Moment& moment) { return moment.note.ends_with("invalidTime"); }

// From AssaultScreen, three calls show Tut_Assault_06, 07 and 08. The last sets no step, so it
// returns until an "invalidTime" note ends the lesson or the progress moves elsewhere.
constexpr Rule AssaultRules[] = {
    {.at = At(AssaultUnlocked), .note = "invalidTime", .moveTo = AssaultDone, .overlay = Nothing},
    {.at = At(AssaultUnlocked), .overlay = "Tut_Assault_04"},
    {.at = At(AssaultStarted), .moveTo = AssaultDone},
    {.at = At(AssaultScreen), .moveTo = AssaultScreenSeen, .overlay = "Tut_Assault_06"},
    {.at = At(AssaultScreenSeen), .moveTo = AssaultBoardsSeen, .overlay = "Tut_Assault_07"},
    {.at = At(AssaultBoardsSeen), .when = IsTooLate, .moveTo = AssaultDone, .overlay = Nothing},
    {.at = At(AssaultBoardsSeen), .first = StopVoices, .overlay = "Tut_Assault_08"},
};

constexpr Rule AssaultEnemyRules[] = {
    {.at = At(AssaultUnlocked), .overlay = "Tut_Assault_05"},
};

constexpr Rule AssaultItemRules[] = {
    {.at = At(AssaultStarted), .note = "enter", .overlay = "Tut_AssaultUsingItem_01"},
    {.at = At(AssaultStarted), .note = "chooseItem", .overlay = "Tut_AssaultUsingItem_02"},
};

constexpr Rule RobberyRules[] = {
    {.at = At(RobberyUnlocked), .overlay = "Tut_Robbery_04"},
};

// Showing Tut_Robbery_05 already moves on to VictimSeen, so the popup's next note falls to the
// second rule and clears it.
constexpr Rule VictimRules[] = {
    {.at = At(RobberyUnlocked), .moveTo = VictimSeen, .overlay = "Tut_Robbery_05"},
    {.at = Always, .overlay = Nothing},
};

}  // namespace

std::span<const ScreenRules> OfModes() {
    static constexpr ScreenRules All[] = {
        {"AssaultV2Panel", AssaultRules},
        {"AssaultV2EnemyPopup", AssaultEnemyRules},
        {"AssaultV2UsingItemPopup", AssaultItemRules},
        {"RobberyPanel", RobberyRules},
        {"RobberyEnemyPopup", VictimRules},
    };
    return All;
}

}  // namespace MenuRules
