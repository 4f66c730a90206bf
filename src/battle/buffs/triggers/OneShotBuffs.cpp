/*
 * Four buffs that act once and are done. InitBuff reads what to cast and under which terms,
 * InstanceBuff does the casting and then calls Last(0), since there is nothing to wait for. The
 * exception is a CBuffActiveSkill with a TriggerIntoPiece count: it stays until enough pieces have
 * been entered and casts from the event. Conditions and targets are worked out at the moment of
 * casting, not when parameters are read.
 */
#include "battle/buffs/BuffArea.h"
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/skills/SubSkills.h"
#include "data/CUserCache.h"
#include "presentation/pools/ZTextAP.h"
#include "tables/CDataManager.h"

#include <algorithm>

using VORN::EElemental;
using VORN::EScanMode;

namespace {

// The carrier casts sub-skills on itself: at once or, with a label, as it enters a later piece.
class CBuffActiveSkill final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("SubSkillIDs", mSubSkills)
            .May("ModifyParticle", mParticles)
            .May("StringDisplay", mStatusKey)
            .May("TextAP", mStatusStyle)
            .May("TriggerIntoPiece", mPiecesToWait);
        mEffects.On(Character().OnIntoPiece, &CBuffActiveSkill::OnIntoPiece);
    }

    void InstanceBuff() override {
        // Any count but zero leaves the casting to OnIntoPiece, and no time is set here.
        if (mPiecesToWait != 0) return;
        ActiveSkills();
        Last(0);
    }

    void OnIntoPiece() {
        // With TriggerIntoPiece 2 the first piece brings the count to 1 and returns, the second
        // brings it to 0 and casts. The test for less than 1 keeps a buff that has already cast at
        // once from casting again should a piece be entered before it is gone.
        if (mPiecesToWait < 1 || --mPiecesToWait > 0) return;
        ActiveSkills();
        ShowStatus();
        Stop();
    }

    void ActiveSkills() const {
        FlashParticles(mParticles);
        mSubSkills.Cast(Character(), &Character());
    }

    void ShowStatus() const {
        const auto style = CDataManager::Instance()->GetTextAPByName(mStatusStyle);
        // The label needs both a text key and a style found in the tables; without either the cast
        // still stands, just unlabelled.
        if (mStatusKey.empty() || !style) return;
        Character().AddLabelDisplay(
            {"Text", mStatusKey, style->Color, style->Size, style->Anim, style->Font});
    }

    SubSkills mSubSkills;
    std::string mStatusKey;
    std::string mStatusStyle = "_ap_txtNone";
    int mPiecesToWait = 0;
};

// The carrier casts a whole skill, whether it has learnt it or not.
class CBuffActiveSkillFromMapConfig final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.May("skillid", mSkillID).May("level", mLevel);
        if (!CheckRead(in, "CBuffActiveSkillFromMapConfig")) Stop();
    }

    void InstanceBuff() override {
        PlayParticle();
        Character().ActiveSkillID(mSkillID, mLevel);
        Last(0);
    }

    uint32_t mSkillID = 0;
    // A configuration that names no level casts at level 1.
    uint16_t mLevel = 1;
};

// The carrier casts sub-skills on itself, if the battle and its team are of the right sort.
class CBuff_TriggerGameModeAndTeamCondition final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    using Self = CBuff_TriggerGameModeAndTeamCondition;
    // Each reads its own key, and fails without it.
    using Condition = bool (Self::*)(ParamReader in) const;
    static constexpr uint16_t TeamRange = 1000;

    void InitBuff(ParamReader& in) override {
        static constexpr std::pair<const char*, Condition> Conditions[] = {
            {"IsCheckGameMode", &Self::IsTriggerGameMode},
            {"IsCheckTeam", &Self::IsTriggerTeam},
            {"IsCheckAllianceOfElement", &Self::IsTriggerAllianceOfElement},
            {"IsCheckAllianceTotalElement", &Self::IsTriggerAllianceTotalElement},
        };
        in.Need("SubSkillIDs", mSubSkills);
        // Conditions whose flag is absent or zero are not collected, so they cannot block the
        // cast.
        for (const auto& [flag, condition] : Conditions) {
            bool isChecked = false;
            in.May<uint16_t>(flag, isChecked);
            if (isChecked) mConditions.push_back(condition);
        }
    }

    void InstanceBuff() override {
        // Each condition gets a reader of its own over the same values, so a failed read in one
        // does not spoil the next.
        const auto holds = [this](Condition condition) { return (this->*condition)(ParamReader(Values())); };
        // With no condition collected this holds at once, and the cast is unconditional.
        if (std::ranges::all_of(mConditions, holds)) mSubSkills.Cast(Character(), &Character());
        Last(0);
    }

    // "2|3": one of these modes.
    bool IsTriggerGameMode(ParamReader in) const {
        // Kept in a variable because the pieces that Split yields are views into it.
        const std::string modes = in.Text("GameMode");
        for (const std::string_view item : engine::Split(modes, '|')) {
            const std::optional<uint8_t> mode = engine::ParseNumber<uint8_t>(item);
            // An unreadable item ends the search: "2|x|3" holds in mode 2 but not in mode 3.
            if (!mode) return false;
            if (VORN::EGameMode{*mode} == CUserCache::GetGameMode()) return true;
        }
        return false;
    }

    bool IsTriggerTeam(ParamReader in) const {
        VORN::ETeam team{};
        return in.Need("Team", team) && team == Character().GetTeam();
    }

    // "1|3": at least three of the element 1.
    bool IsTriggerAllianceOfElement(ParamReader in) const {
        const std::string wanted = in.Text("AllianceOfElement");
        const std::vector<std::string_view> items = engine::Split(wanted, '|');
        // Anything but exactly two parts fails; "1|3" with two such allies compares 2 with 3 and
        // fails as well.
        if (items.size() != 2) return false;
        const std::optional<int> element = engine::ParseNumber<int>(items[0]);
        const std::optional<int> count = engine::ParseNumber<int>(items[1]);
        return element && count &&
               std::ranges::count(Team(), EElemental{*element}, &CCharacter::GetElement) >= *count;
    }

    bool IsTriggerAllianceTotalElement(ParamReader in) const {
        const auto hasElement = [](const CCharacter* ally) {
            return ally->GetElement() != EElemental::Unknown;
        };
        int count = 0;
        return in.Need("TotalElement", count) && std::ranges::count_if(Team(), hasElement) >= count;
    }

    // With the carrier, and with the fallen.
    std::vector<CCharacter*> Team() const {
        return ScanAround(Character(), EScanMode::AllAlliance, TeamRange);
    }

    SubSkills mSubSkills;
    std::vector<Condition> mConditions;
};

// The carrier casts one sub-skill on its target, wherever that is, and on some who are drawn from those
// around it.
class CBuff_ActiveSkillRandomWithNTarget final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        mReach.Read(in).Need("SubSkill", mSubSkill).May("NTarget", mTargetCount);
    }

    void InstanceBuff() override {
        CCharacter* const current = TargetOf(Character());
        std::vector<CCharacter*> targets = mReach.Scan(Character(), Character().GetPosition());
        // Taken out here and put back in front below, so the target is served once and the shuffle
        // cannot move it.
        std::erase(targets, current);
        ShuffleNTarget(targets);
        // The first place is the target's, even when there is none.
        targets.insert(targets.begin(), current);
        // With NTarget 3 and five in reach besides the target, the six are cut to the target and
        // two others. Without a target the empty first place still counts, so two are served. A
        // count of zero or less serves nobody.
        if (std::ssize(targets) > mTargetCount)
            targets.resize(static_cast<size_t>(std::max(mTargetCount, 0)));
        for (const CCharacter* target : targets) {
            if (target) mSubSkill.Cast(Character(), target);
        }
        Last(0);
    }

    Reach mReach;
    OneSubSkill<'|'> mSubSkill;
    int mTargetCount = 0;
};

}  // namespace

void AddOneShotBuffs(BuffTable& table) {
    table.Add<CBuffActiveSkill>(BuffType::ActiveSkill);
    table.Add<CBuffActiveSkillFromMapConfig>(BuffType::ActiveSkillFromMapConfig);
    table.Add<CBuff_TriggerGameModeAndTeamCondition>(BuffType::ActiveSkillIsTriggerGameModeAndTeamCondition);
    table.Add<CBuff_ActiveSkillRandomWithNTarget>(BuffType::ActiveSkillRandomWithNTarget);
}
