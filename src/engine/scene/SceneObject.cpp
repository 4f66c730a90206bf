/*
 * Keeps an object's links and its local transform, and reckons world values by walking the
 * parents, with nothing cached on the way. Changes to the tree go through the sibling lists of
 * SceneWorld, which then spreads what is shown to everything below. Interface objects also ask
 * their parent's rectangle for a new layout when the order or number of siblings changes, and
 * reading their local position brings the layout up to date first.
 */
#include "engine/scene/SceneObject.h"

#include "engine/layout/Layout.h"
#include "engine/layout/LayoutPass.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneWorld.h"
#include "engine/widgets/Rectangle.h"

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

// An axis scaled to zero cannot be undone; it yields 0 rather than infinity, which would spoil
// later sums.
float SafeInverse(float scale) { return scale == 0 ? 0 : 1 / scale; }

// Most objects are neither turned nor scaled, and a battle asks for hundreds of places in each step.
bool IsUnturned(const Quaternion& rotation) {
    // Compares bytes, so a rotation that holds a -0 counts as turned. That costs a multiplication
    // but does not change the result.
    static constexpr Quaternion Unturned;
    return std::memcmp(&rotation, &Unturned, sizeof rotation) == 0;
}

Vector3 Unscaled(Vector3 point, Vector3 scale) {
    return Scaled(point, {SafeInverse(scale.x), SafeInverse(scale.y), SafeInverse(scale.z)});
}

}  // namespace

SceneObject* SceneObject::Create(std::string name, SceneObject* parent) {
    auto* object = new SceneObject;
    object->mName = std::move(name);
    // A root first, so that SetParent finds it in a sibling list to take it from. If SetParent
    // refuses the parent, the object stays a root.
    SceneWorld::Get().AddRoot(object);
    if (parent) object->SetParent(parent);
    return object;
}

SceneObject* SceneObject::CreateBox(std::string name, SceneObject& owner) {
    auto* box = new SceneObject;
    box->mName = std::move(name);
    box->mIsBox = true;
    box->mParent = &owner;
    box->mShown = owner.mShown;
    // Boxes stand apart from mChildren, which the look-ups walk, yet mParent is set, so place and
    // visibility follow the owner.
    owner.mBoxes.push_back(box);
    return box;
}

void SceneObject::Destroy() { SceneWorld::Get().Destroy(this); }

void SceneObject::Destroy(float seconds) { SceneWorld::Get().DestroyLater(this, seconds); }

void SceneObject::DestroyNow() {
    Destroy();
    // Runs the last steps of everything that is waiting to be destroyed, not of this object alone.
    // The memory stays until Bury.
    SceneWorld::Get().RunDestroyed();
}

void SceneObject::SurviveSceneLoads() { mSurvives = true; }

void SceneObject::SetActive(bool active) {
    if (active == mActive) return;
    mActive = active;
    // What code has placed, or what lies over the others, takes no room among them.
    const bool takesNoRoom =
        mRectangle && !mRectangle->mHeld && (mRectangle->mPlacedByCode || Layout::LiesOverSiblings(*this));
    if (!takesNoRoom) AskForLayout();
    SceneWorld::Get().RefreshShown(this);
}

void SceneObject::SetParent(SceneObject* parent, Keep keep) {
    // IsWithin is also true for the object itself, so this refuses every parent that would close a
    // ring, in which the walks up to the root would never end.
    if (mDestroyed || (parent && (parent->mDestroyed || parent->IsWithin(*this)))) return;
    if (keep == Keep::World) {
        // Read before the move, because they depend on the old parent.
        const Vector3 position = Position(), scale = WorldScale();
        const Quaternion rotation = Rotation();
        MoveBelow(parent);
        SetPosition(position);
        SetRotation(rotation);
        // Undoes the new parent's scale: a world scale of 2 below a parent of scale 4 becomes a
        // local 0.5.
        mScale = parent ? Unscaled(scale, parent->WorldScale()) : scale;
    } else {
        MoveBelow(parent);
    }
    SceneWorld::Get().RefreshShown(this);
}

void SceneObject::MoveBelow(SceneObject* parent) {
    SceneWorld& world = SceneWorld::Get();
    // Asked twice: here for the parent it leaves, and again below for the one it joins.
    AskForLayout();
    // SiblingsOf goes by mParent, so the object must leave the old list before mParent changes and
    // join the new one after it.
    std::erase(world.SiblingsOf(this), this);
    if (mRectangle && parent != mParent) mRectangle->Release();
    mParent = parent;
    world.SiblingsOf(this).push_back(this);
    AskForLayout();
    if (mRectangle && mRectangle->mStale) LayoutPass::Request(*this);
}

// Not in the header: there they would cost every source that includes it a tenth of a second.
std::span<SceneObject* const> SceneObject::Children() const { return mChildren; }
std::span<SceneObject* const> SceneObject::Boxes() const { return mBoxes; }
std::span<const std::unique_ptr<Component>> SceneObject::Components() const { return mComponents; }

bool SceneObject::IsWithin(const SceneObject& other) const {
    const SceneObject* at = this;
    while (at && at != &other) at = at->mParent;
    return at != nullptr;
}

SceneObject* SceneObject::Child(int index) const {
    return index >= 0 && index < ChildCount() ? mChildren[static_cast<size_t>(index)] : nullptr;
}

int SceneObject::SiblingIndex() const {
    const std::vector<SceneObject*>& siblings = SceneWorld::Get().SiblingsOf(this);
    // An object that is no longer in the list gives the list's size.
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    if (mDestroyed) return;
    std::vector<SceneObject*>& siblings = SceneWorld::Get().SiblingsOf(this);
    // Taken out first, so the index counts places among the others: in A, B, C, moving A to 1
    // gives B, A, C, and 2 is the last place.
    std::erase(siblings, this);
    siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), this);
    AskForLayout();
}

void SceneObject::MoveToLast() { SetSiblingIndex(std::numeric_limits<int>::max()); }

SceneObject* SceneObject::FindChild(std::string_view name) const {
    for (SceneObject* child : mChildren) {
        if (child->mName == name) return child;
    }
    return nullptr;
}

SceneObject* SceneObject::FindDescendant(std::string_view name) const {
    for (SceneObject* child : mChildren) {
        if (child->mName == name) return child;
        if (SceneObject* found = child->FindDescendant(name)) return found;
    }
    return nullptr;
}

// Takes one name and hands the rest on. "Board//Text" splits into "Board" and "/Text", whose
// leading slash asks for a descendant instead of a child. There is no way back: if the first
// "Board" has no "Text", a second "Board" is not tried.
SceneObject* SceneObject::FindPath(std::string_view path) const {
    if (path.starts_with("//")) path.remove_prefix(1);
    const bool deep = path.starts_with('/');  // the second of a double slash
    if (deep) path.remove_prefix(1);
    const size_t end = path.find('/');
    const std::string_view name = path.substr(0, end);
    SceneObject* found = deep ? FindDescendant(name) : FindChild(name);
    return found && end != path.npos ? found->FindPath(path.substr(end + 1)) : found;
}

void SceneObject::AskForLayout() const {
    if (mParent && mParent->mRectangle) LayoutPass::RequestInside(*mParent);
}

void SceneObject::ForgetParts() const {
    if (mRectangle) mRectangle->mKnowsParts = false;
}

Vector3 SceneObject::LocalPosition() const {
    if (mRectangle) LayoutPass::BringUpToDate();
    return mPosition;
}

void SceneObject::SetLocalPosition(Vector3 position) {
    mPosition = position;
    if (!mRectangle) return;
    // From now on SetActive does not ask for a layout on its account, unless the rectangle is
    // held.
    mRectangle->mPlacedByCode = true;
    mRectangle->mScrolled = {};
}

void SceneObject::SetLocalRotation(Quaternion rotation) { mRotation = rotation; }
void SceneObject::SetLocalScale(Vector3 scale) { mScale = scale; }

Vector3 SceneObject::Position() const {
    const Vector3 place = LocalPosition();
    return mParent ? mParent->ToWorld(place) : place;
}

// Skips parents without a turn and goes on from the nearest turned one, so a chain of unturned
// parents costs no multiplication.
Quaternion SceneObject::Rotation() const {
    const SceneObject* turned = mParent;
    while (turned && IsUnturned(turned->mRotation)) turned = turned->mParent;
    return turned ? turned->Rotation() * mRotation : mRotation;
}

Vector3 SceneObject::WorldScale() const { return mParent ? Scaled(mParent->WorldScale(), mScale) : mScale; }

void SceneObject::SetPosition(Vector3 position) {
    SetLocalPosition(mParent ? mParent->ToLocal(position) : position);
}

void SceneObject::SetRotation(Quaternion rotation) {
    // Takes the parent's turn off first: 120 degrees in the world below a parent turned by 90
    // about the same axis leaves 30.
    SetLocalRotation(mParent ? Inverse(mParent->Rotation()) * rotation : rotation);
}

void SceneObject::LookAt(Vector3 point) {
    const Vector3 forward = point - Position();
    // A point at the object's own place gives no direction, and the rotation stays as it is.
    if (Normalized(forward) != Vector3()) SetRotation(Quaternion::LookAlong(forward));
}

// On each level scale, then turn, then shift. With scale 2, position 10 and no turn, 3 becomes 16.
// It reads mPosition directly and so starts no layout.
Vector3 SceneObject::ToWorld(Vector3 point) const {
    for (const SceneObject* at = this; at; at = at->mParent) {
        point = Scaled(point, at->mScale);
        if (!IsUnturned(at->mRotation)) point = at->mRotation * point;
        point += at->mPosition;
    }
    return point;
}

Vector3 SceneObject::ToLocal(Vector3 point) const {
    // In place: handing a vector back from level to level takes longer than reckoning it.
    const auto descend = [&point](const auto& self, const SceneObject& to) -> void {
        // The outermost parent first, since the point comes in world terms; each level then undoes
        // shift, turn and scale, the reverse of ToWorld: 16 becomes (16 - 10) / 2 = 3.
        if (to.mParent) self(self, *to.mParent);
        point -= to.mPosition;
        if (!IsUnturned(to.mRotation)) point = Inverse(to.mRotation) * point;
        if (to.mScale != Vector3::One()) point = Unscaled(point, to.mScale);
    };
    descend(descend, *this);
    return point;
}

Component* SceneObject::Attach(std::unique_ptr<Component> component) {
    Component* attached = component.get();
    mComponents.push_back(std::move(component));
    // At once, so that created steps find the rectangles of the whole template.
    if (auto* rectangle = dynamic_cast<Rectangle*>(attached)) {
        mRectangle = rectangle;
        LayoutPass::Request(*this);
    }
    ForgetParts();
    // Last, because Adopt may run the created step at once, and that step may already look for
    // this component on its owner.
    SceneWorld::Get().Adopt(this, attached);
    return attached;
}

}  // namespace engine
