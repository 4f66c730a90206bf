#pragma once

#include "battle/control/ai/CNPCBaseBehavior.h"
#include "battle/control/trees/BehaviorComponent.h"
#include "battle/control/trees/CGraphData.h"
#include "battle/entities/BattleTypes.h"

class CCharacterController;

namespace VORN {

// The kinds of character that a scan looks for.
enum class ETypeCharacterSelect : uint8_t { Hero, Creep, Tower, HeroCreep, HeroCreepTower };
BOOST_DESCRIBE_ENUM(ETypeCharacterSelect, Hero, Creep, Tower, HeroCreep, HeroCreepTower)

namespace NPC {

// The mind of a character: the behaviour tree that its definition names, and the words that such a tree may
// use. It only gives orders, as the player does: whom to go for, and when to cast. Walking and striking are
// the state machine's business.
class CNPCHero final : public CNPCBaseBehavior {
public:
    using Box = ZBehaviorTree::Components::BehaviorComponent;
    using Result = ZBehaviorTree::BehaviorReturnCode;

    // A name for the boxes of diagrams, what it does, and the parameters that it needs.
    template <class Answer>
    struct Word {
        const char* name;
        Answer (CNPCHero::*operation)(const Box& box);
        std::vector<std::string_view> parameters = {};
    };
    static std::span<const Word<bool>> Conditions();
    static std::span<const Word<Result>> Actions();

    explicit CNPCHero(CCharacter& character);
    void OnUpdate(float dt) override;

    // The operators count: equal, greater, less, at least, at most, not equal. Any other is false.
    static bool Compare(float measured, float value, int operatorCompare);

private:
    struct Comparison {
        explicit Comparison(const Box& box);
        bool HoldsFor(int measured) const;

        int operatorCompare, value;
    };

    void InitBehaviorTreeData();
    CCharacterController& Controller() const;
    CGraphData::Trace* Trace() const;
    void Record(const Box& box) const;

    bool IsCompleteUserAction(const Box&);
    bool HaveTargetInput(const Box&);
    bool IsState(const Box& box);
    bool IsNotState(const Box& box) { return !IsState(box); }
    bool Never(const Box&) { return false; }
    bool IsCanAttack(const Box&);
    bool IsCanCastSkill(const Box&);
    bool IsTargetOutOfSight(const Box&);
    bool Hp_Compare(const Box& box);
    bool Mana_Compare(const Box& box);
    Result CastSkill(const Box&);
    Result Summon(const Box&);

    // Choosing a target: a scan fills the candidates, and a rule picks one of them.
    bool Character_Compare(const Box& box);
    void CharacterNearbyLocal(std::string_view type, std::string_view team);
    void CharacterNearbyGlobal(std::string_view type, std::string_view team);
    void CharacterNearby(std::string_view type, std::string_view team, uint16_t range);
    Result IgnoreLastTarget(const Box&);
    Result CalculateCharacter(const Box& box);

    std::unique_ptr<ZBehaviorTree::ZBehavior> mBehaviorTree;
    std::vector<CCharacter*> mCandidates;
};

}  // namespace NPC
}  // namespace VORN
