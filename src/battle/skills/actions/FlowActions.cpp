// Actions that steer the cast itself, and those that are only seen or heard.

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "battle/rules/Ground.h"
#include "battle/skills/CSkill.h"
#include "battle/skills/CSkillController.h"
#include "battle/skills/SubSkills.h"
#include "battle/skills/actions/SkillActions.h"
#include "core/CGameUtility.Battle.h"
#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"
#include "presentation/models/CGameUtility.Models.h"

using CGameUtility::InfoDictionary;
using EUpdateTransform = CSkillController::EUpdateTransform;

namespace {

void FuncDebugLog(SkillCall& call) {
    std::string value;
    if (call.Need("value", value)) engine::LogError("FuncDebugLog: " + value);
}

// Its row makes the state known to FindSkillAction, but running it leaves the cast as it is and
// cannot fail.
void FuncDebugLogSkillName(SkillCall&) {}

void FuncSetWaitTime(SkillCall& call) {
    float seconds = 0;
    if (call.Need("time", seconds)) call.cast.Wait(seconds);
}

void FuncDestroy(SkillCall& call) { call.cast.SetState(VORN::ESkillControllerState::End); }

void FuncActiveSkill(SkillCall& call) {
    OneSubSkill<'-'> subSkill;
    if (!call.Need("Caster", call.caster).Need("Target", call.target).Need("SubSkill", subSkill)) return;
    // A reference can be read well and still hold nobody. That is no failure here: the cast is put
    // into its End state without a complaint, and the sub-skill is not started.
    if (!call.caster || !call.target) return FuncDestroy(call);
    if (subSkill.Empty()) return call.Fail("Not a skill and its sub-skill", "ActiveSubSkill");
    subSkill.Cast(*call.caster, call.target.Get());
}

void FuncRemoveNonePassiveBuffs(SkillCall& call) {
    if (!call.Need("udid", call.target)) return;
    // A "udid" that reads well but finds no character counts as a bad parameter too, so the row's
    // KeyAndText line is logged for it.
    if (!call.target) return call.Fail("Not a character");
    call.target->ActionRemoveNonePassiveBuffs();
}

void AttachSkillToCharacter(SkillCall& call) { call.cast.Follow(EUpdateTransform::CharacterUpdate); }

void NoneAttachedSkill(SkillCall& call) { call.cast.Follow(EUpdateTransform::NoneUpdate); }

void FuncSetRefreshTime(SkillCall& call) {
    float seconds = 0;
    if (call.Need("value", seconds)) call.cast.SetTriggerInterval(seconds);
}

void FuncSetPositionOffset(SkillCall& call) {
    uint16_t offset = 0;
    if (!call.Need("offset", offset)) return;
    const engine::SceneObject& object = *call.cast.Owner();
    // The offset is unsigned, so it moves the skill ahead of the owner and not behind. With the
    // owner at (2, 0, 3), facing (0, 0, 1), an offset of 4 asks OnGround for (2, 0, 7).
    call.cast.Skill().SetPosition(OnGround(object.Position() + object.Forward() * offset));
}

void SaveTargetToLibrary(SkillCall& call) {
    std::string key;
    if (!call.Need("Key", key) || !call.Has("Target")) return;
    // The target is stored as the text of the parameter and is not looked up here, so whoever
    // reads the entry has to resolve it. A call without "Target" stores nothing and does not fail;
    // one without "Key" fails.
    const InfoDictionary info{{"Target", call.Text("Target")}};
    CGameUtility::SaveInfoToLibrary(std::make_shared<InfoDictionary>(info), key);
}

void SaveTargetPositionToLibrary(SkillCall& call) {
    std::string key;
    // Has comes before Need so that an absent "Target" ends the action without a failure, while
    // one that is present but does not parse is logged.
    if (!call.Need("Key", key) || !call.Has("Target") || !call.Need("Target", call.target)) return;
    if (!call.target) return call.Fail("Not a character");
    const engine::Vector3 position = call.target->GetPosition();
    // This is a snapshot: the entry does not follow the target when it moves. Height is left out,
    // and SkillArea::StoredPointOrTarget reads these two names back, so they must stay the same in
    // both places.
    const InfoDictionary info{{"TargetX", position.x}, {"TargetZ", position.z}};
    CGameUtility::SaveInfoToLibrary(std::make_shared<InfoDictionary>(info), key);
}

void LookAtTarget(SkillCall& call) {
    // The texts are compared before anybody is looked up, so a caster that targets itself keeps
    // its facing and causes no complaint. NeedParties also fills the two references that the lines
    // below use.
    if (call.Text("Caster") == call.Text("Target") || !call.NeedParties()) return;
    if (engine::SceneObject* model = call.caster->SceneObject())
        model->LookAt(OnGround(call.target->GetPosition()));
}

void FuncSetAnimState(SkillCall& call) {
    VORN::EAnimState state{};
    if (!call.Need<uint16_t>("animstate", state)) return;
    const CCharacter* owner = call.cast.Caster();
    // The model belongs to the caster of the cast, not to a "Caster" parameter. Without a
    // controller the call fails, and the row's pattern is logged.
    if (!owner || !owner->CharController()) return call.Fail("The caster has no model");
    owner->CharController()->SetAnimState(state);
}

void HideMeshRender(SkillCall& call) {
    bool isHidden = false;
    // The flag is written as a number in the parameters, hence the detour through uint16_t.
    if (call.Need<uint16_t>("IsHideMeshRender", isHidden) && call.NeedParties()) {
        CGameUtility::HideSkinMeshRenderer(call.target.Get(), isHidden);
    }
}

void ShakeEffect(SkillCall& call) {
    uint16_t intensity = 0;
    if (call.Need("ShakeIntensity", intensity)) CMatchManager::ShakeIntensity(intensity);
}

void FuncPlaySoundFX(SkillCall& call) {
    std::string name;
    // The sound is played on the target, yet a missing caster silences it as well, because
    // NeedParties asks for both.
    if (call.Need("soundfxname", name) && call.NeedParties()) CGameUtility::PlaySoundOn(*call.target, name);
}

using namespace Complaint;

// The first column is the state name that FindSkillAction looks up, the third the name that
// appears in the log, and the two may differ. The last two columns are the patterns for a bad
// parameter and for a missing party. A row that leaves them out is Silent, so a failure in it is
// logged only if the action calls Abort.
constexpr SkillAction Actions[] = {
    {"FuncDebugLog", FuncDebugLog, "FuncDebugLog", Everything},
    {"FuncDebugLogSkillName", FuncDebugLogSkillName},
    {"FuncSetWaitTime", FuncSetWaitTime},
    {"FuncDestroy", FuncDestroy},
    {"FuncActiveSkill", FuncActiveSkill, "FuncActiveSkill", KeyAndText},
    {"FuncRemoveNonePassiveBuffs", FuncRemoveNonePassiveBuffs, "FuncRemoveNonePassiveBuffs", KeyAndText},
    {"FuncAttachSkillToCharacter", AttachSkillToCharacter},
    {"FuncDettachSkillToCharacter", NoneAttachedSkill},
    {"FuncSetRefreshTime", FuncSetRefreshTime, "FuncSetRefreshTime", KeyAndText},
    {"FuncSetPositionOffset", FuncSetPositionOffset, "FuncSetPositionOffset", KeyAndText},
    {"FuncSaveTargetToLibrary", SaveTargetToLibrary, "SaveTargetToLibrary", Everything},
    {"FuncSaveTargetPositionToLibrary", SaveTargetPositionToLibrary, "SaveTargetPositionToLibrary",
     Everything},
    {"FuncLookAtTarget", LookAtTarget, "LookAtTarget", Silent, ActionIsNull},
    {"FuncSetAnimState", FuncSetAnimState, "FuncSetAnimState", KeyAndText},
    {"FuncHideMeshRender", HideMeshRender, "HideMeshRender", Silent, ActionIsNull},
    {"FuncShakeEffect", ShakeEffect},
    {"FuncPlaySoundFX", FuncPlaySoundFX, "FuncPlaySoundFX", Silent, IsNull},
};

}  // namespace

std::span<const SkillAction> FlowActions() { return Actions; }
