#pragma once

#include "engine/Event.h"
#include "engine/Singleton.h"

#include <string>
#include <vector>

namespace engine {

// Whom a video is meant for. The game says nothing about its player.
struct AdRequest {};

// An advertiser's videos, which pay the player for watching. This one stands in for it: it notes what it is
// asked, and has no video unless somebody sets `play` or a test says so. Whoever plays one raises the events.
class RewardedVideo : public Singleton<RewardedVideo> {
public:
    void Load(const AdRequest&, std::string adUnit) {
        requested.push_back(std::move(adUnit));
        if (!play) return;
        loaded = true;
        OnLoaded.Raise();
    }
    bool IsLoaded() const { return loaded; }
    void Show() {
        loaded = false;
        ++shown;
        if (play) play();
    }

    Event<> OnLoaded;
    Event<const std::string&> OnFailedToLoad;
    // The kind of reward and its amount.
    Event<const std::string&, double> OnRewarded;
    // After that, or without it.
    Event<> OnClosed;

    std::function<void()> play;
    std::vector<std::string> requested;
    bool loaded = false;
    int shown = 0;
};

}  // namespace engine
