#include "engine/layout/LayoutPass.h"

#include "engine/layout/Layout.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Rectangle.h"

namespace engine {

namespace {

// Groups size their cells, cells their contents, contents perhaps a group again. Whoever never comes to rest
// must not hang the game.
constexpr int MostRounds = 8;

// The topmost rectangles of all that waits for the layout.
std::vector<Ref<Rectangle>> requested;
bool layoutRunning = false;

SceneObject* ParentWithRect(const SceneObject& object) {
    return object.Parent() && object.Parent()->Rect() ? object.Parent() : nullptr;
}

}  // namespace

void LayoutPass::Request(const SceneObject& object) {
    RequestInside(object);
    if (object.Rect() && object.Parent()) RequestInside(*object.Parent());
}

void LayoutPass::RequestInside(const SceneObject& object) {
    if (!object.Rect()) return;
    Rectangle* top = nullptr;
    bool isConcerned = true;
    for (const SceneObject* at = &object; at; at = ParentWithRect(*at)) {
        top = at->Rect();
        top->mStale = true;
        if (!isConcerned) continue;
        Layout::Forget(*top);
        isConcerned = !Layout::IsSelfContained(*top);
    }
    if (std::find(requested.begin(), requested.end(), top) != requested.end()) return;
    // Where nothing is painted, battle after battle may come and go before anybody wants to know a size.
    std::erase(requested, nullptr);
    requested.emplace_back(top);
}

void LayoutPass::BringUpToDate() {
    if (requested.empty() || layoutRunning) return;
    layoutRunning = true;
    std::vector<Ref<Rectangle>> placed;
    for (int round = 0; !requested.empty() && round < MostRounds; ++round) {
        for (const Ref<Rectangle>& top : std::exchange(requested, {})) {
            // It may have found a parent since, who has asked for both.
            if (!top || ParentWithRect(*top->Owner())) continue;
            LayoutGroup::ReportAll(*top->Owner());
            Layout::Place(*top->Owner());
            LayoutGroup::PlaceAll(*top->Owner());
            placed.push_back(top);
        }
    }
    requested.clear();
    for (const Ref<Rectangle>& top : placed) {
        if (top) Finish(*top->Owner());
    }
    layoutRunning = false;
}

void LayoutPass::Finish(const SceneObject& object) {
    if (!object.Rect() || !std::exchange(object.Rect()->mStale, false)) return;
    for (const SceneObject* child : object.Children()) Finish(*child);
    for (const SceneObject* box : object.Boxes()) Finish(*box);
}

}  // namespace engine
