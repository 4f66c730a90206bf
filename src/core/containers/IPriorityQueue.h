#pragma once

namespace ZCore::Priority_Queue {

// Nodes that come out by priority, the smallest first. The queue refers to them and does not own them.
template <class T>
class IPriorityQueue {
public:
    virtual ~IPriorityQueue() = default;

    virtual int Count() const = 0;
    virtual int MaxSize() const = 0;
    // None when it is empty.
    virtual T* First() const = 0;
    virtual bool Contains(const T* node) const = 0;

    virtual void Enqueue(T* node, double priority) = 0;
    virtual T* Dequeue() = 0;
    virtual void Remove(T* node) = 0;
    virtual void UpdatePriority(T* node, double priority) = 0;
    virtual void Clear() = 0;
    virtual void Resize(int maxNodes) = 0;
};

}  // namespace ZCore::Priority_Queue
