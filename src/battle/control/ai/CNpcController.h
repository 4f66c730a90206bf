#pragma once

#include "battle/control/ai/CNPCBaseBehavior.h"
#include "battle/entities/IVornFixupdate.h"
#include "engine/scene/Component.h"

#include <deque>
#include <memory>

// Shows whom a behaviour tree steers.
class IBehaviorTreeEditor {
public:
    virtual CCharacter* GetObjectEntity() const = 0;

protected:
    ~IBehaviorTreeEditor() = default;
};

// On the model of every character, the player's too: runs its behaviours, each until it is complete. The
// character's controller steps it while the match is played.
class CNpcController final : public engine::Component, public IBehaviorTreeEditor, public IVornFixupdate {
public:
    using Behavior = std::unique_ptr<VORN::NPC::CNPCBaseBehavior>;

    // Adds the mind that the character's definition names.
    void Init(CCharacter& characterEntity);
    void AddBehavior(Behavior behavior) { mBehaviorQueue.push_back(std::move(behavior)); }
    // Unloads and drops all of them.
    void ChangeBehavior();

    CCharacter* GetObjectEntity() const override { return mCharacter.Get(); }
    void ManualFixupdate() override;
    bool IsActive() const override { return IsEnabled(); }
    void EnableAnimator(bool /*enable*/) override {}

private:
    engine::Ref<CCharacter> mCharacter;
    std::deque<Behavior> mBehaviorQueue;
};

// For inspection: finds the mind of the object that it stands on.
class CEntityBehaviorTree final : public engine::Component {
public:
    // None when the object has none.
    IBehaviorTreeEditor* GetBehaviorTreeObject() const;
};
