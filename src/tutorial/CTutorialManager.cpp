/*
 * Keeps the tutorial progress, one number in ZUserProfile, and moves it forward. Screens send
 * notes to SaveTutorialCheckPoint, which looks for a rule that fits both the note and the present
 * progress; a campaign victory is judged by rules of its own. Either way the checkpoint ends in
 * _SaveTutorialCheckPoint, which writes the profile and queues the step for the account.
 * LoadTutorialMainMenu hands the profile to the menu rules, which decide what a screen shows.
 */
#include "tutorial/CTutorialManager.h"

#include "data/CUserCache.Account.h"
#include "match/MatchRecords.h"
#include "match/modes/campaign/CTutorialCampaign.h"
#include "model/account/AccountRows.h"
#include "model/campaign/ZCampaign.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"
#include "tutorial/menus/MenuRules.h"
#include "ui/framework/CUxBase.h"

#include <boost/json.hpp>

using namespace TutorialSteps;

namespace {

// Ties a note to the stretch of progress in which it counts and to the checkpoint it then leads
// to. A rule without an analytics step sends no report.
struct NoteRule {
    std::string_view note;
    Stretch when;
    int checkPoint;
    std::string_view analyticsStep = "";
};

// A note can have several rules, told apart by their stretches: "useLotteryTicket" leads to
// SecondHero at NameChanged and to ThirdHero at FifthNodeWon. Where no stretch holds, the note
// changes nothing.
constexpr NoteRule NoteRules[] = {
    {"changeNameFirstTime", Before(NameChanged), NameChanged},
    {"useLotteryTicket", At(NameChanged), SecondHero},
    {"useLotteryTicket", At(FifthNodeWon), ThirdHero, "05002_GetThirdHero"},
    {"equipFirstItem", At(FirstNodeWon), ItemEquipped},
    {"receiveFirstAchivement_m1001", At(ThirdNodeWon), TaskClaimed},
    {"summonFirstPet", At(TaskClaimed), PetSummoned},
    {"joinGuild", Before(GuildJoined), GuildJoined},
    {"guildAttend", At(GuildJoined), Attended, "04001_RollUp"},
    {"guildReceiveAttendance", At(Attended), AttendanceRewarded, "04001_GetReward"},
    {"useExp", At(ThirdHero), PotionUsed, "05003_UseEXPpotion"},
    {"skillUp", At(SkillsUnlocked), SkillUpgraded},
    {"mine", UpTo(MineUnlocked), MineOpened},
    {"firstAssaultV2Match", UpTo(AssaultUnlocked), AssaultStarted},
    {"firstUsingAssaultV2Item", At(AssaultStarted), AssaultDone},
    {"firstAssaultV2MatchEnd", UpTo(AssaultDone), AssaultDone},
    {"assaultV2", Between(AssaultScreen, AssaultDone), AssaultDone},
    {"shop", Between(AssaultUnlocked, ShopOpened), ShopOpened},
    {"elite", At(EliteUnlocked), EliteOpened},
    {"robbery", Between(RobberyUnlocked, RobberyDone), RobberyDone},
    {"cheer", At(CheerUnlocked), CheerOpened},
    {"training", At(TrainingUnlocked), TrainingOpened},
    {"crusade", At(CrusadeUnlocked), CrusadeOpened},
    {"boss", At(BossUnlocked), BossOpened},
    {"artisan", At(ArtisanUnlocked), ArtisanOpened},
    {"guildWar", At(GuildWarUnlocked), Finished},
};

// What a victory in the campaign has to bring about.
struct Victory {
    int node;
    // Taken after the win has been entered: the first win of 20001 leaves 20002 here.
    int highestNode;
    int level;
};

// The first that holds counts. Each asks for the first win of a node, for a node that is open, or for the
// level of a feature.
struct VictoryRule {
    Stretch when;
    int checkPoint;
    // A 0 here or in `opens` means that the rule does not ask for it. `unlock` counts when both
    // are 0.
    int firstWinOf = 0;
    int opens = 0;
    std::string_view unlock = "";

    bool IsMetBy(const Victory& victory) const {
        // For 20001 the highest node must be 20002. A replay at a highest node of 20003 fails,
        // though the same node was fought.
        if (firstWinOf != 0) return victory.node == firstWinOf && victory.highestNode == firstWinOf + 1;
        if (opens != 0) return victory.highestNode >= opens;
        return victory.level >= CTutorialManager::_GetUnlockLevel(unlock);
    }
};

// The order matters, because stretches overlap and the upper rule wins. If a level opens both
// skills and the mine before either is reached, and no rule above applies, this victory saves
// SkillsUnlocked and the mine has to wait for a later one.
constexpr VictoryRule VictoryRules[] = {
    {.when = At(SecondHero), .checkPoint = FirstNodeWon, .firstWinOf = 20001},
    {.when = At(ItemEquipped), .checkPoint = SecondNodeWon, .firstWinOf = 20002},
    {.when = At(SecondNodeWon), .checkPoint = ThirdNodeWon, .firstWinOf = 20003},
    {.when = Between(PetSummoned, GuildUnlocked), .checkPoint = GuildUnlocked, .unlock = "Unlock_Guild"},
    {.when = Before(FifthNodeWon), .checkPoint = FifthNodeWon, .opens = 20006},
    {.when = Before(SkillsUnlocked), .checkPoint = SkillsUnlocked, .unlock = "Unlock_Skill"},
    {.when = Before(MineUnlocked), .checkPoint = MineUnlocked, .unlock = "Unlock_Mine"},
    {.when = Before(AssaultUnlocked), .checkPoint = AssaultUnlocked, .unlock = "Unlock_Assault"},
    {.when = At(AssaultDone), .checkPoint = ShopUnlocked, .unlock = "Unlock_Shop"},
    {.when = At(ShopOpened), .checkPoint = EliteUnlocked, .unlock = "Unlock_Elite"},
    {.when = At(EliteOpened), .checkPoint = RobberyUnlocked, .unlock = "Unlock_Robbery"},
    {.when = At(RobberyDone), .checkPoint = CheerUnlocked, .unlock = "Unlock_Cheer"},
    {.when = At(CheerOpened), .checkPoint = TrainingUnlocked, .unlock = "Unlock_Training"},
    {.when = At(TrainingOpened), .checkPoint = CrusadeUnlocked, .unlock = "Unlock_Crusade"},
    {.when = At(CrusadeOpened), .checkPoint = BossUnlocked, .unlock = "Unlock_Boss"},
    {.when = At(BossOpened), .checkPoint = ArtisanUnlocked, .unlock = "Unlock_Artisan"},
    {.when = At(ArtisanOpened), .checkPoint = GuildWarUnlocked, .unlock = "Unlock_GuildWar"},
};

// Several steps may share a checkpoint: the three that begin with "02004_Note1_" give
// FirstNodeWon. GetTutorialCode compares whole names, so "(1st)" is part of the key.
constexpr std::pair<std::string_view, int> AnalyticsSteps[] = {
    {"02003_GetSecondHero", SecondHero},
    {"02004_Note1_01_Enter(1st)", FirstNodeWon},
    {"02004_Note1_02_UseUlti(1st)", FirstNodeWon},
    {"02004_Note1_03_Finish(1st)", FirstNodeWon},
    {"02005_EquipFirstItem", ItemEquipped},
    {"02006_Node2_01_Enter(1st)", SecondNodeWon},
    {"02006_Node2_02_UseMovement(1st)", SecondNodeWon},
    {"02006_Node2_03_Finish(1st)", SecondNodeWon},
    {"03001_FinishNode3(1st)", ThirdNodeWon},
    {"03002_FinishNode4(1st)", ThirdNodeWon},
    {"03003_SummonPet1", PetSummoned},
    {"03004_JoinGuildSuccess", GuildJoined},
    {"04001_RollUp", Attended},
    {"04001_GetReward", AttendanceRewarded},
    {"05001_Node5_01_Enter(1st)", FifthNodeWon},
    {"05001_Node5_02_Finish(1st)", FifthNodeWon},
    {"05002_GetThirdHero", ThirdHero},
    {"05003_UseEXPpotion", PotionUsed},
};

int Progress() {
    const ZUserProfile* player = ZUserProfile::Instance();
    return player ? player->Tutorial() : 0;
}

std::optional<int> CheckPointOfVictory(const ZUserProfile& player) {
    const Victory victory{NodeJustFought(player), player.Campaign().HighestNodeID, player.Level()};
    for (const VictoryRule& rule : VictoryRules) {
        if (rule.when.Holds(player.Tutorial()) && rule.IsMetBy(victory)) return rule.checkPoint;
    }
    return std::nullopt;
}

}  // namespace

bool TutorialSteps::IsBrandNew(const ZUserProfile& player) {
    // The progress alone does not decide: an account with some experience or a hero is no longer
    // brand new.
    return player.Tutorial() == NewAccount && player.Level() == 1 && player.Exp() == 0 &&
           player.ListHero().empty();
}

int TutorialSteps::NodeJustFought(const ZUserProfile& player) {
    const auto& match = CDataManager::Instance()->CampaignMatchInfo;
    // Without a match record the win is taken to be that of the node before the highest, so 20004
    // gives 20003. The first-win test of VictoryRule then compares numbers that fit each other by
    // construction.
    return match && match->NodeInfo ? match->NodeInfo->_ID : player.Campaign().HighestNodeID - 1;
}

// Defined in this source because the unique_ptr to CTutorialCampaign needs the complete class to
// destroy it, and the header just declares that class.
CTutorialManager::CTutorialManager() = default;
CTutorialManager::~CTutorialManager() = default;

void CTutorialManager::SaveTutorialCheckPoint(std::string_view note, bool isFlushRightNow, bool isHideTut) {
    // Hides the overlay even if the note turns out to change nothing.
    if (isHideTut) HideTutorial();
    const ZUserProfile* player = ZUserProfile::Instance();
    // NoteRules has no entry for this note, so the loop below does nothing more for it.
    if (player && note == "campaignVictory") {
        if (const auto checkPoint = CheckPointOfVictory(*player))
            _SaveTutorialCheckPoint(*checkPoint, isFlushRightNow);
    }
    for (const NoteRule& rule : NoteRules) {
        if (rule.note != note || !rule.when.Holds(Progress())) continue;
        if (!rule.analyticsStep.empty())
            CAnalyticTrackingMethod::_SendProgressionTutorialAnalyticReport(rule.analyticsStep);
        // Returning after the first match keeps the progress just saved from satisfying a further
        // rule in the same call. The analytics report has gone out by then and does not depend on
        // the save.
        return _SaveTutorialCheckPoint(rule.checkPoint, isFlushRightNow);
    }
}

void CTutorialManager::_SaveTutorialCheckPoint(int checkPoint, bool isFlushRightNow) {
    // A checkpoint equal to the progress passes, so that step is queued once more; a lower one is
    // dropped.
    if (Progress() < NewAccount || checkPoint < Progress()) return;
    ZUserProfile::Instance()->SetTutorial(checkPoint);
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::Tutorial, {{"step", checkPoint}});
    // Should it fail, the next checkpoint carries the server forward.
    if (isFlushRightNow) ZAccount::Instance()->FlushAction(nullptr);
}

void CTutorialManager::LoadTutorialMainMenu(CUxBase& screen, std::string_view note) {
    ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    using namespace MenuRules;
    const Moment moment{screen, note, *player};
    for (const auto family : {OfVillage(), OfRoad(), OfHeroes(), OfGuild(), OfModes()}) {
        const auto found = std::ranges::find(family, screen.Name, &ScreenRules::screen);
        if (found == family.end()) continue;
        // A rule set without `begins` has no condition. If `begins` refuses, the search still
        // ends, and later families are not asked about this screen.
        if (!found->begins || found->begins(moment)) Apply(found->rules, moment);
        return;
    }
}

int CTutorialManager::GetTutorialCode(std::string_view content) {
    for (const auto& [step, checkPoint] : AnalyticsSteps) {
        if (step == content) return checkPoint;
    }
    return 0;
}

bool CTutorialManager::IsTutorialCampaignNode() { return Progress() < FifthNodeWon; }

bool CTutorialManager::IsTutorialLottery() { return Between(NameChanged, ThirdHero).Holds(Progress()); }

bool CTutorialManager::IsTutorialAssaultMatching() {
    return Between(AssaultUnlocked, AssaultStarted).Holds(Progress());
}

bool CTutorialManager::IsTutorialRobberyMatching() {
    return Between(RobberyUnlocked, RobberyDone).Holds(Progress());
}

int CTutorialManager::_GetUnlockLevel(std::string_view mode) {
    const auto row = CDataManager::Instance()->GetUnlockProgression(mode);
    return row ? row->Level : 1;
}

bool CTutorialManager::_CheckHeroMaxLevel(int num) {
    const ZUserProfile* player = ZUserProfile::Instance();
    const auto limits = player ? player->LevelInfo() : nullptr;
    // Without heroes the answer is false even for a `num` of 0, which the count below would
    // accept.
    if (!limits || player->ListHero().empty()) return false;
    const auto isCapped = [&](const auto& hero) { return hero->Level() >= limits->LimitHeroLevel; };
    // With a limit of 20, heroes at levels 20, 20 and 15 count as 2: enough for a `num` of 2, too
    // few for 3.
    return std::ranges::count_if(player->ListHero(), isCapped) >= num;
}

void CTutorialManager::_SetCampaignDefaultTeamAttack() {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    // Sorted as a copy, so the profile keeps its own order.
    ZUserProfile::Characters heroes = player->ListHero();
    // Together with the reversal this puts the highest formation first, and equal ones in the
    // reverse of their order in the profile: formations 2, 1, 2 of heroes A, B, C give C, A, B. A
    // hero without Info counts as 0.
    std::ranges::stable_sort(heroes, {},
                             [](const auto& hero) { return hero->Info() ? hero->Info()->Formation() : 0; });
    std::ranges::reverse(heroes);
    std::vector<std::string> party;
    for (const auto& hero : heroes) party.push_back(hero->_ID());

    CUserCache::SetActiveAuto(false);
    // Has to come before the new party is stored, or it would be cleared along with the old ones.
    // The index then selects party 0, the one written last.
    CUserCache::ClearCampaignTeamParties();
    CUserCache::SetCampaignTeamPartyIndex(0);
    CUserCache::SetCampaignTeamParty(party, 0);
}
