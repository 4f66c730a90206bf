/*
 * Clears what one game leaves to the next: EndGame the frames and singletons in memory,
 * TakeNewDevice the persistent folder, with a seed that makes chance repeatable.
 */
#include "support/NewDevice.h"

#include "data/CUserCache.h"
#include "engine/Frame.h"
#include "engine/Random.h"
#include "engine/Singleton.h"
#include "engine/device/Files.h"
#include "support/TestLog.h"

void EndGame() {
    engine::Frame::Reset();
    engine::DropAllSingletons();
}

void TakeNewDevice(uint32_t seed) {
    std::filesystem::remove_all(engine::GameFolders().persistent);
    engine::SeedRandom(seed);
    CUserCache::GlobalChatDelayTime = 0;  // nobody has spoken on it
    TestLog::Begin();
}
