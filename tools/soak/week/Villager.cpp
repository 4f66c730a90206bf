/*
 * Leads him through an hour of play: a round of the places, the road, then a second round of what
 * the road has opened. The table of visits gives each place its level and the method to call, and
 * after each visit Leave brings him home, so the next can start from there. A failed test stops
 * all further visits. Shut, Owns and IsReady are the small helpers that the visits share.
 */
#include "Villager.h"

#include "engine/scene/SceneObject.h"
#include "model/profile/ZUserProfile.h"
#include "support/LogIn.h"
#include "ui/framework/buttons/CUxButton.h"

// The order is that of the visits, not of the levels: market, drill barn and artisan come last,
// after the places that earn.
const Villager::Visit Villager::Visits[] = {
    {"the post", 1, &Villager::ReadPost},
    {"the notice board", 1, &Villager::ReadNotices},
    {"the chat", 2, &Villager::Talk},
    {"the guildhall", 5, &Villager::MeetGuild},
    {"the mine", 8, &Villager::DigInMine},
    {"the palisades", 9, &Villager::StormPalisades},
    {"the green", 10, &Villager::FightOnGreen},
    {"an elite", 11, &Villager::FightElite},
    {"castles that can be won", 14, &Villager::WinCastles},
    {"the castles", 16, &Villager::VisitCastles},
    {"the orchards", 12, &Villager::GoScrumping},
    {"the camp", 15, &Villager::RunCrusade},
    {"the mill", 16, &Villager::FightMiller},
    {"the fort", 18, &Villager::GoToWar},
    {"the market", 10, &Villager::GoToMarket},
    {"the drill barn", 14, &Villager::Drill},
    {"the artisan", 17, &Villager::SetGems},
};

void Villager::SpendAnHour() {
    MakeRounds();
    const int level = Level();
    Travel();
    // From level 12 to 14 on the road, this calls only on places that open at 13 or 14, such as
    // the drill barn.
    MakeRounds(level + 1);
}

void Villager::MakeRounds(int firstLevel) {
    RunErrands();
    SpendSpoils();
    for (const Visit& visit : Visits) {
        SCOPED_TRACE(visit.place);
        // The level is read anew for each place, so one gained on the way opens those further down
        // in the same round.
        if (visit.level < firstLevel || Level() < visit.level || testing::Test::HasFailure()) continue;
        (this->*visit.act)();
        Leave();
    }
}

void Villager::ComeBackAt(double secondOfDay) {
    constexpr double Day = 24 * 3600;
    const double now = static_cast<double>(clock.utc / engine::TicksPerSecond);
    // Adding a day keeps the difference positive, and the outer fmod cuts it below a day. At
    // 20:30, 7:00 is 25200 - 73800 + 86400 = 37800 seconds away; at 10:00, 18:30 is 8.5 hours
    // away, not 32.5.
    StayAway(*this, std::fmod(secondOfDay - std::fmod(now, Day) + Day, Day));
    GoHome();
}

Villager& Villager::Press(std::string_view what) {
    Newcomer::Press(what);
    return *this;
}

Villager& Villager::Shut() {
    // The first that can be tapped wins, so a question is declined with No before anything else is
    // tried.
    constexpr const char* WaysOut[] = {
        "No", "Close", "PopupReward/Confirm", "PopupCollectMine/ConfirmBtn", "Onward", "Exit", "Button_1"};
    const auto reach = [this](const char* way) { return CanTap(way); };
    // A plus sign in the screen's name tells that something lies on top. Several layers are closed
    // one by one, and if no way out can be tapped they stay.
    while (Screen().find('+') != std::string::npos && !testing::Test::HasFailure()) {
        const auto way = std::ranges::find_if(WaysOut, reach);
        if (way == std::end(WaysOut)) break;
        Press(*way);
    }
    return *this;
}

void Villager::Leave() {
    Shut();
    GoHome();
}

bool Villager::Owns(std::string_view currency, int amount) {
    return ZUserProfile::GetCurrencyValueByString(currency) >= amount;
}

bool Villager::IsReady(std::string_view button) const {
    // Find is asked only for what can be tapped, and a thing without this kind of button counts as
    // not ready.
    const auto* found = CanTap(button) ? Find(button)->Get<CUxButton>() : nullptr;
    return found && !found->IsGray();
}
