#pragma once

#include <deque>
#include <memory>

// Cells in the order in which a list shows them. Their scene objects are its owner's to take and give back.
template <class T>
class CCatalog {
public:
    int Count() const { return static_cast<int>(pCatalog.size()); }
    auto begin() const { return pCatalog.begin(); }
    auto end() const { return pCatalog.end(); }

    void Add(std::unique_ptr<T> cell) { pCatalog.push_back(std::move(cell)); }
    // Before all others.
    void Insert(std::unique_ptr<T> cell) { pCatalog.push_front(std::move(cell)); }
    void Clear() { pCatalog.clear(); }

private:
    std::deque<std::unique_ptr<T>> pCatalog;
};
