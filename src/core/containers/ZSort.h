#pragma once

#include <algorithm>
#include <functional>
#include <type_traits>
#include <vector>

// Sorting and searching by comparisons that answer below, equal or above as -1, 0 or 1.
namespace ZSort {

inline void QuickSort(std::vector<int>& input) { std::sort(input.begin(), input.end()); }

}  // namespace ZSort

namespace ZCore {

template <class T>
struct ZQuickSort {
    static void QuickSort(std::vector<T>& input, const std::function<int(const T&, const T&)>& compare) {
        std::sort(input.begin(), input.end(), [&](const T& a, const T& b) { return compare(a, b) < 0; });
    }
};

// Finds a value between two places of a sorted list, both included; none when it is not there. Elements are
// compared to a value of their own kind as (value, element), to one of their fields as (element, value).
template <class T, class V = T>
struct ZBinarySearch {
    using Compare = std::function<int(const V&, const T&)>;
    using CompareByField = std::function<int(const T&, const V&)>;

    static const T* BinarySearch(
        const std::vector<T>& arr, const V& searchValue, int left, int right,
        const std::conditional_t<std::is_same_v<T, V>, Compare, CompareByField>& compare) {
        while (left <= right) {
            const int mid = left + (right - left) / 2;
            const T& element = arr[static_cast<size_t>(mid)];
            int order;
            if constexpr (std::is_same_v<T, V>) {
                order = compare(searchValue, element);
            } else {
                order = -compare(element, searchValue);
            }
            if (order == 0) return &element;
            if (order > 0) {
                left = mid + 1;
            } else {
                right = mid - 1;
            }
        }
        return nullptr;
    }
};

}  // namespace ZCore
