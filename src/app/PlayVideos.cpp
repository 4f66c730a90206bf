/*
 * Puts a title card where a rewarded video would play. The reward is raised before the closing, so
 * whoever listens for the end already knows of it.
 */
#include "app/PlayVideos.h"

#include "engine/device/RewardedVideo.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Canvas.h"

namespace {

engine::RewardedVideo& Video() { return *engine::RewardedVideo::Instance(); }

class TitleCard : public engine::Component {
    // Destroying the owner removes the whole canvas, so the events are raised only once.
    void FrameStep(float seconds) override {
        mLeft -= seconds;
        if (mLeft > 0) return;
        Video().OnRewarded.Raise("Diamond", 1);
        Video().OnClosed.Raise();
        Owner()->Destroy();
    }

    float mLeft = 3;
};

void ShowCard() {
    constexpr int InFront = 1000;
    engine::SceneObject* canvas = engine::SceneObject::Create("Video");
    canvas->Add<engine::Canvas>()->order = InFront;
    engine::Build("Prefabs/Ux/TitleCard", canvas);
    canvas->Add<TitleCard>();
}

}  // namespace

// Nothing is shown yet; each call of play builds a new card.
void PlayVideos() { Video().play = ShowCard; }
