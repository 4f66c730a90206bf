/*
 * Turns a skill's description into a selector that picks a target character. Create reads the
 * kind, looks it up in a cache, builds the selector on first use and runs Init on it at each call.
 * SelectUnit then hands the owner, its position and the stored settings to a search function, or
 * looks the target up directly. Skills of one kind share one object, so a later Create for that
 * kind overwrites the settings of the earlier one, and SelectUnit has to run before that happens.
 * Reset drops the cache with what its selectors remember.
 */
#include "battle/control/selectors/CSelectCharacterFactory.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Targets.h"
#include "battle/rules/PickExtreme.h"
#include "core/CGameUtility.Battle.h"
#include "engine/Log.h"
#include "engine/Singleton.h"

using engine::Json;
using engine::Vector3;
using namespace CGameUtility;

namespace VORN {

namespace {

constexpr uint16_t DefaultRange = 1000;

void LogBadDescription(std::string_view selector) {
    engine::LogInfo(engine::Format("[{0}] Init(): Can't load config.", selector));
}

// Takes a key when it is there; false when its value does not fit the field.
template <class Written, class Field>
bool May(const Json& description, std::string_view key, Field& field) {
    // A missing key counts as success and leaves the field as it was; only a value that fails to
    // parse gives false. Written is the number type in the text, so an enum field is read as its
    // number and then cast.
    const Json* value = engine::Find(description, key);
    const std::optional<Written> number =
        value ? engine::ParseNumber<Written>(engine::Text(*value)) : std::nullopt;
    if (number) field = static_cast<Field>(*number);
    return number || !value;
}

// Picks by one rule among those in a ring around the owner.
class RangeSelector final : public INpcSelector {
public:
    using Pick = CCharacter* (*)(const CEntity* owner, Vector3 center, EScanMode, uint16_t rangeMax,
                                 uint16_t rangeMin);

    RangeSelector(std::string_view name, Pick pick) : mName(name), mPick(pick) {}

    void Init(const Json& extraData) override {
        // The shared object still holds the ranges of the description before, so they go back to
        // 1000 and 0 first.
        mRangeMax = DefaultRange;
        mRangeMin = 0;
        // The chain stops at the first bad value, and the keys after it are not read. With a
        // "mode" that does not parse and a "rangeMax" of 50, the maximum stays at 1000, because
        // the defaults were set before.
        const bool isRead = May<uint8_t>(extraData, "mode", mScanMode) &&
                            May<uint16_t>(extraData, "rangeMax", mRangeMax) &&
                            May<uint16_t>(extraData, "rangeMin", mRangeMin);
        if (!isRead) LogBadDescription(mName);
    }
    CCharacter* SelectUnit(CEntity* owner) override {
        // The maximum goes before the minimum; both are uint16_t, so a swap would compile
        // unnoticed.
        return owner ? mPick(owner, owner->GetPosition(), mScanMode, mRangeMax, mRangeMin) : nullptr;
    }

private:
    // Only a view: the text has to outlive the selector, which the literals in MakeSelector do.
    std::string_view mName;
    Pick mPick;
    EScanMode mScanMode = EScanMode::AllEnemy;
    uint16_t mRangeMax = DefaultRange, mRangeMin = 0;
};

// Picks by any stat, with a second scan for when the first finds nobody.
class StatSelector final : public INpcSelector {
public:
    using Pick = decltype(&FindTargetMinStat);

    StatSelector(std::string_view name, Pick pick) : mName(name), mPick(pick) {}

    void Init(const Json& extraData) override {
        mRangeMax = DefaultRange;
        mRangeMin = 0;
        const bool isRead = May<uint8_t>(extraData, "ScanMode", mScanMode) &&
                            May<uint8_t>(extraData, "SubScanMode", mSubScanMode) &&
                            May<uint8_t>(extraData, "DataField", mDataField) &&
                            May<uint16_t>(extraData, "RangeMax", mRangeMax) &&
                            May<uint16_t>(extraData, "RangeMin", mRangeMin);
        if (!isRead) LogBadDescription(mName);
    }
    CCharacter* SelectUnit(CEntity* owner) override {
        if (!owner) return nullptr;
        const auto pickAmong = [&](EScanMode mode) {
            return mPick(owner, owner->GetPosition(), mode, mDataField, mRangeMax, mRangeMin);
        };
        CCharacter* picked = pickAmong(mScanMode);
        // The second scan keeps the stat and the ring and changes only the mode. It is skipped
        // when the first has found somebody or no second mode is set.
        return picked || mSubScanMode == EScanMode::None ? picked : pickAmong(mSubScanMode);
    }

private:
    std::string_view mName;
    Pick mPick;
    EScanMode mScanMode = EScanMode::None, mSubScanMode = EScanMode::None;
    EEntityDataFields mDataField = EEntityDataFields::None;
    uint16_t mRangeMax = DefaultRange, mRangeMin = 0;
};

// The owner's own target, wherever it is and whether it lives or not.
class CSelector_CurrentTarget final : public INpcSelector {
public:
    void Init(const Json&) override {}
    CCharacter* SelectUnit(CEntity* owner) override { return owner ? TargetOf(*owner) : nullptr; }
};

// Whom an earlier skill has left in the info library; without such an entry, whom it found last.
class CSelector_GetFromLibrary final : public INpcSelector {
public:
    void Init(const Json& extraData) override {
        const Json* key = engine::Find(extraData, "Key");
        // Without a key, the one from an earlier Init stays in use.
        if (!key) return LogBadDescription("CSelector_GetFromLibrary");
        mKey = engine::Text(*key);
    }
    CCharacter* SelectUnit(CEntity*) override {
        const std::shared_ptr<InfoDictionary> entry = GetInfoFromLibrary(mKey);
        // Only an entry with a "Target" replaces the remembered character, and a value that is no
        // uint16_t is looked up as 0. The memory belongs to the shared selector, so one skill can
        // get whom another one's key has found.
        if (entry && entry->contains("Target"))
            mTarget = FindCharacter(entry->at("Target").To<uint16_t>().value_or(0));
        return mTarget.Get();
    }

private:
    std::string mKey;
    engine::Ref<CCharacter> mTarget;
};

// Drops the centre, which FindTargetAtCrowded does not take, so that the search fits
// RangeSelector::Pick.
CCharacter* FindAtCrowded(const CEntity* owner, Vector3, EScanMode mode, uint16_t rangeMax,
                          uint16_t rangeMin) {
    return FindTargetAtCrowded(owner, mode, rangeMax, rangeMin);
}

CCharacter* FindAnybody(const CEntity* owner, Vector3 center, EScanMode mode, uint16_t rangeMax,
                        uint16_t rangeMin) {
    return FindTargetRandom(owner, {}, center, mode, rangeMax, rangeMin);
}

// By their damage in the owner's element.
template <Extreme extreme>
CCharacter* FindByDamage(const CEntity* owner, Vector3 center, EScanMode mode, uint16_t rangeMax,
                         uint16_t rangeMin) {
    if (owner->GetEntityType() != EEntityType::Character) return nullptr;
    Targets candidates;
    FindTargetAOE(owner, center, mode, candidates, {}, rangeMax, rangeMin);
    return PickExtreme(candidates, extreme, [owner](const CCharacter& candidate) {
        return candidate.GetCharacterData()->GetDamage(owner->GetElement());
    });
}

// Builds a selector without settings; Create has to run Init on it. Most kinds differ only in the
// search function and the name for the log, so two classes serve them.
std::unique_ptr<INpcSelector> MakeSelector(ENpcSelectorType kind) {
    const auto byStat = [](const char* name, StatSelector::Pick pick) {
        return std::make_unique<StatSelector>(name, pick);
    };
    const auto inRange = [](const char* name, RangeSelector::Pick pick) {
        return std::make_unique<RangeSelector>(name, pick);
    };
    using enum ENpcSelectorType;
    switch (kind) {
        // None ends in a null pointer, which Create passes on without an error in the log.
        case None: break;
        case CurrentSelector: return std::make_unique<CSelector_CurrentTarget>();
        case LowestStatSelector: return byStat("CSelector_CharLowestStat", FindTargetMinStat);
        case HighestStatSelector: return byStat("CSelector_CharHighestStat", FindTargetMaxStat);
        case LowestHPSelector: return inRange("CSelector_CharLowestHealth", FindTargetMinHealth);
        case HighestHPSelector: return inRange("CSelector_CharHighestHealth", FindTargetMaxHealth);
        case LowestHPPercentSelector:
            return inRange("CSelector_CharLowestHPPercent", FindTargetMinHealthPercentage);
        case HighestHPPercentSelector:
            return inRange("CSelector_CharHighestHPPercent", FindTargetMaxHealthPercentage);
        case NearestSelector: return inRange("CSelector_CharNearest", FindTargetClosest);
        case FarthestSelector: return inRange("CSelector_CharFarthest", FindTargetFarthest);
        case AtCrowdedSelector: return inRange("CSelector_CharAtCrowded", FindAtCrowded);
        case RandomSelector: return inRange("CSelector_CharRandom", FindAnybody);
        case LowestFurySelector: return inRange("CSelector_CharLowestFury", FindTargetMinFury);
        case HighestFurySelector: return inRange("CSelector_CharHighestFury", FindTargetMaxFury);
        case LowestDamageSelector: return inRange("CSelector_CharLowestDamage", FindByDamage<Extreme::Least>);
        case HighestDamageSelector:
            return inRange("CSelector_CharHighestDamage", FindByDamage<Extreme::Most>);
        case GetFromLibrarySelector: return std::make_unique<CSelector_GetFromLibrary>();
    }
    return nullptr;
}

// Owns the selectors; Create hands out plain pointers into it, which must not be kept past Reset.
struct SelectorCache : engine::Singleton<SelectorCache> {
    std::map<ENpcSelectorType, std::unique_ptr<INpcSelector>> byKind;
};

}  // namespace

INpcSelector* CSelectCharacterFactory::Create(const Json& description) {
    const Json* type = engine::Find(description, "type");
    if (!type) return nullptr;
    const std::optional<ENpcSelectorType> kind = engine::ParseEnum<ENpcSelectorType>(engine::Text(*type));
    if (!kind) {
        engine::LogError("[CSelectCharacterFactory] There is no selector " + engine::Text(*type));
        return nullptr;
    }
    // A reference to the slot, which operator[] makes empty for a new kind, so that the next line
    // fills the cache itself.
    std::unique_ptr<INpcSelector>& selector = SelectorCache::Instance()->byKind[*kind];
    if (!selector) selector = MakeSelector(*kind);
    if (selector) selector->Init(description);
    return selector.get();
}

void CSelectCharacterFactory::Reset() { SelectorCache::Drop(); }

}  // namespace VORN
