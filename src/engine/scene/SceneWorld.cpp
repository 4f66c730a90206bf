/*
 * Leads components through their life: created, enabled, started, stepped, disabled, destroyed and
 * at last freed. Adopt numbers them with rising serials, and the step lists are sorted by these,
 * so older components run first. Destroying comes in three stages: Destroy marks and unhooks,
 * RunDestroyed runs the last steps, and Bury frees the memory, so pointers held by loops under way
 * stay valid until then. The steps run inside Guarded, under the name of their object.
 */
#include "engine/scene/SceneWorld.h"

#include "engine/Guard.h"

#include <algorithm>

namespace engine {

namespace {

// For the log, should one of its steps fail.
const std::string& NameOf(const Component* component) { return component->Owner()->Name(); }

}  // namespace

// Never destroyed: what a program leaves in its scene when it ends still belongs to it.
SceneWorld& SceneWorld::Get() {
    static SceneWorld& world = *new SceneWorld;
    return world;
}

SceneWorld::Building::~Building() {
    SceneWorld& world = Get();
    // Buildings may nest; only the end of the outermost one runs the created steps.
    if (--world.mBuilding > 0) return;
    const std::vector<Component*> created = std::exchange(world.mToCreate, {});
    // All are created before the first is enabled, so an enabled step finds the other components
    // of the batch ready. What a created step adds is no longer put off, as the count is back at
    // zero.
    for (Component* component : created) world.RunCreated(component);
    for (Component* component : created) world.Refresh(component);
}

std::vector<SceneObject*>& SceneWorld::SiblingsOf(const SceneObject* object) {
    if (object->mIsBox) return object->mParent->mBoxes;
    return object->mParent ? object->mParent->mChildren : mRoots;
}

void SceneWorld::Adopt(SceneObject* owner, Component* component) {
    component->mOwner = owner;
    component->mSerial = ++mLastSerial;
    mComponents.push_back(component);
    if (mBuilding > 0) {
        mToCreate.push_back(component);
        return;
    }
    RunCreated(component);
    Refresh(component);
}

void SceneWorld::RunCreated(Component* component) {
    if (component->mCreated || component->mDestroyed) return;
    // Set before the call, so that a way back here from within the step does not run it again.
    component->mCreated = true;
    Guarded(NameOf(component), [&] { component->Created(); });
}

void SceneWorld::Refresh(Component* component) {
    if (!component->mCreated || component->mDestroyed) return;
    const bool runs = component->mEnabled && component->mOwner->mShown;
    // Enabled and Disabled thus take turns; a call that changes nothing runs no step.
    if (runs == component->mRunning) return;
    // Noted before the step runs, since the step may show, hide or destroy objects and lead back
    // here.
    component->mRunning = runs;
    if (runs) Enlist(component);
    Guarded(NameOf(component), [&] { runs ? component->Enabled() : component->Disabled(); });
}

void SceneWorld::Enlist(Component* component) {
    if (!component->mStarted) mToStart.push_back(component);
    for (Steppers* steppers : {&mFixed, &mEachFrame, &mLate}) {
        if (!(component->mSteps & steppers->step)) continue;
        std::vector<Component*>& members = steppers->members;
        // Keeps the list sorted: serial 5 goes between 3 and 7. One that was switched off and on
        // again may still be listed and is not added twice.
        const auto place = std::ranges::lower_bound(members, component->mSerial, {}, &Component::mSerial);
        if (place == members.end() || *place != component) members.insert(place, component);
    }
}

void SceneWorld::RefreshShown(SceneObject* object) {
    // mChanged serves nested calls as a stack. If this call holds entries 0 to 3, one made from a
    // step starts at 4 and cuts the list back to 4 when it ends.
    const size_t first = mChanged.size();
    const auto spread = [&](const auto& self, SceneObject* at) -> void {
        const bool shown = at->mActive && (!at->mParent || at->mParent->mShown);
        // Nothing below can change when this flag does not, so the walk stops here, for example at
        // a child that is itself inactive.
        if (shown == at->mShown) return;
        at->mShown = shown;
        for (const auto& component : at->mComponents) mChanged.push_back(component.get());
        for (SceneObject* child : at->mChildren) self(self, child);
        for (SceneObject* box : at->mBoxes) self(self, box);
    };
    spread(spread, object);
    // Memory lives to the end of the frame, so steps may destroy whom they like. Whom they show or hide in
    // turn stands behind these for a while.
    for (size_t i = first, end = mChanged.size(); i < end; ++i) Refresh(mChanged[i]);
    mChanged.resize(first);
}

void SceneWorld::Destroy(SceneObject* object) {
    if (object->mDestroyed) return;
    object->AskForLayout();
    // Only the top object leaves its siblings. Those below stay linked to it, so that Finish and
    // Free can still reach them.
    std::erase(SiblingsOf(object), object);
    Vanish(object);
    mDying.push_back(object);
}

void SceneWorld::Destroy(Component* component) {
    SceneObject* owner = component->mOwner;
    // Components of a destroyed object are finished together with it.
    if (!owner || owner->mDestroyed) return;
    const auto found = std::find_if(owner->mComponents.begin(), owner->mComponents.end(),
                                    [&](const auto& one) { return one.get() == component; });
    if (found == owner->mComponents.end()) return;
    Vanish(component);
    // It keeps its owner pointer, which the last steps and the log still need, until Bury.
    mDyingComponents.push_back(std::move(*found));
    owner->mComponents.erase(found);
    owner->ForgetParts();
}

void SceneWorld::Vanish(Component* component) {
    component->Expire();
    component->mDestroyed = true;
}

// Marks the whole tree at once, before any last step runs. mRunning stays as it is, so that Finish
// knows whom to disable.
void SceneWorld::Vanish(SceneObject* object) {
    object->mDestroyed = true;
    object->Expire();
    for (const auto& component : object->mComponents) Vanish(component.get());
    for (SceneObject* child : object->mChildren) Vanish(child);
    for (SceneObject* box : object->mBoxes) Vanish(box);
}

void SceneWorld::DestroyLater(SceneObject* object, float seconds) { mDelayed.push_back({object, seconds}); }

void SceneWorld::DestroyScene() {
    // Survivors leave a tree that does not survive.
    const auto rescue = [](const auto& self, SceneObject* object) -> void {
        // A copy, because SetParent takes survivors out of the list. The walk does not go below a
        // survivor, as its children move with it.
        const std::vector<SceneObject*> children = object->mChildren;
        for (SceneObject* child : children) {
            child->mSurvives ? child->SetParent(nullptr, Keep::World) : self(self, child);
        }
    };
    const std::vector<SceneObject*> roots = mRoots;
    for (SceneObject* root : roots) {
        // Steps set off by an earlier rescue may have destroyed this root already.
        if (root->mSurvives || root->mDestroyed) continue;
        rescue(rescue, root);
        Destroy(root);
    }
    RunDestroyed();
}

void SceneWorld::DestroyEverything() {
    while (!mRoots.empty()) Destroy(mRoots.back());
    mDelayed.clear();
    RunDestroyed();
}

template <auto Run>
void SceneWorld::RunStep(Steppers& steppers, float seconds) {
    // First, so that no component is stepped before its started step.
    RunStarted();
    // Who is created meanwhile waits for the next step.
    const uint32_t youngest = mLastSerial;
    const auto isOut = [&](const Component* one) {
        return !one->IsActiveNow() || !(one->mSteps & steppers.step);
    };
    std::vector<Component*>& members = steppers.members;
    bool someAreOut = false;
    for (size_t turn = 0; turn < members.size() && members[turn]->mSerial <= youngest; ++turn) {
        Component* component = members[turn];
        if (isOut(component)) {
            someAreOut = true;
            continue;
        }
        // The step may enlist older components. If 5 joins 3, 7, 9 while 7 runs, 7 moves from
        // place 1 to 2; turn follows it, so 7 does not run twice and 5 waits for the next step.
        Guarded(NameOf(component), [&] { (component->*Run)(seconds); });
        // Older ones may have joined meanwhile.
        while (members[turn] != component) ++turn;
    }
    // Only after the loop, as erasing would shift the places it counts by. The test is made
    // afresh, so one that was switched on again meanwhile stays.
    if (someAreOut) std::erase_if(members, isOut);
}

void SceneWorld::RunStarted() {
    // Started steps may bring in further components, so it goes on until none is left.
    while (!mToStart.empty()) {
        std::vector<Component*> starting = std::exchange(mToStart, {});
        std::sort(starting.begin(), starting.end(),
                  [](const Component* a, const Component* b) { return a->mSerial < b->mSerial; });
        for (Component* component : starting) {
            // One that is not active drops out here; Enlist lists it again when it next runs. The
            // flag also catches one listed twice.
            if (component->mStarted || !component->IsActiveNow()) continue;
            component->mStarted = true;
            Guarded(NameOf(component), [&] { component->Started(); });
        }
    }
}

void SceneWorld::RunFixed(float seconds) { RunStep<&Component::FixedStep>(mFixed, seconds); }
void SceneWorld::RunFrame(float seconds) { RunStep<&Component::FrameStep>(mEachFrame, seconds); }
void SceneWorld::RunLate(float seconds) { RunStep<&Component::LateStep>(mLate, seconds); }

template <class Call>
void SceneWorld::TellAll(Call call) {
    // Counted beforehand, so components added by these steps are not told. Hidden and disabled
    // ones are.
    const size_t count = mComponents.size();
    for (size_t i = 0; i < count; ++i) {
        Component* component = mComponents[i];
        if (component->mDestroyed || !component->mCreated) continue;
        Guarded(NameOf(component), [&] { call(*component); });
    }
}

void SceneWorld::RunPause(bool begins) {
    TellAll([&](Component& component) { component.ApplicationPause(begins); });
}

void SceneWorld::RunQuit() {
    TellAll([](Component& component) { component.ApplicationQuit(); });
}

void SceneWorld::Finish(Component* component) {
    // Without a created step there are no last steps either.
    if (!component->mCreated) return;
    // Cleared before the call, so that each Enabled is matched by one Disabled at most.
    if (std::exchange(component->mRunning, false)) {
        Guarded(NameOf(component), [&] { component->Disabled(); });
    }
    Guarded(NameOf(component), [&] { component->Destroyed(); });
}

void SceneWorld::Finish(SceneObject* object) {
    // By number: a last step may still add a component.
    for (size_t i = 0; i < object->mComponents.size(); ++i) Finish(object->mComponents[i].get());
    for (SceneObject* child : object->mChildren) Finish(child);
    for (SceneObject* box : object->mBoxes) Finish(box);
}

void SceneWorld::RunDestroyed() {
    // Their steps may destroy others.
    while (!mDying.empty() || !mDyingComponents.empty()) {
        for (auto& component : std::exchange(mDyingComponents, {})) {
            Finish(component.get());
            mDeadComponents.push_back(std::move(component));
        }
        for (SceneObject* object : std::exchange(mDying, {})) {
            Finish(object);
            // Kept rather than freed, as the step lists and loops under way may still point to its
            // components.
            mDead.push_back(object);
        }
    }
}

void SceneWorld::Free(SceneObject* object) {
    // Components outlive their object here, because Bury must first strike them from the lists.
    for (auto& component : object->mComponents) mDeadComponents.push_back(std::move(component));
    for (SceneObject* child : object->mChildren) Free(child);
    for (SceneObject* box : object->mBoxes) Free(box);
    delete object;
}

void SceneWorld::Bury(float seconds) {
    for (Delayed& delayed : mDelayed) {
        // The delay runs down once per call: 0.5 at steps of 0.2 ends in the third.
        delayed.seconds -= seconds;
        if (delayed.seconds <= 0 && delayed.object) Destroy(delayed.object.Get());
    }
    // Handles of destroyed objects read none, so this drops those just destroyed as well as those
    // that went earlier by another way.
    std::erase_if(mDelayed, [](const Delayed& delayed) { return !delayed.object; });
    RunDestroyed();
    for (SceneObject* object : std::exchange(mDead, {})) Free(object);
    if (mDeadComponents.empty()) return;
    // An empty owner serves as the mark of the dead, so one pass over each list removes them all.
    // Only after that may the memory go.
    for (const auto& component : mDeadComponents) component->mOwner = nullptr;
    const auto buried = [](const Component* component) { return !component->mOwner; };
    std::erase_if(mComponents, buried);
    std::erase_if(mToStart, buried);
    for (Steppers* steppers : {&mFixed, &mEachFrame, &mLate}) std::erase_if(steppers->members, buried);
    mDeadComponents.clear();
}

}  // namespace engine
