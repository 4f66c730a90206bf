#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>

class CUxBase;

// The screens that this game has, by the names of UxCatalog.cpp.
struct UxRegistry {
    struct Entry {
        const std::type_info* type;
        std::shared_ptr<CUxBase> (*make)();
        std::string prefabName;  // of a popup
    };

    static UxRegistry& Get();
    // A name that the catalog lacks, or that another class has, is an error.
    void Add(std::string_view name, Entry entry);
    // None when the game has no such screen.
    const Entry* Find(std::string_view name) const;

    std::map<std::string, Entry, std::less<>> entries;
};

// Every family of screens has one function that registers its own, and the list in src/app calls them.
// A popup names its template in "Prefabs/Ux/".
template <class T>
void RegisterPopup(std::string_view name, std::string_view prefabName) {
    const auto make = []() -> std::shared_ptr<CUxBase> { return std::make_shared<T>(); };
    UxRegistry::Get().Add(name, {&typeid(T), make, std::string(prefabName)});
}

// The catalog knows the scene of a panel, and its template in "Prefabs/Ux/Panels/".
template <class T>
void RegisterPanel(std::string_view name) {
    RegisterPopup<T>(name, "");
}
