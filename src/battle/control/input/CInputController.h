#pragma once

#include "engine/Component.h"
#include "engine/Event.h"

class CCharacter;
class CInput;
class CSpecialCharEffectCompoment;
namespace engine {
class Animator;
}

// On the scene object "UserInput": turns the player's touches into orders for the heroes.
class CInputController : public engine::Component {
public:
    // The cinematic of ultimates; may be none.
    CSpecialCharEffectCompoment* SpecialCharEffectComponent() const;
    void AddPlayCombinationSkillCommand(const CCharacter& caster);
    void SetTutorialCastSkillCondition(bool isTutorial, uint16_t udidCastSkill);
    // The team's input entity.
    engine::Ref<CInput> Input;

    // The command gauge listens to these: it is charged, and a move is paid for.
    engine::Event<float> OnUpdateCommandSkillValue;
    engine::Event<> OnCalculateCommandSkillValue;
    // The gauge writes these: where the band that is being filled begins, how wide it is, and the moves that
    // there were before.
    float LAST_MILESTONE = 0;
    float CURRENT_MILESTONE = 0;
    int PreviousTurnToMove = 0;
    engine::Ref<engine::Animator> AnimCommand;
};
