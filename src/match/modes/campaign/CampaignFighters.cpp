/*
 * Creates the fighters of a campaign battle and files them in the registry as team, assistants,
 * fusions or enemies. They all go through _LoadCharacter, which settles the level; bonuses, rank
 * and tuning are then added according to the kind. When it yields null, the function stops before
 * anything is listed. LoadFusionTeamAttack searches the heroes and assistants in the registry, so
 * these must be loaded before it is called.
 */
#include "match/modes/campaign/CampaignFighters.h"

#include "battle/buffs/CBuffData.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/ControllerTypes.h"
#include "match/NodeLayouts.h"
#include "match/modes/campaign/PieceEnemies.h"
#include "match/modes/common/Fighters.h"
#include "model/heroes/ZCharacter.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

using engine::Vector3;

namespace CampaignFighters {

namespace {

constexpr char FusionID[] = "h28";
constexpr Vector3 GuestsPlace{-99999, 99999, -99999}, FusionsPlace{9999, 9999, 9999};
constexpr int GuestLevel = 100, GuestQuality = 5, GuestStar = 7, GuestGrade = 7;

CDataManager& Data() { return *CDataManager::Instance(); }

CCharacter* _LoadCharacter(const Unit& unit, Entrance entrance = {.lookAt = Vector3()}) {
    const ZUserProfile* attacker = Data().FakeProfileA.get();
    // An offset of 0 means that the unit keeps its own level. Otherwise the attacker's level is
    // the base: level 40 with an offset of 5 gives 45. Without an attacker's profile the offset is
    // ignored.
    if (unit->Base.LevelOffset != 0 && attacker) entrance.level = attacker->Level() + unit->Base.LevelOffset;
    return Fighters::LoadCharacter(unit, std::move(entrance));
}

int CombinationLevel(const CCharacter& hero) {
    constexpr size_t Slot = VORN::CombinationSlot;
    const std::vector<uint16_t>* levels = hero.SkillLevel();
    // A list that is missing or too short to reach the slot counts as level 0.
    return levels && levels->size() > Slot ? (*levels)[Slot] : 0;
}

// In everything the mean of the two.
Unit FusionOf(const HeroPair& pair) {
    const auto mean = [&](auto figure) { return (figure(*pair.alpha) + figure(*pair.beta)) / 2; };
    const auto unit = std::make_shared<CNodeCharacterInfo>(
        FusionID, mean([](const CCharacter& hero) { return hero.GetLevel(); }),
        mean([](const CCharacter& hero) { return hero.NodeCharacterInfo->Base.Quality; }),
        mean([](const CCharacter& hero) { return hero.GetStar(); }),
        mean([](const CCharacter& hero) { return hero.NodeCharacterInfo->Base.Grade; }));
    // Each skill gets the same level, the mean of the pair's two combination levels. Whole numbers
    // are halved and rounded down: 7 and 4 give 5.
    unit->Base.ListSkillLevel.assign(ZCharacter::SkillCount, static_cast<uint16_t>(mean(CombinationLevel)));
    unit->Base.Position = FusionsPlace;
    return unit;
}

// Some enemies are made stronger at certain levels.
void ApplyTuning(CCharacter& enemy) {
    const auto tuning = Data().GetBuffData(enemy.Name());
    if (!tuning) return;
    const CBuffData::Data& lists = tuning->CharBuffData;
    for (size_t index = 0; index < lists.LevelList.size(); ++index) {
        // There is no stop at the first match, so a level that is listed twice is applied twice.
        if (lists.LevelList[index] != static_cast<float>(enemy.GetLevel())) continue;
        // What its file does not mention stays as it is.
        const auto gain = [index](const std::vector<float>& list) {
            // The lists run parallel to LevelList but may be shorter. With levels 10 and 20 and a
            // single HP figure, an enemy of level 20 gains 0 HP.
            return index < list.size() ? list[index] : 0;
        };
        enemy.AddAtrributeValue("HP", gain(lists.HPList));
        // Follows the gain in HP, so that health is filled up to the new figure and not the old
        // one.
        enemy.SetHealth(enemy.GetCharacterData()->GetHP());
        enemy.AddAtrributeValue("Damage_" + engine::EnumName(enemy.GetElement()), gain(lists.DamageList));
        enemy.AddAtrributeValue("ResistancePower", gain(lists.ResistancePowerList));
        enemy.AddAtrributeValue("SkillPower_Physical", gain(lists.SkillPowerPhysicalList));
    }
}

}  // namespace

bool LoadMember(const Unit& slot, const ZCharacter& owned) {
    // The slot must be filled from the player's hero first, because the character is created from
    // it.
    Fighters::FillSlot(*slot, owned);
    CCharacter* member = _LoadCharacter(slot);
    if (!member) return false;
    Fighters::ApplyBonuses(*member, owned);
    Fighters::Enlist(*member);
    return true;
}

void LoadGuest(const std::string& heroID) {
    const ZCharacter owned(heroID, GuestLevel, GuestQuality, GuestStar, GuestGrade);
    const Unit unit = Fighters::UnitOf(owned, 0, GuestsPlace);
    // Replaces the skill levels that came with the unit: 100 for the first, 10 for the others.
    unit->Base.ListSkillLevel = {100, 10, 10, 10, 10, 10, 10, 10};
    CCharacter* guest = _LoadCharacter(unit);
    if (!guest) return;
    Fighters::ApplyBonuses(*guest, owned);
    // Guests are not enlisted like the team but kept in a list of their own, so the bar and the
    // shadow are given here.
    CEntityManager::Instance()->OwnerAssistants.push_back(guest);
    Fighters::GiveBarAndShadow(*guest);
}

void PutPairLast(std::vector<CCharacter*>& heroes) {
    const std::optional<HeroPair> pair = FindPair(heroes);
    if (!pair) return;
    // The pair was copied out as pointers, so it survives being erased from the list. With a, b,
    // c, d and the pair b and d, the list becomes a, c, then a, c, b, d, and the rotation makes it
    // c, b, d, a. A pair that is alone is not rotated, or its order would be turned round.
    std::erase(heroes, pair->alpha);
    std::erase(heroes, pair->beta);
    const bool hasOthers = !heroes.empty();
    heroes.insert(heroes.end(), {pair->alpha, pair->beta});
    if (hasOthers) std::ranges::rotate(heroes, heroes.begin() + 1);
}

void LoadFusionTeamAttack() {
    CEntityManager* entities = CEntityManager::Instance();
    // A copy, so that adding the guests for the search leaves the registry's own list of heroes as
    // it is.
    std::vector<CCharacter*> heroes = entities->OwnerHeroes;
    heroes.insert(heroes.end(), entities->OwnerAssistants.begin(), entities->OwnerAssistants.end());
    const std::optional<HeroPair> pair = FindPair(heroes);
    CCharacter* fusion = pair ? _LoadCharacter(FusionOf(*pair)) : nullptr;
    if (!fusion) return;
    fusion->AddConfineCount();
    entities->OwnerFusions.push_back(fusion);
    Fighters::GiveBarAndShadow(*fusion);
}

void LoadEnemy(const Unit& unit, int pieceIndex) {
    // The index is used as it stands, without a check, so the layout must have an entry for it.
    // The enemy looks towards the point where the team enters his piece.
    const int start = Data().CampaignNodeConfig->Pieces[static_cast<size_t>(pieceIndex)].StartingPoint;
    CCharacter* enemy = _LoadCharacter(unit, {.team = VORN::ETeam::TeamB,
                                              .castsByItself = true,
                                              .isShown = pieceIndex == 1 && !PieceEnemies::ComesLater(*unit),
                                              .lookAt = Vector3{static_cast<float>(start), 0, 0}});
    if (!enemy) return;
    Fighters::ApplyRank(*enemy);
    // Comes after the rank, so that the refilled health is read from figures that already include
    // it.
    ApplyTuning(*enemy);
    CEntityManager::Instance()->SetEnemy(pieceIndex, enemy);
    Fighters::Enlist(*enemy);
}

}  // namespace CampaignFighters
