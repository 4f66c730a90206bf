/*
 * Looks up rows of the account, VIP and guild tables, and settles what a caller gets when no row
 * fits. Pictures and frames fall back to the first row, the guild levels to VIP 1 and the general
 * info to defaults, while other lookups can give null. Unlocks are copied, sorted by level and
 * turned into a map of panel locks on loading, so they are reached through ListUnlockProgression.
 */
#include "tables/CDataManager.h"

#include "model/FindByID.h"
#include "model/account/AccountRows.h"
#include "model/account/AvatarRows.h"
#include "model/account/Currencies.h"
#include "model/account/ZVIP.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/guild/ZGuildInfo.h"

namespace {

// With rows numbered 1, 2 and 3, index 9 gives row 1; only an empty table gives null.
template <class Picture>
std::shared_ptr<Picture> PictureOrFirst(Table<Picture>& table, int index) {
    const Rows<Picture>& rows = table();
    if (rows.empty()) return nullptr;
    const std::shared_ptr<Picture> found = FindBy(rows, &Picture::_Index, index);
    return found ? found : rows.front();
}

int LevelOrFirst(const std::shared_ptr<ZVIPInfo>& vip) { return vip ? vip->_VIP : 1; }

}  // namespace

const ZGeneralInfo& CDataManager::GeneralInfo() {
    // Built once and shared, so that a reference can be returned even when no row is loaded.
    static const ZGeneralInfo Defaults;
    const std::shared_ptr<ZGeneralInfo>& loaded = mGeneralInfo();
    return loaded ? *loaded : Defaults;
}

std::shared_ptr<ZUserProfileLevelInfo> CDataManager::GetUserProfileLevelInfo(int level) {
    return ListUserProfileLevelInfo.Numbered(&ZUserProfileLevelInfo::_Level, level);
}

std::shared_ptr<ZCurrencyInfo> CDataManager::GetCurrencyInfo(std::string_view name) {
    return ListCurrencyInfo.Find(&ZCurrencyInfo::_Name, name);
}

void CDataManager::LoadListUnlockProgression() {
    mUnlocksByLevel = mListUnlockProgression();
    // Walks the rows in table order, before the sort: a panel named by several unlocks keeps the
    // level of the last one in the table. Sorting first would give it the highest level instead.
    for (const auto& unlock : mUnlocksByLevel) {
        for (const std::string& panel : unlock->Scenes) mPanelLevelLock[panel] = unlock->Level;
    }
    // The binary search by level needs this order; unlocks of the same level stay in table order.
    std::ranges::stable_sort(mUnlocksByLevel, {}, &ZUnlockProgression::Level);
}

const Rows<ZUnlockProgression>& CDataManager::ListUnlockProgression() {
    if (!mListUnlockProgression.IsLoaded()) LoadListUnlockProgression();
    return mUnlocksByLevel;
}

std::shared_ptr<ZUnlockProgression> CDataManager::GetUnlockProgression(std::string_view id) {
    return FindByID(ListUnlockProgression(), id);
}

std::shared_ptr<ZUnlockProgression> CDataManager::GetUnlockProgression(int lv) {
    const Rows<ZUnlockProgression>& unlocks = ListUnlockProgression();
    if (unlocks.empty()) return nullptr;
    // With levels 1, 5 and 10, level 5 gives 5, level 7 finds 10 and steps back to 5, level 12
    // steps back from the end to 10, and level 0 gives the first, 1.
    const auto step = std::ranges::lower_bound(unlocks, lv, {}, &ZUnlockProgression::Level);
    const bool isExact = step != unlocks.end() && (*step)->Level == lv;
    return isExact || step == unlocks.begin() ? *step : *std::prev(step);
}

bool CDataManager::IsPanelLockAtLevel(std::string_view panel, int lv, int& unlockLv) const {
    const auto lock = mPanelLevelLock.find(panel);
    // A panel that opens at 5 is locked at 4, with unlockLv 5, and open at 5, with unlockLv 0. A
    // panel without an entry counts as open.
    const bool isLocked = lock != mPanelLevelLock.end() && lv < lock->second;
    unlockLv = isLocked ? lock->second : 0;
    return isLocked;
}

std::shared_ptr<ZVIPInfo> CDataManager::GetVIPInfo(int vip) {
    return ListVIPInfo.Numbered(&ZVIPInfo::_VIP, vip);
}

int CDataManager::GetVIPByGuildWish(int wishLevel) {
    return LevelOrFirst(ListVIPInfo.Find(&ZVIPInfo::GuildWishLevel, wishLevel));
}

int CDataManager::GetVIPByGuildReply(int replyLevel) {
    return LevelOrFirst(ListVIPInfo.Find(&ZVIPInfo::GuildReplyLevel, replyLevel));
}

std::shared_ptr<ZVIPInfo> CDataManager::GetVIPHasGuildCoinBonusGreater(int bonus) {
    return ListVIPInfo.FindIf([bonus](const ZVIPInfo& vip) { return vip.GuildCoinBonus > bonus; });
}

Rows<ZVIPBonusReward> CDataManager::GetVIPBonusRewardList(int vip) {
    // The upper limit is the number of VIP rows: with ten of them, 11 gives an empty list even if
    // a gift names that level.
    if (vip < 1 || vip > std::ssize(ListVIPInfo())) return {};
    return ListVIPBonusReward.Filter([vip](const ZVIPBonusReward& gift) { return gift.VIPLevel == vip; });
}

std::shared_ptr<ZAccountAvatarInfo> CDataManager::GetAccountAvatarInfo(int id) {
    return PictureOrFirst(ListAccountAvatarInfo, id);
}

std::shared_ptr<ZAccountFrameInfo> CDataManager::GetAccountFrameInfo(int id) {
    return PictureOrFirst(ListAccountFrameInfo, id);
}

std::shared_ptr<ZGuildTaskInfo> CDataManager::GetGuildTaskByID(std::string_view id) {
    return ListGuildTaskInfo.Find(&ZGuildTaskInfo::ID, id);
}

std::shared_ptr<ZGuildAvatarInfo> CDataManager::GetGuildAvatarInfo(int id) {
    return PictureOrFirst(ListGuildAvatarInfo, id);
}

std::shared_ptr<ZGuildFrameInfo> CDataManager::GetGuildFrameInfo(int id) {
    return PictureOrFirst(ListGuildFrameInfo, id);
}

std::shared_ptr<ZThemeInfo> CDataManager::GetThemeInfo(int id) {
    return ListThemeInfo.Find(&ZThemeInfo::_ID, id);
}
