/*
 * Picks teams and fights other players, bosses and castles with them. A visit checks tickets and
 * costs first, then sends one team or three, and SeeThrough plays the battle to its result and
 * closes it. The choice of three teams rests on cards already taken being marked as selected, so
 * the teams have to be dealt one after another.
 */
#include "Villager.h"

#include "engine/scene/SceneObject.h"
#include "ui/framework/cells/CUxButtonCharacter.h"

namespace {

constexpr float LongestBattle = 400;

}  // namespace

// Heroes are picked before the pet tab is opened, and a question that may follow Go is answered
// with Yes.
void Villager::SendTeam() {
    WaitFor("Selection/Go");
    PickStrongest(HeroPlaces);
    Press("TabPet").PickStrongest(PetPlaces);
    Press("Selection/Go");
    if (CanTap("Yes")) Press("Yes");
}

// Those who went the last time still stand there. Go leads to the next team that is empty, or on.
void Villager::SendThreeTeams() {
    WaitFor("Selection/Go");
    // The count falls for each screen, filled or not, and tells Deal how many teams still have to
    // share the cards. The loop ends early once Go can no longer be tapped.
    for (size_t teams = 3; teams > 0 && CanTap("Selection/Go"); --teams) {
        // A power of zero marks an empty team; one that still stands is sent as it is.
        if (Number("Selection/Power/Power") == 0) {
            Press("TabHero").Deal(teams, HeroPlaces);
            Press("TabPet").Deal(teams, PetPlaces);
        }
        Press("Selection/Go");
        if (CanTap("Yes")) Press("Yes");
    }
}

// Cards already in a team drop out first, then each teams-th of the rest is taken. With nine cards
// and three places, teams = 3 takes 1, 4, 7; teams = 2 then takes 2, 5, 8 from what is left; teams
// = 1 takes 3, 6, 9.
void Villager::Deal(size_t teams, int places) {
    std::vector<CUxButtonCharacter*> cards = Offers();
    std::erase_if(cards, [](const CUxButtonCharacter* card) { return card->IsSelected(); });
    for (size_t next = 0; next < cards.size() && places-- > 0; next += teams) Press(*cards[next]->Owner());
}

bool Villager::SeeThrough(const std::string& result) {
    // Counts only the glances, not the time that casting takes. When the limit is reached, the
    // WaitFor below still has to find the result.
    for (float seconds = 0; seconds < LongestBattle && !Sees(result); seconds += GlanceSeconds) {
        if (CanTap("PopupAssaultV2UsingItem/Exit")) Press("PopupAssaultV2UsingItem/Exit");
        CastUltimates();
        Wait(GlanceSeconds);
    }
    WaitFor(result).Wait(ReadingSeconds).Picture(result);
    // Read while the result is still up, before Quit is pressed.
    const bool hasWon = Sees(result + "/TitleWin");
    Press(result + "/Quit");
    return hasWon;
}

void Villager::StormPalisades() {
    Press("Assault").WaitFor("LeagueBox").Settle();
    Shut();
    Press("Bot/Rank/Button");
    if (Sees("PopupAssaultV2Enemy")) {
        Press("Panel/Fight").SendTeam();
        Note(SeeThrough("PopupAssaultV2Result") ? "assault won" : "assault lost");
        WaitFor("LeagueBox");
    }
    Shut();
    StrengthenPalisades();
}

void Villager::StrengthenPalisades() {
    Press("Tabs/BG/Upgrade");
    for (const std::string line : {"Grid/Base", "Grid/Health", "Grid/Fury", "Grid/Revival", "Grid/Tower"}) {
        // Sees comes first, so prices are read only from a line that is on the screen. Both
        // currencies must suffice, and a line that is too dear does not keep him from the next.
        const bool canPay =
            Sees(line) && Owns("Gold", Number(line + "/Gold")) && Owns("AGold", Number(line + "/AGold"));
        if (!canPay || !CanTap(line + "/Upgrade")) continue;
        Press(line + "/Upgrade").Note("palisade");
        Shut();
    }
}

// Bryn Reed is the weakest of the three whom the rules name.
void Villager::FightOnGreen() {
    Press("PK").Press("Tabs/Tournament").Wait(ReadingSeconds).Picture("Cup");
    Press("Tabs/Single");
    // An empty party has to be set up once before he can challenge anybody; later visits find it
    // filled.
    if (Sees("Party/Empty")) {
        Press("Setup").SendTeam();
        Press("Tabs/Single");
    }
    if (!Owns("PkTicket", 1)) return;
    Type("SearchBox", "Bryn Reed");
    Press("Search/PK").SendTeam();
    Note(SeeThrough("PopupArenaResult") ? "duel won" : "duel lost");
}

void Villager::GoScrumping() {
    Press("Robbery").WaitFor("Party").Settle();
    if (Sees("Party/Empty")) {
        Press("Setup").SendTeam();
        WaitFor("Party");
    }
    // A raid costs a ticket and the gold shown in the box, so both are checked before the button
    // is pressed.
    if (!Owns("RobberyTicket", 1) || !Owns("Gold", Number("GoldBox/Gold"))) return;
    Press("Rob/Button");
    if (!Sees("PopupRobberyEnemy")) return;
    Press("Panel/Fight").SendTeam();
    Note(SeeThrough("PopupRobberyResult") ? "robbery won" : "robbery lost");
    WaitFor("Party");
}

// The last node of a chapter has one, as its second elite. Whoever is the first to win the first castle mans
// it.
void Villager::WinCastles() {
    constexpr int First = 8;
    // Node and the level it asks for; the first pair gives the type to the braces after it. Past
    // the check below every path returns, so one call tries one castle at most. At level 21 with
    // node 8 won, it goes on to 16.
    for (const auto& [node, level] : {std::pair(First, 14), {16, 21}, {24, 27}}) {
        if (Level() < level || !IsOpen(Castles + node) || StarsAt(Castles + node) > 0) continue;
        OpenNode(node);
        if (!CanTap("Camp_2")) return;
        Press("Camp_2");
        if (!HasEnergy() || !CanTap("Campaign/Go")) return;
        const bool hasWon = FightOut();
        Note(hasWon ? "castle won" : "castle lost");
        if (!hasWon || node != First) return;
        WaitFor("IT IS YOURS");
        Press("Close").SendThreeTeams();
        WaitFor("Lord/LordName");
        return;
    }
}

// They follow at two thirds of his first team's level, and leave it everything else.
void Villager::TrainReserves() {
    constexpr size_t Heroes = 9;
    Press("Dock/Heroes").Press("TabHero").Summon();
    const std::vector<std::string> names = NamesWith("Icon");
    // Starts behind the first team and ends at nine heroes or at the last one he has. The names
    // were copied beforehand, so opening a hero does not disturb the list.
    for (size_t place = HeroPlaces; place < std::min(names.size(), Heroes); ++place) {
        Open(names[place]);
        // Multiplied before it is divided, to keep the fraction until the end: level 20 gives 40 /
        // 3, so 13.
        GivePotions(names[place], Level() * 2 / 3);
        Press("HUDBack");
    }
    GoHome();
}

void Villager::VisitCastles() {
    TrainReserves();
    Press("Campaign").Press("Castle").Press("Frozen Weirs").Wait(ReadingSeconds);
    // Without this button there is no castle to walk to, and neither worship nor siege is tried.
    if (!CanTap("Go there")) return;
    Press("Go there").WaitFor("Lord/LordName");
    if (IsReady("Worship")) {
        Press("Worship");
        if (IsReady("Panel/Worship")) Press("Panel/Worship").Note("worship");
        Shut();
    }
    // The button, the countdown and the ticket must all allow it, or he leaves without a siege.
    if (!IsReady("Attack") || Sees("Box/Countdown") || !Owns("CastleTicket", 1)) return;
    Press("Attack");
    // Somebody else may be storming it.
    if (CanTap("Close")) return;
    SendThreeTeams();
    Note(SeeThrough("PopupCastleResult") ? "siege won" : "siege lost");
}
