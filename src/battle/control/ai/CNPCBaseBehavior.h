/*
 * A small state machine that is driven by repeated calls of Update. The first call runs OnInit,
 * later ones OnUpdate, until ChangeState asks for UnLoad; OnUnLoad then leads to End, where Update
 * does nothing and IsComplete holds.
 */
#pragma once

#include "engine/Enum.h"

class CCharacter;

namespace VORN::NPC {

// Something that steers a character for a while. Its first update only sets it up.
class CNPCBaseBehavior {
public:
    enum class BehaviorState { Init, Update, UnLoad, End };
    BOOST_DESCRIBE_NESTED_ENUM(BehaviorState, Init, Update, UnLoad, End)

    explicit CNPCBaseBehavior(CCharacter& character) : mCharacter(character) {}
    CNPCBaseBehavior(const CNPCBaseBehavior&) = delete;
    virtual ~CNPCBaseBehavior() = default;

    virtual void Update(float dt) {
        switch (mState) {
            case BehaviorState::Init: return OnInit();
            case BehaviorState::Update: return OnUpdate(dt);
            case BehaviorState::UnLoad: return OnUnLoad();
            case BehaviorState::End: return;
        }
    }
    // An override has to change the state itself or call this one, otherwise Update would run the
    // set-up again on the next call.
    virtual void OnInit() { ChangeState(BehaviorState::Update); }
    virtual void OnUpdate(float /*dt*/) {}
    virtual void OnUnLoad() { ChangeState(BehaviorState::End); }

    void ChangeState(BehaviorState state) { mState = state; }
    bool IsComplete() const { return mState == BehaviorState::End; }
    std::string ToString() const { return engine::EnumName(mState); }

protected:
    CCharacter& mCharacter;

private:
    BehaviorState mState = BehaviorState::Init;
};

}  // namespace VORN::NPC
