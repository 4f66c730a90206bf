/*
 * Gives the presentation tests a registered game in the gameplay state and a clock of even steps.
 * Tests let time go by with Pass, then ask the pools and the running recording what came of it.
 */
#pragma once

#include "app/Registration.h"
#include "engine/Frame.h"
#include "engine/Numbers.h"
#include "match/replay/RCommand.h"
#include "presentation/pools/CPooler.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "support/TestLog.h"

// A game at the pace of a battle.
class PresentationFixture : public testing::Test {
protected:
    using Handle = CPoolerManager::Handle;
    static constexpr float StepSeconds = 0.025f;

    void SetUp() override {
        RegisterGame();
        ZAutoQualitySetting::GetInstance()->NotifyGameState(ZAutoQualitySetting::EGameState::Gameplay);
    }

    static void Pass(float seconds) {
        // Rounded, since a float division can fall just short of a whole number. 0.45 seconds make
        // 18 steps, and less than half a step makes none.
        for (int step = engine::Round(seconds / StepSeconds); step > 0; --step) {
            engine::Frame::Advance(StepSeconds);
        }
    }
    static CPoolerManager& Manager() { return *CPoolerManager::Instance(); }
    static size_t HandedOut(std::string_view id) {
        return Manager().Pooler(id) ? Manager().Pooler(id)->PoolerOccupied().size() : 0;
    }
    // The commands of that kind in the running recording.
    static int Recorded(EReplayCommandHeader header) {
        return static_cast<int>(std::ranges::count(CReplayManager::Instance()->GetReplayData(), header,
                                                   &CReplayManager::RCommand::Header));
    }
};
