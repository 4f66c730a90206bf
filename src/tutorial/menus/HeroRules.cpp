/*
 * Holds the lessons about drawing, equipping, training and promoting heroes, spread over the
 * screens that a player crosses on the way. One lesson often runs through several tables, joined
 * only by the tutorial progress: at ThirdHero the overlays lead from the lottery to the
 * collection, the hero's equipment and the potions. The one step set here is PotionUsed, which
 * ends that lesson; the others must be set elsewhere before a screen sends its note.
 */
#include "data/CUserCache.Account.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItem.h"
#include "model/profile/ZUserProfile.h"
#include "tutorial/menus/MenuRules.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/heroes/CCharacterSelectMainPanel.h"
#include "ui/screens/heroes/CCharacterSelectionPanel.h"

using namespace TutorialSteps;

namespace MenuRules {

namespace {

// The rule for NameChanged stands ahead of the wide one, which could otherwise take its place.
// AreThreeHeroesFull must also come before HasThirdHero, which holds whenever it does. At
// ThirdHero with two heroes no rule holds, so progress and overlay stay as they are.
constexpr Rule LotteryRules[] = {
    {.at = At(NameChanged), .first = StopVoices, .overlay = "Tut_02"},
    {.at = Before(FifthNodeWon), .first = StopVoices, .overlay = "Tut_LockLottery"},
    {.at = At(FifthNodeWon), .when = LacksThirdHero, .overlay = "Tut_UnlockHero_04"},
    {.at = At(ThirdHero), .when = AreThreeHeroesFull, .moveTo = PotionUsed},
    {.at = At(ThirdHero), .when = HasThirdHero, .overlay = "Tut_UseEXP01"},
};

constexpr Rule DrawnHeroRules[] = {
    {.at = At(SecondHero), .note = "loadCharacterComplete", .overlay = "Tut_03"},
    {.at = At(SecondHero), .note = "confirmCharacter", .overlay = "Tut_04"},
    {.at = At(SecondHero), .note = "back", .overlay = "Tut_05"},
    {.at = At(ThirdHero), .note = "back", .when = AreThreeHeroesFull, .moveTo = PotionUsed},
    {.at = At(ThirdHero), .note = "back", .when = HasThirdHero, .overlay = "Tut_UseEXP01"},
};

// The cast is to a reference and throws std::bad_cast for another screen, so FreeList and FixList
// belong only in the table of CharacterSelectionPanel.
void SetScrolling(const Moment& moment, bool scrolls) {
    dynamic_cast<CCharacterSelectionPanel&>(moment.screen).MainPanel().SetEnableScroll(scrolls);
}
void FreeList(const Moment& moment) { SetScrolling(moment, true); }
void FixList(const Moment& moment) { SetScrolling(moment, false); }

// The last rule clears the overlay for whatever the others leave over. With two heroes at
// ThirdHero, "tabHero" fails HasThirdHero and ends there, as does "tabPet" at SkillsUnlocked. A
// new rule has to go above it, and one without a note below those of the same step that have one.
constexpr Rule CollectionRules[] = {
    {.at = At(FirstNodeWon), .note = "chooseCharacter", .overlay = Nothing},
    {.at = At(FirstNodeWon), .overlay = "Tut_11"},
    {.at = At(ItemEquipped), .first = StopVoices, .overlay = "Tut_15"},
    {.at = At(TaskClaimed), .note = "tabHero", .overlay = "Tut_25"},
    {.at = At(TaskClaimed), .note = "tabPet", .overlay = "Tut_26"},
    {.at = At(TaskClaimed), .note = "chooseCharacter", .first = StopVoices, .overlay = "Tut_27"},
    {.at = At(PetSummoned), .note = "summonCharacter", .overlay = "Tut_28"},
    {.at = At(ThirdHero), .note = "tabHero", .when = HasThirdHero, .overlay = "Tut_UseEXP03"},
    {.at = At(SkillsUnlocked), .note = "tabHero", .overlay = "Tut_SkillUp_04"},
    {.at = At(SkillsUnlocked), .note = "chooseCharacter", .first = FreeList, .overlay = Nothing},
    {.at = At(CheerUnlocked), .note = "tabHero", .overlay = "Tut_Cheer_04"},
    {.at = At(TrainingUnlocked),
     .note = "tabHero",
     .unlock = "Unlock_Training",
     .overlay = "Tut_Training_04"},
    {.at = At(TrainingUnlocked), .note = "chooseCharacter", .first = FreeList, .overlay = Nothing},
    {.at = At(ArtisanUnlocked), .note = "tabHero", .first = FixList, .overlay = "Tut_Artisan_04"},
    {.at = At(ArtisanUnlocked), .note = "chooseCharacter", .first = FreeList, .overlay = Nothing},
    {.at = Always, .overlay = Nothing},
};

// The way to an item that the player was looking for must not be walked again under a lesson.
void ForgetSearch(const Moment&) { CUserCache::SetDoShowGetItemFlow(false); }
void ForgetSearchInSilence(const Moment& moment) {
    ForgetSearch(moment);
    StopVoices(moment);
}
// Runs before the overlay is shown, so the popups are gone by the time Tut_GradeUp appears.
void MakeRoomToPromote(const Moment& moment) {
    ForgetSearch(moment);
    CUxManager::Instance()->HideAllPopup();
}

constexpr int PriceOfLesson = 10000;
constexpr int LastLevelOfPromotion = 9;

// Makes sure that the lesson can be followed to its end: a hero of level 2 whose first skill is at
// 1 passes with 10000 gold, but not with 9999, nor once that skill is at 2. Only the first skill
// counts, and the list of skill levels must not be empty.
bool CanRaiseSkill(const Moment& moment) {
    const auto hero = GetChosenChar();
    return hero && hero->Level() >= 2 && moment.player.Gold() >= PriceOfLesson &&
           hero->GetSkillLevels().front() < hero->Level();
}
bool IsYoungAccount(const Moment& moment) { return moment.player.Level() <= LastLevelOfPromotion; }

// No rule catches the rest here, so an unmatched note leaves the overlay alone. That is why
// "tabSkill" comes twice: when CanRaiseSkill fails, the second takes the overlay away. The rule
// for FirstNodeWon has no note and stands first, so even "canGradeUp" gets Tut_12 at that step; at
// later steps it gets Tut_GradeUp, up to account level 9.
constexpr Rule HeroInfoRules[] = {
    {.at = At(FirstNodeWon), .first = ForgetSearchInSilence, .overlay = "Tut_12"},
    {.at = At(ThirdHero),
     .note = "tabEquip",
     .when = HasThirdHero,
     .first = ForgetSearch,
     .overlay = "Tut_UseEXP04"},
    {.at = At(SkillsUnlocked), .note = "tabEquip", .first = ForgetSearch, .overlay = "Tut_SkillUp_05"},
    {.at = At(SkillsUnlocked),
     .note = "tabSkill",
     .when = CanRaiseSkill,
     .first = ForgetSearch,
     .overlay = "Tut_SkillUp_06"},
    {.at = At(SkillsUnlocked), .note = "tabSkill", .overlay = Nothing},
    {.at = Always,
     .note = "canGradeUp",
     .when = IsYoungAccount,
     .first = MakeRoomToPromote,
     .overlay = "Tut_GradeUp"},
    {.at = At(CheerUnlocked), .note = "tabEquip", .first = ForgetSearch, .overlay = "Tut_Cheer_05"},
    {.at = At(TrainingUnlocked),
     .note = "tabEquip",
     .unlock = "Unlock_Training",
     .first = ForgetSearch,
     .overlay = "Tut_Training_05"},
    {.at = At(ArtisanUnlocked), .note = "tabEquip", .first = ForgetSearch, .overlay = "Tut_Artisan_05"},
};

// The item must have been equipped, and the progress moved, before the popup says "invisible".
// Closed while still at FirstNodeWon, it matches nothing and the overlay stays.
constexpr Rule ItemEquipRules[] = {
    {.at = At(FirstNodeWon), .note = "visible", .first = StopVoices, .overlay = "Tut_13"},
    {.at = At(ItemEquipped), .note = "invisible", .first = StopVoices, .overlay = "Tut_14"},
};

// "claim" counts only if the progress is already at TaskClaimed when the note arrives.
constexpr Rule JournalRules[] = {
    {.at = At(ThirdNodeWon), .overlay = "Tut_21"},
    {.at = At(TaskClaimed), .note = "claim", .overlay = "Tut_22"},
};

constexpr Rule RewardRules[] = {
    {.at = At(TaskClaimed), .note = "exit", .overlay = "Tut_23"},
};

// An item that is missing and one with a quantity of 0 count alike, and potions other than these
// two are not looked at.
bool IsOutOfPotions(const Moment& moment) {
    const auto has = [&](std::string_view potion) {
        const auto item = moment.player.GetItem(potion);
        return item && item->Quantity > 0;
    };
    return !has("pot_001_01") && !has("pot_001_02");
}

// The first rule has no note, so running out ends the lesson at whatever the screen tells next,
// even at "enter". Below the others it would lose to them, and the player would be asked to pick a
// potion that is not there.
constexpr Rule PotionRules[] = {
    {.at = At(ThirdHero), .when = IsOutOfPotions, .moveTo = PotionUsed, .overlay = Nothing},
    {.at = At(ThirdHero), .note = "enter", .overlay = "Tut_UseEXP05"},
    {.at = At(ThirdHero), .note = "selectPotion", .overlay = "Tut_UseEXP06"},
};

}  // namespace

std::span<const ScreenRules> OfHeroes() {
    // Static, because the returned span only points at this array and must outlive the call.
    static constexpr ScreenRules All[] = {
        {"LotteryPanel", LotteryRules},
        {"LotteryReward", DrawnHeroRules},
        {"CharacterSelectionPanel", CollectionRules},
        {"HeroInfoPanel", HeroInfoRules},
        {"ItemEquipPopupV2", ItemEquipRules},
        {"AchievementPanel", JournalRules},
        {"RewardPopup", RewardRules},
        {"UseExp", PotionRules},
    };
    return All;
}

}  // namespace MenuRules
