/*
 * Puts one changeable amount on a stat of a character and, where asked, lets current health move
 * along with its maximum. Set writes the full amount to the modifier but hands only the difference
 * to MoveHealth. Remove goes through Set(0) first, so that health can follow back before the
 * modifier is taken off.
 */
#include "battle/buffs/StatModifier.h"

#include "battle/entities/character/CCharacter.h"
#include "engine/Numbers.h"

StatModifier::StatModifier(CCharacter& character, VORN::EEntityDataFields stat, StatUnit unit,
                           HealthFollows health)
    : mCharacter(&character),
      mStat(stat),
      mUnit(unit),
      mHealth(stat == VORN::EEntityDataFields::HP ? health : HealthFollows::No),
      mModifier(character.GetPropertyModifier(stat, unit == StatUnit::Percent)) {}

void StatModifier::Set(float amount) {
    if (!mModifier || !mCharacter || !std::isfinite(amount)) return;
    mModifier->SetValue(mUnit == StatUnit::Percent ? amount / 100 : amount);
    // Raising the amount from 20 to 50 moves health by 30; the same amount again gives 0 and
    // leaves health alone.
    const float change = amount - std::exchange(mAmount, amount);
    if (change != 0 && mHealth != HealthFollows::No) MoveHealth(change);
}

void StatModifier::Remove() {
    Set(0);
    if (mModifier && mCharacter) mCharacter->RemovePropertyModifier(mStat, mModifier);
    mModifier = nullptr;
}

// With a base of 1500, a change of -20 percent becomes -300, and the sign then picks ReduceHeal
// with 300.
void StatModifier::MoveHealth(float change) const {
    // Of the base as it is now: a level-up in between has grown the change as well.
    if (mUnit == StatUnit::Percent) change = change / 100 * mCharacter->GetBaseStat(mStat);
    const int health = engine::Truncate(std::abs(change));
    const bool isShown = mHealth == HealthFollows::WithLabel;
    if (change > 0) {
        mCharacter->ApplyHeal(mCharacter.Get(), health, isShown);
    } else {
        mCharacter->ReduceHeal(mCharacter.Get(), health, isShown);
    }
}
