#pragma once

#include "engine/scene/ComponentClass.h"

// Tells from which template an object was built, whatever it is called later.
class CPrefabName : public engine::Component {
public:
    std::string PrefabName;

    static void Describe(engine::ClassTable<CPrefabName>& table) {
        table.Field("PrefabName", &CPrefabName::PrefabName);
    }
};
