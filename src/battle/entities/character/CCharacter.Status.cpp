/*
 * Keeps the status counters of a character, each as a whole or a fractional property as
 * StatusCounters lays down. CreateStatuses must run before the counters are registered or used,
 * and the constructor sees to that. The other methods change counters through SetStatusValue,
 * which also passes on the two statuses that have effects elsewhere.
 */
#include "battle/entities/character/CCharacter.h"

#include "battle/entities/character/CFuryCompoment.h"
#include "engine/Numbers.h"

using VORN::EDebuffMarkID;

void CCharacter::CreateStatuses() {
    for (size_t i = 0; i < StatusCount; ++i) {
        // The position in StatusCounters must equal the value of EStatus, since that value indexes
        // mStatuses.
        const auto [name, isFloat] = VORN::StatusCounters[i];
        if (isFloat) {
            mStatuses[i].counter.emplace<Property<float>>(name, 0.0f);
        } else {
            mStatuses[i].counter.emplace<Property<int32_t>>(name, 0);
        }
    }
}

void CCharacter::RegisterStatuses() {
    for (Status& status : mStatuses) {
        if (auto* whole = std::get_if<Property<int32_t>>(&status.counter)) {
            RegisterObjectState(*whole, false);
        } else {
            RegisterObjectState(std::get<Property<float>>(status.counter), false);
        }
    }
}

int CCharacter::StatusValue(EStatus status) const {
    const auto& counter = mStatuses[static_cast<size_t>(status)].counter;
    if (const auto* whole = std::get_if<Property<int32_t>>(&counter)) return *whole;
    // Fractions are cut off, so 2.7 reads as 2.
    return engine::Truncate(std::get<Property<float>>(counter).CurrentValue());
}

void CCharacter::SetStatusValue(EStatus status, int value) {
    auto& counter = mStatuses[static_cast<size_t>(status)].counter;
    if (auto* whole = std::get_if<Property<int32_t>>(&counter)) {
        whole->SetValue(value);
    } else {
        std::get<Property<float>>(counter).SetValue(static_cast<float>(value));
    }
    // Writing a counter directly would skip these two calls and leave skills or fury out of step
    // with it.
    if (status == EStatus::LockActiveSkill) OnChangeLockActiveSkill(value > 0);
    if (status == EStatus::IgnoreRegenFury) mFuryComponent->SetStopRegenFury(value > 0);
}

// Returns how many were added, 0 or 1, which suits the count that RemoveStatus takes.
int CCharacter::AddStatus(EStatus status) {
    if (IsImmune(status)) return 0;
    SetStatusValue(status, StatusValue(status) + 1);
    return 1;
}

void CCharacter::RemoveStatus(EStatus status, int count) {
    // Stops at zero: taking 3 from 2 leaves 0.
    SetStatusValue(status, std::max(StatusValue(status) - count, 0));
}

void CCharacter::CleanStatus(EStatus status) { SetStatusValue(status, 0); }

void CCharacter::SetImmune(EStatus status, bool immune) {
    mStatuses[static_cast<size_t>(status)].isImmune = immune;
    // Clears what has built up; ending the immunity does not bring it back.
    if (immune) CleanStatus(status);
}

int CCharacter::AddMark(int markID) {
    if (IsImmune(EStatus::Mark)) return 0;
    const bool isKnown = markID >= 0 && markID <= static_cast<int>(EDebuffMarkID::SpiderWebMark);
    const int mark = isKnown ? markID : static_cast<int>(EDebuffMarkID::None);
    // The counter holds the mark itself, not a number of marks, so a new mark replaces the old
    // one.
    SetStatusValue(EStatus::Mark, mark);
    return mark;
}

void CCharacter::RemoveMark(int markID) {
    if (IsMark(markID)) CleanMark();
}

bool CCharacter::AddHypnotize(int value) {
    // Only a greater value takes hold: with 2 in place, another 2 is refused and 3 is accepted.
    if (value <= StatusValue(EStatus::Hypnotize)) return false;
    SetStatusValue(EStatus::Hypnotize, value);
    return true;
}
