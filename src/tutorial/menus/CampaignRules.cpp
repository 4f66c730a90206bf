/*
 * Sets out in tables what the tutorial does on the screens along the campaign: which overlay
 * belongs to a checkpoint, what is unlocked, what is done first and where progress moves to. A row
 * is tied to a stretch of the player's progress and may add a condition. Small functions do what
 * plain data cannot, such as opening a single node or looking at the party. The tables depend on
 * each other, since a row on one screen can move progress to the number that a row on another
 * screen waits for. OfRoad pairs them with the names of their screens.
 */
#include "data/CUserCache.Account.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tutorial/CTutorialManager.h"
#include "tutorial/menus/MenuRules.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/campaign/CCampaignMapPanel.h"
#include "ui/screens/campaign/CCampaignNodeInfoPanel.h"

using namespace TutorialSteps;

namespace MenuRules {

namespace {

// The cast throws if the screen is not the campaign map, so the functions built on this belong in
// MapRules alone.
CCampaignMapPanel& Map(const Moment& moment) { return dynamic_cast<CCampaignMapPanel&>(moment.screen); }

// The node is a template argument so that each node gets a function of its own that takes just the
// Moment, which is the form a row needs.
template <int Node>
void OpenOnly(const Moment& moment) {
    Map(moment).SetTutorialSelectNodeCondition(Node, true);
}
template <int Node>
void SendEverybodyTo(const Moment& moment) {
    // The default team is set before the node is opened. Nodes 20001 to 20003 go this way; 20004
    // and 20005 use OpenOnly and leave the party as the player has it.
    CTutorialManager::_SetCampaignDefaultTeamAttack();
    OpenOnly<Node>(moment);
}
void SendEverybodyToFirstNode(const Moment& moment) {
    CUserCache::SetAlmighty(true);
    SendEverybodyTo<20001>(moment);
}
// Clicks back twice without looking at which chapter is open. The row for EliteUnlocked runs it
// along with its overlay.
void ShowFirstChapter(const Moment& moment) {
    Map(moment).OnClickPrev();
    Map(moment).OnClickPrev();
}

// Where a row has a range, both ends count: {PotionUsed, SkillsUnlocked} fits 150000 as well as
// 160000, and moveTo brings the player to 160000 from anywhere in between. Node 20005 has two rows
// because two ways lead there: 90001 after passing over the guild, and 120000 after the attendance
// reward.
constexpr Rule MapRules[] = {
    {.at = At(SecondHero), .first = SendEverybodyToFirstNode, .overlay = "Tut_Node_1"},
    {.at = At(FirstNodeWon), .overlay = "Tut_09"},
    {.at = At(ItemEquipped), .first = SendEverybodyTo<20002>, .overlay = "Tut_Node_2"},
    {.at = At(SecondNodeWon), .first = SendEverybodyTo<20003>, .overlay = "Tut_Node_3"},
    {.at = At(ThirdNodeWon), .overlay = "Tut_18"},
    {.at = At(PetSummoned), .first = OpenOnly<20004>, .overlay = "Tut_Node_4"},
    {.at = At(GuildUnlocked), .overlay = "Tut_Guild_02"},
    {.at = At(GuildPassedOver), .first = OpenOnly<20005>, .overlay = "Tut_Node_5"},
    {.at = At(AttendanceRewarded), .first = OpenOnly<20005>, .overlay = "Tut_Node_5"},
    {.at = At(FifthNodeWon), .when = LacksThirdHero, .overlay = "Tut_UnlockHero_02"},
    {.at = {PotionUsed, SkillsUnlocked},
     .unlock = "Unlock_Skill",
     .moveTo = SkillsUnlocked,
     .overlay = "Tut_SkillUp_02"},
    {.at = {SkillUpgraded, MineUnlocked},
     .unlock = "Unlock_Mine",
     .moveTo = MineUnlocked,
     .overlay = "Tut_Mine_02"},
    {.at = At(AssaultUnlocked), .unlock = "Unlock_Assault", .overlay = "Tut_Assault_02"},
    {.at = At(EliteUnlocked), .unlock = "Unlock_Elite", .first = ShowFirstChapter, .overlay = "Tut_Elite_02"},
    {.at = At(RobberyUnlocked), .unlock = "Unlock_Robbery", .overlay = "Tut_Robbery_02"},
    {.at = At(CheerUnlocked), .unlock = "Unlock_Cheer", .overlay = "Tut_Cheer_02"},
    {.at = At(TrainingUnlocked), .unlock = "Unlock_Training", .overlay = "Tut_Training_02"},
    {.at = At(CrusadeUnlocked), .unlock = "Unlock_Crusade", .overlay = "Tut_Challenge_02"},
    {.at = At(BossUnlocked), .unlock = "Unlock_Boss", .overlay = "Tut_BossFight_02"},
    {.at = At(ArtisanUnlocked), .unlock = "Unlock_Artisan", .overlay = "Tut_Artisan_02"},
    {.at = At(GuildWarUnlocked), .overlay = "Tut_GuildWar_02"},
};

bool IsWithoutPet(const Moment&) { return !CUserCache::CheckPetInCurrentParty(); }
bool BeginsChapter(const Moment& moment) {
    // Belongs to the node info panel alone, since the cast throws on another screen. Without a
    // normal node the answer is no.
    const auto& node = dynamic_cast<CCampaignNodeInfoPanel&>(moment.screen).NormalNodeInfo();
    return node && (node->_ID == 20001 || node->_ID == 22001);
}

// The choice of a pet is a detour from PetSummoned. A party without a pet is sent from 80000 to
// 80001, PartyRules leads on to 80004, and the row for PetChosen brings progress back to 80000.
// With a pet in the party IsWithoutPet then fails, so the detour does not start again; without one
// it does.
constexpr Rule NodeInfoRules[] = {
    {.at = At(SecondHero), .overlay = "Tut_07"},
    {.at = At(PetSummoned), .when = IsWithoutPet, .moveTo = ChoosingPet, .overlay = "Tut_ChooesNewPet_01"},
    {.at = At(PetChosen), .moveTo = PetSummoned, .overlay = Nothing},
    {.at = At(EliteUnlocked),
     .note = "tab_normal",
     .unlock = "Unlock_Elite",
     .when = BeginsChapter,
     .overlay = "Tut_Elite_03"},
    {.at = Always, .note = "tab_elite", .overlay = Nothing},
};

// Each row moves progress to the number that the next one waits for, from 80001 to 80004. A new
// step has to fit into this chain, or the rows after it are not reached.
constexpr Rule PartyRules[] = {
    {.at = At(ChoosingPet), .moveTo = InParty, .overlay = "Tut_ChooseNewPet_02"},
    {.at = At(InParty), .moveTo = AmongPets, .overlay = "Tut_ChooseNewPet_03"},
    {.at = At(AmongPets), .moveTo = PetChosen, .overlay = "Tut_ChooseNewPet_04"},
};

// A checkpoint can still stand when another node is fought, so the first three rows also ask which
// battle was just won. The last asks whether the third hero is still lacking.
constexpr Rule VictoryRules[] = {
    {.at = At(FirstNodeWon), .when = HasJustWon<20001>, .overlay = "Tut_08"},
    {.at = At(SecondNodeWon), .when = HasJustWon<20002>, .overlay = "Tut_16"},
    {.at = At(ThirdNodeWon), .when = HasJustWon<20003>, .overlay = "Tut_17"},
    {.at = At(FifthNodeWon), .when = LacksThirdHero, .overlay = "Tut_UnlockHero_01"},
};

// Needs a current scene, since the result is dereferenced at once.
bool IsAfterBattle(const Moment&) {
    return CUxManager::Instance()->GetCurrentUxScene()->kind == CUxScene::Kind::Battle;
}

// The overlays for the second, third and fifth node are the same as in VictoryRules, so the lesson
// is at hand on either popup. No row here moves progress; that is left to other screens, such as
// the map with its rows for skills and the mine.
constexpr Rule LevelUpRules[] = {
    {.at = At(SecondNodeWon), .when = HasJustWon<20002>, .overlay = "Tut_16"},
    {.at = At(ThirdNodeWon), .when = HasJustWon<20003>, .overlay = "Tut_17"},
    {.at = At(GuildUnlocked), .overlay = "Tut_Guild_01"},
    {.at = At(FifthNodeWon), .when = LacksThirdHero, .overlay = "Tut_UnlockHero_01"},
    {.at = At(SkillsUnlocked), .overlay = "Tut_SkillUp_01"},
    {.at = At(MineUnlocked), .unlock = "Unlock_Mine", .overlay = "Tut_Mine_01"},
    {.at = At(AssaultUnlocked), .unlock = "Unlock_Assault", .overlay = "Tut_Assault_01"},
    {.at = At(EliteUnlocked), .unlock = "Unlock_Elite", .overlay = "Tut_Elite_01"},
    {.at = At(RobberyUnlocked), .unlock = "Unlock_Robbery", .overlay = "Tut_Robbery_01"},
    {.at = At(CheerUnlocked), .unlock = "Unlock_Cheer", .overlay = "Tut_Cheer_01"},
    {.at = At(TrainingUnlocked), .unlock = "Unlock_Training", .overlay = "Tut_Training_01"},
    {.at = At(CrusadeUnlocked), .unlock = "Unlock_Crusade", .overlay = "Tut_Challenge_01"},
    {.at = At(BossUnlocked), .unlock = "Unlock_Boss", .overlay = "Tut_BossFight_01"},
    {.at = At(ArtisanUnlocked), .unlock = "Unlock_Artisan", .overlay = "Tut_Artisan_01"},
    {.at = At(GuildWarUnlocked), .unlock = "Unlock_GuildWar", .overlay = "Tut_GuildWar_01"},
};

// A raid may bring a level, and that a lesson.
constexpr Rule RaidRules[] = {
    {.at = {PotionUsed, SkillsUnlocked},
     .unlock = "Unlock_Skill",
     .moveTo = SkillsUnlocked,
     .overlay = "Tut_SkillUp_02"},
    {.at = {SkillUpgraded, MineUnlocked},
     .unlock = "Unlock_Mine",
     .moveTo = MineUnlocked,
     .overlay = "Tut_Mine_02"},
    {.at = {MineOpened, AssaultUnlocked},
     .unlock = "Unlock_Assault",
     .moveTo = AssaultUnlocked,
     .overlay = "Tut_Assault_02"},
    {.at = At(AssaultDone), .unlock = "Unlock_Shop", .moveTo = ShopUnlocked},
    {.at = At(ShopOpened), .unlock = "Unlock_Elite", .moveTo = EliteUnlocked},
    {.at = {EliteOpened, RobberyUnlocked},
     .unlock = "Unlock_Robbery",
     .moveTo = RobberyUnlocked,
     .overlay = "Tut_Robbery_02"},
    {.at = {RobberyDone, CheerUnlocked},
     .unlock = "Unlock_Cheer",
     .moveTo = CheerUnlocked,
     .overlay = "Tut_Cheer_02"},
    {.at = {CheerOpened, TrainingUnlocked},
     .unlock = "Unlock_Training",
     .moveTo = TrainingUnlocked,
     .overlay = "Tut_Training_02"},
    {.at = {TrainingOpened, CrusadeUnlocked},
     .unlock = "Unlock_Crusade",
     .moveTo = CrusadeUnlocked,
     .overlay = "Tut_Challenge_02"},
    {.at = {CrusadeOpened, BossUnlocked},
     .unlock = "Unlock_Boss",
     .moveTo = BossUnlocked,
     .overlay = "Tut_BossFight_02"},
    {.at = {BossOpened, ArtisanUnlocked},
     .unlock = "Unlock_Artisan",
     .moveTo = ArtisanUnlocked,
     .overlay = "Tut_Artisan_02"},
    {.at = {ArtisanOpened, GuildWarUnlocked},
     .unlock = "Unlock_GuildWar",
     .moveTo = GuildWarUnlocked,
     .overlay = "Tut_GuildWar_02"},
};

}  // namespace

std::span<const ScreenRules> OfRoad() {
    // Static, because the span that is returned must outlive the call. Only the level-up popup has
    // a condition on its whole table, which keeps it to battles. RaidRules has its own rows for a
    // level gained by a raid, and each of them moves progress: at 195000, between MineOpened and
    // AssaultUnlocked, the player is taken to 200000.
    static constexpr ScreenRules All[] = {
        {"CampaignMapPanel", MapRules},
        {"CampaignNodeInfoPanel", NodeInfoRules},
        {"TeamSelectionPanel", PartyRules},
        {"CampaignVictoryPopup", VictoryRules},
        {"UpAccPopup", LevelUpRules, IsAfterBattle},
        {"RaidPopup", RaidRules},
    };
    return All;
}

}  // namespace MenuRules
