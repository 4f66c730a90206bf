// What line-ups give to the units of elites, castles and two battles of the main road, each seen in its own.
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/CBuffManager.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/skills/CSkill.h"
#include "battle/skills/CSkillComponentData.h"
#include "battle/skills/TestSkills.h"
#include "presentation/pools/CPoolerSkill.h"
#include "support/BuffFaults.h"
#include "support/Campaigner.h"
#include "tables/CDataManager.h"

namespace {

using enum VORN::EEntityDataFields;
using Is = VORN::EStatus;
using Stat = VORN::EEntityDataFields;

// The piece of the unit that has the habit. The heroes can neither fall nor strike.
class Encounter : public engine::Object {
public:
    // The tens of a unit's index are its piece: unit 33 is met in piece 3.
    Encounter(Campaigner& player, int node, uint16_t index) : mPlayer(player), mIndex(index) {
        player.EnterOffline(1, node).SkipToPiece(index / 10);
        for (CCharacter* hero : Heroes()) {
            hero->AddImmortal();
            hero->AddStatus(Is::LockAttack);
            hero->OnReceiveDamage.Add(this, &Encounter::OnHeroHurt);
        }
        // Taken before the first second passes, so that whatever a habit gives in that second
        // counts as a gain. Gains and Loses compare with these values. A stat or unit that is
        // absent here would be compared with 0, so a new stat has to be added to the list.
        for (const CCharacter* anybody : CEntityManager::Instance()->Characters) {
            for (const Stat stat :
                 {Damage_Ice, Damage_Lightning, Damage_Poison, AttackSpeed, ResistancePower})
                mAtFirst[{anybody, stat}] = anybody->GetStat(stat);
        }
        Pass(1);
    }

    // Each buff seen in the battle has left its finding in the set, and any text besides the empty
    // one fails the test.
    ~Encounter() { EXPECT_THAT(mFaults, testing::ElementsAre("")); }

    CCharacter& It() const { return mPlayer.Fighter(mIndex); }

    // What happens.
    Encounter& Until(const std::function<bool()>& holds) {
        // Looks before it asks, at every step, so the condition already knows of casts that began
        // in this step.
        mPlayer.WaitUntil([&] {
            Look();
            return holds();
        });
        return *this;
    }
    Encounter& Pass(float seconds) {
        // Goes through Until, so casts and buffs are noted during a plain wait too.
        const double end = mPlayer.clock.seconds + seconds;
        return Until([&] { return mPlayer.clock.seconds >= end; });
    }
    Encounter& Wound(float shareLeft) {
        // Sets the health rather than taking from it: 0.4 leaves 400 of 1000, and would raise a
        // unit that had less.
        It().SetHealth(It().GetStat(HP) * shareLeft);
        return *this;
    }
    Encounter& WoundHeroes(float shareLeft) {
        for (CCharacter* hero : Heroes()) hero->SetHealth(hero->GetStat(HP) * shareLeft);
        return *this;
    }
    Encounter& Charge(float fury) {
        It().SetFury(fury);
        return *this;
    }
    Encounter& ChargeHeroes() {
        for (CCharacter* hero : Heroes()) hero->SetFury(hero->GetStat(FuryMax));
        return *this;
    }
    Encounter& Stun() {
        It().ActionAddBuff(BuffType::DeBuff_Stun,
                           Params{{"BuffTime", "1"}, {"Particles", ""}, {"SkillLevel", "30"}});
        return *this;
    }
    Encounter& Fell(uint16_t index) {
        mPlayer.Fighter(index).SetHealth(0);
        return *this;
    }
    // By a normal attack, or by a skill.
    Encounter& FellsItsTarget(uint32_t skillID = 0) {
        // The unit must have a target at this moment. The constructor made the heroes immortal, so
        // that status has to go before the prey can fall, and with 1 health left a single hit is
        // enough.
        CCharacter& prey = *CCharacter::From(It().GetTargetEntity());
        prey.CleanStatus(Is::Immortal);
        prey.SetHealth(1);
        if (skillID != 0) It().ActiveSubSkill(skillID, skillID, prey.UDID());
        return Until([&] { return prey.IsDead(); });
    }
    // By a hero, past all resistance. The answer is what it has cost.
    int Strike(int damage, std::string_view hero = "h2") {
        // Health is read after this wait and again shortly after the blow, so the answer covers
        // just that short span. The hit cannot be critical, which keeps chance out of the result.
        Pass(0.2f);
        const int health = It().GetHealth();
        CGameUtility::ApplyDamage(
            &mPlayer.Fighter(hero), &It(),
            {.damage = VORN::ElementDamages::InAll(damage),
             .flags = {.isCritical = VORN::HitFlags::No, .isPierceResistance = VORN::HitFlags::Yes}});
        Pass(0.1f);
        return health - It().GetHealth();
    }
    // The answer is what comes of it.
    int HealHero(int points) {
        Pass(0.2f);
        CCharacter& hero = *Heroes().back();
        // Starting from 1 keeps the hero alive and leaves room for the healing. Where healing is
        // halved, 100 points bring him to 51 and the answer is 50.
        hero.SetHealth(1);
        hero.ApplyHeal(&hero, points, false);
        Pass(0.1f);
        return hero.GetHealth() - 1;
    }

    // What is expected, each within half a minute.
    Encounter& Gains(Stat stat) { return Gains(stat, mIndex); }
    Encounter& Gains(Stat stat, uint16_t index) {
        const CCharacter& unit = mPlayer.Fighter(index);
        return Until([&] { return unit.GetStat(stat) > mAtFirst[{&unit, stat}]; });
    }
    Encounter& Loses(Stat stat, uint16_t index) {
        const CCharacter& unit = mPlayer.Fighter(index);
        // Asks for exactly the first value, not merely a lower one. It would hold at once for a
        // stat that never rose, so it belongs after Gains.
        return Until([&] { return unit.GetStat(stat) == mAtFirst[{&unit, stat}]; });
    }
    Encounter& Holds(Is status) {
        return Until([&] { return It().HasStatus(status); });
    }
    // Since it was last seen to cast.
    Encounter& Casts(uint32_t skillID) {
        Until([&] { return mSkillsCast.contains(skillID); });
        // Forgets every skill, not just the one asked for. In a chain of two, the second skill
        // therefore has to begin after the first was seen, and a cast that is still running does
        // not count again.
        mSkillsCast.clear();
        return *this;
    }
    // Other than by a normal attack. The answer is the hardest of the first hits.
    int Hurts(int least = 1, int most = 99999) {
        // Earlier hits do not count. The bounds decide when the waiting ends, but the answer is
        // the hardest of all hits gathered until then, which may lie outside them. With both
        // bounds at 1 it waits for a hit of exactly 1.
        mSkillHits.clear();
        const auto isRight = [&](int hit) { return hit >= least && hit <= most; };
        Until([&] { return std::ranges::any_of(mSkillHits, isRight); });
        return mSkillHits.empty() ? 0 : std::ranges::max(mSkillHits);
    }

    const std::set<uint32_t>& EverCast() const { return mEverCast; }

private:
    static std::vector<CCharacter*>& Heroes() { return CEntityManager::Instance()->OwnerHeroes; }

    void Look() {
        std::set<std::pair<const CSkill*, uint32_t>> underWay;
        // Notes the casts in use whoever made them, the heroes included. A cast is new if its
        // object and skill were not together at the last look; the object alone would not do,
        // since a pool hands the same one out again for other skills.
        for (const auto& cast : CPoolerSkill::GetInstance()->Pooler().UsingCollection()) {
            const std::pair one(cast.Get(), cast->GetSkillID());
            underWay.insert(one);
            if (!mUnderWay.contains(one)) mSkillsCast.insert(one.second);
            mEverCast.insert(one.second);
        }
        mUnderWay = underWay;
        for (const CCharacter* anybody : CEntityManager::Instance()->Characters) {
            for (const auto& buff : anybody->BuffManager()->Buffs()) mFaults.insert(FaultOf(*buff));
        }
    }
    void OnHeroHurt(CCharacter& attacker, int damage, VORN::EHitType type) {
        // Keeps the hits by the watched unit that come from something other than its normal
        // attack, for Hurts to weigh.
        if (&attacker == &It() && !VORN::IsNormalHit(type)) mSkillHits.push_back(damage);
    }

    Campaigner& mPlayer;
    const uint16_t mIndex;
    std::map<std::pair<const CCharacter*, Stat>, float> mAtFirst;
    std::set<std::pair<const CSkill*, uint32_t>> mUnderWay;
    std::set<uint32_t> mSkillsCast, mEverCast;
    std::vector<int> mSkillHits;
    // Begins with the empty text, so that the check at the end also holds for a battle in which no
    // buff was seen.
    std::set<std::string> mFaults{""};
};

// One row of the table: a battle, a unit in it and the check to run. The check is a plain function
// pointer, so the lambdas cannot capture anything and work through the encounter they are given.
struct Habit {
    int node;
    uint16_t unit;
    void (*see)(Encounter& elite);
};

// clang-format off
const Habit Habits[] = {
    {20006, 33, [](Encounter& battle) { EXPECT_GT(battle.Hurts(), 1000); EXPECT_LT(battle.Pass(2).Charge(1000).Hurts(), 200); }},
    {20007, 33, [](Encounter& battle) { battle.Casts(30508); }},
    {21001, 33, [](Encounter& elite) { elite.Fell(31).Gains(Damage_Ice); }},
    {21002, 33, [](Encounter& elite) { elite.Hurts(); }},
    {21003, 33, [](Encounter& elite) { elite.Casts(30507).Wound(0.4f).Casts(30506).Charge(0).Casts(30500); }},
    {21004, 34, [](Encounter& elite) { elite.Wound(0.4f).Gains(AttackSpeed); }},
    {21006, 31, [](Encounter& elite) { elite.Gains(Damage_Poison); }},
    {21007, 21, [](Encounter& elite) {
        const auto liesDown = [&] { return elite.It().CharController()->GetAnimState() == VORN::EAnimState::Die; };
        // The unit plays its death and ignores what is done to it, yet it has to be alive.
        EXPECT_TRUE(elite.Wound(0.3f).Holds(Is::Ignore).Until(liesDown).It().IsAlive());
    }},
    {21008, 31, [](Encounter& elite) { elite.Casts(31301).Fell(32).Fell(33).Casts(31306).FellsItsTarget().Casts(31301); }},
    {21009, 31, [](Encounter& elite) { elite.Gains(AttackSpeed, 32).Fell(31).Loses(AttackSpeed, 32); }},
    {21010, 31, [](Encounter& elite) { elite.Wound(0.4f).Holds(Is::IgnoreDamageFire); }},
    {21011, 31, [](Encounter& elite) { elite.Holds(Is::Immortal).Strike(99999); EXPECT_EQ(elite.It().GetHealth(), 1); }},
    {21011, 32, [](Encounter& elite) { elite.Until([&] { return elite.It().GetHealthPercentage() < 0.9f; }); }},
    {21012, 21, [](Encounter& elite) { elite.Casts(30906); EXPECT_EQ(elite.HealHero(100), 50); }},
    {21013, 33, [](Encounter& elite) { elite.ChargeHeroes().Holds(Is::IgnoreDamageFire); }},
    {21014, 32, [](Encounter& elite) { elite.Gains(ResistancePower, 31).Fell(32).Loses(ResistancePower, 31); }},
    {21015, 22, [](Encounter& elite) { elite.Charge(600).Gains(AttackSpeed); }},
    {21015, 31, [](Encounter& elite) { elite.Wound(0.4f).Gains(AttackSpeed); }},
    {21016, 31, [](Encounter& elite) {
        // The skill has to begin anew after the stun, and once more after the heavy blow.
        elite.Casts(31401).Stun().Casts(31401).Strike(9000);
        elite.Casts(31401);
    }},
    {21017, 31, [](Encounter& elite) { elite.Charge(450).Wound(0.4f).Casts(31100); EXPECT_GT(elite.It().GetFury(), 400); }},
    {21018, 33, [](Encounter& elite) { elite.Hurts(1, 1); elite.Charge(0).Hurts(100); }},
    {21019, 31, [](Encounter& elite) { elite.Charge(600).Gains(AttackSpeed); }},
    {21020, 32, [](Encounter& elite) { elite.Wound(0.4f).Casts(31207); EXPECT_EQ(elite.Strike(100), 0); }},
    {21021, 31, [](Encounter& elite) { elite.Casts(31108).Hurts(); }},
    {21022, 15, [](Encounter& elite) { elite.Gains(AttackSpeed, 14); }},
    {21022, 31, [](Encounter& elite) { elite.Gains(Damage_Lightning); }},
    {21023, 11, [](Encounter& elite) { elite.Fell(12).Fell(13).FellsItsTarget(31107).Gains(AttackSpeed); }},
    {21023, 21, [](Encounter& elite) { elite.Gains(ResistancePower); }},
    {21024, 31, [](Encounter& elite) {
        const int inFullLight = elite.Charge(1000).Hurts();
        // Fury is charged to the same 1000 before both measurements, so the comparison is between
        // heroes as they stood and heroes at a tenth of their health.
        EXPECT_LT(elite.WoundHeroes(0.1f).Charge(1000).Hurts(), inFullLight);
        elite.Wound(0.2f).Casts(12006).Charge(0).Casts(12000);
    }},
    {22008, 31, [](Encounter& castle) { castle.Gains(Damage_Ice); }},
    {22008, 32, [](Encounter& castle) { castle.Gains(ResistancePower); }},
    {22008, 33, [](Encounter& castle) { castle.Gains(AttackSpeed); }},
    {22016, 11, [](Encounter& castle) { castle.Wound(0.4f).Casts(30909); EXPECT_EQ(castle.Strike(100, "h18"), 0); }},
    {22016, 31, [](Encounter& castle) { castle.Gains(Damage_Ice); }},
    {22024, 21, [](Encounter& castle) { castle.Casts(30400); }},
};
// clang-format on

TEST(Habits, TakeEffectInTheirBattles) {
    std::set<uint32_t> cast;
    for (const auto& [node, unit, see] : Habits) {
        // Declared before the encounter and so destroyed after it, which lets failures from the
        // encounter's destructor name the unit and node too.
        SCOPED_TRACE(engine::Format("unit {0} of node {1}", unit, node));
        Campaigner player({.level = 30, .node = 20024});
        Encounter elite(player, node, unit);
        see(elite);
        // Collected over all rows, because a skill needs to be seen in just one battle.
        cast.insert(elite.EverCast().begin(), elite.EverCast().end());
        player.Picture(engine::ToText(node));
    }
    CDataManager::Instance()->LoadSkillConfig(false);
    // A habit skill that no row brings about fails here, so a new one in the tables needs a row of
    // its own or a battle above that casts it.
    for (const auto& skill : CDataManager::Instance()->ListSkillComponentData())
        EXPECT_TRUE(!IsHabit(skill->SkillID) || cast.contains(skill->SkillID))
            << skill->SkillID << " was never cast";
}

}  // namespace
