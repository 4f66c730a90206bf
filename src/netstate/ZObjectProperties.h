#pragma once

#include "netstate/ZGenericTypeCaculator.h"
#include "netstate/ZSerializeProperties.h"

#include <algorithm>
#include <cstring>

namespace ZNetworkLayer {

// A property of one type: bool, a number, a vector, a rotation or an engine::Ref to an object.
//
// current base value = base + its adds + base × its percentages
// current value = current base value + adds + current base value × percentages
template <class T>
class ZObjectProperties final : public ZSerializeProperties {
public:
    // It remembers the last `maxRevision` values that were set.
    ZObjectProperties(std::string name, T value, int maxRevision = 2)
        : ZSerializeProperties(std::move(name), ValueTypeOf<T>()), mMaxRevision(std::max(maxRevision, 1)) {
        mRevisions.reserve(static_cast<size_t>(mMaxRevision));
        SetValue(value);
    }

    // With all modifiers.
    T CurrentValue() const { return mModifiers.empty() ? mBaseValue : Modified(CurrentBaseValue(), false); }
    operator T() const { return CurrentValue(); }
    // With the base modifiers.
    T CurrentBaseValue() const { return mModifiers.empty() ? mBaseValue : Modified(mBaseValue, true); }
    // Only stores the value and tells the listeners.
    void SetCurrentBaseValue(T value);

    void SetValue(T value);
    // Skipping read-only is for values that were received or replayed: they never ask to be sent again.
    void SetValue(T value, bool skipReadOnly);

    Value GetObjectValue() const override { return CurrentValue(); }
    Value GetObjectBaseValue() const override { return CurrentBaseValue(); }
    bool SetObjectValue(const Value& value, bool skipReadOnly) override;
    Value GetObjectValueAtSimulateTime(float time) const override;
    void ListValueChangeSinceSimulateTime(float time, std::vector<Value>& list) const override;

private:
    struct ZPropertiesRevision {
        float time;
        T value;
    };

    T Modified(T value, bool onBase) const;
    float Remember(const T& value);

    T mBaseValue{};
    int mMaxRevision;
    std::vector<ZPropertiesRevision> mRevisions;  // the oldest first
};

template <class T>
T ZObjectProperties<T>::Modified(T value, bool onBase) const {
    if constexpr (ZGenericTypeCaculator::IsSupported(ValueTypeOf<T>())) {
        T sum = value;
        float fractions = 0;
        bool scaled = false;
        for (const Attached& attached : mModifiers) {
            if (attached.onBase != onBase) continue;
            const IPropertyModifier& modifier = *attached.modifier;
            if (modifier.GetModifierType() == EZPropertyModifierType::Add) {
                sum = ZGenericTypeCaculator::Add<T>(sum, static_cast<T>(modifier.Number()));
            } else {
                fractions += static_cast<float>(modifier.Number());
                scaled = true;
            }
        }
        return scaled ? ZGenericTypeCaculator::Add<T>(sum, ZGenericTypeCaculator::Mul<T>(value, fractions))
                      : sum;
    } else {
        return value;
    }
}

template <class T>
float ZObjectProperties<T>::Remember(const T& value) {
    if (mRevisions.size() == static_cast<size_t>(mMaxRevision)) mRevisions.erase(mRevisions.begin());
    const float time = SimulateTimeDelegate();
    mRevisions.push_back({time, value});
    return time;
}

template <class T>
void ZObjectProperties<T>::SetCurrentBaseValue(T value) {
    mBaseValue = value;
    // Hardly any property has a listener, and the others need not pay for a Value.
    if (OnValueChange.Any()) OnValueChange.Raise(value);
}

template <class T>
void ZObjectProperties<T>::SetValue(T value) {
    if (ReadOnly()) return;
    const float time = Remember(value);
    if (mBaseValue == value) return;
    SetTimeLastChange(time);
    SetCurrentBaseValue(value);
    SetChangeFlag(true);
}

template <class T>
void ZObjectProperties<T>::SetValue(T value, bool skipReadOnly) {
    if (!skipReadOnly && ReadOnly()) return;
    const float time = Remember(value);
    // Compared with the value that others see, and bit by bit: 0 and -0 differ.
    if constexpr (std::is_trivially_copyable_v<T>) {
        const T current = CurrentValue();
        if (std::memcmp(&current, &value, sizeof(T)) == 0) return;
    } else if (CurrentValue() == value) {
        return;
    }
    SetTimeLastChange(time);
    SetCurrentBaseValue(value);
    if (!skipReadOnly) SetChangeFlag(true);
}

template <class T>
bool ZObjectProperties<T>::SetObjectValue(const Value& value, bool skipReadOnly) {
    if constexpr (ValueTypeOf<T>() == ValueType::Object) {
        const T object = value.ToObject<std::remove_reference_t<decltype(*T())>>();
        // An object of another class reads as none.
        if (value != Value(object)) return false;
        SetValue(object, skipReadOnly);
    } else {
        const std::optional<T> converted = value.To<T>();
        if (!converted) return false;
        SetValue(*converted, skipReadOnly);
    }
    return true;
}

template <class T>
Value ZObjectProperties<T>::GetObjectValueAtSimulateTime(float time) const {
    for (size_t i = 0; i + 1 < mRevisions.size(); ++i) {
        if (mRevisions[i].time <= time && mRevisions[i + 1].time >= time) return mRevisions[i].value;
    }
    return {};
}

template <class T>
void ZObjectProperties<T>::ListValueChangeSinceSimulateTime(float time, std::vector<Value>& list) const {
    for (size_t i = mRevisions.size(); i-- > 1 && mRevisions[i].time >= time;)
        list.push_back(mRevisions[i].value);
}

extern template class ZObjectProperties<bool>;
extern template class ZObjectProperties<uint8_t>;
extern template class ZObjectProperties<int16_t>;
extern template class ZObjectProperties<uint16_t>;
extern template class ZObjectProperties<int32_t>;
extern template class ZObjectProperties<uint32_t>;
extern template class ZObjectProperties<float>;
extern template class ZObjectProperties<engine::Vector3>;
extern template class ZObjectProperties<engine::Quaternion>;

}  // namespace ZNetworkLayer
