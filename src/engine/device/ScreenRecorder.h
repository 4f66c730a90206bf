#pragma once

#include "engine/Singleton.h"

#include <map>
#include <string>
#include <vector>

namespace engine {

class Sprite;

// Films the screen and shares the film. This one stands in for it: it notes what it is asked, and is not
// supported unless a test says so.
class ScreenRecorder : public Singleton<ScreenRecorder> {
public:
    enum class State { Idle, Recording, Paused };

    void Start() { Enter(State::Recording, "Start"); }
    void Stop() { Enter(State::Idle, "Stop"); }
    void Pause() { Enter(state == State::Recording ? State::Paused : state, "Pause"); }
    void Resume() { Enter(state == State::Paused ? State::Recording : state, "Resume"); }
    void TakeThumbnail() { calls.emplace_back("TakeThumbnail"); }
    void PlayLast() { calls.emplace_back("PlayLast"); }
    void Share() { calls.emplace_back("Share"); }
    // Its own screen; at its start when the path is empty.
    void Show(std::string_view path) { calls.push_back("Show " + std::string(path)); }

    bool isSupported = false;
    bool canRecord = false;
    bool isReady = false;
    State state = State::Idle;

    bool savesMemory = false;
    bool sparesSingleCores = false;
    int longestMinutes = 0;  // 0: any length
    Sprite* thumbnail = nullptr;
    std::map<std::string, std::string> metadata;

    std::vector<std::string> calls;

private:
    void Enter(State next, std::string_view call) {
        state = next;
        calls.emplace_back(call);
    }
};

}  // namespace engine
