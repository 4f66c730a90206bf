#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Something that a state does by itself whenever it begins; in a loop, with each round.
struct AnimatorAction {
    enum class Kind { Show, Hide, FadeIn, FadeOut };

    Kind kind;
    std::string object;  // a path below the animator's object
};

// An operation of the object's components, called when a state has run for so long.
struct AnimatorEvent {
    float second = 0;
    std::string operation;
    std::string argument;
};

// A parameter's value that leads to this state, from whichever state is current.
struct AnimatorRule {
    std::string parameter;
    float value = 0;
};

struct AnimatorState {
    std::string name;
    float seconds = 0;
    bool loops = false;
    std::string next;  // follows by itself; empty to stay
    std::vector<AnimatorRule> rules;
    std::vector<AnimatorAction> actions;
    std::vector<AnimatorEvent> events;
};

// Plays named states for their length. The first is the default; showing the object begins it anew. A state
// that it does not know counts as played and finished. Interface animators run in real time, others in scaled
// time.
class Animator : public Component {
public:
    void SetStates(std::vector<AnimatorState> states);
    const std::vector<AnimatorState>& States() const { return mStates; }

    // From its start, also when it is the current one.
    void Play(std::string_view state);
    // Leaves it alone when it is the current one.
    void Continue(std::string_view state);
    const std::string& State() const { return mState; }
    // How often the state has run; passes 1 when it loops or stays.
    float NormalizedTime() const;
    bool IsDone(std::string_view state) const { return mState == state && NormalizedTime() >= 1; }

    // Continues with the first state that this value of a parameter leads to.
    void SetInteger(std::string_view parameter, int value) { SetFloat(parameter, static_cast<float>(value)); }
    void SetFlag(std::string_view parameter, bool value) { SetFloat(parameter, value); }
    void SetFloat(std::string_view parameter, float value);

    float speed = 1;

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    friend class Frame;
    // All animators, in the order of creation.
    static void Run(float seconds, float realSeconds);

    void Step(float seconds);
    void BeginRound();
    void RaiseEvents(float from, float to);
    const AnimatorState* Find(std::string_view state) const;

    std::vector<AnimatorState> mStates;
    std::string mState;
    const AnimatorState* mCurrent = nullptr;  // none for an unknown state
    float mTime = 0;
    bool mIsHeld = false;  // switched off while its object is shown: it goes on where it was
};

// Whether the object's animator is through with a state; a missing animator is.
bool IsAnimationDone(const SceneObject* object, std::string_view state);

}  // namespace engine
