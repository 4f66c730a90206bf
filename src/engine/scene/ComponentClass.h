#pragma once

#include "engine/Json.h"
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// What a component class offers by name: to templates its fields; to templates, clip events and native code
// its operations. A class describes itself in a static function:
//
//     void CUxGiftLine::Describe(engine::ClassTable<CUxGiftLine>& table) {
//         table.Field("Portrait", &CUxGiftLine::mPortrait).Call("ReturnText", &CUxGiftLine::ReturnText);
//     }
class ComponentClass {
public:
    using FieldReader = std::function<bool(Component& component, const Json& value, SceneObject& root)>;
    using Operation = std::function<void(Component& component, std::string_view argument)>;

    std::string name;
    std::function<std::unique_ptr<Component>()> make;

    // Fills a field from a template's value. Objects, components and assets are named by a text: objects and
    // components of objects by a path below `root`, assets by their resource path. False when nothing fits.
    bool SetField(Component& component, std::string_view field, const Json& value, SceneObject& root) const;
    bool HasField(std::string_view field) const;
    bool Call(Component& component, std::string_view operation, std::string_view argument) const;

    void AddField(std::string_view field, FieldReader reader);
    void AddOperation(std::string_view operation, Operation call);

private:
    std::vector<std::pair<std::string, FieldReader>> mFields;
    std::vector<std::pair<std::string, Operation>> mOperations;
};

// Finds the class by its name, or that of a living component; none when it is not registered.
const ComponentClass* FindComponentClass(std::string_view name);
const ComponentClass* FindComponentClass(const Component& component);

namespace internal {

ComponentClass& NewComponentClass(std::string_view name, const std::type_info& type);

// The object that a field names by a path below `root`; "" is the root itself.
SceneObject* FindForField(const Json& value, SceneObject& root);
bool ReadNumbers(const Json& value, std::span<float> numbers);

template <class T>
bool ReadField(const Json& value, SceneObject& root, Ref<T>& member) {
    if constexpr (requires { T::Kind; }) {
        member = ResolveAsset<T>(Text(value));
    } else if constexpr (std::is_same_v<T, SceneObject>) {
        member = FindForField(value, root);
    } else {
        SceneObject* found = FindForField(value, root);
        member = found ? found->Get<T>() : nullptr;
    }
    return bool(member);
}

// Handles that derive from Ref are read above.
template <class T>
requires(!requires(T handle) { handle.Get(); }) bool ReadField(const Json& value, SceneObject&, T& member) {
    // A vector, a colour, or another plain group of floats.
    constexpr bool IsVector = std::is_aggregate_v<T> && std::is_trivially_copyable_v<T>;
    if constexpr (IsVector) {
        float numbers[sizeof(T) / sizeof(float)] = {};
        if (!ReadNumbers(value, numbers)) return false;
        std::memcpy(&member, numbers, sizeof numbers);
    } else {
        std::optional<T> read = As<T>(value);
        if (!read) return false;
        member = std::move(*read);
    }
    return true;
}

template <class T>
bool ReadField(const Json& value, SceneObject& root, std::vector<T>& members) {
    if (!IsList(value)) return false;
    const auto items = Items(value);
    members.assign(items.size(), T());
    for (size_t i = 0; i < members.size(); ++i) {
        if (!ReadField(items[i].get(), root, members[i])) return false;
    }
    return true;
}

}  // namespace internal

template <class T>
class ClassTable {
public:
    explicit ClassTable(ComponentClass& table) : mTable(table) {}

    // Everything that a base class offers.
    template <class Base>
    ClassTable& Include() {
        ClassTable<Base> inherited(mTable);
        Base::Describe(inherited);
        return *this;
    }

    // A bool, number, text, described enumeration, vector or colour, a Ref to an object, component or asset,
    // or a list of these.
    template <class Base, class Member>
    ClassTable& Field(std::string_view name, Member Base::*member) {
        mTable.AddField(name, [member](Component& component, const Json& value, SceneObject& root) {
            return internal::ReadField(value, root, static_cast<T&>(component).*member);
        });
        return *this;
    }
    template <class Base>
    ClassTable& Call(std::string_view name, void (Base::*operation)()) {
        mTable.AddOperation(name, [operation](Component& component, std::string_view) {
            (static_cast<T&>(component).*operation)();
        });
        return *this;
    }
    template <class Base>
    ClassTable& Call(std::string_view name, void (Base::*operation)(int)) {
        mTable.AddOperation(name, [operation](Component& component, std::string_view argument) {
            (static_cast<T&>(component).*operation)(ParseNumber<int>(argument).value_or(0));
        });
        return *this;
    }
    template <class Base>
    ClassTable& Call(std::string_view name, void (Base::*operation)(std::string_view)) {
        mTable.AddOperation(name, [operation](Component& component, std::string_view argument) {
            (static_cast<T&>(component).*operation)(argument);
        });
        return *this;
    }

private:
    ComponentClass& mTable;
};

namespace internal {
// Only for its type: the table that a Describe fills, which may be that of a base.
template <class Table>
Table TableOf(void (*describe)(Table& table));
}  // namespace internal

// Makes a class known by its name. Every room has one function that registers its own, and the list in
// src/app calls them. A class that does not describe itself offers what its base does.
template <class T>
void RegisterComponent(std::string_view name) {
    ComponentClass& table = internal::NewComponentClass(name, typeid(T));
    table.make = [] { return std::make_unique<T>(); };
    if constexpr (requires { &T::Describe; }) {
        decltype(internal::TableOf(&T::Describe)) described(table);
        T::Describe(described);
    }
}

}  // namespace engine
