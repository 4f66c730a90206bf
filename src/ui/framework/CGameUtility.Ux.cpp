/*
 * Writes a debug text to its label, and does nothing while there is no UI manager or label.
 */
#include "ui/framework/CGameUtility.Ux.h"

#include "engine/widgets/Label.h"
#include "ui/framework/CUxManager.h"

void CGameUtility::SetDebugText(std::string txt) {
    const CUxManager* screens = CUxManager::Existing();
    auto* label = screens ? screens->GetUxComponentByName<engine::Label>("DebugText") : nullptr;
    if (label) label->SetText(std::move(txt));
}
