/*
 * Owns a character's buffs and steps them in turn. AddBuff builds one through the catalogue and
 * appends it, UpdateListBuff advances each and erases those that have become Idle, and the
 * removing methods only set the Stop state. Passive buffs that leave unspent while the character
 * is dead are kept as orders, from which ReturnPassiveBuffs builds new ones.
 */
#include "battle/buffs/CBuffManager.h"

#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"

#include <algorithm>

namespace {

bool IsPassive(const CBuffBase& buff) { return ParamReader(buff.Values()).Text("passive") == "1"; }

}  // namespace

CBuffManager::CBuffManager(CCharacter& character) : mCharacter(character) {}

CBuffManager::~CBuffManager() = default;

CBuffBase& CBuffManager::AddBuff(BuffType type, SharedParams parameters) {
    return *mBuffs.emplace_back(CreateBuff(type, std::move(parameters)));
}

std::unique_ptr<CBuffBase> CBuffManager::CreateBuff(BuffType type, SharedParams parameters) const {
    return BuffTable::Catalogue().Create({mCharacter, type, std::move(parameters)});
}

void CBuffManager::UpdateListBuff(float deltaTime) {
    // By position, because a step may add buffs.
    for (size_t place = 0; place < mBuffs.size();) {
        // A step that adds a buff may move the vector's storage, but not the buff itself, so this
        // reference holds.
        CBuffBase& buff = *mBuffs[place];
        buff.Step(deltaTime);
        if (buff.BuffState() == EBuffState::Idle) {
            if (mCharacter.IsDead() && IsPassive(buff) && !buff.IsSpent())
                mLostPassives.push_back(buff.OrderAgain());
            // The next buff slides into this place, so the place is not advanced.
            mBuffs.erase(mBuffs.begin() + static_cast<ptrdiff_t>(place));
        } else {
            ++place;
        }
    }
}

void CBuffManager::ReturnPassiveBuffs() {
    // The list is emptied as it is taken, so a second call brings no buff back twice.
    for (const BuffOrder& order : std::exchange(mLostPassives, {}))
        mBuffs.push_back(BuffTable::Catalogue().Create(order));
}

void CBuffManager::RemoveBuff(CBuffBase& buff) { buff.Stop(); }

void CBuffManager::RemoveBuff(uint16_t buffID) {
    const auto found = std::ranges::find(mBuffs, buffID, &CBuffBase::BuffID);
    if (found != mBuffs.end()) RemoveBuff(**found);
}

void CBuffManager::RemoveAllBuff() {
    for (const auto& buff : mBuffs) buff->Stop();
}

void CBuffManager::RemoveNonePassiveBuff() {
    for (const auto& buff : mBuffs) {
        if (!IsPassive(*buff)) buff->Stop();
    }
}

int CBuffManager::GetAmountStackBuff(BuffType type) const {
    return static_cast<int>(std::ranges::count(mBuffs, type, &CBuffBase::BuffType));
}

std::string CBuffManager::ToString() const {
    std::string text;
    for (const auto& buff : mBuffs) text += engine::ToText(static_cast<int>(buff->BuffType())) + ", ";
    return text;
}
