#pragma once

#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <deque>
#include <vector>

// Lends objects that somebody else owns, the one that has waited longest first.
template <class T>
class CPool {
public:
    CPool() = default;
    explicit CPool(engine::SceneObject* parent) : m_Parent(parent) {}

    void Add(T* obj) {
        if (!obj) return;
        m_Waiting.emplace_back(obj);
        m_AllComponent.emplace_back(obj);
    }
    // Also hangs its scene object below the pool's parent.
    void Add(T* obj, engine::SceneObject& go) {
        Add(obj);
        if (obj) go.SetParent(m_Parent.Get(), engine::Keep::World);
    }

    // None when nobody waits.
    T* Get() {
        std::erase(m_Waiting, nullptr);
        if (m_Waiting.empty()) return nullptr;
        m_Using.push_back(m_Waiting.front());
        m_Waiting.pop_front();
        return m_Using.back().Get();
    }
    // Only what is handed out can come back, so nothing waits twice.
    void Return(T* obj) {
        if (obj && std::erase(m_Using, obj) > 0) m_Waiting.emplace_back(obj);
    }
    void Clear() {
        m_AllComponent.clear();
        m_Waiting.clear();
        m_Using.clear();
    }

    const std::vector<engine::Ref<T>>& UsingCollection() const { return m_Using; }
    int Count() const { return static_cast<int>(m_Waiting.size() + m_Using.size()); }
    // In the order of adding.
    T* Item(size_t index) const { return m_AllComponent[index].Get(); }

private:
    std::vector<engine::Ref<T>> m_AllComponent;
    std::deque<engine::Ref<T>> m_Waiting;
    std::vector<engine::Ref<T>> m_Using;
    engine::Ref<engine::SceneObject> m_Parent;
};
