#include "engine/layout/LayoutPass.h"

#include "engine/layout/Layout.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Rectangle.h"

namespace engine {

namespace {

// Groups size their cells, cells their contents, contents perhaps a group again. Whoever never comes to rest
// must not hang the game.
constexpr int MostRounds = 8;

bool layoutRequested = false;
bool layoutRunning = false;

// Interface objects may lie below objects that have no rectangle.
template <class Visit>
void VisitTopRectangles(std::span<SceneObject* const> objects, const Visit& visit) {
    for (SceneObject* object : objects) {
        object->Rect() ? visit(*object) : VisitTopRectangles(object->Children(), visit);
    }
}

}  // namespace

void LayoutPass::Request(const SceneObject& object) {
    layoutRequested = true;
    for (const SceneObject* at = &object; at && at->Rect(); at = at->Parent()) {
        at->Rect()->mStale = true;
        Layout::Forget(*at->Rect());
    }
}

void LayoutPass::BringUpToDate() {
    if (!layoutRequested || layoutRunning) return;
    layoutRunning = true;
    for (int round = 0; layoutRequested && round < MostRounds; ++round) {
        layoutRequested = false;
        VisitTopRectangles(Scene::Roots(), [](SceneObject& top) {
            if (!top.Rect()->mStale) return;
            LayoutGroup::ReportAll(top);
            Layout::Place(top);
            LayoutGroup::PlaceAll(top);
        });
    }
    layoutRequested = false;
    VisitTopRectangles(Scene::Roots(), [](const SceneObject& top) { Finish(top); });
    layoutRunning = false;
}

void LayoutPass::Finish(const SceneObject& object) {
    if (!object.Rect() || !std::exchange(object.Rect()->mStale, false)) return;
    for (const SceneObject* child : object.Children()) Finish(*child);
    for (const SceneObject* box : object.Boxes()) Finish(*box);
}

}  // namespace engine
