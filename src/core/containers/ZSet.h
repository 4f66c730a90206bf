#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace ZCore {

// A set of integers from 0 to its size - 1. What is outside is logged and left out.
class ZSet {
    struct Member {
        ZSet& set;
        int index;

        operator bool() const { return set.Get(index); }
        void operator=(bool value) const { set.Set(index, value); }
    };

public:
    explicit ZSet(int size);

    void Reset();
    bool Get(int index) const;
    void Set(int index, bool value = true);
    // The same by index: `set[3]` reads, `set[3] = true` writes.
    bool operator[](int index) const { return Get(index); }
    Member operator[](int index) { return {*this, index}; }

    // With another set of the same size, or with 32-bit words that hold 32 members each, the lowest bit
    // first. The difference keeps what only one of the two has. `Count` stays.
    void Union(const ZSet& other);
    void Union(std::span<const int> words);
    void Intersection(const ZSet& other);
    void Intersection(std::span<const int> words);
    void Difference(const ZSet& other);
    void Difference(std::span<const int> words);

    // Appends the members in increasing order.
    void ToList(std::vector<int>& list) const;
    // "{1,5}".
    std::string ToString() const;

    // One up for each Set to true, one down for each to false, whatever the member was before.
    int Count = 0;

private:
    bool Fits(int index) const;
    template <class Operation>
    void Combine(std::span<const uint32_t> words, int size, Operation operation);

    int mSize;
    std::vector<uint32_t> m_Data;
};

}  // namespace ZCore
