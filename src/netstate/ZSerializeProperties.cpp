/*
 * Keeps the change flag of a property in step with the state it is registered in, and holds the
 * modifiers of its value. A modifier comes from CreateModifier(), counts once Attach() has put it
 * into the list, and flags the property that created it when its number is set. Modifiers of the
 * base value and the others share one list, told apart by onBase.
 */
#include "netstate/ZSerializeProperties.h"

#include "netstate/ZGenericTypeCaculator.h"
#include "netstate/ZObjectState.h"

namespace ZNetworkLayer {

ZSerializeProperties::IPropertyModifier::IPropertyModifier(ZSerializeProperties* parent,
                                                           EZPropertyModifierType kind)
    : mParent(parent), mKind(kind), mPropertyType(parent->GetObjectType()) {}

bool ZSerializeProperties::IPropertyModifier::SetValue(const Value& value) {
    if (!StoreValue(value)) return false;
    // The property may be gone while the modifier is still held; then only the number is stored.
    if (ZSerializeProperties* parent = mParent.Get()) parent->SetChangeFlag(true);
    return true;
}

bool ZSerializeProperties::IPropertyModifier::StoreValue(const Value& value) {
    // Most values have this type already; those are not copied.
    const std::optional<double> number =
        value.Type() == NumberType() ? value.To<double>() : value.To(NumberType()).To<double>();
    // What cannot be converted leaves the old number in place.
    if (!number) return false;
    mValue = *number;
    return true;
}

ZSerializeProperties::~ZSerializeProperties() {
    if (mState) mState->UnRegister(this);
}

void ZSerializeProperties::SetEnable(bool enable) {
    mEnable = enable;
    // Enabling it again does not bring the flag back.
    if (!enable) SetHasChange(false);
}

void ZSerializeProperties::SetReadOnly(bool readOnly) {
    mReadOnly = readOnly;
    if (readOnly) SetHasChange(false);
}

void ZSerializeProperties::SetHasChange(bool change) {
    mHasChange = change;
    // Serialize() goes by the bits of the state, so they have to follow the flag.
    if (mState) mState->mChanged.Set(mIndex, change);
}

ZSerializeProperties::Modifier ZSerializeProperties::CreateModifier(bool isPercentage) {
    // Attach() refuses null, so the result can be handed to it unchecked.
    if (!ZGenericTypeCaculator::IsSupported(mType)) return nullptr;
    const auto kind = isPercentage ? EZPropertyModifierType::Percentage : EZPropertyModifierType::Add;
    return std::allocate_shared<IPropertyModifier>(FreeList<IPropertyModifier>(), this, kind);
}

bool ZSerializeProperties::Attach(const Modifier& modifier, bool onBase) {
    if (!modifier || modifier->PropertyType() != mType) return false;
    // A singly linked list has to be walked to its end to append.
    auto last = mModifiers.before_begin();
    for (auto next = mModifiers.begin(); next != mModifiers.end(); ++next) last = next;
    mModifiers.insert_after(last, {modifier, onBase});
    return true;
}

// Takes out one entry, so a modifier attached twice has to be detached twice. `before` trails
// behind because erase_after() needs the element in front.
void ZSerializeProperties::Detach(const Modifier& modifier, bool onBase) {
    auto before = mModifiers.before_begin();
    for (auto it = mModifiers.begin(); it != mModifiers.end(); before = it++) {
        if (it->modifier != modifier || it->onBase != onBase) continue;
        mModifiers.erase_after(before);
        return;
    }
}

void ZSerializeProperties::DetachAll(bool onBase) {
    mModifiers.remove_if([onBase](const Attached& attached) { return attached.onBase == onBase; });
}

}  // namespace ZNetworkLayer
