/*
 * Takes pooled lines, tells them what their ends are attached to, and shows them. Each public form
 * picks a StyleLine and fills the fields that go with it, then ShowLine does the common rest. Only
 * the return is reported to the replay here, not the taking.
 */
#include "presentation/pools/CPoolerManager.h"

#include "match/replay/CReplayManager.h"
#include "presentation/pools/CPoolerObjectLineRenderer.h"

using engine::SceneObject;
using StyleLine = CCustomLineRenderer::StyleLine;

namespace {

// The ends and the time are set before Init, and the line is placed at its start before it becomes
// visible. Without a start object it is placed at the origin.
SceneObject* ShowLine(CPoolerObjectLineRenderer& line, SceneObject* start, SceneObject* end, float time) {
    line.startTransform = start;
    line.endTransform = end;
    line.time = time;
    line.Init();
    line.SetPosition(start ? start->Position() : engine::Vector3());
    return line.Show();
}

}  // namespace

SceneObject* CPoolerManager::UseLineRenderer(SceneObject* start, SceneObject* end, std::string_view id,
                                             float time) {
    // The null path also overwrites any path that a reused line still holds.
    return UseLineRenderer(start, end, nullptr, id, time);
}

SceneObject* CPoolerManager::UseLineRenderer(SceneObject* start, SceneObject* end,
                                             CCustomLineRenderer::Path nodeList, std::string_view id,
                                             float time) {
    auto* line = Take<CPoolerObjectLineRenderer>(id, PoolerType::LINERENDERER);
    if (!line) return nullptr;
    line->styleLine = StyleLine::TransTrans;
    line->nodeList = std::move(nodeList);
    return ShowLine(*line, start, end, time);
}

SceneObject* CPoolerManager::UseLineRenderer(SceneObject* start, engine::Vector3 endPos, std::string_view id,
                                             float time) {
    auto* line = Take<CPoolerObjectLineRenderer>(id, PoolerType::LINERENDERER);
    if (!line) return nullptr;
    line->styleLine = StyleLine::TransPos;
    line->endPosition = endPos;
    // The end object is passed as null, because in this style endPosition marks the end.
    return ShowLine(*line, start, nullptr, time);
}

// styleLine is left untouched, unlike in the other forms.
SceneObject* CPoolerManager::UseFreeLineRenderer(SceneObject* start, SceneObject* end, std::string_view id,
                                                 float time) {
    auto* line = Take<CPoolerObjectLineRenderer>(id, PoolerType::LINERENDERER);
    return line ? ShowLine(*line, start, end, time) : nullptr;
}

SceneObject* CPoolerManager::LoadLineRenderer(std::string_view id, float time) {
    auto* line = Take<CPoolerObjectLineRenderer>(id, PoolerType::LINERENDERER);
    if (!line) return nullptr;
    line->styleLine = StyleLine::None;
    return ShowLine(*line, nullptr, nullptr, time);
}

void CPoolerManager::ReturnLineRenderer(const Handle& go) {
    // The replay is told first, since the return empties `go` and the line may then be lent again.
    // An object that is no line skips the record but still goes back.
    if (const auto* line = go ? go->Get<CPoolerObjectLineRenderer>() : nullptr) {
        CReplayManager::Instance()->OnLineRendererUnspawn(line->UDID(), line->IDPooler);
    }
    Return(go);
}
