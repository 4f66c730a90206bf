/*
 * Holds a count back from its label until OnCounterChange is called by its registered name;
 * without a label that call does nothing.
 */
#include "presentation/effects/CItemDropEvent.h"

#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Label.h"

void CItemDropEvent::SetItemCounterUI(engine::Label* label) { itemCounterUI = label; }

void CItemDropEvent::OnCounterChange() {
    if (itemCounterUI) itemCounterUI->SetText(engine::ToText(counter));
}

void CItemDropEvent::Describe(engine::ClassTable<CItemDropEvent>& table) {
    table.Call("OnCounterChange", &CItemDropEvent::OnCounterChange);
}
