#pragma once

#include "battle/rules/Params.h"
#include "engine/Math.h"
#include "engine/Object.h"

#include <chrono>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

enum class BuffType : int32_t;
class CBuffBase;
class CCharacter;
using namespace std::chrono_literals;

// One of a skirmish. A name that is the ID of a shipped character ("h2") stands for that character, skills
// and all. Any other name makes up a plain fighter: 1000 health, 10 physical damage, never missing, never
// critical, no resistance, no skills; one whose name begins with "archer" shoots.
struct Fighter {
    std::string name;
    // Keys of a character's definition that differ: {{"HP", "500"}, {"SkillID", "10200"}}.
    std::map<std::string, std::string> stats;
    // Otherwise the sides stand in two columns, 300 apart.
    std::optional<engine::Vector3> position;
    // The shipped character that lends a made-up one its body, mind and kind: "h2" makes it a hero.
    std::string like;
    // It neither walks nor strikes.
    bool standsStill = false;
    bool castsByItself = false;
    int level = 0;       // at 0 its figures are those of its definition
    int skillLevel = 1;  // of every slot
};

// A small fight between real characters, as a mode of the match manager at 40 steps a second. It is playing
// from the moment it is made, and nothing moves until time is passed.
//
//     Skirmish fight({{"guard", {{"HP", "500"}}}}, {{"swordsman"}, {"archer"}});
//     fight.Pass(3s);
//     EXPECT_EQ(fight.HealthLost("guard"), 40);
class Skirmish {
public:
    using Seconds = std::chrono::duration<float>;
    static constexpr float StepSeconds = 0.025f;

    Skirmish(const std::vector<Fighter>& ours, const std::vector<Fighter>& theirs, int seed = 1);
    Skirmish(const Skirmish&) = delete;
    // Leaves the battle as the game does, so another may follow.
    ~Skirmish();

    // By the name that it was given. Of two with the same name, the second is "name#2".
    CCharacter& operator[](std::string_view name) const;
    int Health(std::string_view name) const;
    // Since the fight began; negative when it has more now.
    int HealthLost(std::string_view name) const;

    // Puts it there, and it does not walk back.
    void Place(std::string_view name, engine::Vector3 position) const;
    // "Caster" and "Target" may be the names of fighters. Unless they are given, both are the carrier, and
    // "SkillLevel" is 1. It begins with the second step, and is first updated with the fourth.
    engine::Ref<CBuffBase> Buff(std::string_view name, BuffType type, Params params = {});
    // Starts a skill, learnt or not, at that target; without one, its selectors choose.
    void Cast(std::string_view name, uint32_t skillID, std::string_view target = "", uint16_t level = 1);

    // It falls, and soon a potion brings it back with so much health.
    void Revive(std::string_view name, int health);

    void Step(int count = 1);
    void Pass(Seconds time);
    // False when the limit came first.
    bool PassUntil(const std::function<bool()>& done, Seconds limit = 60s);
    // Until nobody of one side is left.
    bool FightToTheEnd(Seconds limit = 180s);
    int StepsTaken() const { return mSteps; }

private:
    struct Entry {
        engine::Ref<CCharacter> character;
        int firstHealth = 0;
    };

    void Enlist(const std::vector<Fighter>& fighters, bool ours);
    const Entry& Find(std::string_view name) const;

    std::map<std::string, Entry, std::less<>> mFighters;
    int mSteps = 0;
};
