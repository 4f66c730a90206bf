/*
 * Puts one buff type after the other on a hero in a battle of two against two and compares what
 * the fighters carry afterwards with what they carried at first. Trial owns the battle: Give adds
 * the buff, Fight lets time pass with blows and heals, and Judge stops the buff, collects what is
 * left and makes the battle ready for the next type. One battle serves many types and is rebuilt
 * only when a trace or a death would distort the next trial. ForEachType and AfterSteps run the
 * same course for each type, with a different disturbance in each test.
 */
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/CBuffManager.h"
#include "battle/buffs/SoundKeys.h"
#include "battle/buffs/StillFight.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CDamageComponent.h"
#include "battle/entities/character/CHealthCompoment.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/skills/TestSkills.h"
#include "core/CGameUtility.Battle.h"
#include "support/TestLog.h"

#include <gtest/gtest.h>

#include <set>

// Every type of buff that has a class goes through the same trials. None may crash, or leave anything behind.
namespace {

using VORN::EStatus;
using ZNetworkLayer::ZSerializeProperties;

// What can be found on a battle, a line each: "hero has Stun".
using Traces = std::multiset<std::string>;

constexpr const char* Names[] = {"hero", "ally", "foe", "other foe"};
// Long enough for two exchanges of blows in Fight, in steps 4 and 9.
constexpr int StepsUntilItWorks = 10;
// As a UDID, 200 is nobody's.
constexpr const char* Nonsense[] = {"x", "0", "-1", "200", "65535", "2147483647"};

// What is meant to outlast a buff.
const std::multimap<BuffType, std::string> LastingTraces{
    {BuffType::AuraModifyStatValueIsTrigger, "hero has AuraCount"},
    {BuffType::AuraModifyStatPercentIsTrigger, "hero has AuraCount"},
};

// Never created. Naming the protected member through a derived struct is allowed and still yields
// a pointer to a member of the base, which then works on any property.
struct ModifiersOfProperty : ZSerializeProperties {
    static auto& Of(const ZSerializeProperties& property) {
        return property.*&ModifiersOfProperty::mModifiers;
    }
};

void AddModifiers(Traces& traces, const std::string& name, CCharacter& character) {
    // One line for each modifier, so that two on the same stat count as two.
    for (const ZSerializeProperties* property : character.GetObjectState().Properties()) {
        for ([[maybe_unused]] const auto& modifier : ModifiersOfProperty::Of(*property))
            traces.insert(name + " has a modifier on " + property->Name());
    }
}

void AddStatuses(Traces& traces, const std::string& name, CCharacter& character) {
    for (size_t index = 0; index < VORN::StatusCounters.size(); ++index) {
        const auto status = static_cast<EStatus>(index);
        const std::string statusName = VORN::StatusCounters[index].property;
        // Has to be asked before the probe below, which adds the status itself for a moment.
        if (character.HasStatus(status)) traces.insert(name + " has " + statusName);
        // Immunity shows only in an attempt: nothing is added. What was added is taken away again
        // in the same amount, so the counter ends where it was.
        const int added = character.AddStatus(status);
        character.RemoveStatus(status, added);
        if (added == 0) traces.insert(name + " is immune to " + statusName);
    }
}

// Only where nobody else listens can a handler be told from the outside.
void AddHandlers(Traces& traces, const std::string& name, CCharacter& character) {
    const std::pair<const char*, bool> events[] = {
        {"damage before power", character.GetDamageComponent()->PreDamageCalculate.Any()},
        {"damage behind resistance", character.GetDamageComponent()->PosDamageCalculate.Any()},
        {"heals", character.GetHealthComponent()->PosDamageCalculate.Any()},
        {"OnKilled", character.OnKilled.Any()},
        {"OnDamaged", character.OnDamaged.Any()},
        {"OnPercentHPChange", character.OnPercentHPChange.Any()},
        {"OnFireShieldChange", character.OnFireShieldChange.Any()},
        {"OnFuryChange", character.OnFuryChange.Any()},
        {"OnPressCombination", character.OnPressCombination.Any()},
        {"OnIntoPiece", character.OnIntoPiece.Any()},
        {"OnEndPiece", character.OnEndPiece.Any()},
    };
    for (const auto& [event, isHeard] : events) {
        if (isHeard) traces.insert(name + " has a handler on " + event);
    }
}

Fighter Hero(const char* name, engine::Vector3 position) {
    Fighter hero = Post(name, position);
    hero.like = "h2";
    return hero;
}

// Two against two, one buff after the other on the hero. When somebody has fallen, all four come anew.
class Trial {
public:
    Trial() { SetUp(); }

    CCharacter& operator[](std::string_view name) const { return (*mFight)[name]; }
    void Step(int count) { mFight->Step(count); }

    std::vector<BuffType> Types() const {
        std::vector<BuffType> types;
        for (int number = 0; number <= UINT8_MAX; ++number) {
            // Made but not added to the hero, and never stepped, so it can do without values. A
            // number without a class of its own yields a plain CBuffBase, which the exact
            // comparison of types leaves out.
            const auto buff = (*this)["hero"].BuffManager()->CreateBuff(BuffType{number}, nullptr);
            if (typeid(*buff) != typeid(CBuffBase)) types.push_back(BuffType{number});
        }
        return types;
    }

    // The values name characters, as "hero" or "foe", while buffs expect UDIDs. They are
    // translated only when a buff is given, because the battle may have been rebuilt since the
    // values were written.
    Params WithUDIDs(Params params) const {
        for (auto& [key, value] : params) {
            if (std::ranges::count(Names, value) > 0) value = engine::ToText((*this)[value].UDID());
        }
        return params;
    }

    CBuffBase& Give(BuffType type, Params params) {
        mType = type;
        // Nothing has been stepped yet when this returns. The reference is good only while the
        // buff lives, whereas mBuff turns false when it is gone.
        mBuff = &(*this)["hero"].ActionAddBuff(type, WithUDIDs(std::move(params)));
        return *mBuff;
    }

    // A short one from beginning to end.
    void Run(BuffType type, Params params) {
        Give(type, std::move(params));
        Fight(StepsUntilItWorks);
        Judge();
    }

    // Time passes, in which the hero and the foe trade blows and heals.
    void Fight(int steps) {
        CCharacter& hero = (*this)["hero"];
        CCharacter& foe = (*this)["foe"];
        for (int step = 0; step < steps && !IsOver(); ++step) {
            // Steps 4, 9, 14 and so on, so that a buff has begun before the first blow falls.
            if (step % 5 == 4 && hero.IsAlive() && foe.IsAlive()) {
                hero.SetTargetEntity(&foe);
                Strike(hero, foe);
                Strike(foe, hero);
                hero.ApplyHeal(&hero, 1, true);
            }
            Step(1);
        }
    }

    // Stops the buff if it is still there, and fails the test for whatever it has left.
    void Judge() {
        // The order matters here: stop the buff, look at the handlers while it still exists, clear
        // all four fighters, let the removal take effect, and only then look for modifiers,
        // statuses and particles.
        if (!IsOver()) mBuff->Stop();
        for (int step = 0; step < 2 && !IsOver(); ++step) Step(1);
        // It has stopped but is not gone yet, so its handlers would still count.
        Traces left = Gather(AddHandlers);
        // The buff may have put others on any of the four, and their effects would be taken for
        // its own traces.
        for (const char* name : Names) (*this)[name].ActionRemoveAllBuff();
        Step(3);
        EXPECT_FALSE(mBuff);
        left.merge(OtherTraces());

        // Compared before Unexpected takes the traces away.
        const bool isAsBefore = left == mAtFirst;
        EXPECT_EQ(Unexpected(std::move(left)), Traces());
        // A permitted trace, or one that was there at first and is now absent, does not fail the
        // test but would distort the next trial, so the battle is rebuilt for it too.
        if (!isAsBefore || !Rest()) SetUp();
    }

    void SetUp() {
        mFight.reset();
        mFight.emplace(std::vector{Hero(Names[0], {-40, 0, 0}), Hero(Names[1], {-40, 0, 80})},
                       std::vector{Hero(Names[2], {40, 0, 0}), Hero(Names[3], {40, 0, 80})});
        DefineSkill("one", R"("hit": 1)");
        // Comes last, because all that the new fighters carry by now counts as given.
        // GoesDownWithTheBattle also calls SetUp, to end a battle while a buff is still at work.
        mAtFirst = Gather(AddHandlers);
        mAtFirst.merge(OtherTraces());
    }

private:
    static void Strike(CCharacter& attacker, CCharacter& victim) {
        // No skill is cast here, so the attack is announced by hand to whoever waits for it.
        attacker.OnPreAttackTrigger(victim, VORN::EHitType::Normal);
        CGameUtility::ApplyDamage(
            &attacker, &victim, {.damage = VORN::ElementDamages::InAll(10), .type = VORN::EHitType::Normal});
    }

    // A destroyed buff may still exist for a moment, so its state is asked as well as the
    // reference.
    bool IsOver() const { return !mBuff || mBuff->BuffState() == EBuffState::Destroy; }

    Traces Gather(void (*add)(Traces&, const std::string&, CCharacter&)) const {
        Traces traces;
        for (const char* name : Names) add(traces, name, (*this)[name]);
        return traces;
    }

    Traces OtherTraces() const {
        Traces traces = Gather(AddModifiers);
        traces.merge(Gather(AddStatuses));
        if (StillFight::Particles() > 0) traces.insert("a particle burns on");
        if (!CGameUtility::isUpdateActionPhase) traces.insert("the battle stands still");
        return traces;
    }

    Traces Unexpected(Traces left) const {
        // Takes out one equal line, where erase would take out all. If the hero had one modifier
        // on a stat at first and now has two, one stays and fails the test.
        for (const std::string& trace : mAtFirst) left.extract(trace);
        for (const auto& [type, trace] : LastingTraces) {
            if (type == mType) left.extract(trace);
        }
        return left;
    }

    // False when somebody is beyond that.
    bool Rest() {
        for (const char* name : Names) {
            // Those before the fallen one have their health back already, which does no harm,
            // since Judge then rebuilds the battle.
            if (!(*this)[name].IsAlive()) return false;
            (*this)[name].SetHealth(1000);
        }
        return true;
    }

    std::optional<Skirmish> mFight;
    Traces mAtFirst;
    BuffType mType = BuffType::None;
    engine::Ref<CBuffBase> mBuff;
};

void ForEachType(const std::function<void(Trial& trial, BuffType type)>& run) {
    Trial trial;
    for (const BuffType type : trial.Types()) {
        SCOPED_TRACE("buff " + engine::ToText(static_cast<int>(type)));
        run(trial, type);
    }
}

// With sound keys; after so many steps something happens, and then the buff has the time to run out.
void AfterSteps(int steps, const std::function<void(Trial& trial)>& happen) {
    SCOPED_TRACE("after " + engine::ToText(steps) + " steps");
    ForEachType([&](Trial& trial, BuffType type) {
        trial.Give(type, SoundKeys(type));
        trial.Fight(steps);
        happen(trial);
        trial.Fight(30);
        trial.Judge();
    });
}

TEST(EveryBuff, ReadsSoundKeysAndRunsOutWithoutATrace) {
    ForEachType([](Trial& trial, BuffType type) {
        const CBuffBase& buff = trial.Give(type, SoundKeys(type));
        // One step is enough for the buff to read its values and note a bad key.
        trial.Step(1);
        EXPECT_EQ(buff.BadKey(), "") << "SoundKeys.cpp needs a value for this key";
        trial.Fight(60);
        trial.Judge();
    });
}

TEST(EveryBuff, CanBeStoppedInAnyStep) {
    // With 0 the buff is stopped before its first step, and with 1 to 3 while it is just getting
    // under way.
    for (const int steps : {0, 1, 2, 3, StepsUntilItWorks})
        AfterSteps(steps, [](Trial& trial) { trial["hero"].ActionRemoveAllBuff(); });
}

TEST(EveryBuff, CanBeCleansed) {
    AfterSteps(StepsUntilItWorks, [](Trial& trial) {
        trial["hero"].ActionAddBuff(BuffType::Buff_CleanDebuff, Params{{"isCleanAll", "1"}});
    });
}

TEST(EveryBuff, CopesWithTheEndOfAPiece) {
    AfterSteps(StepsUntilItWorks, [](Trial& trial) { trial["hero"].OnTriggerEndPiece(); });
}

TEST(EveryBuff, CopesWithACarrierThatIsDeadOrDies) {
    // With 0 the carrier is dead before the buff takes its first step, with the other he dies
    // while it is at work.
    for (const int steps : {0, StepsUntilItWorks})
        AfterSteps(steps, [](Trial& trial) { trial["hero"].SetHealth(0); });
}

TEST(EveryBuff, CopesWithTheDeathOfAllOthers) {
    AfterSteps(StepsUntilItWorks, [](Trial& trial) {
        for (const char* name : {"foe", "ally", "other foe"}) trial[name].SetHealth(0);
    });
}

TEST(EveryBuff, GoesDownWithTheBattle) {
    ForEachType([](Trial& trial, BuffType type) {
        const engine::Ref<CBuffBase> buff = &trial.Give(type, SoundKeys(type));
        trial.Fight(StepsUntilItWorks);
        trial.SetUp();
        EXPECT_FALSE(buff);
        // The flag belongs to no single battle, so a buff that had halted its own would halt the
        // next one too.
        EXPECT_TRUE(CGameUtility::isUpdateActionPhase);
    });
}

// The keys that the type needs, in its order: beginning with none, it is given the one that it misses.
std::vector<std::string> NeededKeys(CCharacter& carrier, BuffType type, Params sound) {
    std::vector<std::string> keys;
    // Shared with each buff made below, so a key added in one round is there for the next.
    const auto given = std::make_shared<Params>();
    for (;;) {
        const auto buff = carrier.BuffManager()->CreateBuff(type, given);
        // A step without time makes the buff read its values.
        buff->Step(0);
        // Moves the missing key from sound to given. With no bad key, or one that sound does not
        // have or has already handed over, the extracted node is empty, nothing is inserted and
        // the search ends. As sound shrinks in each round, it cannot go on for ever.
        if (!given->insert(sound.extract(buff->BadKey())).inserted) return keys;
        keys.push_back(buff->BadKey());
    }
}

TEST(EveryBuff, CopesWithOneKeyThatIsMissingOrSenseless) {
    AllowErrors();
    ForEachType([](Trial& trial, BuffType type) {
        const Params sound = SoundKeys(type);
        // These buffs do not pass through Give, so the names are translated here. The keys are
        // collected once, before a trial can rebuild the battle and replace the hero.
        for (const std::string& key : NeededKeys(trial["hero"], type, trial.WithUDIDs(sound))) {
            SCOPED_TRACE(key);
            // Starts from sound values for each key, so that only this one is wrong. It is first
            // absent and then has each nonsense value in turn.
            Params params = sound;
            params.erase(key);
            trial.Run(type, params);
            for (const char* nonsense : Nonsense) {
                SCOPED_TRACE(nonsense);
                params[key] = nonsense;
                trial.Run(type, params);
            }
        }
    });
}

// Its time and its characters stay sound, or it would never get to the rest.
TEST(EveryBuff, CopesWithNoKeysAndWithNothingButNonsense) {
    AllowErrors();
    ForEachType([](Trial& trial, BuffType type) {
        trial.Run(type, {});
        for (const char* nonsense : Nonsense) {
            SCOPED_TRACE(nonsense);
            Params params = SoundKeys(type);
            for (auto& [key, value] : params) {
                // The time is spelt in several ways among the keys, hence the comparison in lower
                // case.
                const bool stays = key == "Caster" || key == "Target" || engine::ToLower(key) == "bufftime";
                if (!stays) value = nonsense;
            }
            trial.Run(type, std::move(params));
        }
    });
}

}  // namespace
