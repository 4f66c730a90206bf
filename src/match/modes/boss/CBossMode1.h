#pragma once

#include "match/modes/boss/CBossMode.h"

// With an opening: while the team walks into his yard, the boss shoulders out of the door; the picture goes
// dark, and when it is back, both stand ready.
class CBossMode1 final : public CBossMode {
private:
    enum class Step { Darken, SetTheField, Wait, Lighten, Open };

    bool SetUp() override;
    bool BeginIntro() override;
    bool UpdateIntro(float dt) override;
    bool UpdateStart(float dt) override;

    void SetOff();
    void SetTheField();
    void ShowOverlay() const;

    size_t mPosIndex = 0;  // of the places that the team walks to
    bool mHasSetOff = false;
    float mDelayMoveTime = 0;
    float mWalked = 0;  // in seconds
    Step mStep = Step::Darken;
    float mTimer = 0;
};
