/*
 * Binds the words of behaviour tree diagrams to member functions and answers them for one
 * character. Construction turns the static word tables into maps of callbacks and hands them, with
 * the tree's name, to the data manager, which loads the tree. After that each OnUpdate empties the
 * character's trace and runs the tree, whose boxes call back into this object. Conditions mostly
 * read the character and its controller; actions give orders, work on the candidates or wake
 * hidden units. Numbers in a box are parsed when its condition runs, so a bad one throws only
 * then.
 */
#include "battle/control/ai/CNPCHero.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/skills/CSkillComponentData.h"
#include "core/CGameUtility.Random.h"
#include "match/NodeLayouts.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "tables/CDataManager.h"

namespace VORN::NPC {

namespace {

// The exception names the key, so that the wrong parameter of the box can be found.
int IntegerOf(const CNPCHero::Box& box, std::string_view key) {
    const std::optional<int> number = engine::ParseNumber<int>(box.GetMetaData(key));
    if (!number) throw engine::ParseError{std::string(key) + " is no number"};
    return *number;
}

}  // namespace

std::span<const CNPCHero::Word<bool>> CNPCHero::Conditions() {
    // Static, because the callbacks keep references to these entries for as long as the tree
    // lives. The words bound to Never are known to a diagram but answer false whatever the box
    // holds.
    static const Word<bool> Words[] = {
        {"IsCompleteUserAction", &CNPCHero::IsCompleteUserAction},
        {"IsState", &CNPCHero::IsState, {"name"}},
        {"IsNotState", &CNPCHero::IsNotState, {"name"}},
        {"IsAttackAll", &CNPCHero::Never},
        {"IsAttackAllies", &CNPCHero::Never},
        {"IsCanAttack", &CNPCHero::IsCanAttack},
        {"IsCanCastSkill", &CNPCHero::IsCanCastSkill},
        {"Hp_Compare", &CNPCHero::Hp_Compare, {"compareOperator", "value"}},
        {"Mana_Compare", &CNPCHero::Mana_Compare, {"compareOperator", "value"}},
        {"Character_Compare",
         &CNPCHero::Character_Compare,
         {"type", "team", "mode", "compareOperator", "value"}},
        {"HaveTargetInput", &CNPCHero::HaveTargetInput},
        {"IsTargetOutOfSight", &CNPCHero::IsTargetOutOfSight},
    };
    return Words;
}

std::span<const CNPCHero::Word<CNPCHero::Result>> CNPCHero::Actions() {
    static const Word<Result> Words[] = {
        {"IgnoreLastTarget", &CNPCHero::IgnoreLastTarget},
        {"CalculateCharacter", &CNPCHero::CalculateCharacter, {"condition"}},
        {"CastSkill", &CNPCHero::CastSkill},
        {"Summon", &CNPCHero::Summon},
    };
    return Words;
}

// The character must have its data by now, since the name of the tree is read from there.
CNPCHero::CNPCHero(CCharacter& character) : CNPCBaseBehavior(character) { InitBehaviorTreeData(); }

void CNPCHero::InitBehaviorTreeData() {
    ZBehaviorTree::ConditionMap conditions;
    for (const Word<bool>& word : Conditions()) {
        // Captures this object and a table entry by reference; the tree is a member here, so it
        // does not outlive either. The box is recorded before it is evaluated, so conditions that
        // turn out false show in the trace too.
        conditions[word.name] = [this, &word](const Box& box) {
            Record(box);
            return (this->*word.operation)(box);
        };
    }
    ZBehaviorTree::ActionMap actions;
    for (const Word<Result>& word : Actions()) {
        // Actions are not recorded here; CalculateCharacter records its own box, after its check
        // for charm.
        actions[word.name] = [this, &word](const Box& box) { return (this->*word.operation)(box); };
    }
    const std::string& name = mCharacter.GetCharacterData()->GetBehaviourTree();
    mBehaviorTree = CDataManager::Instance()->LoadBehaviorTree(name, actions, conditions);
}

void CNPCHero::OnUpdate(float dt) {
    if (!mBehaviorTree) return;
    // Emptied before each run, so the trace shows the boxes of one update and does not grow.
    if (CGraphData::Trace* trace = Trace()) trace->clear();
    mBehaviorTree->Behave(dt);
}

CCharacterController& CNPCHero::Controller() const { return *mCharacter.CharController(); }

// Only looks up and never adds an entry, so nothing is recorded for a character that has none. The
// key is the name, so characters of the same name share a trace.
CGraphData::Trace* CNPCHero::Trace() const {
    const auto found = CGraphData::behaviorTreeDataRecorder.find(mCharacter.Name());
    return found == CGraphData::behaviorTreeDataRecorder.end() ? nullptr : &found->second;
}

void CNPCHero::Record(const Box& box) const {
    if (CGraphData::Trace* trace = Trace()) trace->push_back(box.GetNodeData());
}

// The diagram stores the operator as a number, so the order of this enum is part of the data: for
// 5 against 5, operator 3 holds and operator 1 does not.
bool CNPCHero::Compare(float measured, float value, int operatorCompare) {
    enum Operator { Equal, Greater, Less, AtLeast, AtMost, NotEqual };
    switch (operatorCompare) {
        case Equal: return measured == value;
        case Greater: return measured > value;
        case Less: return measured < value;
        case AtLeast: return measured >= value;
        case AtMost: return measured <= value;
        case NotEqual: return measured != value;
        default: return false;
    }
}

CNPCHero::Comparison::Comparison(const Box& box)
    : operatorCompare(IntegerOf(box, "compareOperator")), value(IntegerOf(box, "value")) {}

bool CNPCHero::Comparison::HoldsFor(int measured) const {
    // Both ints become floats, which is exact up to 16777216; beyond that, neighbouring numbers
    // can compare as equal.
    return Compare(static_cast<float>(measured), static_cast<float>(value), operatorCompare);
}

bool CNPCHero::IsCompleteUserAction(const Box& box) {
    // Without a target the user's action is a walk, complete on arrival. With one it is complete
    // once the user's choice is gone or dead.
    return Controller().IsTargetNull() ? Controller().IsReachTargetPoint() : !HaveTargetInput(box);
}

bool CNPCHero::HaveTargetInput(const Box&) {
    const CEntity* chosen = mCharacter.GetTargetEntityFromUser();
    if (!chosen) return false;
    // This condition also changes the character: a dead choice is forgotten, so the next call
    // already stops at the check for none.
    if (!chosen->IsAlive()) mCharacter.SetTargetEntityFromUser(nullptr);
    return chosen->IsAlive();
}

bool CNPCHero::IsState(const Box& box) { return Controller().IsState(box.GetMetaData("name")); }
bool CNPCHero::IsCanAttack(const Box&) { return !mCharacter.IsLockAttack(); }
bool CNPCHero::IsTargetOutOfSight(const Box&) { return Controller().IsTargetOutOfSight(); }
bool CNPCHero::Hp_Compare(const Box& box) { return Comparison(box).HoldsFor(mCharacter.GetHealth()); }
// What diagrams call mana is the character's fury.
bool CNPCHero::Mana_Compare(const Box& box) { return Comparison(box).HoldsFor(mCharacter.GetFury()); }

bool CNPCHero::IsCanCastSkill(const Box&) {
    // Fury has to reach the full amount from the character's data: 99 of 100 is not enough.
    const bool isFuryFull =
        static_cast<float>(mCharacter.GetFury()) >= mCharacter.GetCharacterData()->GetFury();
    return isFuryFull && mCharacter.GetAutoPlaySkill() && mCharacter.IsSkillActive(UltimateSlot) &&
           !mCharacter.IsLockActiveSkill();
}

CNPCHero::Result CNPCHero::CastSkill(const Box&) {
    const CSkillComponentData* ultimate = mCharacter.GetSkillSlot(UltimateSlot);
    if (!ultimate) return Result::Failure;
    constexpr uint16_t Level = 1;  // the character casts at the level that it has
    mCharacter.Order(EAction::CHARACTER_PLAY_SKILL, ultimate->SkillType, Level);
    return Result::Success;
}

// Brings in one of the groups that wait hidden for this unit's call; each comes only once.
CNPCHero::Result CNPCHero::Summon(const Box&) {
    CDataManager& tables = *CDataManager::Instance();
    // Outside a campaign match there is nobody to call, which counts as success. Further down, a
    // unit without an entry or extras fails, while one whose groups have all come succeeds.
    if (!tables.CampaignMatchInfo) return Result::Success;
    const auto unit =
        tables.CampaignNodeConfig ? tables.CampaignNodeConfig->GetEnemyByIndex(mCharacter.Index()) : nullptr;
    if (!unit || !unit->Extra) return Result::Failure;
    auto& groups = unit->Extra->ListSummonedIndexes;
    if (groups.empty()) return Result::Success;

    // Both ends of the range can be drawn, hence the -1: three groups give 0 to 2. The check for
    // an empty list above keeps the range valid.
    const auto drawn =
        groups.begin() + CGameUtility::LogicalRandomInRange(0, static_cast<int>(groups.size()) - 1);
    for (const uint16_t index : *drawn) {
        // An index without an entity is skipped, and the rest of the group still comes.
        if (CCharacter* summoned = CEntityManager::Instance()->FindEntityByIndex(index))
            summoned->SetActive(true);
    }
    // The groups are a reference into the campaign's entry, so this erasure is what keeps a group
    // from coming twice. It invalidates the iterator and therefore has to follow the loop.
    groups.erase(drawn);
    return Result::Success;
}

}  // namespace VORN::NPC
