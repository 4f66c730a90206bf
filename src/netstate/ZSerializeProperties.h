#pragma once

#include "core/Value.h"
#include "engine/Event.h"
#include "netstate/FreeList.h"

#include <forward_list>
#include <memory>
#include <string>
#include <vector>

namespace ZNetworkLayer {

class ZObjectState;

// Tells the simulate time, in milliseconds.
class ZTimeDelegate {
public:
    virtual float GetSimulateTime() const = 0;

protected:
    ~ZTimeDelegate() = default;
};

enum class EZPropertyModifierType { Add, Percentage };

// A named value of a battle entity: the base of all properties, which reads and writes them whatever their
// type.
//
// Buffs look a property up by its name once, and from then on change it through modifiers. An add modifier
// counts as it is; a percentage modifier is a fraction (0.25 adds 25 %) of the value without add modifiers.
// Either stands on the current value or on the base value.
class ZSerializeProperties : public engine::Object {
public:
    // Shared by the property it stands on and whoever made it.
    class IPropertyModifier {
    public:
        IPropertyModifier(ZSerializeProperties* parent, EZPropertyModifierType kind);

        // False, and nothing is changed, when the value is no such number.
        bool SetValue(const Value& value);
        // The same, without asking for the property to be sent.
        bool StoreValue(const Value& value);
        Value GetValue() const { return Value(mValue).To(NumberType()); }
        EZPropertyModifierType GetModifierType() const { return mKind; }

        ValueType PropertyType() const { return mPropertyType; }
        ValueType NumberType() const {
            return mKind == EZPropertyModifierType::Add ? mPropertyType : ValueType::Float;
        }
        // Every number that a property can have fits.
        double Number() const { return mValue; }

        // For whoever made it.
        Value ExtraInfo;

    private:
        engine::Ref<ZSerializeProperties> mParent;
        EZPropertyModifierType mKind;
        ValueType mPropertyType;
        double mValue = 0;
    };
    using Modifier = std::shared_ptr<IPropertyModifier>;

    ZSerializeProperties(const ZSerializeProperties&) = delete;
    ZSerializeProperties& operator=(const ZSerializeProperties&) = delete;
    virtual ~ZSerializeProperties();

    const std::string& Name() const { return mName; }
    void SetName(std::string name) { mName = std::move(name); }
    // A disabled property never asks to be sent.
    bool Enable() const { return mEnable; }
    void SetEnable(bool enable);
    // A read-only property takes no ordinary values and never asks to be sent.
    bool ReadOnly() const { return mReadOnly; }
    void SetReadOnly(bool readOnly);
    // Whether it must be sent.
    bool HasChange() const { return mHasChange; }
    void SetHasChange(bool change);
    // The same, but only while the property is enabled and writable.
    void SetChangeFlag(bool change) {
        if (mEnable && !mReadOnly) SetHasChange(change);
    }
    // The simulate time when the base value changed last.
    float TimeLastChange() const { return mTimeLastChange; }
    void SetTimeLastChange(float time) { mTimeLastChange = time; }

    ValueType GetObjectType() const { return mType; }
    virtual Value GetObjectValue() const = 0;
    virtual Value GetObjectBaseValue() const = 0;
    // False, and nothing is changed, when the value does not convert.
    virtual bool SetObjectValue(const Value& value, bool skipReadOnly) = 0;
    // The value in force at that time; none when it is no longer known.
    virtual Value GetObjectValueAtSimulateTime(float time) const = 0;
    virtual void ListValueChangeSinceSimulateTime(float time, std::vector<Value>& list) const = 0;

    // None for properties that are no numbers. It has no effect before it is added.
    Modifier CreateModifier(bool isPercentage);
    // A modifier counts as often as it was added. Those made for another type are refused.
    bool AddModifier(const Modifier& modifier) { return Attach(modifier, false); }
    void RemoveModifier(const Modifier& modifier) { Detach(modifier, false); }
    void RemoveAllModifier() { DetachAll(false); }
    Modifier CreateBaseModifier(bool isPercentage) { return CreateModifier(isPercentage); }
    bool AddBaseModifier(const Modifier& modifier) { return Attach(modifier, true); }
    void RemoveBaseModifier(const Modifier& modifier) { Detach(modifier, true); }
    void RemoveAllBaseModifier() { DetachAll(true); }

    // Called with the new base value.
    engine::Event<const Value&> OnValueChange;

    // 0 while nobody tells the time.
    static float SimulateTimeDelegate() { return sTime ? sTime->GetSimulateTime() : 0; }
    static const ZTimeDelegate* TimeDelegate() { return sTime; }
    static void SetTimeDelegate(const ZTimeDelegate* time) { sTime = time; }

protected:
    struct Attached {
        Modifier modifier;
        bool onBase;
    };

    ZSerializeProperties(std::string name, ValueType type) : mType(type), mName(std::move(name)) {}

private:
    friend class ZObjectState;

    bool Attach(const Modifier& modifier, bool onBase);
    void Detach(const Modifier& modifier, bool onBase);
    void DetachAll(bool onBase);

    static inline const ZTimeDelegate* sTime = nullptr;

    ValueType mType;
    bool mEnable = true;
    bool mReadOnly = false;
    bool mHasChange = false;
    uint8_t mIndex = 0;
    float mTimeLastChange = 0;
    ZObjectState* mState = nullptr;  // the one that it is registered with
    std::string mName;

protected:
    // In the order of adding, in which floats are summed. Most properties have none, and pay one pointer.
    // They come last, and so stand beside the value: whoever reads that asks for both, hundreds of times in
    // each step of a battle.
    std::forward_list<Attached, FreeList<Attached>> mModifiers;
};

}  // namespace ZNetworkLayer
