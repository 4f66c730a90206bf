/*
 * Decides what the tutorial does in the main menu, in the lobby bar and around the name popup.
 * Each has a table of rules tied to the player's step; a rule can carry a condition, an unlock, an
 * action, a step to move to and an overlay. OfVillage hands the tables out by panel name. The main
 * menu's table comes with a gate, IsReadyToLearn, which brings the step up to date before it
 * insists on a name. What they share is the step number kept with the player, so a move made by
 * one table decides which rules fit in the others.
 */
#include "data/CUserCache.Account.h"
#include "model/account/ZStats.h"
#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZTask.h"
#include "presentation/audio/Narration.h"
#include "tutorial/CTutorialManager.h"
#include "tutorial/menus/MenuRules.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/lobby/CMainMenuPanel.h"

using namespace TutorialSteps;

namespace MenuRules {

namespace {

// The cast is to a reference, so a moment from another screen ends in std::bad_cast. The actions
// built on it therefore stand in MainMenuRules alone; the rules of the popup and the lobby bar
// have to do without them.
CMainMenuPanel& Village(const Moment& moment) { return dynamic_cast<CMainMenuPanel&>(moment.screen); }

// What the overlay points at must not be scrolled away.
void HoldBegin(const Moment& moment) {
    Village(moment).ScrollToBeginList();
    // Among these rules, only EndWithoutGuild turns scrolling on again.
    Village(moment).SetEnableScroll(false);
}
void HoldEnd(const Moment& moment) {
    Village(moment).ScrollToEndList();
    Village(moment).SetEnableScroll(false);
}
void HoldBeginInSilence(const Moment& moment) {
    StopVoices(moment);
    HoldBegin(moment);
}

// The second hero is the proof that the step after NameChanged was done: with two heroes the
// catch-up rule moves on to SecondHero, with one the player stays where he is.
bool HasSecondHero(const Moment& moment) { return moment.player.ListHero().size() >= 2; }
bool HasPet(const Moment& moment) { return !moment.player.ListPet().empty(); }
bool HasClaimedFirstReward(const Moment& moment) {
    // The task may be absent. That counts as not claimed, so the catch-up rule leaves the player
    // at ThirdNodeWon.
    const auto task = moment.player.GetTask("m1001");
    return task && task->IsQuestReward();
}

// Both the main menu and the lobby bar run this at MineUnlocked, so the flag is set whichever of
// them gets there first. The moment is not needed, but the parameter lets the function serve as an
// action of a rule.
void NoteFirstMineVisit(const Moment&) { CUserCache::SetIsFirstTimeEnterMine(true); }

// Its rule has no overlay, so nothing needs the list to stand still any longer. The checkpoint is
// saved under the same word that the rule carries as its note.
void EndWithoutGuild(const Moment& moment) {
    Village(moment).SetEnableScroll(true);
    CTutorialManager::Instance()->SaveTutorialCheckPoint("guildWar", true, true);
}
bool IsWithoutGuild(const Moment&) { return !Lobby::IsInGuild(); }

// A checkpoint may have been lost on its way to the server; what the player has done since then tells.
constexpr Rule CatchUpRules[] = {
    {.at = At(NameChanged), .when = HasSecondHero, .moveTo = SecondHero},
    {.at = At(SecondHero), .when = HasReached<20002>, .moveTo = FirstNodeWon},
    {.at = At(ItemEquipped), .when = HasReached<20003>, .moveTo = SecondNodeWon},
    {.at = At(SecondNodeWon), .when = HasReached<20004>, .moveTo = ThirdNodeWon},
    {.at = At(ThirdNodeWon), .when = HasClaimedFirstReward, .moveTo = TaskClaimed},
    {.at = At(TaskClaimed), .when = HasPet, .moveTo = PetSummoned},
    {.at = At(PetSummoned), .when = HasReached<20005>, .moveTo = GuildUnlocked},
    {.at = Between(GuildPassedOver, FifthNodeWon), .when = HasReached<20006>, .moveTo = FifthNodeWon},
    {.at = At(ThirdHero), .when = AreThreeHeroesFull, .moveTo = PotionUsed},
    {.at = Between(FifthNodeWon, SkillsUnlocked), .unlock = "Unlock_Skill", .moveTo = SkillsUnlocked},
    {.at = At(SkillUpgraded), .unlock = "Unlock_Mine", .moveTo = MineUnlocked},
    {.at = At(MineOpened), .unlock = "Unlock_Assault", .moveTo = AssaultUnlocked},
    {.at = At(AssaultDone), .unlock = "Unlock_Shop", .moveTo = ShopUnlocked},
    {.at = At(ShopOpened), .unlock = "Unlock_Elite", .moveTo = EliteUnlocked},
    {.at = At(EliteOpened), .unlock = "Unlock_Robbery", .moveTo = RobberyUnlocked},
    {.at = At(MineOpened), .unlock = "Unlock_Robbery", .moveTo = RobberyUnlocked},
    {.at = At(RobberyDone), .unlock = "Unlock_Cheer", .moveTo = CheerUnlocked},
    {.at = At(CheerOpened), .unlock = "Unlock_Training", .moveTo = TrainingUnlocked},
    {.at = At(TrainingOpened), .unlock = "Unlock_Crusade", .moveTo = CrusadeUnlocked},
    {.at = At(CrusadeOpened), .unlock = "Unlock_Boss", .moveTo = BossUnlocked},
    {.at = At(BossOpened), .unlock = "Unlock_Artisan", .moveTo = ArtisanUnlocked},
    {.at = At(ArtisanOpened), .unlock = "Unlock_GuildWar", .moveTo = GuildWarUnlocked},
};

// An earlier version of the game counted its lessons by these.
constexpr Stretch OldNumbering{99, 9999};

// Rules with "Tut_06" go with HoldBeginInSilence, so the list stands at its beginning before that
// overlay appears; a new rule with this overlay needs the same action. The last three rules share
// one step: with the note "guildWar" the lesson either ends for want of a guild or shows Nothing,
// and the one without a note scrolls to the end and shows the overlay.
constexpr Rule MainMenuRules[] = {
    {.at = UpTo(NameChanged), .moveTo = NameChanged, .overlay = "Tut_01"},
    {.at = At(SecondHero), .first = HoldBeginInSilence, .overlay = "Tut_06"},
    {.at = At(FirstNodeWon), .overlay = "Tut_10"},
    {.at = At(ItemEquipped), .first = HoldBeginInSilence, .overlay = "Tut_06"},
    {.at = At(SecondNodeWon), .first = HoldBeginInSilence, .overlay = "Tut_06"},
    {.at = At(ThirdNodeWon), .first = StopVoices, .overlay = "Tut_19"},
    {.at = At(TaskClaimed), .overlay = "Tut_24"},
    {.at = At(PetSummoned), .first = HoldBeginInSilence, .overlay = "Tut_06"},
    {.at = At(GuildPassedOver), .first = HoldBeginInSilence, .overlay = "Tut_06"},
    {.at = At(GuildUnlocked), .overlay = "Tut_Guild_03"},
    {.at = At(GuildJoined), .overlay = "Tut_Guild_03"},
    {.at = At(Attended), .overlay = "Tut_Guild_03"},
    {.at = At(AttendanceRewarded), .first = HoldBeginInSilence, .overlay = "Tut_06"},
    {.at = At(FifthNodeWon), .when = LacksThirdHero, .overlay = "Tut_UnlockHero_03"},
    {.at = At(ThirdHero), .when = HasThirdHero, .overlay = "Tut_UseEXP02"},
    {.at = At(SkillsUnlocked), .overlay = "Tut_SkillUp_03"},
    {.at = At(MineUnlocked), .first = NoteFirstMineVisit, .overlay = "Tut_Mine_03"},
    {.at = At(AssaultUnlocked), .first = HoldBegin, .overlay = "Tut_Assault_03"},
    {.at = At(ShopUnlocked), .overlay = "Tut_Shop"},
    {.at = At(ShopOpened), .unlock = "Unlock_Elite", .first = HoldBeginInSilence, .overlay = "Tut_06"},
    {.at = At(RobberyUnlocked), .first = HoldBegin, .overlay = "Tut_Robbery_03"},
    {.at = At(CheerUnlocked), .overlay = "Tut_Cheer_03"},
    {.at = At(TrainingUnlocked), .overlay = "Tut_Training_03"},
    {.at = At(CrusadeUnlocked), .first = HoldEnd, .overlay = "Tut_Challenge_03"},
    {.at = At(BossUnlocked), .first = HoldEnd, .overlay = "Tut_BossFight_03"},
    {.at = At(ArtisanUnlocked), .overlay = "Tut_Artisan_03"},
    {.at = At(GuildWarUnlocked), .note = "guildWar", .when = IsWithoutGuild, .first = EndWithoutGuild},
    {.at = At(GuildWarUnlocked), .note = "guildWar", .overlay = Nothing},
    {.at = At(GuildWarUnlocked), .first = HoldEnd, .overlay = "Tut_GuildWar_03"},
};

// Before the first lesson a player has to say his name. False also for accounts whose numbers mean nothing
// any more.
bool IsReadyToLearn(const Moment& moment) {
    // The old number has to go first. Otherwise the catch-up rules and the comparison below would
    // read it as a step of the present numbering.
    if (OldNumbering.Holds(moment.player.Tutorial())) moment.player.SetTutorial(0);
    // Runs before the tables of the screen, so that they start from the corrected step. For
    // example, a player at NameChanged with two heroes is moved to SecondHero, whose own rule
    // leads on to FirstNodeWon once 20002 is reached.
    Apply(CatchUpRules, moment);
    if (moment.player.Tutorial() < NewAccount) return false;
    // The count of renamings stands for having a name: 0 means that he was never asked or did not
    // finish.
    const bool hasName = moment.player.Stats().Sum.CountRename > 0;
    // The popup takes over from here: this returns false, and the lessons are taken up again by
    // GoOnInVillage when the popup exits.
    if (!hasName) CUxManager::Instance()->ShowPopup("ChangeNamePopup");
    return hasName;
}

// Stays silent for a player who has renamed himself before and opens the popup of his own accord.
void AskForName(const Moment& moment) {
    if (moment.player.Stats().Sum.CountRename == 0) Narrate("Tut_ChangeName");
}
// The moment belongs to the popup here, so the main menu has to be fetched from the manager.
// Without that panel nothing happens.
void GoOnInVillage(const Moment&) {
    if (auto* village = CUxManager::Instance()->GetPanel<CMainMenuPanel>("MainMenuPanel"))
        CTutorialManager::Instance()->LoadTutorialMainMenu(*village, "");
}

// These depend on the popup's coming and going and not on a step, hence Always; the note tells the
// two occasions apart.
constexpr Rule ChangeNameRules[] = {
    {.at = Always, .note = "enter", .first = AskForName},
    {.at = Always, .note = "exit", .first = GoOnInVillage},
};

// For each step listed here the overlay is the one MainMenuRules has for it, so a change to one
// table belongs in the other too. The actions differ, since the list of the main menu cannot be
// moved from here. At ThirdHero, three full heroes mean that the lesson has nothing left to teach,
// and the step moves to PotionUsed.
constexpr Rule LobbyBarRules[] = {
    {.at = At(FirstNodeWon), .first = StopVoices, .overlay = "Tut_10"},
    {.at = At(ThirdNodeWon), .overlay = "Tut_19"},
    {.at = At(TaskClaimed), .overlay = "Tut_24"},
    {.at = At(GuildUnlocked), .overlay = "Tut_Guild_03"},
    {.at = At(FifthNodeWon), .when = LacksThirdHero, .overlay = "Tut_UnlockHero_03"},
    {.at = At(ThirdHero), .when = AreThreeHeroesFull, .moveTo = PotionUsed},
    {.at = At(ThirdHero), .when = HasThirdHero, .overlay = "Tut_UseEXP02"},
    {.at = At(SkillsUnlocked), .unlock = "Unlock_Skill", .overlay = "Tut_SkillUp_03"},
    {.at = At(MineUnlocked), .unlock = "Unlock_Mine", .first = NoteFirstMineVisit, .overlay = "Tut_Mine_03"},
    {.at = At(ShopUnlocked), .overlay = "Tut_Shop"},
    {.at = At(CheerUnlocked), .overlay = "Tut_Cheer_03"},
    {.at = At(TrainingUnlocked), .unlock = "Unlock_Training", .overlay = "Tut_Training_03"},
    {.at = At(CrusadeUnlocked), .unlock = "Unlock_Crusade", .overlay = "Tut_Challenge_03"},
    {.at = At(ArtisanUnlocked), .overlay = "Tut_Artisan_03"},
};

}  // namespace

// Only the main menu names a gate. The popup must not have this one: it is what a player without a
// name is sent to, and the gate would turn him away.
std::span<const ScreenRules> OfVillage() {
    static constexpr ScreenRules All[] = {
        {"MainMenuPanel", MainMenuRules, IsReadyToLearn},
        {"ChangeNamePopup", ChangeNameRules},
        {"HUDPanel", LobbyBarRules},
    };
    // The span only points at the array, which is static so that it outlives the call.
    return All;
}

}  // namespace MenuRules
