/*
 * Passes reads from the game to one worker through a queue, and the answers back inside the same
 * AssetRead. One condition variable serves both directions, so notify_all is needed to reach the
 * right waiter.
 */
#include "engine/assets/AssetReader.h"

namespace engine {

AssetReader::~AssetReader() {
    {
        const std::lock_guard guard(mLock);
        mEnds = true;
    }
    mChanged.notify_all();
    mThread.join();
    for (const std::shared_ptr<AssetRead>& read : mWaiting) read->done = true;
}

void AssetReader::Start(std::shared_ptr<AssetRead> read) {
    {
        const std::lock_guard guard(mLock);
        mWaiting.push_back(std::move(read));
    }
    mChanged.notify_all();
}

void AssetReader::WaitFor(const AssetRead& read) {
    std::unique_lock guard(mLock);
    mChanged.wait(guard, [&read] { return read.done.load(); });
}

void AssetReader::Run() {
    std::unique_lock guard(mLock);
    while (true) {
        mChanged.wait(guard, [this] { return mEnds || !mWaiting.empty(); });
        if (mEnds) return;
        const std::shared_ptr<AssetRead> read = std::move(mWaiting.front());
        mWaiting.pop_front();
        // Unlocked while the file is read, so that Start need not wait for it.
        guard.unlock();
        read->found = read->source->Read(read->path, read->content);
        guard.lock();
        // Set under the lock; otherwise WaitFor could miss the notification between its check and
        // its sleep.
        read->done = true;
        mChanged.notify_all();
    }
}

}  // namespace engine
