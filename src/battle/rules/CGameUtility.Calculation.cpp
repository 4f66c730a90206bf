/*
 * Works out the numbers of a hit, of bonus damage and of a heal from a skill's parameters and a
 * character's stats. Each public function makes a Calculation, which reads the parameters, keeps
 * track of a failure and logs it on Check(). A flat amount comes first, then a share of a stat
 * chosen by the mode is added, with sums that stop at the limits of int. Results go straight into
 * the caller's object, so after a failure it can hold a part of them.
 */
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/rules/ParamReader.h"
#include "engine/Log.h"
#include "engine/Numbers.h"

using namespace VORN;

namespace CGameUtility {
namespace {

// One calculation's parameters, and what its errors tell of it.
class Calculation : public ParamReader {
public:
    Calculation(const char* operation, const Params& data, std::optional<uint32_t> skillID)
        : ParamReader(data), mOperation(operation), mSkillID(skillID) {}

    // False, and an error in the log, when the reading has failed.
    bool Check() const { return Check(Key()); }
    // The key only serves the message; whether there is an error depends on the state of the
    // reader. CalculateDamage passes "KeyOfReadDamage" itself, so a fault in "ExtraFire" is
    // reported under that name.
    bool Check(std::string_view key) const {
        if (*this) return true;
        const std::string skill = mSkillID ? engine::Format(" String Debug: {0}.", *mSkillID) : "";
        engine::LogError(engine::Format("[CGameUtility] {0}(). Please check: {1}.{2} {3}.", mOperation, key,
                                        skill, Failure()));
        return false;
    }

    // The one whose UDID stands under the key; none, and an error in the log, without one.
    const CCharacter* Character(const char* key) {
        uint16_t udid = 0;
        Need(key, udid);
        if (!Check()) return nullptr;
        // An unknown UDID is logged here but does not fail the reader, so callers must test the
        // pointer and not the reader.
        const CCharacter* character = FindCharacter(udid);
        if (!character)
            engine::LogError(
                engine::Format("[CGameUtility] {0}(): {1}ID = {2} is null.", mOperation, key, udid));
        return character;
    }

    // A stat that the character lacks fails the reading.
    int ShareOfStat(const CCharacter& character, EEntityDataFields field, float share) {
        const std::optional<float> stat = ReadStat(character, field);
        if (!stat) Fail(character.ToString() + " has no " + engine::EnumName(field));
        // The share is a fraction: a stat of 250 with 0.3 gives 75. For a lacking stat the result
        // is 0, and the failure waits for the next Check().
        return engine::Round(stat.value_or(0) * share);
    }
    // The same for the stat that a key names; 0 without the key.
    int ShareOfNamedStat(const CCharacter& character, const char* key, float share) {
        // A missing key is no error and adds nothing. A key whose value cannot be read as a stat
        // gives 0 too, but fails the reading.
        if (!Has(key)) return 0;
        EEntityDataFields field{};
        return Need(key, field) ? ShareOfStat(character, field, share) : 0;
    }

private:
    // Only the pointer is kept, so the text must outlive the object, as a string literal does.
    const char* mOperation;
    std::optional<uint32_t> mSkillID;
};

// Added in 64 bits before it is cut to the range of int: 2147483647 and 1 stay 2147483647 and do
// not overflow.
int Sum(int flat, int more) { return engine::Saturate<int>(int64_t{flat} + more); }

// Adds to each element the share of what the mode names.
void AddShare(Calculation& in, const CCharacter& character, EUseDamageValueMode mode, const char* statKey,
              float share, ElementDamages& damage) {
    for (const EElemental element : Elements) {
        int more = 0;
        // Only BasicDamage differs by element. With 10 flat, a share of 0.5, Damage_Fire 80 and
        // Damage_Ice 20, fire becomes 50 and ice 20. The other modes add the same amount to each
        // element; MagicDamage takes SkillPower_Physical even for fire or ice.
        switch (mode) {
            using enum EUseDamageValueMode;
            case MagicDamage:
                more = in.ShareOfStat(character, EEntityDataFields::SkillPower_Physical, share);
                break;
            case BasicDamage:
                more = in.ShareOfStat(character, ConverDataField(EEntityDataFields::Damage, element), share);
                break;
            case StatDamage: more = in.ShareOfNamedStat(character, statKey, share); break;
            case FuryDamage: more = engine::Round(static_cast<float>(character.GetFury()) * share); break;
        }
        damage[element] = Sum(damage[element], more);
    }
}

void ReadBaseDamage(Calculation& in, const CCharacter& character, ElementDamages& damage) {
    EUseDamageValueMode mode{};
    float percent = 0;
    int flat = 0;
    // All three keys are needed. If one fails, the damage keeps the values it came with.
    if (!in.Need("UseDamageMode", mode).Need("Percent", percent).Need("Damage", flat)) return;
    damage = ElementDamages::InAll(flat);
    // At 0 percent or less no stat is read, so "DamageByStat" or a lacking stat cannot cause an
    // error.
    if (percent > 0) AddShare(in, character, mode, "DamageByStat", percent / 100, damage);
}

// "KeyOfReadDamage": "Extra" adds "ExtraFire" to the fire damage, and so on.
void ReadExtraDamage(Calculation& in, ElementDamages& damage) {
    if (!in.Has("KeyOfReadDamage")) return;
    std::string prefix;
    in.Need("KeyOfReadDamage", prefix);
    for (const EElemental element : ElementsByName) {
        // Begins at 0 for each element, so one without a key of its own gets nothing extra.
        int extra = 0;
        in.May(prefix + engine::EnumName(element), extra);
        damage[element] = Sum(damage[element], extra);
    }
}

}  // namespace

void CalculateDamage(const CCharacter* character, const Params& data, Hit& hit, uint32_t skillID) {
    if (!character) {
        engine::LogError("[CGameUtility] CalculateDamage(): Character is null.");
        return;
    }
    Calculation in("CalculateDamage", data, skillID);
    ReadBaseDamage(in, *character, hit.damage);
    // Without base damage the hit is given up: particle, sound and flags are not read.
    if (!in.Check()) return;

    ReadExtraDamage(in, hit.damage);
    in.Check("KeyOfReadDamage");

    // A fault in the extra damage is only logged. Resume() lets the reading go on after it, so
    // that the hit still gets its looks and flags.
    in.Resume().May("ParticleHit", hit.particle).May("SoundHit", hit.sound);
    in.May("ShakeIntensity", hit.shakeIntensity);
    ReadHitFlags(in, hit.flags);
    in.Check();
}

// A flag without a key keeps its value. One that is still HitFlags::Open when the hit lands is
// drawn by chance, if it is a weapon hit.
ParamReader& ReadHitFlags(ParamReader& in, HitFlags& flags) {
    return in.May("isCritical", flags.isCritical)
        .May("isAccuracy", flags.isAccuracy)
        .May("isPierceShield", flags.isPierceShield)
        .May("isPierceResistance", flags.isPierceResistance);
}

void CalculateDamageByCaster(const Params& data, Hit& hit, uint32_t skillID) {
    Calculation in("CalculateDamageByCaster", data, skillID);
    // This reader only finds the character; CalculateDamage makes its own for the rest and logs
    // under its own name.
    if (const CCharacter* caster = in.Character("Caster")) CalculateDamage(caster, data, hit, skillID);
}

void CalculateDamageByTarget(const Params& data, Hit& hit, uint32_t skillID) {
    Calculation in("CalculateDamageByTarget", data, skillID);
    if (const CCharacter* target = in.Character("Target")) CalculateDamage(target, data, hit, skillID);
}

void CalculateBonusDamage(const Params& data, ElementDamages& damage) {
    Calculation in("CalculateBonusDamage", data, std::nullopt);
    const CCharacter* caster = in.Character("Caster");
    if (!caster) return;
    EUseDamageValueMode mode{};
    float percent = 0;
    float flat = 0;
    // Only "BonusDamage" must be there. Without a mode or a percentage the bonus is the flat
    // amount.
    if (in.May("UseBonusDamageMode", mode).May("BonusPercent", percent).Need("BonusDamage", flat)) {
        damage = ElementDamages::InAll(engine::Truncate(flat));
        // Fractions of a percent do not count: 0.9 adds no share, and 12.7 counts as 12. The flat
        // part is cut as well, 7.9 to 7. Fury gives no share here, unlike in the base damage.
        const bool scales = percent >= 1 && mode != EUseDamageValueMode::FuryDamage;
        if (scales) AddShare(in, *caster, mode, "BonusDamageByStat", std::trunc(percent) / 100, damage);
    }
    in.Check();
}

void CalculateHeal(const Params& data, Heal& heal, uint32_t skillID) {
    Calculation in("CalculateHeal", data, skillID);
    const CCharacter* caster = in.Character("Caster");
    if (!caster) return;
    EHealValueMode mode{};
    int percent = 0;
    if (in.Need("HealMode", mode).Need("Percent", percent).Need("HealValue", heal.value)) {
        const float share = static_cast<float>(percent) / 100;
        // Example: a heal value of 100, 50 percent and a skill power of 300 give 100 + 150 = 250.
        // A mode that is neither of these two leaves the flat value.
        if (mode == EHealValueMode::MagicHeal) {
            heal.value =
                Sum(heal.value, in.ShareOfStat(*caster, EEntityDataFields::SkillPower_Physical, share));
        } else if (mode == EHealValueMode::StatHeal) {
            heal.value = Sum(heal.value, in.ShareOfNamedStat(*caster, "HealByStat", share));
        }
    }
    in.May("ParticleHeal", heal.particle).May("SoundHeal", heal.sound);
    in.Check();
}

int LogicalRandomDamage(const CEntity* entity, EElemental damageType) {
    // The cast gives null for an entity without data as well as for data of another kind, and both
    // count as 0 damage.
    const auto* stats = entity ? dynamic_cast<const CCharacterData*>(entity->GetEntityData()) : nullptr;
    return stats ? stats->GetDamage(damageType) : 0;
}

}  // namespace CGameUtility
