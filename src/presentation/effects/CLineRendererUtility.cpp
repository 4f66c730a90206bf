/*
 * Keeps the rows of attack lines in one shared list and finds them by id. The lookup runs the
 * import first, so callers need not load the table themselves.
 */
#include "presentation/effects/CLineRendererUtility.h"

#include "engine/Singleton.h"
#include "presentation/effects/ConfigRows.h"

namespace CLineRendererUtility {

namespace {

constexpr auto Required = engine::Presence::Required;

struct LineTable : engine::Singleton<LineTable> {
    std::vector<EntityLineRenderer> ListEntityLineRenderer;
};

const engine::JsonField<EntityLineRenderer> LineFields[] = {
    {"ID", &EntityLineRenderer::id, Required},         {"Name", &EntityLineRenderer::name, Required},
    {"Normal", &EntityLineRenderer::normal, Required}, {"Skill1", &EntityLineRenderer::skill1, Required},
    {"Skill2", &EntityLineRenderer::skill2, Required}, {"Ultimate", &EntityLineRenderer::ultimate, Required},
};

}  // namespace

void ImportEntityLineRendererConfig() {
    std::vector<EntityLineRenderer>& rows = LineTable::Instance()->ListEntityLineRenderer;
    // Rows that are there are not read again. If the read gives nothing, value_or leaves the list
    // empty, so the next call tries once more.
    if (!rows.empty()) return;
    rows =
        ConfigRows::Read("Configs/LineRenderers/EntityLineRendererConfig", "EntityLineRenderer", LineFields)
            .value_or(rows);
}

const EntityLineRenderer* GetEntityLineRenderer(std::string_view id) {
    ImportEntityLineRendererConfig();
    return ConfigRows::Find(LineTable::Instance()->ListEntityLineRenderer, &EntityLineRenderer::id, id);
}

}  // namespace CLineRendererUtility
