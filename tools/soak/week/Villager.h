#pragma once

#include "../evening/Newcomer.h"

// The newcomer has stayed. Day by day he goes to every place that has opened to him, plays what is played
// there, and spends what he has earned.
class Villager : public Newcomer {
public:
    using Newcomer::Newcomer;

    // To every place that is open, up the road until he is tired, and to what has opened meanwhile.
    void SpendAnHour();
    // To the places that open from that level on, and home again.
    void MakeRounds(int firstLevel = 1);
    // The game is closed, and opened again at that second of the day.
    void ComeBackAt(double secondOfDay);

private:
    struct Visit {
        const char* place;
        int level;  // that opens it
        void (Villager::*act)();
    };
    static const Visit Visits[];

    using Newcomer::Press;
    Villager& Press(std::string_view what);
    // Closes whatever has popped up.
    Villager& Shut();
    void Leave();
    static bool Owns(std::string_view currency, int amount);
    // It can be tapped and is not grey.
    bool IsReady(std::string_view button) const;

    // The village: Villager.Village.cpp

    void ReadPost();
    void ReadNotices();
    void Talk();
    void DigInMine();
    void GoToMarket();
    void BuyAll(std::string_view stall);
    bool CanPay(std::string_view price) const;
    // To a screen of his strongest hero.
    void TakeHeroTo(std::string_view tab);
    void Drill();
    void SetGems();
    void SetGemsOf(std::string_view element);
    void FeedGem(const std::string& socket);

    // Against others: Villager.Rivals.cpp

    // The strongest three, and two pets.
    void SendTeam();
    void SendThreeTeams();
    // Like cards, to so many teams, those who are in none yet; this one gets the first.
    void Deal(size_t teams, int places);
    // Until its result is on the screen. Whether he has won.
    bool SeeThrough(const std::string& result);
    void StormPalisades();
    void StrengthenPalisades();
    void FightOnGreen();
    void GoScrumping();
    void WinCastles();
    // A siege takes more than his first team.
    void TrainReserves();
    void VisitCastles();

    // With his guild: Villager.Guild.cpp

    void MeetGuild();
    void DonateToGuild();
    void FightMiller();
    void GoToWar();

    // On the road: Villager.Errands.cpp

    void RunCrusade();
    void FightElite();
    // The easiest that he has not won yet. False when there is none, or he has to rest or to grow first.
    bool FightNextElite();
    // At the first node that he has won without all three.
    bool EarnStars(int lastWon);
    bool Train(int lastWon) override;

    // After a defeat, or a win that was too close.
    int mPowerForElite = 0, mPowerForStars = 0;
};
