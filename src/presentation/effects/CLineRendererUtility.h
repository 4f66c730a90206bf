#pragma once

#include <string>
#include <string_view>

// The lines with which a character attacks, by their templates below "Prefabs/LineRenderers/".
struct EntityLineRenderer {
    std::string id;
    std::string name;
    std::string normal;
    std::string skill1;
    std::string skill2;
    std::string ultimate;
};

// The table "Configs/LineRenderers/EntityLineRendererConfig", read at its first use and kept.
namespace CLineRendererUtility {

// Reads it now, so that no battle has to.
void ImportEntityLineRendererConfig();
// None for a character that attacks in another way.
const EntityLineRenderer* GetEntityLineRenderer(std::string_view id);

}  // namespace CLineRendererUtility
