/*
 * Compares the player's level and VIP with configured thresholds to tell what is unlocked, and
 * picks a price or a passed hour mark from a list. The unlock checks go through PlayerHas, which
 * reads the current profile at each call, so the answers change as the player advances.
 */
#include "model/constants/ZGeneralInfo.h"

#include "data/CLanguageManager.h"
#include "model/PriceAt.h"
#include "model/account/ZVIP.h"
#include "model/profile/ZUserProfile.h"

namespace {

constexpr int64_t SecondsPerHour = 3600;

// Before the login there are levels of 0.
bool PlayerHas(int level, int vip) {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return level <= 0 && vip <= 0;
    return player->Level() >= level && player->VIP()._VIP >= vip;
}

}  // namespace

bool ZGeneralInfo::AccountInfo::IsCanAutoSkill() const { return PlayerHas(AutoLevel, AutoVIP); }

bool ZGeneralInfo::AccountInfo::IsCanXSpeed(int speed) const {
    // The thresholds of speed 3 open speed 2 as well, so a player who meets X3Level and X3VIP has
    // 2 even if X2VIP is higher.
    if (speed == 2) return PlayerHas(X3Level, X3VIP) || PlayerHas(X2Level, X2VIP);
    return speed != 3 || PlayerHas(X3Level, X3VIP);
}

std::string ZGeneralInfo::AccountInfo::GetRequiredAuto() const { return CLanguageManager::LoadKey(AutoDes); }

std::string ZGeneralInfo::AccountInfo::GetRequiredXSpeed(int speed) const {
    if (speed != 2 && speed != 3) return "";
    return CLanguageManager::LoadKey(speed == 2 ? X2Des : X3Des);
}

int ZGeneralInfo::AccountInfo::IsCanBuyLotteryPackVIP(int id) const {
    enum { Hidden, Locked, ForSale };
    for (const LotteryPack& pack : LotteryPacks) {
        // A row that grants neither answer does not end the search, so a later row of the same ID
        // can still give one.
        if (pack.ID != id) continue;
        if (PlayerHas(pack.Level, pack.VIPBUY)) return ForSale;
        if (PlayerHas(pack.Level, pack.VIPSEE)) return Locked;
    }
    return Hidden;
}

int ZGeneralInfo::AssaultInfoV2::GetMatchingGold(int costLevel) const {
    return PriceAt(MatchingGoldCost, costLevel);
}

int ZGeneralInfo::RobberyInfo::GetMatchingGold(int costLevel) const {
    return PriceAt(MatchingGoldCost, costLevel);
}

int ZGeneralInfo::CastleInfo::GetDefenseHoursToNoti(int defenseSeconds, int epsilonSeconds) const {
    for (const int hours : DefenseHourToNotiCastleLords) {
        // The product is 64-bit, so a large mark cannot overflow. With 7230 seconds and an epsilon
        // of 60, the mark of 2 hours leaves 30 and is returned; a mark still ahead gives a
        // negative value and is skipped.
        const int64_t secondsSinceMark = defenseSeconds - hours * SecondsPerHour;
        if (secondsSinceMark >= 0 && secondsSinceMark <= epsilonSeconds) return hours;
    }
    return -1;
}
