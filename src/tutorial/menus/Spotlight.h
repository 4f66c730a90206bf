#pragma once

#include "engine/Math.h"
#include "engine/scene/Bound.h"

#include <string>
#include <string_view>

namespace engine {
class CanvasGroup;
}  // namespace engine

// An overlay of the menus: it lights one control of a screen, and only that takes taps.
//
// Nobody may be locked in by it. It gives way while that control is missing, switched off or covered, as by
// a dialog about something else; and once the player has tapped it three times in vain, it only points.
class Spotlight final : public engine::Component {
public:
    // Builds the overlay of that name, hidden; none when no lesson of the menus has it.
    static engine::SceneObject* Build(std::string_view lesson, engine::SceneObject& parent);

    // What it lights now, or none while it gives way.
    engine::SceneObject* Target() const { return mTarget.Get(); }
    bool IsOnlyPointing() const;

private:
    void Enabled() override;
    void LateStep(float seconds) override;

    engine::SceneObject* FindTarget(std::string_view aim) const;
    void CountTaps() const;
    void Shade() const;
    void PlaceWords(const engine::Rect& light) const;

    std::string mAim;      // the name of a screen, and the path from there
    std::string mNextAim;  // what is lit once that has gone, or ""
    std::string mAlsoLit;  // of one more control, or ""
    engine::Ref<engine::SceneObject> mTarget;
    bool mHasLit = false;  // since it was shown
    engine::Bound<> mView;
    engine::Bound<engine::CanvasGroup> mGroup;
};
