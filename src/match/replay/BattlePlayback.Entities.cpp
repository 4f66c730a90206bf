// The looks and the places of entities.
#include "match/replay/BattlePlayback.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/controller/ReplayViewerControllers.h"
#include "battle/skills/CProjectile.h"
#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "match/replay/CReplayManager.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "presentation/models/ZShadowManager.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "tables/CDataManager.h"

using engine::Quaternion;
using engine::Vector3;
using Key = EReplayPropertiesKey;
using VORN::EEntityDataFields;

namespace {

// The position groups of characters and skills tell x and z alone, so the height is kept as the
// entity has it.
void MoveOnGround(CEntity& entity, float x, float z) { entity.SetPosition({x, entity.GetPosition().y, z}); }

// Whoever appears does so where it is, and does not walk or fly there.
void Show(CEntity& entity, bool isShown) {
    // Has to be asked before SetActive, while the scene object still shows the old state. An
    // entity that is active already keeps its IsReplayMode, so telling EActive 1 twice changes
    // nothing.
    if (isShown && !entity.SceneObject()->IsActive()) entity.IsReplayMode = false;
    entity.SetActive(isShown);
}

// The angle is a whole number about the vertical axis. The other two are set to 0, so a tilt that
// the entity had is lost.
void Turn(CEntity& entity, int32_t angle) {
    entity.SetRotation(Quaternion::FromEuler({0, static_cast<float>(angle), 0}));
}

void SetHealth(CCharacter& character, int32_t health) {
    // The health comes first, because IsAlive below has to answer for the new value.
    character.SetHealth(static_cast<float>(health));
    // Whoever is revived has lost his bar with the fall.
    if (character.IsAlive() && !character.FilledChase)
        CPoolerManager::Instance()->UseUx_FilledChase(&character, character.ScaleRatio);
}

// The value is that of the battle, which has reckoned with all modifiers.
void SetStat(CCharacterData& data, EEntityDataFields field, float value) {
    auto* stat = data.GetAttribute(field);
    // The field comes from a plain byte of the recording, so it may name an attribute that this
    // data does not have. It is passed over then.
    if (!stat) return;
    // Both kinds of modifiers have to go before the value is set, or they would count twice. With
    // a modifier of +20 left in place, a recorded 120 would show as 140.
    stat->RemoveAllModifier();
    stat->RemoveAllBaseModifier();
    stat->SetObjectValue(value, true);
}

}  // namespace

// Gives a new character what RecordEntityCreate wrote about it. From
// {"s":1.2,"lv":30,"quality":4,"star":5,"grade":3} it gets the ScaleRatio 1.2, a level-up to 30
// with 5 stars, and the portrait info with all four ranks. If the text yields no JSON, each of
// these numbers is 1 and ApplyLevelUp is not called.
void BattlePlayback::ApplyExtraEntityData(CCharacter& character, const std::string& id,
                                          const std::string& extra) {
    character.SetCharacterData(CDataManager::Instance()->GetCharacterData(id, true));

    const engine::SharedJson more = engine::ParseShared(extra);
    // A missing key or a value that is no number gives 1, which leaves the scale as it is.
    const auto number = [&more](const char* key) {
        const engine::Json* value = more ? engine::Find(*more, key) : nullptr;
        return value ? engine::ParseNumber<float>(engine::Text(*value)).value_or(1) : 1;
    };
    const auto rank = [&number](const char* key) { return static_cast<int>(number(key)); };
    character.ScaleRatio = number("s");
    // Multiplies the scale that the model already has, so this may run once per character: a
    // second run with 1.2 would make it 1.44 times as large.
    character.SceneObject()->SetLocalScale(character.SceneObject()->LocalScale() * character.ScaleRatio);
    if (more) character.ApplyLevelUp(rank("lv"), rank("star"));
    // For the portraits.
    character.NodeCharacterInfo =
        std::make_shared<CNodeCharacterInfo>(id, rank("lv"), rank("quality"), rank("star"), rank("grade"));

    // Needs the ScaleRatio set above, because the bar is asked for in that size.
    CPoolerManager::Instance()->UseUx_FilledChase(&character, character.ScaleRatio);
    if (ZShadowManager* shadows = ZShadowManager::Instance()) shadows->CreateShadow(&character);
}

// Argument 0 is the UDID, and the kind of the entity decides who reads the rest. Whatever is no
// character, projectile or input is taken for a skill, so a new kind of entity needs its own
// branch before the last one. Groups begins at argument 1, while the input gets the whole command.
void BattlePlayback::ProcessUpdateEntity(const Command& command) {
    const uint16_t udid = command.GetAsUShort(0);
    CEntity* entity = CEntityManager::Instance()->FindEntityByUDID(udid);
    if (!entity) return engine::LogError("Missing " + std::to_string(udid));
    if (CCharacter* character = CCharacter::From(entity)) {
        ProcessUpdateCharacterEntity(*character, Groups(command));
    } else if (auto* projectile = dynamic_cast<CProjectile*>(entity)) {
        ProcessUpdateProjectileController(*projectile, Groups(command));
    } else if (auto* input = dynamic_cast<CInput*>(entity)) {
        ProcessUpdateInputController(*input, command);
    } else {
        ProcessUpdateSkillController(*entity, Groups(command));
    }
}

// Works through the groups in the order in which they were recorded, with health as the exception.
// Each case has to read exactly as many values as its group holds, because the next key is
// expected right behind them.
void BattlePlayback::ProcessUpdateCharacterEntity(CCharacter& character, Groups groups) {
    // Set last: only then is it sure how much health he can have.
    std::optional<int32_t> health;
    while (groups.Next()) {
        switch (groups.Key()) {
            case Key::EActive: Show(character, groups.Int() == 1); break;
            case Key::EPosition: {
                // Read into a variable of its own, because C++ leaves the order of function
                // arguments open and both reads move the same place forward.
                const float x = groups.Float();
                MoveOnGround(character, x, groups.Float());
                auto* body = dynamic_cast<CReplayViewerCharacterController*>(character.CharController());
                // Takes the speed as it is now. If an ECharData group further on in the same
                // command changes it, that counts from the next position on.
                if (body) body->ReplayInterpolation = character.GetCharacterData()->GetMovementSpeed();
                break;
            }
            case Key::ERotation: Turn(character, groups.Int()); break;
            case Key::EHP: health = groups.Int(); break;
            case Key::EFurry: SetFury(character, groups.Float()); break;
            case Key::ECharData:
                // A count, then that many pairs of field and value: a 2 is followed by field,
                // value, field, value. With a 0 the group ends right here.
                for (int left = groups.Byte(); left > 0; --left) {
                    const EEntityDataFields field{groups.Byte()};
                    SetStat(*character.GetCharacterData(), field, groups.Float());
                }
                break;
            case Key::ETeam: SetTeam(character, VORN::ETeam{groups.Byte()}); break;
            default:
                // An unknown key does not tell how many values belong to it. Unless the derived
                // class wants to stop here, the very next argument is read as a key.
                if (!StopsAtStrangeValues()) break;
                // Health that was told before the strange key still counts, though the rest of the
                // command is given up.
                if (health) SetHealth(character, *health);
                return;
        }
    }
    if (health) SetHealth(character, *health);
    // Stands behind the loop so that a character whom Show has just brought back has the flag off
    // for the groups that follow in the same command. From the next command on he moves as a
    // replayed one.
    character.IsReplayMode = true;
}

void BattlePlayback::ProcessUpdateProjectileController(CProjectile& projectile, Groups groups) {
    const engine::SceneObject& object = *projectile.SceneObject();
    while (groups.Next()) {
        switch (groups.Key()) {
            case Key::EActive: Show(projectile, groups.Int() == 1); break;
            case Key::E3DPosition: {
                const float x = groups.Float(), y = groups.Float();
                const Vector3 place{x, y, groups.Float()};
                projectile.SetPosition(place);
                // The step grows with the distance between the new place and where the scene
                // object stands now, so an object that lags far behind is given a longer one.
                SetGlide(projectile,
                         Distance(place, object.Position()) * CReplayManager::INFO_SNAPSHOT_INTERVAL);
                break;
            }
            case Key::E3DRotation: {
                // The four parts of a quaternion, x, y, z and w. Declared in this order because
                // each read moves on to the next argument.
                const float x = groups.Float(), y = groups.Float(), z = groups.Float();
                projectile.SetRotation({x, y, z, groups.Float()});
                break;
            }
            default: break;
        }
    }
    projectile.IsReplayMode = true;
}

// Uses SetActive and not Show, and leaves IsReplayMode alone, unlike the updates of characters and
// projectiles.
void BattlePlayback::ProcessUpdateSkillController(CEntity& skill, Groups groups) {
    while (groups.Next()) {
        switch (groups.Key()) {
            case Key::EActive: skill.SetActive(groups.Int() == 1); break;
            case Key::EPosition: {
                const float x = groups.Float();
                MoveOnGround(skill, x, groups.Float());
                break;
            }
            case Key::ERotation: Turn(skill, groups.Int()); break;
            default: break;
        }
    }
}

void BattlePlayback::SetTeam(CCharacter& character, VORN::ETeam team) {
    character.SetTeam(team);
    // The bar has a team of its own and has to be told as well. A character without a bar takes
    // the new team all the same.
    if (character.FilledChase) character.FilledChase->SetTeam(team);
}

void BattlePlayback::SetFury(CCharacter& character, float fury) { character.SetFury(fury); }

void BattlePlayback::SetGlide(CProjectile& projectile, float step) {
    // Projectiles whose scene object lacks this controller take no step from here.
    if (auto* flight = projectile.SceneObject()->Get<CReplayViewerProjectileControllerMP>())
        flight->ReplayInterpolation = step;
}
