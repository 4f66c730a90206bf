#pragma once

#include "engine/Singleton.h"
#include "engine/assets/Asset.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine {

// A file that is read beside the game.
struct AssetRead {
    std::shared_ptr<const AssetSource> source;
    std::string path;
    // Valid once `done` is true.
    std::string content;
    bool found = false;
    std::atomic<bool> done = false;
};

// Reads files on a thread of its own, one after the other.
class AssetReader : public Singleton<AssetReader> {
public:
    AssetReader() : mThread(&AssetReader::Run, this) {}
    // What has not been read by then counts as not found.
    ~AssetReader();

    void Start(std::shared_ptr<AssetRead> read);
    void WaitFor(const AssetRead& read);

private:
    void Run();

    std::mutex mLock;
    std::condition_variable mChanged;
    std::deque<std::shared_ptr<AssetRead>> mWaiting;
    bool mEnds = false;
    std::thread mThread;
};

}  // namespace engine
