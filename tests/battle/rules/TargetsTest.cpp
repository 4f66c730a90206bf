/*
 * Searches a small staged battle by scan mode, by shape and by ranking, and applies blasts of the
 * same shapes. The searches write into the shared list "found", which Names() turns into one
 * string, so an expectation covers both who was found and in which order. Places, elements and
 * health are chosen so that bodies fall just inside or just outside a limit. Each test gets a
 * fresh fight, so changes to health or fury do not carry over.
 */
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "support/Dummies.h"

namespace {

using namespace CGameUtility;
using enum VORN::EScanMode;

// The hero "me" stands at the origin; all bodies have a radius of 20.
class TargetsTest : public testing::Test {
protected:
    // Without health the corpse is dead, which is what separates the Alive modes from the others.
    TargetsTest() { fight["corpse"].SetHealth(0); }

    // Of those that were found last.
    std::string Names() const {
        // Keeps the order of "found". A character whose name is missing from the inner list would
        // be left out silently, so a new body in the fight must be added there too.
        std::string names;
        for (const CCharacter* target : found) {
            for (const char* name : {"me", "mate", "pet", "ahead", "rim", "aside", "corpse"}) {
                if (&fight[name] == target) names += (names.empty() ? "" : " ") + std::string(name);
            }
        }
        return names;
    }

    const std::map<std::string, std::string> fire{{"Elemental", "Fire"}, {"FuryMax", "100"}};
    const std::map<std::string, std::string> ice{{"Elemental", "Ice"}, {"FuryMax", "100"}, {"HP", "700"}};
    // The middle of "rim" is 315 away and its near edge 295, so it tells a search by edges from
    // one by middles at range 300. "aside" stands at 45 degrees, 200.7 away.
    Skirmish fight{
        {DummyHero("me", fire, {{0, 0, 0}}), DummyHero("mate", ice, {{-100, 0, 0}}),
         Dummy("pet", fire, {{-100, 0, 100}}, "p2")},
        {DummyHero("ahead", fire, {{0, 0, 200}}), Dummy("rim", ice, {{0, 0, 315}}, "c1"),
         Dummy("aside", ice, {{141.9f, 0, 141.9f}}, "c1"), Dummy("corpse", fire, {{0, 0, -250}}, "c1")}};
    CCharacter* me = &fight["me"];
    Targets found;
};

TEST_F(TargetsTest, ModesTellSidesKindsAndElementsApart) {
    // The Element modes compare with the caster: "me" is of fire, so "ahead" matches and the two
    // of ice do not.
    const std::pair<VORN::EScanMode, const char*> cases[] = {
        {AllEnemy, "ahead rim aside corpse"}, {AllEnemyAlive, "ahead rim aside"},
        {AllEnemyAlive_Pet, "rim aside"},     {AllEnemyElementAlive, "ahead"},
        {AllAllianceAlive, "me mate pet"},    {AllAllianceAliveWithOutMC_Hero, "mate"},
        {AllAllianceElementAlive, "me pet"},  {AllAllianceAliveElementWithOutMC, "pet"},
        {AllAlive_Hero, "me mate ahead"},     {VORN::EScanMode{7}, "me mate pet ahead rim aside corpse"},
    };
    for (const auto& [mode, names] : cases) {
        EXPECT_TRUE(FindTargetAOE(me, {}, mode, found, {}, 300));
        EXPECT_EQ(Names(), names) << engine::EnumName(mode);
    }
    FindTargetAOE(me->GetTeam(), {}, AllAllianceAliveWithOutMC_Hero, found, {}, 300);
    EXPECT_EQ(Names(), "me mate ahead") << "without a caster only the kind counts";
    // A search that fails still clears the list, so nobody from the call before is left in it.
    EXPECT_FALSE(FindTargetAOE(nullptr, {}, All, found, {}, 300));
    EXPECT_EQ(Names(), "");
}

TEST_F(TargetsTest, ShapesCutTheCircle) {
    const std::vector<uint16_t> ignored{fight["ahead"].UDID()};
    // With a caster the inner limit of 210 is held against the far edge: "aside" reaches 200.7 +
    // 20 = 220.7 and stays. "ahead" would reach 220 and is missing only because it is ignored.
    FindTargetAOE(me, {}, All, found, ignored, 290, 210);
    EXPECT_EQ(Names(), "aside corpse");
    // With only a team the near edge must be beyond 210: "aside" begins at 180.7 and drops out,
    // the corpse begins at 230 and stays.
    FindTargetAOE(me->GetTeam(), {}, All, found, {}, 290, 210);
    EXPECT_EQ(Names(), "corpse") << "by the near edge";
    // An arc of 80 degrees opens 40 to each side, so "aside" at 45 is out, and "rim" is out
    // because its middle lies at 315. The Find functions take the angle or width before the range;
    // the ApplyDamage functions below take the range first.
    FindTargetAOEWithArc(me, found, {}, {}, AllEnemy, 80, {}, 300);
    EXPECT_EQ(Names(), "ahead corpse") << "the living by their middle, the dead anyway";
    // The near edge of "aside" is 141.9 - 20 = 121.9 off the line, so a width of 121 misses it and
    // 122 reaches it. The width thus counts to each side of the line, and the direction need not
    // have length 1.
    FindTargetAOEWithStraight(me, found, {}, {}, AllEnemy, {0, 0, 5}, 121, 300);
    EXPECT_EQ(Names(), "ahead rim");
    FindTargetAOEWithStraight(me, found, {}, {}, AllEnemy, {0, 0, 5}, 122, 300);
    EXPECT_EQ(Names(), "ahead rim aside");
    FindTargetAOEWithPlus(me, found, {}, {}, All, 30, 300);
    EXPECT_EQ(Names(), "me mate pet ahead rim corpse");
}

TEST_F(TargetsTest, BlastsOfEachShapeHitThoseInIt) {
    const VORN::Hit blast{.damage = VORN::ElementDamages::InAll(10)};
    // Steps once so that the damage reaches the health, then keeps the living enemies below full
    // health. They are healed before their names are returned, or the next blast would be credited
    // with them as well.
    const auto hurt = [&] {
        fight.Step();
        FindTargetAOE(me, {}, AllEnemyAlive, found, {}, 1000);
        std::erase_if(found, [](const CCharacter* target) { return target->GetHealthPercentage() == 1; });
        for (CCharacter* target : found) target->SetHealth(target->GetCharacterData()->GetHP());
        return Names();
    };
    // 100 degrees open 50 to each side, enough for "aside" at 45.
    ApplyDamageAOEWithArc(me, {}, {}, AllEnemy, 300, 100, {}, blast);
    EXPECT_EQ(hurt(), "ahead aside");
    ApplyDamageAOEWithPlus(me, {}, {}, AllEnemy, 300, 30, blast);
    EXPECT_EQ(hurt(), "ahead rim");
    ApplyDamageAOEWithStraight(me, {}, {}, AllEnemy, 300, {1, 0, 1}, 30, blast);
    EXPECT_EQ(hurt(), "aside");
}

TEST_F(TargetsTest, PicksTakeTheLastAmongEquals) {
    // "ahead" is exactly 200 away and "aside" 200.7. In whole units they tie, and the later one
    // wins.
    EXPECT_EQ(FindTargetClosest(me, {}, AllEnemyAlive, 1000), &fight["aside"]) << "200.7 counts as 200";
    EXPECT_EQ(FindTargetFarthest(me, {}, AllEnemyAlive, 1000), &fight["rim"]);
    EXPECT_EQ(FindTargetMaxHealth(me, {}, AllEnemyAlive, 1000), &fight["ahead"]);
    EXPECT_EQ(FindTargetMinStat(me, {}, AllAlliance, VORN::EEntityDataFields::HP, 1000), &fight["mate"]);
    // "mate" has 700 of 700 and "me" 800 of more than that: the smaller number and the smaller
    // share belong to different heroes.
    fight["me"].SetHealth(800);
    EXPECT_EQ(FindTargetMinHealth(me, {}, AllAlliance, 1000), &fight["mate"]);
    EXPECT_EQ(FindTargetMinHealthPercentage(me, {}, AllAlliance, 1000), me);
    fight["me"].SetFury(40);
    fight["mate"].SetFury(50);
    EXPECT_EQ(FindTargetMinFury(me, {}, AllAlliance, 1000), me) << "heroes before the pet, which has none";
    // Where the mode admits only the pet, it is picked even without any fury.
    EXPECT_EQ(FindTargetMaxFury(me, {}, AllAlliance_Pet, 1000), &fight["pet"]);
    // "ahead" is 115 from "rim" and 153 from "aside", while those two are 224 apart.
    EXPECT_EQ(FindTargetAtCrowded(me, AllEnemyAlive, 1000), &fight["ahead"]);
    EXPECT_EQ(FindTargetClosest(me, {}, AllEnemy, 50), nullptr);
}

}  // namespace
