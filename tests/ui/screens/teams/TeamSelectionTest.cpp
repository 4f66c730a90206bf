/*
 * Tries out the common team selection with two small panels of its own, one for a single team and
 * one for three. They are registered under the names of real panels, so ShowPanel opens them by
 * the usual way. The static lists in TrialSelection carry the teams in and out: Open fills
 * remembered before the panel loads, and confirmed holds what was picked once the player goes on.
 * The game's own panels are put back after each test.
 */
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Image.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterStatus.h"
#include "model/profile/ZUserProfile.h"
#include "support/Player.h"
#include "ui/framework/Screens.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/teams/CTeamSelection2DPanel.h"

namespace {

using testing::HasSubstr;
using AllTeams = std::vector<PickedTeam::IDs>;

constexpr ZGeneralInfo::TeamSize ThreeAndTwo{3, 2};

// Stands in for the panels of the modes, which register the same names.
class TrialSelection : public CTeamSelection2DPanel {
public:
    // The registry makes the panels, so a test has no hold on them and passes the teams through
    // these lists. They are shared by all tests, which is why Open sets both each time.
    static inline AllTeams remembered, confirmed;

private:
    bool OnLoadSelection() override {
        for (size_t team = 0; team < remembered.size(); ++team)
            ListCharacterTeam(static_cast<ETeam>(team)) = remembered[team];
        return true;
    }
    // Fills as many teams as Open has made room for, then closes the panel, so that the test can
    // read the lists after it has gone.
    void _OnClickYes() override {
        for (size_t team = 0; team < confirmed.size(); ++team)
            confirmed[team] = ListCharacterTeam(static_cast<ETeam>(team));
        OnClickBack();
    }
};

class TrialDuel : public TrialSelection {
    bool OnLoadBegin() override {
        // One enemy, h5, is level 15 in the profile below, and this is what the enemy's slots
        // read.
        SetTeamStructure(ETeam::Team_1, ThreeAndTwo, EnemyTeamOf(&Me(), std::array<std::string, 1>{"h5"}));
        return true;
    }
};

class TrialSiege : public TrialSelection {
    bool OnLoadBegin() override {
        // The pet p1 may not be used here, so it drops out of a remembered team that still names
        // it.
        ListUnavailableID = {"p1"};
        SetShowCharacterDetail(true, true);
        SetTeamQuantity(ENumTeam::Three);
        for (const ETeam team : {ETeam::Team_1, ETeam::Team_2, ETeam::Team_3}) {
            const bool isKnown = team != ETeam::Team_2;
            SetTeamStructure(team, {2, 1}, EnemyTeamOf(&Me(), std::array<std::string, 1>{"h5"}, isKnown));
        }
        return true;
    }
};

// Everybody has a level of his own, by which he is tapped.
const Profile Owner = Profile()
                          .Level(30)
                          .Hero("h2", 12)
                          .Hero("h5", 15)
                          .Hero("h3", 13)
                          .Hero("h1", 11)
                          .Hero("h4", 14)
                          .Hero("p1", 21)
                          .Hero("p2", 22)
                          .Hero("p3", 23);

class TeamSelection : public testing::Test {
protected:
    // The registry belongs to the whole program, so the trial panels must not stay in it for later
    // tests.
    ~TeamSelection() override { UxRegistry::Get() = mGameScreens; }

    void Open(const char* name, AllTeams remembered) {
        // The size tells _OnClickYes how many teams to copy. Both lists must be ready before
        // ShowPanel, since the panel reads the remembered teams while it loads.
        TrialSelection::confirmed.assign(remembered.size(), {});
        TrialSelection::remembered = std::move(remembered);
        ShowPanel(name);
        player.Settle();
    }

    // Without the grades, which are all the same.
    std::string Reads(const char* what) { return engine::Replace(player.Reads(what), " +1", ""); }

private:
    template <class Panel>
    static void Play(const char* name) {
        // The registry calls this each time the panel is opened, so each opening gets a new one.
        const auto make = []() -> std::shared_ptr<CUxBase> { return std::make_shared<Panel>(); };
        UxRegistry::Get().entries[name] = {&typeid(Panel), make, ""};
    }

    // Must be declared before player, whose callback stores the registry here. Declared after it,
    // this member would be built later and the copy would be lost.
    UxRegistry mGameScreens;

protected:
    Player player{Owner, [this] {
                      mGameScreens = UxRegistry::Get();
                      Play<TrialDuel>("PKAttackTeamSelection2DPanel");
                      Play<TrialSiege>("CastleAttackTeamSelection2DPanel");
                  }};
};

TEST_F(TeamSelection, OneTeamIsFilledFromTheBoard) {
    // The owner has no h99, so the place stays empty: only the 13 of h3 is read, followed by the
    // free places.
    Open("PKAttackTeamSelection2DPanel", {{"h3", "h99"}});
    EXPECT_EQ(Reads("Selection/Slots"), "13 Hero Hero Pet Pet");
    EXPECT_EQ(Reads("Enemy/Slots"), "15");
    player.Tap("Caster");
    EXPECT_EQ(Reads("Characters"), "13");
    EXPECT_TRUE(player.Tap("Friends").Sees("Nobody"));

    // Those who stand in front come first.
    player.Tap("All").Tap("Characters/12").Tap("Characters/11");
    EXPECT_EQ(Reads("Selection/Slots"), "12 11 13 Pet Pet");
    EXPECT_EQ(player.Tap("Characters/14").Reads("Content"), "A party has room for 3 heroes.");
    player.Tap("Close").Tap("Pets").Tap("Characters/21").Tap("Characters/23");
    // Levels 21 and 23 have taken both places for pets, so a third is refused.
    EXPECT_EQ(player.Tap("Characters/22").Reads("Content"), "Leave somebody at home first.");
    // A second tap on the board or a tap on the slot sends somebody home. Without 21 and 11 there
    // remain 12, 13 and 23, which are h2, h3 and p3.
    player.Tap("Close").Tap("Characters/21").Tap("Selection/Slots/11").Picture("Team");
    EXPECT_EQ(player.Tap("Fight").Reads("Content"), "Not every place is taken. Go on all the same?");
    EXPECT_EQ(player.Tap("Yes").Screen(), "MainMenuPanel");
    EXPECT_THAT(TrialSelection::confirmed[0], testing::UnorderedElementsAre("h2", "h3", "p3"));

    Open("PKAttackTeamSelection2DPanel", {{}});
    EXPECT_EQ(player.Tap("Fight").Reads("Content"), "Somebody has to do it. Pick a hero first.");
    EXPECT_EQ(player.Tap("Close").PressBack().Settle().Screen(), "MainMenuPanel");
}

TEST_F(TeamSelection, ThreeTeamsShareTheCharacters) {
    // Leaves h4 without health, so the later tap on level 14 must do nothing.
    Me().GetHero("h4")->SetCharacterStatus(std::make_shared<ZCharacterStatus>("h4", 0, 0));
    Open("CastleAttackTeamSelection2DPanel", {{"h2", "h1"}, {"h5", "p1"}, {}});
    EXPECT_EQ(Reads("Selection/Slots"), "12 11 Pet");
    EXPECT_NE(player.Reads("Enemy/Info"), "???");

    // The second team is known to nobody, and takes one from the first.
    const auto ground = [&] { return player.Find("Selection")->Get<engine::Image>()->color; };
    // Kept while the first team is shown, to be compared with the ground of the second.
    const engine::Color first = ground();
    player.Tap("Team 2").Tap("Characters/11");
    EXPECT_NE(ground(), first) << "each team has its own";
    EXPECT_EQ(player.Reads("Enemy/Info"), "???");
    EXPECT_EQ(Reads("Selection/Slots"), "15 11 Pet");
    player.Tap("Team 1").Picture("First");
    EXPECT_EQ(Reads("Selection/Slots"), "12 Hero Pet");

    // The first team changes places with the third, which becomes the current one.
    player.Tap("Arrow2").Settle();
    // The current team is still the one with h2, but it now stands third, as the sign shows.
    EXPECT_EQ(Reads("Selection/Slots"), "12 Hero Pet");
    EXPECT_TRUE(player.Picture("Teams").Sees("SignTeam3"));
    // Fight does not ask yet: it goes to the first team, which is empty since the exchange.
    player.Tap("Fight");
    EXPECT_EQ(Reads("Selection/Slots"), "Hero Hero Pet") << "the first team is empty";
    player.Tap("Characters/14").Tap("Characters/13");
    EXPECT_EQ(Reads("Selection/Slots"), "13 Hero Pet") << "the fallen stay at home";
    player.Tap("Fight").Tap("Yes");
    // Taken together: h3 was picked for the emptied first team, h1 went over to h5 in the second,
    // and h2 moved to the third with the exchange.
    EXPECT_THAT(TrialSelection::confirmed,
                testing::ElementsAre(testing::ElementsAre("h3"), testing::UnorderedElementsAre("h5", "h1"),
                                     testing::ElementsAre("h2")));
}

}  // namespace
