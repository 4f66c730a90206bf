#pragma once

#include "battle/buffs/BuffTypes.h"
#include "support/Skirmish.h"

// Five who stand still, each with 500 of 1000 health. The hero looks along z, at "ahead" and "far":
//
//             far (400)
//             ahead (100)
//     friend  hero  right (100)
//
// The sub-skill "1|1" deals 7 damage to its target, or without one to its caster.
class TrialGround : public Skirmish {
public:
    static constexpr int FirstHealth = 500;
    using Changes = std::map<std::string, int>;

    TrialGround();

    // Of those whose health has changed.
    Changes HealthChanges() const;
    // A skill's hit that nothing fends off.
    void Hit(std::string_view attacker, std::string_view victim, int damage) const;
    // A normal attack that is let go, or that arrives; neither does any harm.
    void LetGo(std::string_view attacker, std::string_view victim) const;
    void Land(std::string_view attacker, std::string_view victim) const;
    void Stun(std::string_view name) const;
    // Sends it a long way off.
    void Walk(std::string_view name) const;
};

// One small fight on the trial ground: the hero gets a buff, and four seconds pass.
struct Trial {
    BuffType type;
    Params params;
    TrialGround::Changes healthChanges;
    // Happens before the buff's tenth update, a quarter of a second into it.
    void (*meanwhile)(TrialGround& ground) = nullptr;
    void (*before)(TrialGround& ground) = nullptr;
};

void StunHero(TrialGround& ground);
void KillHero(TrialGround& ground);

// Each buff has to read all its keys, change just these healths, and be gone in the end.
void RunTrials(const std::vector<Trial>& trials);

// Those of both; the second wins.
Params operator+(Params params, const Params& more);
// The keys of a hit for so much physical damage: as skills write them, and as a point for each element.
Params Hits(int damage);
Params FlatHits(int damage);
Params Enemies(int range);
Params Allies(int range);

// Particles of this ID that are out of their pool.
int ParticlesOut(int id);
