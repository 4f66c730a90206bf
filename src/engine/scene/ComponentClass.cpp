/*
 * Keeps the registered component classes and looks up their fields and operations by name.
 * NewComponentClass makes an entry, which a class's Describe then fills through AddField and
 * AddOperation; later SetField and Call find the stored function and run it on a component. The
 * map by name owns the entries, and the map by type only points at them.
 */
#include "engine/scene/ComponentClass.h"

#include "engine/Guard.h"
#include "engine/Log.h"

#include <boost/json.hpp>

#include <map>
#include <typeindex>

namespace engine {

namespace {

// By name. Others keep pointers to the classes, which a map never moves.
std::map<std::string, ComponentClass, std::less<>>& ComponentClasses() {
    static std::map<std::string, ComponentClass, std::less<>> classes;
    return classes;
}

std::unordered_map<std::type_index, ComponentClass*>& ComponentClassesByType() {
    static std::unordered_map<std::type_index, ComponentClass*> classes;
    return classes;
}

template <class Entries>
auto FindNamed(const Entries& entries, std::string_view name) {
    // The first match wins. A class that adds its own fields before it includes its base thus puts
    // them ahead of inherited ones of the same name.
    const auto found =
        std::find_if(entries.begin(), entries.end(), [&](const auto& one) { return one.first == name; });
    return found == entries.end() ? nullptr : &found->second;
}

}  // namespace

bool ComponentClass::SetField(Component& component, std::string_view field, const Json& value,
                              SceneObject& root) const {
    const FieldReader* read = FindNamed(mFields, field);
    // False both for an unknown field and for a value that does not fit; HasField tells the two
    // apart.
    return read && (*read)(component, value, root);
}

bool ComponentClass::HasField(std::string_view field) const { return FindNamed(mFields, field); }

bool ComponentClass::Call(Component& component, std::string_view operation, std::string_view argument) const {
    const Operation* call = FindNamed(mOperations, operation);
    if (call) Guarded(operation, [&] { (*call)(component, argument); });
    // Tells only that the operation exists, not how it went.
    return call != nullptr;
}

void ComponentClass::AddField(std::string_view field, FieldReader reader) {
    mFields.emplace_back(field, std::move(reader));
}

void ComponentClass::AddOperation(std::string_view operation, Operation call) {
    mOperations.emplace_back(operation, std::move(call));
}

const ComponentClass* FindComponentClass(std::string_view name) {
    const auto found = ComponentClasses().find(name);
    return found == ComponentClasses().end() ? nullptr : &found->second;
}

const ComponentClass* FindComponentClass(const Component& component) {
    // Looks up the exact class of the living object; a registered base is not found for a derived
    // class that is not registered itself.
    const auto found = ComponentClassesByType().find(typeid(component));
    return found == ComponentClassesByType().end() ? nullptr : found->second;
}

namespace internal {

ComponentClass& NewComponentClass(std::string_view name, const std::type_info& type) {
    const auto [place, isNew] = ComponentClasses().try_emplace(std::string(name));
    ComponentClass& made = place->second;
    // Every test registers the game anew, so only another class of that name is a mistake.
    if (!isNew && ComponentClassesByType()[type] != &made) LogError("two components are named " + made.name);
    // Empties the entry in place, so its address stays valid while the fields of an earlier
    // registration do not pile up.
    made = ComponentClass();
    made.name = name;
    ComponentClassesByType()[type] = &made;
    return made;
}

SceneObject* FindForField(const Json& value, SceneObject& root) {
    const std::string path = Text(value);
    return path.empty() ? &root : root.FindPath(path);
}

bool ReadNumbers(const Json& value, std::span<float> numbers) {
    const std::string text = Text(value);
    // The count must match exactly: three floats take "1 2 3", but not "1 2".
    const std::vector<std::string_view> pieces = Split(Trim(text), ' ');
    if (pieces.size() != numbers.size()) return false;
    for (size_t i = 0; i < numbers.size(); ++i) {
        const std::optional<float> number = ParseNumber<float>(pieces[i]);
        if (!number) return false;
        // Numbers before a bad piece are already written when this fails, so a caller should read
        // into a buffer of its own, as ReadField does.
        numbers[i] = *number;
    }
    return true;
}

}  // namespace internal

}  // namespace engine
