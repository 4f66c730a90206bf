#pragma once

#include "engine/Component.h"
#include "engine/Routine.h"

#include <map>
#include <string>

namespace engine {
class Button;
class Label;
class Slider;
struct PointerEvent;
}  // namespace engine

// Fetches the online content, shows how far it is, and goes on to the next scene.
class StartupScreen : public engine::Component {
public:
    static void Describe(engine::ClassTable<StartupScreen>& table);

protected:
    void Started() override;

private:
    void Begin();
    void Retry(const engine::PointerEvent*) { Begin(); }
    void OnProgression(const std::string& package, float share);
    void OnDownloadError(const std::string& what);
    void OnCheckComplete();
    engine::Routine GoOn();
    void StopListening();
    void Show(std::string_view key, bool isLoading);
    void ShowProgress(float share);

    std::string mNextScene;
    engine::Ref<engine::Label> mStatus, mPercent;
    engine::Ref<engine::Slider> mBar;
    engine::Ref<engine::Button> mRetry;
    std::map<std::string, float> mProgress;  // of each package
};
