/*
 * Leads a player through the guild list, the guild hall and the attendance reward by matching
 * screen notes to overlays. Progress changes here just twice: leaving the list while still at
 * GuildUnlocked sets GuildPassedOver, and the reward popup sets AttendanceRewarded.
 */
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "tutorial/menus/MenuRules.h"

using namespace TutorialSteps;

namespace MenuRules {

namespace {

constexpr Rule GuildListRules[] = {
    {.at = At(GuildUnlocked), .note = "enter", .overlay = "Tut_Guild_04"},
    {.at = At(GuildUnlocked), .note = "applyComplete", .overlay = Nothing},
    {.at = At(GuildUnlocked), .note = "exit", .moveTo = GuildPassedOver, .overlay = Nothing},
};

constexpr Rule GuildHallRules[] = {
    {.at = Before(AttendanceRewarded), .note = "enter", .overlay = "Tut_Guild_05"},
    {.at = At(GuildJoined), .note = "tabMember", .overlay = "Tut_Guild_06"},
    {.at = At(Attended), .note = "tabMember", .overlay = "Tut_Guild_07"},
    {.at = At(Attended), .note = "attend", .overlay = "Tut_Guild_07"},
};

bool HasRewardToTake(const Moment& moment) {
    const auto me = moment.player.Guild().MyInfo;
    const auto today = me ? me->GetTodayHistory() : nullptr;
    return today && today->IsHasAttendenceReward();
}

// The order matters: while a reward waits, the first rule holds and progress stays at Attended.
// Once it is gone, or there is no member info or history, the second ends the lesson.
constexpr Rule AttendanceRules[] = {
    {.at = At(Attended), .when = HasRewardToTake, .overlay = "Tut_Guild_08"},
    {.at = At(Attended), .moveTo = AttendanceRewarded, .overlay = Nothing},
};

}  // namespace

std::span<const ScreenRules> OfGuild() {
    static constexpr ScreenRules All[] = {
        {"GuildsPanel", GuildListRules},
        {"GuildPanel", GuildHallRules},
        {"GuildAttendanceRewardPopup", AttendanceRules},
    };
    return All;
}

}  // namespace MenuRules
