/*
 * Fights small staged battles and compares damage, healing and random draws with figures worked
 * out by hand. A hit or heal is built directly or read from a skill's parameters, then applied;
 * labels appear at once, but health changes only when the fight takes its next step. The tests
 * therefore look at labels first, step, and then read the health. Errors that a test provokes are
 * announced before the call that logs them.
 */
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/CDamageComponent.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "core/CGameUtility.Random.h"
#include "support/Dummies.h"
#include "support/TestLog.h"

namespace {

using namespace VORN;
using enum EElemental;
using Stats = std::map<std::string, std::string>;

Hit FireHit(int damage, HitFlags flags = {}) {
    return {.damage = ElementDamages::In(Fire, damage), .flags = flags};
}

// How many draws of the battle's generator a deed takes.
template <class Deed>
int CountDraws(Deed deed) {
    // The deed runs on a known seed, and the number drawn right after it marks the place it
    // reached. Drawing again from the same seed until that number turns up gives the count. The
    // wide range makes it unlikely that the number appears earlier, which would make the count too
    // small.
    constexpr int Seed = 77;
    CGameUtility::SetRandomSeed(Seed);
    deed();
    const int next = CGameUtility::LogicalRandomInRange(0, 999'999);
    CGameUtility::SetRandomSeed(Seed);
    int draws = 0;
    while (CGameUtility::LogicalRandomInRange(0, 999'999) != next) ++draws;
    return draws;
}

TEST(Hits, ComeOutAsWorkedOutByHand) {
    constexpr HitFlags Critical{.isCritical = HitFlags::Yes};
    constexpr HitFlags Piercing{.isPierceResistance = HitFlags::Yes};
    const std::string absorbed = "_ap_txtAbsorb";
    // Power comes first and is cut before a critical doubles it: 101 × 1.5 = 151.5, cut to 151,
    // then 302 and not 303. The shield takes its part next and resistance works on the rest. A
    // resistance of 75 leaves 150 × 100 / 175 = 85.7, cut to 85. The last row gives 43691 × 1.5 =
    // 65536 after the cut, and the loss stops at 65535.
    const struct {
        const char* what;
        Stats defence;
        Hit hit;
        int lost;
        int shieldLeft;
        std::string label;
    } cases[] = {
        {"101 × 1.5, cut", {}, FireHit(101), 151, 0, "^151"},
        {"critical: 151 × 2", {}, FireHit(101, Critical), 302, 0, "?302"},
        {"resistance 100 halves", {{"Resistance_Fire", "100"}}, FireHit(100), 75, 0, "^75"},
        {"resistance -100 adds half", {{"Resistance_Fire", "-100"}}, FireHit(100), 225, 0, "^225"},
        {"that of another element does nothing", {{"Resistance_Ice", "100"}}, FireHit(100), 150, 0, "^150"},
        {"pierced", {{"Resistance_Fire", "100"}}, FireHit(100, Piercing), 150, 0, "150:"},
        {"strong against fire: 1.5 × (10 + 20 × 2) = 75",
         {{"Resistance_Fire", "10"},
          {"ResistancePower", "20"},
          {"ResistanceFactor", "2"},
          {"CounterResistance_Fire", "0.5"}},
         FireHit(100),
         85,
         0,
         "^85$"},
        {"weak against fire: 0.5 × 50",
         {{"Resistance_Fire", "50"}, {"CounterResistance_Fire", "-0.5"}},
         FireHit(100),
         120,
         0,
         "^120%"},
        {"a shield lets 1 through", {{"Shield_Fire", "500"}}, FireHit(100, Critical), 1, 200, absorbed},
        {"also one that is pierced",
         {{"Shield_Fire", "500"}},
         FireHit(100, {.isPierceShield = 1}),
         1,
         350,
         absorbed},
        {"shield before resistance: (300 - 100) / 2",
         {{"Shield_Fire", "100"}, {"Resistance_Fire", "100"}},
         FireHit(100, Critical),
         100,
         0,
         "?100"},
        {"no power in that element", {}, {.damage = ElementDamages::In(Ice, 100)}, 0, 0, ""},
        {"65536 is not 0", {}, FireHit(43691), 65535, 0, "^65535"},
    };
    for (auto [what, defence, hit, lost, shieldLeft, label] : cases) {
        SCOPED_TRACE(what);
        // Far more health than the largest loss of 65535, so the guard survives and the loss is
        // not cut short. The row is copied by the loop, which allows this change.
        defence["HP"] = "100000";
        Skirmish fight({Dummy("mage", {{"DamagePower_Fire", "1.5"}, {"DamageCriticalPower_Fire", "2"}})},
                       {Dummy("guard", defence)});
        CCharacter& guard = fight["guard"];
        CGameUtility::ApplyDamage(&fight["mage"], &guard, hit);
        EXPECT_EQ(guard.WaitingLabels().empty() ? "" : guard.WaitingLabels().back().value, label);
        EXPECT_EQ(fight.HealthLost("guard"), 0) << "not before its step";
        fight.Step();
        EXPECT_EQ(fight.HealthLost("guard"), lost);
        EXPECT_EQ(guard.GetShield(Fire), shieldLeft);
    }
}

TEST(Hits, HooksAddBeforeAndBehindTheCalculation) {
    Skirmish fight({Dummy("mage", {{"DamagePower_Fire", "2"}})},
                   {Dummy("guard", {{"Resistance_Fire", "100"}})});
    CCharacter& guard = fight["guard"];
    const auto addHalf = [](const DamageCalculation& hit, int& amount) { amount += hit.damage / 2; };
    // The same hook registered twice runs twice, and both see the 100 of the hit, not the 150
    // after the first. The 200 are doubled by power and halved by resistance; the 100 added behind
    // the calculation are neither.
    guard.GetDamageComponent()->RegisterPreEvents(&guard, addHalf);
    guard.GetDamageComponent()->RegisterPreEvents(&guard, addHalf);
    guard.GetDamageComponent()->RegisterPosEvents(&guard, addHalf);
    CGameUtility::ApplyDamage(&fight["mage"], &guard, FireHit(100));
    fight.Step();
    EXPECT_EQ(fight.HealthLost("guard"), (100 + 50 + 50) + 100);
}

TEST(Hits, DrawOnlyWhatIsOpen) {
    Skirmish fight({Dummy("knight", {{"Chance_Critical", "0.3"}, {"Chance_PierceRes", "0.5"}})},
                   {Dummy("guard"), Dummy("page")});
    CCharacter* knight = &fight["knight"];
    const CGameUtility::Targets both{&fight["guard"], &fight["page"]};
    const ElementDamages blow = ElementDamages::In(Physical, 10);
    // Critical and pierce are drawn once for the blow, accuracy and life steal once per target: 2
    // + 2 × 2. With critical and accuracy settled, pierce alone is left. One draw too many would
    // shift all later results of the same seed.
    const struct {
        const char* what;
        Hit hit;
        int draws;
    } cases[] = {
        {"critical, pierce; for each target accuracy and life steal", {blow, EHitType::AoeNormal}, 2 + 2 * 2},
        {"a combo steals no life", {blow, EHitType::Combo}, 2 + 2},
        {"settled beforehand", {blow, EHitType::Combo, {.isCritical = HitFlags::No, .isAccuracy = 1}}, 1},
        {"skills never draw", {blow, EHitType::AoeSkill}, 0},
    };
    for (const auto& row : cases) {
        EXPECT_EQ(CountDraws([&] { CGameUtility::ApplyDamageAOE(knight, both, row.hit); }), row.draws)
            << row.what;
    }
    const Hit swing{blow, EHitType::Normal};
    // Nobody stands within 10 of this point, and without a target nothing may be drawn.
    EXPECT_EQ(CountDraws([&] {
                  CGameUtility::ApplyDamageAOERandom(knight, {}, {0, 0, 1900}, EScanMode::All, 10, swing);
              }),
              0);
    ExpectError("Why is caster null?");
    EXPECT_EQ(CountDraws([&] { CGameUtility::ApplyDamage(nullptr, both[0], swing); }), 0);
}

TEST(Hits, FadeWithTheDistanceFromTheBlast) {
    const Stats sturdy{{"HP", "5000"}};
    Skirmish fight({Dummy("bomber", {}, {{-300, 0, 0}})},
                   {Dummy("near", sturdy, {{0, 0, 0}}), Dummy("half", sturdy, {{200, 0, 0}}),
                    Dummy("edge", sturdy, {{400, 0, 0}}), Dummy("safe", sturdy, {{450, 0, 0}})});
    // A particle that makes no sense does not stop the blast.
    ExpectError("big-bang");
    const Hit blast{.damage = ElementDamages::In(Physical, 1000), .particle = "big-bang"};
    CGameUtility::ApplyDamageAOEWithRadius(&fight["bomber"], {}, {}, EScanMode::AllEnemyAlive, 400, 33,
                                           blast);
    fight.Step();
    EXPECT_EQ(fight.HealthLost("near"), 1000);
    // Damage falls in a line from 100 percent at the centre to 33 at the radius of 400. Halfway
    // that is 66.5 percent, or 665, which single precision puts just below and the cut turns into
    // 664.
    EXPECT_EQ(fight.HealthLost("half"), 664) << "single precision, and cut";
    EXPECT_EQ(fight.HealthLost("edge"), 330);
    EXPECT_EQ(fight.HealthLost("safe"), 0);
    EXPECT_EQ(fight.HealthLost("bomber"), 0);
}

TEST(Hits, AreReadFromASkillsParameters) {
    Skirmish fight({Dummy("mage", {{"Damage_Fire", "101"},
                                   {"Damage_Ice", "103"},
                                   {"SkillPower_Physical", "200"},
                                   {"FuryMax", "100"}})},
                   {Dummy("guard")});
    fight["mage"].SetFury(40);
    const auto with = [](const char* mode, const char* percent, Params more = {}) {
        // insert leaves keys that are already there, so a row can bring its own Damage and keep
        // it.
        more.insert({{"UseDamageMode", mode}, {"Percent", percent}, {"Damage", "10"}});
        return more;
    };
    // Mode 0 adds a percentage of the skill power: 10 + 12.5 % of 200 = 35. Mode 1 takes it from
    // the damage of each element, mode 3 from the fury of 40. A negative percentage takes nothing
    // away. KeyOfReadDamage is a prefix: More leads to MoreFire and MoreIce, and a bad one costs
    // just its own element, while a bad Damage leaves 0 everywhere.
    const struct {
        Params data;
        int fire, ice;
        const char* error = nullptr;
    } cases[] = {
        {with("0", "12.5"), 35, 35},
        {with("1", "50"), 10 + 50, 10 + 52},  // halves go to the even number
        {with("2", "10", {{"DamageByStat", "9"}}), 110, 110},
        {with("2", "10"), 10, 10},
        {with("3", "50"), 30, 30},
        {with("5", "100"), 10, 10},
        {with("0", "-50", {{"KeyOfReadDamage", "More"}, {"MoreIce", "7"}}), 10, 17},
        {with("0", "0", {{"KeyOfReadDamage", "More"}, {"MoreFire", "1"}, {"MoreIce", "x"}}), 11, 10,
         "Please check: KeyOfReadDamage. String Debug: 42."},
        {with("2", "10", {{"DamageByStat", "111"}}), 10, 10, "Please check: DamageByStat."},
        {with("0", "0", {{"Damage", "1.5"}}), 0, 0, "Please check: Damage."},
        {with("0", "0", {{"Caster", "200"}}), 0, 0, "CalculateDamageByCaster(): CasterID = 200 is null."},
    };
    for (auto [data, fire, ice, error] : cases) {
        SCOPED_TRACE(testing::PrintToString(data));
        if (error) ExpectError(error);
        // emplace does not touch the row that names a caster of its own, 200, who does not exist.
        data.emplace("Caster", std::to_string(fight["mage"].UDID()));
        Hit hit;
        CGameUtility::CalculateDamageByCaster(data, hit, 42);
        EXPECT_EQ(hit.damage[Fire], fire);
        EXPECT_EQ(hit.damage[Ice], ice);
    }

    Hit hit;
    ExpectError("Please check: ShakeIntensity.");
    CGameUtility::CalculateDamage(
        &fight["mage"], with("0", "0", {{"SoundHit", "thud"}, {"ShakeIntensity", "-1"}, {"isCritical", "1"}}),
        hit, 42);
    EXPECT_EQ(hit.sound, "thud");
    // The flag stays open although the parameters name isCritical, so it is still left to the
    // draw.
    EXPECT_EQ(hit.flags.isCritical, HitFlags::Open);

    // Both figures of a bonus are cut.
    CGameUtility::CalculateBonusDamage(
        {{"Caster", std::to_string(fight["mage"].UDID())}, {"BonusDamage", "30.9"}, {"BonusPercent", "10.9"}},
        hit.damage);
    EXPECT_EQ(hit.damage, ElementDamages::InAll(30 + 20));
}

TEST(Heals, ScaleWithTheHealerAndThenWithThePatient) {
    Skirmish fight(
        {Dummy("nurse", {{"SkillPower_Physical", "101"}}), Dummy("guard", {{"HealingPower", "0.25"}})},
        {Dummy("foe")});
    CCharacter& guard = fight["guard"];
    guard.SetHealth(500);
    Params data{{"Caster", std::to_string(fight["nurse"].UDID())},
                {"HealMode", "0"},
                {"Percent", "50"},
                {"HealValue", "100"}};
    Heal heal;
    CGameUtility::CalculateHeal(data, heal, 1);
    // Half of 101 is 50.5, and with the fixed 100 the fraction is gone: 150. The patient's healing
    // power then makes it 150 × 1.25 = 187.5, cut to 187. The negative heal of 40 is not scaled.
    EXPECT_EQ(heal.value, 150);
    CGameUtility::ApplyHeal(&fight["nurse"], &guard, heal);
    CGameUtility::ApplyHeal(&fight["nurse"], &guard, {.value = -40});
    ASSERT_EQ(guard.WaitingLabels().size(), 2u);
    EXPECT_EQ(guard.WaitingLabels().front().value, "+187");
    EXPECT_EQ(guard.WaitingLabels().back().value, "-40");
    fight.Step();
    EXPECT_EQ(guard.GetHealth(), 500 + 187 - 40);

    ExpectError("Please check: Percent.");
    // A heal accepts whole percentages only, unlike damage, which takes 12.5. The value from the
    // first reading is kept.
    data["Percent"] = "12.5";
    CGameUtility::CalculateHeal(data, heal, 1);
    EXPECT_EQ(heal.value, 150);
}

}  // namespace
