#pragma once

// A controller that the match manager steps, after the entities, in each fixed step of a battle.
class IVornFixupdate {
public:
    virtual void ManualFixupdate() = 0;
    // Whether it takes part in the step now.
    virtual bool IsActive() const = 0;
    virtual void EnableAnimator(bool enable) = 0;

protected:
    ~IVornFixupdate() = default;
};
