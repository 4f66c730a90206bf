/*
 * Builds battle characters out of line-up units. LoadCharacter comes first, since it attaches the
 * unit, team, definition and scale that the other functions read back from the character. Bonuses
 * or rank follow, then Enlist, which puts it into the entity manager's list for its side. Skills
 * are filled slot by slot: those of the definition, then those of the tablet, and passive skills
 * start when the slots are complete. LoadOwned joins creation, bonuses and enlisting for a
 * character that a player owns.
 */
#include "match/modes/common/Fighters.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "engine/Log.h"
#include "match/replay/BattleRecording.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/models/ZShadowManager.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"

using engine::Vector3;
using VORN::ETeam;

namespace Fighters {

namespace {

// From this size on, a model is drawn as finely as a boss.
constexpr float BossScale = 2;
// How far in front of a character the point lies at which it looks by default.
constexpr float LookAhead = 200;

// Team A looks towards positive x, any other team towards negative x. From x 30 that gives 230 or
// -170. As z is always 0, somebody who stands off that line looks slightly inwards.
Vector3 Ahead(Vector3 position, ETeam team) {
    return {position.x + (team == ETeam::TeamA ? LookAhead : -LookAhead), position.y, 0};
}

// The position comes before LookAt, which turns the character from where it stands. ScaleRatio is
// kept because GiveBarAndShadow sizes the health bar by it. Showing comes last, so nobody is seen
// before he is in place.
void Place(CCharacter& character, const CNodeCharacterInfo::BaseInfo& unit, const Entrance& entrance) {
    character.SetPosition(unit.Position);
    character.SetTargetPoint(unit.Position);
    character.SetScale(unit.ModelScale(), unit.ParticleScale());
    character.ScaleRatio = unit.ModelScale();
    character.SceneObject()->LookAt(entrance.lookAt.value_or(Ahead(unit.Position, entrance.team)));
    character.AutoUpdate(0);  // a replay shows how he stands before the first step, too
    character.SceneObject()->SetActive(entrance.isShown);
}

// Answers the index of the new slot: with three slots present it is 3.
int AddEmptySlot(CCharacter& character) {
    character.SkillComponentDataList.emplace_back();
    return static_cast<int>(character.SkillComponentDataList.size()) - 1;
}

}  // namespace

std::shared_ptr<CNodeCharacterInfo> UnitOf(const ZCharacter& owned, uint16_t index, Vector3 position) {
    // Whatever the ones set, FillSlot then writes the owned character's level, quality, star and
    // grade over them.
    auto unit = std::make_shared<CNodeCharacterInfo>(owned._ID(), 1, 1, 1, 1);
    FillSlot(*unit, owned);
    unit->Base.Index = index;
    unit->Base.Position = position;
    return unit;
}

void FillSlot(CNodeCharacterInfo& slot, const ZCharacter& owned) {
    slot.Base.ID = owned._ID();
    slot.Base.Level = owned.Level();
    slot.Base.Quality = owned.Quality();
    slot.Base.Star = owned.Star();
    slot.Base.Grade = owned.Grade();
    slot.Base.ListSkillLevel = owned.GetSkillLevels();
}

// The entrance is taken by value, so a missing definition can be filled in without touching the
// caller's. Callers must expect null.
CCharacter* LoadCharacter(const std::shared_ptr<CNodeCharacterInfo>& unit, Entrance entrance) {
    const CNodeCharacterInfo::BaseInfo& base = unit->Base;
    if (!entrance.data) entrance.data = CDataManager::Instance()->GetCharacterData(base.ID, true);
    if (!entrance.data) {
        engine::LogError("The line-up names a character without a definition: " + base.ID);
        return nullptr;
    }
    // The boss flag depends on the model's scale alone: 1.9 gives an ordinary character, 2 a boss.
    // The same flag and model go to the replay below, so both describe one entity.
    const EntityOrder order{.type = VORN::EEntityType::Character,
                            .id = base.ID,
                            .extraData = std::to_string(base.Star),
                            .modelID = entrance.data->GetModel(),
                            .index = base.Index,
                            .isRemote = true,
                            .isBoss = base.ModelScale() >= BossScale};
    CCharacter* character = CCharacter::From(CEntityManager::Instance()->CreateObject(order));
    if (!character) return nullptr;

    // The character shares the unit with its line-up instead of copying it. ApplyRank reads
    // quality and grade from here later.
    character->NodeCharacterInfo = unit;
    // Before it does anything that a replay tells of.
    BattleRecording::RecordEntityCreate(*character, order.modelID, order.isBoss);
    character->SetTeam(entrance.team);
    character->SetCharacterData(entrance.data);
    character->SetAutoPlaySkill(entrance.castsByItself);
    Place(*character, base, entrance);
    // The component holds a team of its own, which has to match the one set above.
    if (const CCharacterController* controller = character->CharController())
        controller->RadaComponent()->CurrentTeam = entrance.team;
    // A level given by the entrance counts only here; the unit keeps its own.
    character->ApplyLevelUp(entrance.level.value_or(base.Level), base.Star);
    // An empty list means that the unit says nothing about skill levels, so none are set.
    if (!base.ListSkillLevel.empty()) character->SetSkillLevelData(base.ListSkillLevel);
    CGameUtility::AdjustHeroStarShader(base.ID, base.Star, character->SceneObject());
    return character;
}

void ApplyBonuses(CCharacter& character, const ZCharacter& owned) {
    // A named local, because ApplyAttributes takes its address; it has to live until that call
    // returns.
    const StatBonus grade = owned.GetGradeBonus();
    CGameUtility::ApplyAttributes(character, character.GetCharacterData()->GetQualityBonus(owned.Quality()),
                                  &grade, &owned.GetItemBonus(), owned.ListCheerTeam(),
                                  &owned.GetTrainingBonus());
}

// Needs the unit that LoadCharacter attached. Items, cheer and training are passed as nothing,
// since a layout's character has no owner to supply them.
void ApplyRank(CCharacter& character) {
    const CNodeCharacterInfo::BaseInfo& unit = character.NodeCharacterInfo->Base;
    const auto row = CDataManager::Instance()->GetCharacterInfo(unit.ID);
    // The table is asked for one below the grade: grade 3 reads entry 2, and grade 1 adds nothing.
    // An ID without a row gets an empty bonus too.
    const StatBonus grade = row && unit.Grade > 1 ? row->GetGradeAttributesData(unit.Grade - 1) : StatBonus();
    CGameUtility::ApplyAttributes(character, character.GetCharacterData()->GetQualityBonus(unit.Quality),
                                  &grade, nullptr, {}, nullptr);
}

CCharacter* LoadOwned(const ZCharacter& owned, size_t place, Vector3 position, Entrance entrance) {
    CCharacter* character =
        LoadCharacter(UnitOf(owned, static_cast<uint16_t>(place), position), std::move(entrance));
    if (!character) return nullptr;
    ApplyBonuses(*character, owned);
    // Enlisted last, so that the lists of a side receive it with its bonuses already applied.
    Enlist(*character);
    return character;
}

// The team must be set by now. Everybody who is not of team A lands among the enemies.
void Enlist(CCharacter& character) {
    if (character.GetTeam() == ETeam::TeamA) {
        CEntityManager::Instance()->AddOwnerCharacter(&character);
    } else {
        CEntityManager::Instance()->AddEnemyCharacter(&character);
    }
    GiveBarAndShadow(character);
}

void ShowArrival(CCharacter& character) {
    constexpr uint16_t Particle = 312;
    CPoolerManager::Instance()->UseParticle(&character, Particle, 0, &character);
}

void GiveBarAndShadow(CCharacter& character) {
    CPoolerManager::Instance()->UseUx_FilledChase(&character, character.ScaleRatio);
    // A scene without a shadow manager gives the health bar only.
    if (ZShadowManager* shadows = ZShadowManager::Instance()) shadows->CreateShadow(&character);
}

// Each ID takes a slot, known or not, so slots follow the order of the definition. If the second
// of three IDs is unknown, slot 1 stays empty and the third still gets slot 2.
void LoadSkills(CCharacter& character) {
    for (const uint32_t skillID : character.GetCharacterData()->GetSkillID()) AddSkill(character, skillID);
}

void AddSkill(CCharacter& character, uint32_t skillID) {
    const int slot = AddEmptySlot(character);
    if (const auto skill = CDataManager::Instance()->GetSkillData(skillID))
        character.SetSkillComponent(slot, *skill);
}

// Call it after LoadSkills, or the definition's skills would move to higher slots. A hero whom the
// owner does not have gets no further slots.
void LoadTabletSkills(CCharacter& hero, const ZUserProfile& owner) {
    const auto owned = owner.GetCharacter(hero.Name());
    if (!owned) return;
    const std::vector<uint32_t>& abilities = owned->GemTabletData().ListAbilityID();
    const std::vector<uint16_t>& levels = owned->GemTabletData().ListAbilityLevel();
    // The two lists are read in pairs, so the shorter one sets the end: three abilities with two
    // levels fill two slots.
    for (size_t ability = 0; ability < std::min(abilities.size(), levels.size()); ++ability) {
        const int slot = AddEmptySlot(hero);
        if (const auto skill = CDataManager::Instance()->GetSkillData(abilities[ability]))
            hero.SetSkillComponent(slot, *skill, levels[ability]);
    }
}

// Slots added after this call are not seen by it, so load all skills first.
void StartPassiveSkills(CCharacter& character) {
    if (CCharacterController* controller = character.CharController()) controller->InitPassiveSkill(0);
}

}  // namespace Fighters
