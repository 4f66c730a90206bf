/*
 * Finds a target for a character's behaviour tree and sends the character after it. A condition
 * box scans through the radar into mCandidates and compares how many were found; action boxes can
 * then strike the last target from that list and pick one of the rest by a named rule. The list is
 * a member and outlives the box, so an action works on whatever the latest scan and erasure left
 * there. A pick ends in two orders, one for the target and one for the walk to it.
 */
#include "battle/control/ai/CNPCHero.h"

#include "battle/control/ai/TargetPicks.h"
#include "battle/control/paths/PathFindSystem.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Numbers.h"

namespace VORN::NPC {

namespace {

// A text that does not parse as a kind throws, so a misspelt box does not pass for a scan that
// found nobody.
CRadaComponent::Types KindsNamed(std::string_view type) {
    using enum ECharacterType;
    // By ETypeCharacterSelect.
    static const std::vector<ECharacterType> Kinds[] = {
        {Hero}, {Creep}, {Tower}, {Hero, Creep}, {Hero, Creep, Tower}};
    const std::optional<ETypeCharacterSelect> selection = engine::ParseEnum<ETypeCharacterSelect>(type);
    if (!selection) throw engine::ParseError{"no kind of character: " + std::string(type)};
    // The enum's number is the index, so HeroCreep, which is 3, gives {Hero, Creep}. A kind added
    // to the enum needs its row at the same place.
    return Kinds[static_cast<size_t>(*selection)];
}

std::optional<EScanMode> QueryModeFor(std::string_view team) {
    if (team == "Enemy") return EScanMode::AllEnemyAlive;
    if (team == "Ally") return EScanMode::AllAllianceAlive;
    if (team == "All") return EScanMode::AllAlive;
    return std::nullopt;
}

// UserInput does not look at the candidates, so it can answer with a character that no scan has
// found.
CCharacter* PickBy(const std::string& condition, const CCharacter& chooser, Candidates candidates) {
    if (condition == "UserInput") return CCharacter::From(chooser.GetTargetEntityFromUser());
    if (condition == "Closest") return GetClosestCharacter(chooser, candidates);
    if (condition == "Farthest") return GetFarthestCharacter(chooser, candidates);
    if (condition == "LowestHealth") return GetLowestHealthCharacter(candidates);
    if (condition == "HighestHealth") return GetHighestHealthCharacter(candidates);
    if (condition == "LowestPercentHP") return GetLowestPercentHPCharacter(candidates);
    if (condition == "HighestPercentHP") return GetHighestPercentHPCharacter(candidates);
    if (condition == "Random") return GetRandomCharacter(candidates);
    engine::LogError("[CNPCHero] CalculateCharacter(): case of condition " + condition + " not set. ");
    return nullptr;
}

}  // namespace

bool CNPCHero::Character_Compare(const Box& box) {
    const std::string& type = box.GetMetaData("type");
    const std::string& team = box.GetMetaData("team");
    const std::string& mode = box.GetMetaData("mode");
    // Parsed before the scan, so that a parameter that is no number throws while the candidates
    // are still untouched.
    const Comparison comparison(box);

    if (mode == "Local") {
        CharacterNearbyLocal(type, team);
    } else if (mode == "Global") {
        CharacterNearbyGlobal(type, team);
    } else {
        engine::LogInfo("[CNPCHero] Character_Compare(): case of modeCompare " + mode + " not set.");
        return false;
    }
    // With operator 3 (at least) and value 2, three candidates hold and one does not.
    return comparison.HoldsFor(static_cast<int>(mCandidates.size()));
}

void CNPCHero::CharacterNearbyLocal(std::string_view type, std::string_view team) {
    CharacterNearby(type, team, engine::Truncate<uint16_t>(mCharacter.GetCharacterData()->GetSight()));
}

void CNPCHero::CharacterNearbyGlobal(std::string_view type, std::string_view team) {
    CharacterNearby(type, team, std::numeric_limits<uint16_t>::max());
}

// The radar keeps the range afterwards.
void CNPCHero::CharacterNearby(std::string_view type, std::string_view team, uint16_t range) {
    CRadaComponent& radar = *Controller().RadaComponent();
    radar.DetectedRange = range;
    const CRadaComponent::Types kinds = KindsNamed(type);
    const std::optional<EScanMode> mode = QueryModeFor(team);
    if (!mode) return engine::LogInfo("[CNPCHero] CharacterNearby(). The case dose not set.");
    // The mode is lent for this one query and put back after it, so that other users of the radar
    // find their own.
    const EScanMode usualMode = std::exchange(radar.QueryMode, *mode);
    radar.Query(mCandidates, kinds);
    radar.QueryMode = usualMode;
}

CNPCHero::Result CNPCHero::IgnoreLastTarget(const Box&) {
    // Erases by address, and succeeds also when the last target is not among the candidates.
    std::erase(mCandidates, Controller().Memories()["LastTarget"].ToObject<CCharacter>().Get());
    return Result::Success;
}

// Succeeds only with a new target, but gives its orders for the present one too.
CNPCHero::Result CNPCHero::CalculateCharacter(const Box& box) {
    // Checked before Record, so a charmed character leaves no trace of this box and gets no
    // orders.
    if (mCharacter.IsCharm()) return Result::Failure;
    Record(box);
    const CCharacter* picked = PickBy(box.GetMetaData("condition"), mCharacter, mCandidates);
    PathFindSystem* paths = picked ? PathFindSystem::Instance() : nullptr;
    const ZNode* walkPoint = paths ? paths->GetClosestNode(picked->GetPosition()) : nullptr;
    // Null here when nobody was picked, when there is no path system or when it knows no node; in
    // each case no order has gone out yet.
    if (!walkPoint) return Result::Failure;

    const ETargetType type =
        picked->GetTeam() == mCharacter.GetTeam() ? ETargetType::ALLY : ETargetType::ENEMY;
    mCharacter.Order(EAction::CHARACTER_SELECT_TARGET, picked->UDID(), type);
    // The walk goes to the path node closest to the target, not to the target's own position.
    mCharacter.Order(EAction::CHARACTER_MOVE, walkPoint->Position, type);
    return picked == mCharacter.GetTargetEntity() ? Result::Failure : Result::Success;
}

}  // namespace VORN::NPC
