#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"

using VORN::EStatus;

namespace {

// A kind of debuff, and the statuses that go when it is cleansed. The debuffs notice that, and end by
// themselves.
struct DebuffFamily {
    const char* name;
    std::vector<EStatus> statuses;
};

const std::vector<DebuffFamily>& DebuffFamilies() {
    using enum EStatus;
    static const std::vector<DebuffFamily> families{
        {"Stun", {Stun, LockActiveSkill, LockMove, LockAttack, LockPassiveSkill, LockEvation}},
        {"Freeze", {Freeze, LockActiveSkill, LockMove, LockAttack, LockPassiveSkill, LockEvation}},
        {"Sleep", {Sleep, LockActiveSkill, LockMove, LockAttack, LockPassiveSkill, LockEvation}},
        {"Entangle",
         {Stun, LockActiveSkill, LockMove, LockAttack, LockPassiveSkill, LockHpRegen, LockEvation}},
        {"Disarm", {Disarm, LockAttack, LockPassiveSkill}},
        {"Tie", {Tie, LockMove}},
        {"Silent", {Silent, LockPassiveSkill}},
        {"Cursed", {Cursed, LockNativeSkill}},
        {"Burning", {Burning}},
        {"Slow", {Slow}},
        {"Poison", {Poison, LockHpRegen}},
        {"Chill", {Chill}},
        {"Weaken", {Weaken, LockCritical}},
        {"Blind", {Blind}},
        {"Charm", {Charm}},
        {"Mark", {Mark}},
    };
    return families;
}

// The statuses of the families that keys such as "isCleanStun" choose. "isCleanAll" overrules them, either
// way.
std::vector<EStatus> ReadFamilies(ParamReader& in, const std::string& prefix) {
    std::vector<EStatus> chosen;
    std::vector<EStatus> all;
    for (const auto& [name, statuses] : DebuffFamilies()) {
        bool isChosen = false;
        in.May<uint8_t>(prefix + name, isChosen);
        if (isChosen) chosen.insert(chosen.end(), statuses.begin(), statuses.end());
        all.insert(all.end(), statuses.begin(), statuses.end());
    }
    const std::string allKey = prefix + "All";
    bool isAll = false;
    if (!in.Has(allKey) || !in.Need<uint8_t>(allKey, isAll)) return chosen;
    return isAll ? all : std::vector<EStatus>();
}

// Rids its carrier of some kinds of debuffs, and keeps them off. Immunities do not stack: of two against the
// same kind, the first to end takes the other with it.
class CBuff_ImmuneDebuff final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime);
        mStatuses = ReadFamilies(in, "isImmune");
    }

    void InstanceBuff() override {
        StopOnDeath();
        Last(mBuffTime);
        for (const EStatus status : mStatuses) mEffects.Immunity(Character(), status);
    }

    std::vector<EStatus> mStatuses;
};

// Rids its carrier of some kinds of debuffs, once.
class CBuff_CleanDebuff final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override { mStatuses = ReadFamilies(in, "isClean"); }

    void InstanceBuff() override {
        Stop();
        for (const EStatus status : mStatuses) Character().CleanStatus(status);
    }

    std::vector<EStatus> mStatuses;
};

}  // namespace

void AddCleansingBuffs(BuffTable& table) {
    table.Add<CBuff_ImmuneDebuff>(BuffType::Buff_ImmuneDebuff);
    table.Add<CBuff_CleanDebuff>(BuffType::Buff_CleanDebuff);
}
