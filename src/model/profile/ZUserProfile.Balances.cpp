/*
 * Reads and changes the balances of a profile. Most lie in mBalances, indexed by EProperties,
 * while energy, guild points, skill points and raid tickets have places of their own. SetField
 * stores a value and then tells the handlers registered for that property; AddGold, AddDiamond and
 * AddEnergy go through it. The other Add methods for a single balance write directly, so no
 * handler hears of them.
 */
#include "model/profile/ZUserProfile.h"

#include "core/SaturatedSum.h"
#include "core/ZLog.h"
#include "model/account/Currencies.h"
#include "model/account/ZVIP.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ProfileRecords.h"

using EProperties = ZUserProfile::EProperties;
namespace ZLog = ZCore::ZLog;

namespace {

// A negative amount spends. Spending 80 of 50 ends at 0 and reports nothing, so a caller that
// cares must compare first.
int AtLeastNothing(int balance, int amount) { return std::max(SaturatedSum(balance, amount), 0); }

std::optional<EProperties> PropertyNamed(std::string_view name) {
    const std::optional<EProperties> property = engine::ParseEnum<EProperties>(name);
    if (!property) ZLog::Log(ZLog::LOG_EXCEPTION, "Not valid Currency {0}", name);
    return property;
}

}  // namespace

int ZUserProfile::GetField(EProperties property) const {
    // These two live in other records and must be caught before the array is read.
    if (property == EProperties::Energy) return mEnergy->Quantity();
    if (property == EProperties::GuildPoint) return mGuild->GuildPoint;
    const auto index = static_cast<size_t>(property);
    return index < mBalances.size() ? mBalances[index] : 0;
}

void ZUserProfile::SetField(EProperties property, int value) {
    // Guards energy and guild points as well, although their values are not kept in the array.
    if (static_cast<size_t>(property) >= mBalances.size()) return;
    if (property == EProperties::Energy) {
        mEnergy->SetQuantity(value);
    } else if (property != EProperties::GuildPoint) {
        Balance(property) = value;
    }
    // Comes after the store, so that a handler that calls GetField for a stored balance sees the
    // new value. Guild points are announced but not stored here.
    Emit(property, value);
}

int ZUserProfile::GetCurrencyValueByString(std::string_view name) {
    const std::optional<EProperties> property = PropertyNamed(name);
    // -1 stands for an unknown name or for no profile.
    return property && Instance() ? Instance()->GetField(*property) : -1;
}

int ZUserProfile::AddCurrencyValueByString(std::string_view name, int amount) {
    const std::optional<EProperties> property = PropertyNamed(name);
    if (!property || !Instance()) return -1;
    // Not held at zero, unlike AddGold: 50 gold and an amount of -80 are stored and returned as
    // -30.
    const int sum = SaturatedSum(Instance()->GetField(*property), amount);
    Instance()->SetField(*property, sum);
    return sum;
}

void ZUserProfile::AddGold(int amount) { SetField(EProperties::Gold, AtLeastNothing(Gold(), amount)); }

void ZUserProfile::AddDiamond(int amount) {
    SetField(EProperties::Diamond, AtLeastNothing(Diamond(), amount));
}

void ZUserProfile::AddEnergy(int amount) {
    SetField(EProperties::Energy, AtLeastNothing(mEnergy->Quantity(), amount));
}

void ZUserProfile::AddAGold(int amount) { Balance(EProperties::AGold) = AtLeastNothing(AGold(), amount); }

void ZUserProfile::AddMGold(int amount) { Balance(EProperties::MGold) = AtLeastNothing(MGold(), amount); }

void ZUserProfile::AddRaidTicket(int amount) { mRaidTicket = AtLeastNothing(mRaidTicket, amount); }

void ZUserProfile::AddPkTicket(int amount) {
    Balance(EProperties::PkTicket) = AtLeastNothing(PkTicket(), amount);
}

void ZUserProfile::AddSkillPoint(int amount) {
    const int points = AtLeastNothing(mSkillPoint->Quantity, amount);
    const auto vip = mVIP->Info();
    // The cap applies to the total: with a maximum of 20, 15 and 10 more give 20. Without VIP info
    // there is no cap.
    mSkillPoint->Quantity = vip ? std::min(points, vip->MaxSkillPoint) : points;
}

void ZUserProfile::RegisterPropertiesChange(EProperties property,
                                            const ZCore::ZEventEmitter::Handler& handler) {
    // The number of the property serves as the event's ID, the same one that Emit uses.
    mEmitter.Register(static_cast<int>(property), handler);
}

void ZUserProfile::UnRegisterPropertiesChange(EProperties property,
                                              const ZCore::ZEventEmitter::Handler& handler) {
    mEmitter.UnRegister(static_cast<int>(property), handler);
}

void ZUserProfile::Emit(EProperties property, int value) { mEmitter.Emit(static_cast<int>(property), value); }
