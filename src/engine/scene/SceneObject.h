#pragma once

#include "engine/Math.h"
#include "engine/Object.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Component;
class Rectangle;

// What stays the same when an object gets another parent.
enum class Keep { Local, World };

// A named place in the scene, with children and components. The scene owns it; hold it by Ref.
//
// From Destroy on it is gone for everybody: handles read none, nothing finds it, none of its steps or
// handlers runs. Its destroyed steps run at the end of the frame.
class SceneObject final : public Object {
public:
    static SceneObject* Create(std::string name, SceneObject* parent = nullptr);
    // A part of the object that exists only for the looks: neither its children nor any look-up show it.
    static SceneObject* CreateBox(std::string name, SceneObject& owner);
    void Destroy();
    void Destroy(float seconds);
    void DestroyNow();
    // It stays when another scene is loaded, and so does all below it.
    void SurviveSceneLoads();
    // For pools: handles to this object read as none from now on, those to its components and children stay.
    void ForgetHandles() { DropHandles(); }

    const std::string& Name() const { return mName; }
    void SetName(std::string name) { mName = std::move(name); }
    const std::string& Tag() const { return mTag; }
    void SetTag(std::string tag) { mTag = std::move(tag); }
    int Layer() const { return mLayer; }
    void SetLayer(int layer) { mLayer = layer; }

    // Its own flag; whether it is shown depends on its parents, too.
    bool IsActive() const { return mActive; }
    bool IsActiveInHierarchy() const { return mShown; }
    void SetActive(bool active);

    SceneObject* Parent() const { return mParent; }
    void SetParent(SceneObject* parent, Keep keep = Keep::Local);
    std::span<SceneObject* const> Children() const;
    std::span<SceneObject* const> Boxes() const;
    bool IsBox() const { return mIsBox; }
    // Whether it is that object, or lies somewhere below it.
    bool IsWithin(const SceneObject& other) const;
    // None when there is no such child.
    SceneObject* Child(int index) const;
    int ChildCount() const { return static_cast<int>(mChildren.size()); }
    int SiblingIndex() const;
    // Clamped to the places there are.
    void SetSiblingIndex(int index);
    void MoveToLast();

    // Names match exactly, hidden objects are found. None when nothing has the name.
    SceneObject* FindChild(std::string_view name) const;
    // Depth first: an object before its descendants, they before its next sibling; never the object itself.
    SceneObject* FindDescendant(std::string_view name) const;
    // "Time/Text" is a child of a child; "Board//Text" the first descendant of that name.
    SceneObject* FindPath(std::string_view path) const;

    Vector3 LocalPosition() const;
    Quaternion LocalRotation() const { return mRotation; }
    Vector3 LocalScale() const { return mScale; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalScale(Vector3 scale);
    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 WorldScale() const;
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);
    Vector3 Forward() const { return Rotation() * Vector3::Forward(); }
    Vector3 Up() const { return Rotation() * Vector3::Up(); }
    void LookAt(Vector3 point);
    // Between the world and the object's own frame, scale included. For interface objects, as they were last
    // laid out.
    Vector3 ToWorld(Vector3 point) const;
    Vector3 ToLocal(Vector3 point) const;

    // Runs the created step before it returns.
    template <class T>
    T* Add() {
        auto made = std::make_unique<T>();
        T* component = made.get();
        Attach(std::move(made));
        return component;
    }
    // The first component of the class, of one derived from it, or with that interface; none without one.
    template <class T>
    T* Get() const;
    template <class T>
    T* GetOrAdd() {
        T* component = Get<T>();
        return component ? component : Add<T>();
    }
    // The first one at or below the object, in the order of FindDescendant; or all.
    template <class T>
    T* GetBelow() const;
    template <class T>
    std::vector<T*> GetAllBelow() const;
    std::span<const std::unique_ptr<Component>> Components() const;
    Component* Attach(std::unique_ptr<Component> component);

    // The interface rectangle, or none for objects of the 3D world.
    Rectangle* Rect() const { return mRectangle; }

private:
    friend class Rectangle;
    friend class SceneWorld;

    SceneObject() = default;
    ~SceneObject() = default;
    // As the last of its children; none makes it a root.
    void MoveBelow(SceneObject* parent);
    // Interface objects: their parent has to place its children again.
    void AskForLayout() const;
    // A component came or went.
    void ForgetParts() const;

    // These stand together, because every place in the world asks for them all the way up.
    SceneObject* mParent = nullptr;
    Vector3 mPosition;
    Quaternion mRotation;
    Vector3 mScale = Vector3::One();
    Rectangle* mRectangle = nullptr;
    std::string mName;
    std::string mTag;
    std::vector<SceneObject*> mChildren;
    std::vector<SceneObject*> mBoxes;
    std::vector<std::unique_ptr<Component>> mComponents;
    int mLayer = 0;
    bool mActive = true;
    bool mShown = true;
    bool mSurvives = false;
    bool mIsBox = false;
    bool mDestroyed = false;
};

template <class T>
T* SceneObject::Get() const {
    for (const auto& component : mComponents) {
        if (T* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
}

template <class T>
T* SceneObject::GetBelow() const {
    if (T* found = Get<T>()) return found;
    for (const SceneObject* child : mChildren) {
        if (T* found = child->GetBelow<T>()) return found;
    }
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAllBelow() const {
    std::vector<T*> all;
    for (const auto& component : mComponents) {
        if (T* found = dynamic_cast<T*>(component.get())) all.push_back(found);
    }
    for (const SceneObject* child : mChildren) {
        const std::vector<T*> below = child->GetAllBelow<T>();
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

}  // namespace engine
