/*
 * Finds the action for a state name in a table that is built on first use from the topic lists,
 * runs it, and turns its failure into log lines. An action reports a bad parameter just by leaving
 * the call failed; Run looks at that afterwards and picks the row's pattern or a full dump. A
 * missing party is handled apart: IsThere complains at once and leaves the call unfailed, so Run
 * does not log it a second time.
 */
#include "battle/skills/actions/SkillActions.h"

#include "battle/skills/CSkill.h"
#include "battle/skills/CSkillController.h"
#include "core/CGameUtility.Random.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <boost/json.hpp>

namespace {

ZFSM::NameTable<const SkillAction*> MakeActionTable() {
    ZFSM::NameTable<const SkillAction*> table;
    for (const auto topic : {FlowActions, DamageActions, BuffActions, HealActions, SpawnActions}) {
        for (const SkillAction& action : topic()) {
            if (table.Get(action.state))
                engine::LogError("Two actions of skills are named " + std::string(action.state));
            // The table keeps addresses, so the rows must live as long as it does.
            table.Set(action.state, &action);
        }
    }
    return table;
}

}  // namespace

const SkillAction* FindSkillAction(ZFSM::Name state) {
    static const ZFSM::NameTable<const SkillAction*> table = MakeActionTable();
    return table.Get(state);
}

void SkillCall::Run() {
    mAction.run(*this);
    if (*this) return;
    // Abort goes before the row's pattern, so its reason is logged even for a Silent action.
    if (mIsAborted || mAction.onBadParam == Complaint::Everything) {
        LogEverything();
    } else {
        Complain(mAction.onBadParam, Key());
    }
}

bool SkillCall::PassesChance() {
    // Without "Chance" the draw is made at 100. A lost draw does not fail the call.
    uint16_t percent = 100;
    return May("Chance", percent) && CGameUtility::LogicalRandomChance(int{percent});
}

bool SkillCall::NeedParties() {
    return Need("Caster", caster).Need("Target", target) && IsThere(caster.Get(), "Caster") &&
           IsThere(target.Get(), "Target");
}

bool SkillCall::IsThere(const void* somebody, std::string_view key) const {
    if (!somebody) Complain(mAction.onNobody, key);
    return somebody != nullptr;
}

void SkillCall::Abort(std::string reason) {
    mIsAborted = true;
    Fail(std::move(reason));
}

void SkillCall::Complain(std::string_view pattern, std::string_view key) const {
    if (pattern == Complaint::Silent) return;
    engine::LogError(engine::Format(pattern, SkillID(), key, Failure(), Text(key), mAction.logName));
}

uint32_t SkillCall::SkillID() const { return cast.Skill().GetSkillID(); }

void SkillCall::LogEverything() const {
    engine::JsonObject params;
    for (const auto& [key, text] : All()) params[key] = text;
    engine::LogError("Skill Error: " + engine::ToText(SkillID()));
    engine::LogError("Func Error: " + std::string(mAction.state));
    engine::LogError("Params Error: " + engine::WriteJson(params));
    engine::LogError(mIsAborted ? Failure() : Key() + ": " + Failure());
}
