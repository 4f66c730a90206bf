#pragma once

#include "core/containers/IPriorityQueue.h"

#include <algorithm>
#include <cstdint>
#include <vector>

namespace ZCore::Priority_Queue {

// Base of what stands in a queue. The node remembers its place, so that the queue need not search for it.
struct PriorityQueueNode {
    double Priority = 0;
    int64_t InsertionIndex = 0;
    int QueueIndex = 0;
};

// Equal priorities come out in the order in which they entered. The queue grows when it is full.
template <class T>
class HeapPriorityQueue final : public IPriorityQueue<T> {
public:
    explicit HeapPriorityQueue(int maxNodes) : mMaxNodes(std::max(maxNodes, 0)), _nodes(1) { Reserve(); }

    int Count() const override { return static_cast<int>(_nodes.size()) - 1; }
    int MaxSize() const override { return std::max(mMaxNodes, Count()); }
    T* First() const override { return Count() > 0 ? _nodes[1] : nullptr; }
    bool Contains(const T* node) const override {
        return node->QueueIndex > 0 && node->QueueIndex <= Count() && At(node->QueueIndex) == node;
    }

    // A node that is in the queue already enters anew.
    void Enqueue(T* node, double priority) override {
        Remove(node);
        node->Priority = priority;
        node->InsertionIndex = _numNodesEverEnqueued++;
        _nodes.push_back(node);
        node->QueueIndex = Count();
        MoveUp(node);
    }
    T* Dequeue() override {
        T* first = First();
        if (first) Remove(first);
        return first;
    }
    void Remove(T* node) override {
        if (!Contains(node)) return;
        T* last = _nodes.back();
        Put(last, node->QueueIndex);
        _nodes.pop_back();
        if (last != node) Replace(last);
    }
    void UpdatePriority(T* node, double priority) override {
        if (!Contains(node)) return;
        node->Priority = priority;
        Replace(node);
    }
    void Clear() override { _nodes.resize(1); }
    // Nodes beyond the new size are dropped.
    void Resize(int maxNodes) override {
        mMaxNodes = std::max(maxNodes, 0);
        _nodes.resize(std::min(_nodes.size(), static_cast<size_t>(mMaxNodes) + 1));
        Reserve();
    }

    // In the order of their places, not of their priorities.
    auto begin() const { return _nodes.begin() + 1; }
    auto end() const { return _nodes.end(); }
    bool IsValidQueue() const {
        for (int place = 2; place <= Count(); ++place) {
            if (IsBefore(At(place), At(place / 2))) return false;
        }
        return true;
    }

private:
    void Reserve() { _nodes.reserve(static_cast<size_t>(mMaxNodes) + 1); }
    static bool IsBefore(const T* a, const T* b) {
        return a->Priority < b->Priority ||
               (a->Priority == b->Priority && a->InsertionIndex < b->InsertionIndex);
    }
    T* At(int place) const { return _nodes[static_cast<size_t>(place)]; }
    void Put(T* node, int place) {
        _nodes[static_cast<size_t>(place)] = node;
        node->QueueIndex = place;
    }

    void MoveUp(T* node) {
        int place = node->QueueIndex;
        for (; place > 1 && IsBefore(node, At(place / 2)); place /= 2) Put(At(place / 2), place);
        Put(node, place);
    }
    void MoveDown(T* node) {
        int place = node->QueueIndex;
        for (int child; (child = place * 2) <= Count(); place = child) {
            if (child < Count() && IsBefore(At(child + 1), At(child))) ++child;
            if (!IsBefore(At(child), node)) break;
            Put(At(child), place);
        }
        Put(node, place);
    }
    void Replace(T* node) {
        const int place = node->QueueIndex;
        if (place > 1 && IsBefore(node, At(place / 2))) {
            MoveUp(node);
        } else {
            MoveDown(node);
        }
    }

    int mMaxNodes;
    std::vector<T*> _nodes;  // a binary heap; place 0 stays empty
    int64_t _numNodesEverEnqueued = 0;
};

}  // namespace ZCore::Priority_Queue
