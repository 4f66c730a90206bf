#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

#include <memory>
#include <vector>

namespace engine {

// The lists behind the scene and its frames: who exists, who is to be stepped, who is to be buried.
class SceneWorld {
public:
    static SceneWorld& Get();

    // While one exists, created steps wait, so that a template is built whole before the first of them.
    class Building {
    public:
        Building() { ++Get().mBuilding; }
        ~Building();
        Building(const Building&) = delete;
    };

    void AddRoot(SceneObject* object) { mRoots.push_back(object); }
    // The list that the object stands in.
    std::vector<SceneObject*>& SiblingsOf(const SceneObject* object);

    void Adopt(SceneObject* owner, Component* component);
    // Runs enabled or disabled steps where the flags ask for it.
    void Refresh(Component* component);
    // The same for all at and below an object whose own or inherited flag has changed.
    void RefreshShown(SceneObject* object);

    void Destroy(SceneObject* object);
    void Destroy(Component* component);
    void DestroyLater(SceneObject* object, float seconds);
    // Everything but the objects that survive scene loads.
    void DestroyScene();
    void DestroyEverything();

    // Starts who has not started, then steps everybody who overrides it.
    void RunFixed(float seconds);
    void RunFrame(float seconds);
    void RunLate(float seconds);
    void RunPause(bool begins);
    void RunQuit();
    // The destroyed steps of who was destroyed. Nothing is freed yet: they may be on the stack.
    void RunDestroyed();
    // Ends the frame. Only the frame itself calls it, with no step on the stack.
    void Bury(float seconds);

    std::span<SceneObject* const> Roots() const { return mRoots; }

private:
    // Who takes part in one kind of step, in the order of creation. Components join when they begin to run,
    // and leave after their next turn when that has ended, so a step never looks at the many that have none.
    struct Steppers {
        Component::Step step;
        std::vector<Component*> members;
    };

    template <auto Run>
    void RunStep(Steppers& steppers, float seconds);
    template <class Call>
    void TellAll(Call call);
    void RunCreated(Component* component);
    void Enlist(Component* component);
    void RunStarted();
    // An end has three stages: nobody sees it any more, its last steps run, its memory goes.
    void Vanish(SceneObject* object);
    void Vanish(Component* component);
    void Finish(SceneObject* object);
    void Finish(Component* component);
    void Free(SceneObject* object);

    struct Delayed {
        Ref<SceneObject> object;
        float seconds;
    };

    std::vector<SceneObject*> mRoots;
    std::vector<Component*> mComponents;  // in the order of creation
    Steppers mFixed{Component::Fixed};
    Steppers mEachFrame{Component::EachFrame};
    Steppers mLate{Component::Late};
    std::vector<Component*> mToCreate;
    std::vector<Component*> mToStart;
    std::vector<Component*> mChanged;  // whom RefreshShown is about to tell
    std::vector<Delayed> mDelayed;
    std::vector<SceneObject*> mDying;  // vanished
    std::vector<std::unique_ptr<Component>> mDyingComponents;
    std::vector<SceneObject*> mDead;  // finished
    std::vector<std::unique_ptr<Component>> mDeadComponents;
    int mBuilding = 0;
    uint32_t mLastSerial = 0;
};

}  // namespace engine
