#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

// On the counter of dropped items: shows the new count at the moment that its animation chooses.
class CItemDropEvent : public engine::Component {
public:
    void SetCounter(int value) { counter = value; }
    void SetItemCounterUI(engine::Label* label);
    void OnCounterChange();

    static void Describe(engine::ClassTable<CItemDropEvent>& table);

private:
    int counter = 0;
    engine::Ref<engine::Label> itemCounterUI;
};
