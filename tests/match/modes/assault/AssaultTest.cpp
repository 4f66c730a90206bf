/*
 * Storms a neighbour's bases and checks the order in which they fall and what the potions do
 * between them. OwnerOf writes a player as JSON; Stormer makes attacker and neighbour from it,
 * loads the match and switches to the scene. Tests then wait for a piece, clear it by setting the
 * defenders' health to zero and deal with the potion popup that follows before the next piece.
 */
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "data/CUserCache.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"
#include "match/modes/assault/CAssaultV2Mode.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/ScreenSounds.h"
#include "support/Player.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"

#include <boost/json.hpp>

namespace {

using engine::JsonArray;
using engine::JsonObject;
using Names = std::vector<std::string>;

// Ids that begin with p go among the pets and the others among the heroes. The choice yields the
// array itself and not a copy, so push_back fills the right one.
JsonObject OwnerOf(const Names& characters, int level, JsonObject assault) {
    JsonArray heroes, pets;
    for (const std::string& id : characters)
        (id.starts_with('p') ? pets : heroes)
            .push_back(JsonObject{{"_ID", id}, {"Level", level}, {"Star", 1}, {"Skills", {1, 1, 1, 1}}});
    return {
        {"Name", "s1:Hob"}, {"Level", level}, {"ListHero", heroes}, {"ListPet", pets}, {"Assault", assault}};
}

// One level for each kind of potion, then how many of each the bag holds.
const JsonObject Potions = {{"HealthPotionLevel", 1},
                            {"FuryPotionLevel", 1},
                            {"RevivalPotionLevel", 1},
                            {"HP", 3},
                            {"FP", 1},
                            {"RP", 1}};

// Storms a neighbour's bases, whose defenders are given from the innermost, without the server's leave.
class Stormer : public Player {
public:
    // Party is a member with its own initial value, so it is ready when this body runs. The
    // defenders are listed twice: flat, as characters the neighbour owns, and base by base, as
    // places in the defence. They have level 1 against the party's 20.
    explicit Stormer(const std::vector<Names>& bases, const JsonObject& potions = Potions)
        : Player(Profile()) {
        Names everybody;
        JsonArray defends;
        for (const Names& base : bases) {
            everybody.insert(everybody.end(), base.begin(), base.end());
            defends.push_back(JsonArray(base.begin(), base.end()));
        }
        const engine::Json me = OwnerOf(Party, 20, potions);
        const engine::Json them =
            OwnerOf(everybody, 1, {{"BaseLevel", bases.size()}, {"TowerLevel", 1}, {"Defends", defends}});
        CUserCache::SetGameMode(VORN::EGameMode::AssaultV2);
        CDataManager::Instance()->LoadAssaultV2MatchInfo("m1", 1, Party, &me, &them);
        CUxManager::Instance()->SwitchPlayScene("AssaultScene01");
    }

    Stormer& WaitForPiece(int piece) {
        // The mode is asked for its piece only once the match is playing. The piece number alone
        // is not enough, as the team may still be on its way.
        WaitUntil(
            [=] { return CMatchManager::IsPlaying() && CMatchManager::Mode()->CurrentPieceIndex == piece; },
            120);
        return *this;
    }
    Stormer& Clear() {
        // Strikes down those whom the mode names as defenders now, so it has to be called again
        // for the next base.
        for (CCharacter* defender : CAssaultV2Mode::Instance()->Defenders()) defender->SetHealth(0);
        return *this;
    }
    CCharacter& Fighter(std::string_view name) const {
        // The result is dereferenced at once, so the name must belong to an entity of this match.
        return *CCharacter::From(CEntityManager::Instance()->FindEntityByName(name));
    }

private:
    const Names Party = {"h2", "h3", "h18", "p1"};
};

TEST(Assault, TheBasesFallFromTheOutermostToTheTower) {
    // Announced before the fight, because the error comes when the result is sent for a battle the
    // server never allowed.
    ExpectError("This battle is over.");
    Stormer player({{"h5", "p2"}, {"h7"}, {"h8", "h9"}});
    player.WaitForPiece(1);
    EXPECT_EQ(player.Reads("Piece"), "1/3");
    // Bases are given from the innermost, so the last list, h8 and h9, stands at the first gate.
    // h7 exists already but stays hidden until the second.
    EXPECT_TRUE(player.Fighter("h8").IsAlive());
    EXPECT_FALSE(player.Fighter("h7").SceneObject()->IsActive());
    player.Picture("FieldGate");
    player.Clear().WaitFor("PopupAssaultV2UsingItem").Wait(1).Picture("Potions").Tap("Exit");
    player.WaitForPiece(2).Picture("MillYard");
    player.Clear().WaitFor("PopupAssaultV2UsingItem").Settle().Tap("Exit");
    player.WaitForPiece(3).Wait(1).Picture("Green");
    EXPECT_EQ(player.Reads("Piece"), "3/3");
    // t1 is in none of the lists above: it comes with the match, beside the innermost base.
    EXPECT_TRUE(player.Fighter("t1").IsAlive());
    player.Clear().WaitFor("Close").Tap("Close").WaitUntil(
        [] { return engine::Scene::Name() == "MainMenuScene"; });
}

TEST(Assault, PotionsHelpOnlyThoseWhoNeedThem) {
    Stormer player({{"h5"}, {"h7"}});
    // The first gate of two is already the second of the map.
    player.WaitFor("PopupAssaultV2UsingItem").Settle();
    CCharacter& smith = player.Fighter("h2");
    const int full = smith.GetHealth();
    // Portraits are numbered as in Party: Hero_0 is h2, Hero_1 is h3 and Hero_3 is the pet p1.
    const auto give = [&](const std::string& potion, const std::string& portrait) {
        player.Tap("Items/" + potion + "/Button").Tap("Grid/" + portrait);
    };
    // Nobody has fallen yet, so the potion is refused and a message has to be closed. Below, the
    // same happens with health for a healthy hero and fury for the pet.
    give("Revival", "Hero_1");
    player.Tap("Close");
    CCharacter& mage = player.Fighter("h3");
    const auto power = [&] { return mage.GetStat(VORN::EEntityDataFields::SkillPower_Physical); };
    // Noted before her death, to show at the end that revival takes nothing from it.
    const float trained = power();
    mage.SetHealth(0);

    give("HP", "Hero_0");
    player.Tap("Close");
    // Only 100 are missing, and the potion must stop at the full value.
    smith.SetHealth(static_cast<float>(full - 100));
    give("HP", "Hero_0");
    EXPECT_EQ(smith.GetHealth(), full);
    EXPECT_TRUE(IsUiSoundPlaying("sfx_heal"));
    // The bag held three, yet one successful use leaves 0 of 1 here. The refused attempt before it
    // cost nothing.
    EXPECT_EQ(player.Reads("Items/HP/Amount"), "0/1");

    give("Fury", "Hero_3");
    player.Tap("Close");
    give("Fury", "Hero_0");
    EXPECT_TRUE(smith.IsFuryFull());

    // Waits until the fallen mage has been taken off the field, so the revival has to bring back a
    // hidden object too.
    player.WaitUntil([&] { return !mage.SceneObject()->IsActive(); }, 5);
    give("Revival", "Hero_1");
    EXPECT_TRUE(mage.IsAlive());
    player.WaitForPiece(2);
    EXPECT_GT(mage.GetPosition().x, -500) << "who was brought back walks on with the others";
    EXPECT_EQ(power(), trained) << "and has all his skills";
}

TEST(Assault, AnEmptyBagHoldsNobodyUp) {
    Stormer player({{"h5"}}, {});
    player.WaitFor("PopupAssaultV2UsingItem");
    EXPECT_EQ(player.Reads("Piece"), "2/3") << "the last base lies ahead";
    // Nobody taps "Exit" here, so the popup has to go by itself within half a second.
    player.Wait(0.5f);
    EXPECT_FALSE(player.Sees("PopupAssaultV2UsingItem"));
}

}  // namespace
