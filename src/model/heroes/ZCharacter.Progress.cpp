/*
 * Moves a hero or pet forward: it fills equipment slots, adds experience, raises the grade, and
 * works out the red marks that show what can be done next. Changes go straight into the fields,
 * and UpdatePower then brings the power in line. Slot statuses are a stored snapshot, so
 * UpdateItemSlotStatus has to run before CheckCanEquip for that mark to be current. The marks are
 * stored as well, and IsNoti only repeats what the last checks found.
 */
#include "model/heroes/ZCharacter.h"

#include "core/SaturatedSum.h"
#include "data/CUserCache.Account.h"
#include "engine/Numbers.h"
#include "model/account/AccountRows.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/heroes/CheerRows.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

namespace {

constexpr size_t CheerSlotCount = 4;

bool IsSlot(int slot) { return slot >= 1 && slot <= ZCharacter::ItemSlotCount; }

// Clamping comes before the step from 1-based to 0-based, so slot 0 gives index 0, slot 9 gives
// index 5, and no number reaches outside the array.
size_t NearestIndex(int slot) {
    return static_cast<size_t>(std::clamp(slot, 1, ZCharacter::ItemSlotCount) - 1);
}

// Those that the player has, and wants to be counted.
int UsableAlmightySouls() {
    const ZUserProfile* player = ZUserProfile::Instance();
    return player && CUserCache::GetAlmighty() ? player->GetQuantityItem(AlmightySoulID) : 0;
}

}  // namespace

int ZCharacter::GetStarOfItem(int slot) const { return mItemStars[NearestIndex(slot)]; }

void ZCharacter::SetStarOfItem(int slot, int star) {
    mItemStars[NearestIndex(slot)] = star;
    mIsShouldUpdatePower = true;
}

bool ZCharacter::CheckItemEquipped(int slot) const {
    return !IsSlot(slot) || GetStarOfItem(slot) != EmptySlot;
}

void ZCharacter::EquipItem(int slot, const engine::Callback<bool>& callback) {
    // A slot out of range counts as taken, so it is turned away here, before SetStarOfItem could
    // move it onto a real slot.
    if (CheckItemEquipped(slot)) return callback(false);
    // Star 0 already means filled, because an empty slot holds -1. Setting it also marks the
    // power, so the plain UpdatePower below is enough.
    SetStarOfItem(slot, 0);
    UpdatePower();
    callback(true);
}

ZCharacter::EItemSlotStatus ZCharacter::GetItemSlotStatus(int index) const {
    if (index < 0 || index >= ItemSlotCount) return EItemSlotStatus::NotReady;
    return mItemSlotsStatus[static_cast<size_t>(index)];
}

void ZCharacter::UpdateItemSlotStatus() {
    const auto info = Info();
    if (!info) return;
    // Cleared first, so a grade whose item list is not exactly six long leaves each slot NotReady.
    // Without an info row the old statuses stay.
    mItemSlotsStatus.fill(EItemSlotStatus::NotReady);
    const std::span<const std::string> itemIDs = info->GetGradeItemIDs(mGrade);
    if (itemIDs.size() != ItemSlotCount) return;
    for (size_t i = 0; i < ItemSlotCount; ++i) mItemSlotsStatus[i] = StatusOfSlot(i, itemIDs[i]);
}

ZCharacter::EItemSlotStatus ZCharacter::StatusOfSlot(size_t index, std::string_view itemID) const {
    // This comes before the lookups, so a worn item stays Equiped even if its row or the profile
    // is missing.
    if (mItemStars[index] >= 0) return EItemSlotStatus::Equiped;
    const ZUserProfile* player = ZUserProfile::Instance();
    const auto item = CDataManager::Instance()->GetItemInfo(itemID);
    if (!item || !player || !player->GetReadyItem(itemID)) return EItemSlotStatus::NotReady;
    return mLevel < item->RequiredLevel ? EItemSlotStatus::NeedLevelUp : EItemSlotStatus::CanEquip;
}

bool ZCharacter::AddExp(int amount) {
    const ZUserProfile* player = ZUserProfile::Instance();
    const auto account = player ? player->LevelInfo() : nullptr;
    // A hero exactly at the limit may still fill its bar; only one above it is refused.
    if (!account || mLevel > account->LimitHeroLevel) return false;

    const int oldLevel = mLevel;
    const int oldExp = mExp;
    mExp = SaturatedSum(mExp, amount);
    // The row is fetched again after each rise, since each level has its own requirement. With 250
    // Exp and rows asking 100, then 120, then 150, the hero rises twice and keeps 30. A level
    // without a row ends the climb.
    for (auto level = LevelInfo(); level && mExp >= level->RequiredExp; level = LevelInfo()) {
        if (mLevel >= account->LimitHeroLevel) {
            mExp = level->RequiredExp;  // the bar stays full
            break;
        }
        mExp = engine::Saturate<int>(int64_t{mExp} - level->RequiredExp);
        ++mLevel;
    }
    // At the limit with a full bar the gain is cut off again, so Exp ends where it began and the
    // answer is false.
    if (mLevel == oldLevel) return mExp != oldExp;
    // A rise in level does not mark the power, so the update has to be forced.
    UpdatePower(true);
    return true;
}

bool ZCharacter::EvolveGrade() {
    if (!CheckCanEvolveGrade()) return false;
    // The next grade has its own six items, so the slots start empty again. The statuses still
    // describe the old grade until UpdateItemSlotStatus runs.
    mItemStars.fill(EmptySlot);
    mCharacterAdditionalData.RemoveAttributes();
    // The old grade is kept for the action: from grade 3 it reports 3 as current and 4 as next.
    const int oldGrade = mGrade++;
    UpdatePower(true);
    ZAccount::Instance()->AddOnlineAction(
        EOnlineAction::CharacterEvolveGrade,
        {{"heroID", mID}, {"currentlyGrade", oldGrade}, {"nextGrade", mGrade}});
    return true;
}

bool ZCharacter::CheckMaxEvolveGrade() const {
    return mGrade >= CDataManager::Instance()->GeneralInfo().Account.LimitGrade;
}

bool ZCharacter::CheckMaxStar() const {
    const auto quality = QualityInfo();
    return quality && mStar >= quality->MaxStar;
}

bool ZCharacter::CheckMaxStarDefault() const {
    // The last row is taken for the highest star, so this relies on the list being in star order.
    const Rows<ZCharacterStarInfo>& stars = CDataManager::Instance()->ListCharacterStarInfo();
    return !stars.empty() && mStar >= stars.back()->_Star;
}

bool ZCharacter::CheckMaxQualityStar() const { return SoulStone() && CheckMaxStar(); }

bool ZCharacter::HasSoulStones(int needed, int almighty, int mostAlmighty) const {
    const auto own = SoulStone();
    // Almighty stones count only up to their cap: with 30 own, 20 almighty and a cap of 10, a need
    // of 40 is just met. The 64-bit sum cannot overflow.
    return own && int64_t{own->Quantity} + std::min(almighty, mostAlmighty) >= needed;
}

bool ZCharacter::CheckCanEquip() {
    HasNotiEquip = std::ranges::count(mItemSlotsStatus, EItemSlotStatus::CanEquip) > 0;
    return HasNotiEquip;
}

bool ZCharacter::CheckCanEvolveGrade() {
    HasNotiEvolveGrade = !CheckMaxEvolveGrade() && std::ranges::count(mItemStars, EmptySlot) == 0;
    return HasNotiEvolveGrade;
}

bool ZCharacter::CheckCanEvolveStar(int almighty) {
    const auto star = StarInfo();
    // CheckMaxStar answers false when the quality row is missing, so that row is tested by itself;
    // otherwise the hero would seem to have room for more stars.
    HasNotiEvolveStar = star && QualityInfo() && !CheckMaxStar() &&
                        HasSoulStones(star->UpgradeSoul, almighty, star->MaxSoulAlmighty);
    return HasNotiEvolveStar;
}

bool ZCharacter::CheckCanEvolveQuality(int almighty) {
    const ZUserProfile* player = ZUserProfile::Instance();
    const auto quality = QualityInfo();
    // Quality rises only once the stars of this quality are used up and the star table still goes
    // higher.
    HasNotiEvolveQuality = player && quality && CheckMaxStar() && !CheckMaxStarDefault() &&
                           HasSoulStones(quality->SoulQuantity, almighty, quality->MaxSoulAlmighty) &&
                           player->Diamond() >= quality->DiamondQuantity;
    return HasNotiEvolveQuality;
}

bool ZCharacter::CheckCanEquipCheer() {
    HasNotiCheer = false;
    const ZUserProfile* player = ZUserProfile::Instance();
    const auto info = Info();
    if (IsPet() || !player || !info) return false;
    const auto unlock = CDataManager::Instance()->GetUnlockProgression("Unlock_Cheer");
    // Without an unlock row there is no level to wait for.
    if (unlock && player->Level() < unlock->Level) return false;

    const std::vector<std::string>& team = info->CheerTeam();
    // The shortest of the three bounds wins, so neither list is read past its end.
    for (size_t i = 0; i < std::min({team.size(), mListCheerTeam.size(), CheerSlotCount}); ++i) {
        if (mListCheerTeam[i] || !player->GetCharacter(team[i])) continue;
        const auto slot = CDataManager::Instance()->GetCheerSlotInfo(static_cast<int>(i) + 1);
        if (slot && mLevel >= slot->Level) HasNotiCheer = true;
    }
    return HasNotiCheer;
}

void ZCharacter::CheckCanNoti() {
    const int almighty = UsableAlmightySouls();
    CheckCanEvolveStar(almighty);
    CheckCanEvolveQuality(almighty);
    // A pet is only checked for star and quality.
    if (!IsHero()) return;
    CheckCanEquip();
    CheckCanEvolveGrade();
    CheckCanEquipCheer();
}

bool ZCharacter::IsNoti() const {
    return HasNotiEquip || HasNotiEvolveGrade || HasNotiEvolveStar || HasNotiEvolveQuality || HasNotiCheer;
}
