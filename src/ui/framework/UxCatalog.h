#pragma once

#include "ui/framework/UxTypes.h"

#include <span>
#include <string_view>

// Every screen that can be asked for by name, whether this game has it or not.
namespace UxCatalog {

enum class Loading { OnDemand, WithScene };

struct Panel {
    EPanelID id = 0;
    std::string_view name;
    Loading loading = Loading::OnDemand;
    std::string_view prefabName;  // where it is not the name
};

struct SceneRow {
    std::string_view name;
    std::span<const Panel> panels;  // first the default one, last the bar
};

struct Popup {
    EPanelID id;
    std::string_view name;
    std::string_view shownName;  // where an open one is found under another
};

// In the order of CUxScene::Kind.
std::span<const SceneRow> Scenes();
std::span<const Popup> Popups();
// By its name in any letter case, or its number; none when there is none.
const Popup* FindPopup(std::string_view name);
// Whether a panel or popup has exactly that name.
bool Lists(std::string_view name);

}  // namespace UxCatalog
