/*
 * Makes casts visible by giving skills a buff that does nothing but stay on its target until it is
 * read. The buff's type carries the skill's number, so skill 70 leaves type 1070, and TakeReceipts
 * subtracts to get it back. Reading a receipt also stops it, which keeps it out of the next call.
 */
#include "battle/buffs/Receipts.h"

#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/CBuffManager.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "tables/CDataManager.h"

namespace {

// A receipt is a buff of a type that does nothing: this number and the skill's.
constexpr int FirstReceipt = 1000;

}  // namespace

void DefineReceiptSkills() {
    std::vector<std::string> skills;
    for (const int id : {7, 70, 71}) {
        // Doubled braces come out as single ones; only {0} and {1} are filled in.
        skills.push_back(engine::Format(R"({{"Skill_ID": {0}, "Skill_Type": "UNIT", "Skill_FSM": "one",
            "Data": [{{"level": 1, "size": 0, "buff": {1}}}],
            "Target_Selector": [{{"type": "NearestSelector", "mode": 1}}]}})",
                                        id, FirstReceipt + id));
    }
    CDataManager::Instance()->ParseSkillConfig("[" + engine::Join(skills, ",") + "]");
}

std::string TakeReceipts() {
    std::vector<std::string> receipts;
    for (const CCharacter* target : CEntityManager::Instance()->Characters) {
        for (const auto& buff : target->BuffManager()->Buffs()) {
            const int skill = static_cast<int>(buff->BuffType()) - FirstReceipt;
            // A stopped buff can still be in the list, and would otherwise be reported twice.
            const bool isTaken =
                buff->BuffState() == EBuffState::Stop || buff->BuffState() == EBuffState::Destroy;
            if (skill < 0 || isTaken) continue;
            receipts.push_back(
                engine::Format("{0}:{1}>{2}", buff->Caster()->Index(), skill, target->Index()));
            buff->Stop();
        }
    }
    std::ranges::sort(receipts);
    return engine::Join(receipts, " ");
}
