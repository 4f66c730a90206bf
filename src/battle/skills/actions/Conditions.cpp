/*
 * Answers the yes-or-no questions that a skill graph's transitions ask about its cast.
 * FindSkillCondition turns a name into a function, which the graph then calls with the controller.
 * Owner questions mostly go to the caster, trigger questions to the characters named by the cast's
 * macros. An empty answer means that a macro could not be read, which differs from a plain no.
 */
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/skills/CSkill.h"
#include "battle/skills/CSkillController.h"
#include "battle/skills/actions/SkillActions.h"

namespace {

using Answer = std::optional<bool>;

// Asks about the character that a macro names. No when there is none.
template <class Question>
Answer About(const CSkillController& cast, const char* macro, Question question) {
    engine::Ref<CCharacter> character;
    // Fails on a macro that is there but cannot be read as a character. One that yields no
    // character passes, and the next line turns it into a no.
    if (!ParamReader(cast.Macros()).May(macro, character)) return std::nullopt;
    return character && question(*character);
}

Answer WaitTimeDone(const CSkillController& cast) { return cast.IsWaitTimeComplete(); }
// Without a caster this and IsOwnerDead both say no, so neither can stand in for the negation of
// the other.
Answer IsOwnerAlive(const CSkillController& cast) { return cast.Caster() && cast.Caster()->IsAlive(); }
Answer IsOwnerDead(const CSkillController& cast) { return cast.Caster() && cast.Caster()->IsDead(); }
Answer IsOwnerSilent(const CSkillController& cast) { return cast.Caster() && cast.Caster()->IsSilent(); }

// Unlike its neighbours it takes the owner from the macro "{mc}" and not from Caster().
Answer IsStateReady(const CSkillController& cast) {
    return About(cast, "{mc}", [](const CCharacter& owner) { return IsInState(owner, "Ready"); });
}

Answer IsTriggerAlly(const CSkillController& cast) {
    return About(cast, "{triggerUDID}",
                 [&](const CCharacter& other) { return other.GetTeam() == cast.Skill().GetTeam(); });
}

// Not the plain opposite of IsTriggerAlly: without a trigger both say no.
Answer IsTriggerEnemy(const CSkillController& cast) {
    return About(cast, "{triggerUDID}",
                 [&](const CCharacter& other) { return other.GetTeam() != cast.Skill().GetTeam(); });
}

Answer IsTriggerAlive(const CSkillController& cast) {
    return About(cast, "{triggerUDID}", [](const CCharacter& other) { return other.IsAlive(); });
}

Answer IsTriggerTarget(const CSkillController& cast) {
    ParamReader macros(cast.Macros());
    // A cast without a trigger or a target is an ordinary no, so absence is settled before Need,
    // whose failure would give an empty answer.
    if (!macros.Has("{triggerUDID}") || !macros.Has("{targetudid}")) return false;
    // The two IDs are compared as numbers, so neither character has to exist any more.
    uint16_t trigger = 0, target = 0;
    return macros.Need("{triggerUDID}", trigger).Need("{targetudid}", target) ? Answer(trigger == target)
                                                                              : std::nullopt;
}

}  // namespace

SkillCondition FindSkillCondition(ZFSM::Name name) {
    static const std::pair<ZFSM::Name, SkillCondition> Conditions[] = {
        {"WaitTimeDone", WaitTimeDone},       {"IsOwnerAlive", IsOwnerAlive},
        {"IsOwnerDead", IsOwnerDead},         {"IsOwnerSilent", IsOwnerSilent},
        {"IsStateReady", IsStateReady},       {"IsTriggerAlly", IsTriggerAlly},
        {"IsTriggerEnemy", IsTriggerEnemy},   {"IsTriggerAlive", IsTriggerAlive},
        {"IsTriggerTarget", IsTriggerTarget},
    };
    for (const auto& [known, condition] : Conditions) {
        if (known == name) return condition;
    }
    // The caller must test for null before it calls the result.
    return nullptr;
}
