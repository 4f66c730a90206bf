#include "tutorial/menus/Spotlight.h"

#include "engine/Json.h"
#include "engine/device/Input.h"
#include "engine/templates/Caption.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Rectangle.h"
#include "presentation/BuildPrefab.h"
#include "tables/ConfigFile.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/lists/CUxScrollView.h"

#include <ranges>

using engine::Rect;
using engine::SceneObject;
using engine::Vector2;

namespace {

constexpr int TapsInVain = 3;
// The ring lies around the light, so that its round corners cover those of the light.
constexpr float RingWidth = 5;
// The metal corners of a board stand out of it.
constexpr float CornerWidth = 8;
// Around the light, in which no words stand: it has a frame, and the hand hangs out of it.
constexpr float Margin = 60;
// Between the words and the edge of the screen.
constexpr float Edge = 24;

// From the middle of the light, in parts of it, so that the hand covers little of it.
constexpr Vector2 FingerTip{0.46f, -0.32f};
// In a light with this much room, the whole hand stays inside.
constexpr float Roomy = 500;
constexpr Vector2 FingerTipInside{0.3f, -0.25f};
// How far the hand reaches to the right of its finger tip, and below it.
constexpr Vector2 Hand{80, 125};

struct Row {
    std::string target, then, text, alsoLit;

    static std::optional<Row> Find(std::string_view lesson);
};

std::optional<Row> Row::Find(std::string_view lesson) {
    static const engine::JsonField<Row> Fields[] = {
        {"Target", &Row::target}, {"Then", &Row::then}, {"Text", &Row::text}, {"Also", &Row::alsoLit}};
    const engine::SharedJson table = ConfigFile::Read("Configs/Gameplay/menu_lessons");
    const engine::Json* entry = table ? engine::Find(*table, lesson) : nullptr;
    if (!entry) return std::nullopt;
    Row row;
    engine::ReadRecord(*entry, row, Fields);
    return row;
}

// "Board//Items"; or "Grid[Power]2//Name", which is the name on the third row of those that show their power.
SceneObject* FindPart(SceneObject& root, std::string_view path) {
    const size_t open = path.find('['), close = path.find(']');
    SceneObject* list = root.FindPath(path.substr(0, open));
    if (!list || open == path.npos) return list;
    const std::string_view mark = path.substr(open + 1, close - open - 1);
    const auto isMeant = [mark](const SceneObject* row) {
        const SceneObject* part = mark.empty() ? row : row->FindDescendant(mark);
        return part && part->IsActiveInHierarchy();
    };
    auto rows = list->Children() | std::views::filter(isMeant) | std::views::drop(path[close + 1] - '0');
    const std::string_view within = path.substr(close + 2);
    if (rows.empty() || within.empty()) return rows.empty() ? nullptr : rows.front();
    return rows.front()->FindPath(within);
}

// Behind the name of its screen.
SceneObject* FindControl(std::string_view path) {
    const CUxManager* screens = CUxManager::Existing();
    const std::string_view name = path.substr(0, path.find('/'));
    const std::shared_ptr<CUxBase> popup = screens ? screens->GetPopup(name) : nullptr;
    const CUxBase* screen = popup || !screens ? popup.get() : screens->GetPanel(name);
    if (!screen || !screen->ParentPanel) return nullptr;
    return FindPart(*screen->ParentPanel, path.substr(name.size() + 1));
}

Rect Around(const Rect& place, float width) {
    return {place.x - width, place.y - width, place.width + 2 * width, place.height + 2 * width};
}

bool Touch(const Rect& a, const Rect& b) {
    return a.x < b.Right() && b.x < a.Right() && a.y < b.Top() && b.y < a.Top();
}

// It may stand further down a list.
void BringIntoView(const SceneObject& control) {
    const Vector2 middle = control.Rect()->OnCanvas().Center();
    for (const SceneObject* at = &control; at; at = at->Parent()) {
        auto* list = at->Get<CUxScrollView>();
        if (!list || at->Rect()->OnCanvas().Contains(middle)) continue;
        const auto& rows = list->GetListItems();
        const auto holds = [&](const auto& item) { return item && control.IsWithin(*item); };
        const auto found = std::ranges::find_if(rows, holds);
        list->MoveToIndexInstance(static_cast<int>(found - rows.begin()));
    }
}

// Less than 1 while its screen fades in.
float OpacityOf(const SceneObject& control) {
    float opacity = 1;
    for (const SceneObject* at = &control; at; at = at->Parent()) {
        if (const auto* group = at->Get<engine::CanvasGroup>()) opacity *= group->opacity;
    }
    return opacity;
}

void Place(SceneObject& object, const Rect& place) {
    object.Rect()->SetAnchors({0, 0}, {0, 0});
    object.Rect()->SetOffsets({place.x, place.y}, {place.Right(), place.Top()});
}

// In whole units, so that two shades share an edge exactly and no line of light is left between them.
Rect LightOf(const SceneObject& control) {
    const Rect place = control.Rect()->OnCanvas();
    const float x = std::round(place.x), y = std::round(place.y);
    return {x, y, std::round(place.Right()) - x, std::round(place.Top()) - y};
}

// From the middle of the light. What lights more than the place to tap tells with a child where that is.
Vector2 FingerTipOn(const SceneObject& control, const Rect& light) {
    if (const SceneObject* tip = control.FindChild("FingerTip"))
        return tip->Rect()->OnCanvas().Center() - light.Center();
    const Vector2 part = std::min(light.width, light.height) < Roomy ? FingerTip : FingerTipInside;
    return {light.width * part.x, light.height * part.y};
}

// What is left of a shade around a light: below and above it, at its left and its right.
void CutOut(const Rect& shade, const Rect& light, std::vector<Rect>& left) {
    if (!Touch(shade, light)) return left.push_back(shade);
    const float bottom = std::max(light.y, shade.y), top = std::min(light.Top(), shade.Top());
    for (const Rect& piece : {Rect{shade.x, shade.y, shade.width, bottom - shade.y},
                              Rect{shade.x, top, shade.width, shade.Top() - top},
                              Rect{shade.x, bottom, light.x - shade.x, top - bottom},
                              Rect{light.Right(), bottom, shade.Right() - light.Right(), top - bottom}}) {
        if (piece.width > 0 && piece.height > 0) left.push_back(piece);
    }
}

}  // namespace

SceneObject* Spotlight::Build(std::string_view lesson, SceneObject& parent) {
    const std::optional<Row> row = Row::Find(lesson);
    SceneObject* overlay = row ? BuildPrefab("Prefabs/Tutorials/MenuLesson", &parent) : nullptr;
    if (!overlay) return nullptr;
    overlay->SetName(std::string(lesson));
    auto* light = overlay->Add<Spotlight>();
    light->mAim = row->target;
    light->mNextAim = row->then;
    light->mAlsoLit = row->alsoLit;
    light->mView = engine::Need(overlay, "View");
    light->mView.Hide();
    light->mGroup = engine::Need<engine::CanvasGroup>(overlay, "");
    engine::Need(overlay, "//Words")->GetOrAdd<engine::Caption>()->SetKey(row->text);
    return overlay;
}

void Spotlight::Enabled() { mHasLit = false; }

void Spotlight::LateStep(float) {
    mTarget = FindTarget(mAim);
    if (!mTarget && !mNextAim.empty()) mTarget = FindTarget(mNextAim);
    mView.Show(mTarget != nullptr);
    if (!mTarget) return;
    mHasLit = true;
    CountTaps();
    mGroup->hitTest = !IsOnlyPointing();
    Shade();
    const Rect light = mTarget->Rect()->OnCanvas();
    Place(*engine::Need(mView, "FXTouch"), Around(light, RingWidth));
    const float rightmost = Owner()->Rect()->Size().x - Hand.x - light.Center().x;
    Vector2 tip = FingerTipOn(*mTarget, light);
    tip = {std::min(tip.x, rightmost), std::max(tip.y, Hand.y - light.Center().y)};
    engine::Need<engine::Rectangle>(mView, "FXTouch/Hand")->SetAnchoredPosition(tip);
    PlaceWords(light);
    // The dark is there at once, and what points at the control comes with it.
    for (const char* sign : {"OtherRing", "FXTouch", "Board"})
        engine::Need<engine::CanvasGroup>(mView, sign)->opacity = OpacityOf(*mTarget);
}

SceneObject* Spotlight::FindTarget(std::string_view aim) const {
    SceneObject* control = FindControl(aim);
    if (!control || !control->IsActiveInHierarchy() || !control->Rect()) return nullptr;
    if (!mHasLit) BringIntoView(*control);
    // What it covers itself does not count.
    mGroup->hitTest = false;
    const SceneObject* listener = engine::EventSystem::WhoHearsTapOn(*control);
    const auto* button = listener ? listener->Get<engine::Button>() : nullptr;
    return listener && (!button || button->interactable) ? control : nullptr;
}

bool Spotlight::IsOnlyPointing() const {
    return CTutorialManager::Instance()->TapsOn(Owner()->Name()) >= TapsInVain;
}

void Spotlight::CountTaps() const {
    const bool isTapped = engine::Input::PointerWentDown() && UxWork::TakesTaps(*mTarget) &&
                          mTarget->Rect()->OnCanvas().Contains(engine::Input::PointerPosition());
    if (isTapped) ++CTutorialManager::Instance()->TapsOn(Owner()->Name());
}

void Spotlight::Shade() const {
    std::vector<Rect> shades{Owner()->Rect()->OnCanvas()};
    SceneObject* other = mAlsoLit.empty() ? nullptr : FindControl(mAlsoLit);
    const engine::Bound<> otherRing = engine::Need(mView, "OtherRing");
    // A whole screen needs none.
    otherRing.Show(other && other->Rect()->Size().x < Owner()->Rect()->Size().x);
    std::vector<Rect> lights{LightOf(*mTarget)};
    if (other) lights.push_back(Around(LightOf(*other), other->Get<engine::Button>() ? 0 : CornerWidth));
    Place(*otherRing, Around(lights.back(), RingWidth));
    for (const Rect& light : lights) {
        std::vector<Rect> left;
        for (const Rect& shade : shades) CutOut(shade, light, left);
        shades = std::move(left);
    }
    if (IsOnlyPointing()) shades.clear();
    const std::span<SceneObject* const> areas = engine::Need(mView, "Shades")->Children();
    for (size_t i = 0; i < areas.size(); ++i) {
        areas[i]->SetActive(i < shades.size());
        if (i < shades.size()) Place(*areas[i], shades[i]);
    }
}

// In the first corner of the screen where they leave both lights alone. Where the prizes of a victory fill
// the screen from top to bottom, a corner at the top hides only sky; what is to be tapped is never covered.
void Spotlight::PlaceWords(const Rect& light) const {
    const Vector2 screen = Owner()->Rect()->Size();
    engine::Rectangle& words = *engine::Need(mView, "Board")->Rect();
    const Vector2 size = words.Size();
    const float left = Edge, right = screen.x - Edge - size.x;
    const float bottom = Edge, top = screen.y - Edge - size.y;
    const engine::Bound<> otherRing = engine::Need(mView, "OtherRing");
    const Rect other = otherRing->IsActive() ? otherRing->Rect()->OnCanvas() : Rect{};
    Vector2 place{right, top};
    for (const Vector2 corner : {Vector2{left, bottom}, {right, bottom}, {left, top}, {right, top}}) {
        const Rect covered{corner.x, corner.y, size.x, size.y};
        if (Touch(Around(light, Margin), covered)) continue;
        place = corner;
        if (!Touch(other, covered)) break;
    }
    words.SetAnchors({0, 0}, {0, 0});
    words.SetAnchoredPosition({place.x + size.x / 2, place.y + size.y / 2});
}
