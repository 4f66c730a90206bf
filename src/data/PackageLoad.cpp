/*
 * Brings one package from a file or the web into an AssetStore, in steps that Update moves on. A
 * worker checks the file and opens it; FinishCheck then publishes the store, sets an error or
 * starts a transfer to the same path, and the end of a whole transfer leads back to a check. At
 * most one of mCheck and mTransfer is set, and when neither is, the load is done.
 */
#include "data/PackageLoad.h"

#include "core/ZThread.h"
#include "data/PackageCache.h"
#include "data/ZDLCManager.h"
#include "engine/Log.h"
#include "engine/device/Http.h"

#include <atomic>

namespace {

// What does not have its hash is fetched once more: a part of it may have come from an older file.
constexpr int MostWholeTransfers = 2;
// The share of a package that a dropped connection must have brought to be worth another one.
constexpr float WorthGoingOn = 0.01f;

// Loads that are under way, by their place in the cache.
struct RunningLoads : engine::Singleton<RunningLoads> {
    // Weak, so the table keeps no load alive: one that its callers let go of ends, and the next
    // request starts afresh.
    std::map<std::filesystem::path, std::weak_ptr<PackageLoad>> loads;
};

}  // namespace

// What a worker finds out about a file.
struct PackageLoad::Check {
    // Set after the job has ended. The game reads the other two fields only once this is true, so
    // they need no lock.
    std::atomic<bool> done = false;
    bool exists = false;
    std::unique_ptr<engine::AssetSource> content;
};

PackageLoad::PackageLoad(std::filesystem::path file, std::string address, std::string hash)
    : mFile(std::move(file)), mAddress(std::move(address)), mHash(std::move(hash)) {
    StartCheck();
}

std::shared_ptr<PackageLoad> PackageLoad::FromFile(std::filesystem::path file, std::string hash) {
    return std::shared_ptr<PackageLoad>(new PackageLoad(std::move(file), "", std::move(hash)));
}

std::shared_ptr<PackageLoad> PackageLoad::FromWeb(const std::string& address, const std::string& hash) {
    const std::filesystem::path place = PackageCache::PlaceOf(address, hash);
    std::weak_ptr<PackageLoad>& running = RunningLoads::Instance()->loads[place];
    std::shared_ptr<PackageLoad> load = running.lock();
    // A load that is done is not shared again. A new one checks the cached file anew, which also
    // gives a failed package another try.
    if (!load || load->Done()) {
        load.reset(new PackageLoad(place, address, hash));
        running = load;
    }
    return load;
}

void PackageLoad::Update() {
    if (mTransfer) {
        FollowTransfer();
    } else if (mCheck && mCheck->done) {
        FinishCheck();
    }
}

void PackageLoad::StartCheck() {
    mCheck = std::make_shared<Check>();
    const bool isCached = !mAddress.empty();
    const int64_t mostBytes = ZDLCManager::MAX_CACHING_SIZE_BYTE;
    const auto finish = [check = mCheck] { check->done = true; };
    ZCore::ZThread::DoJob(
        [check = mCheck, file = mFile, hash = mHash, isCached, mostBytes] {
            std::error_code error;
            check->exists = std::filesystem::exists(file, error);
            if (!check->exists) return;
            if (PackageCache::HasHash(file, hash)) {
                check->content = engine::ArchiveSource(file.string(), AssetFolder);
            }
            // A file that ships with the game is neither dated nor deleted. In the cache, a file
            // with the wrong hash has to go, so that the next transfer does not find it.
            if (!isCached) return;
            if (check->content) {
                PackageCache::Keep(file, mostBytes);
            } else {
                std::filesystem::remove(file, error);
            }
        },
        finish, finish);
}

void PackageLoad::FinishCheck() {
    const std::shared_ptr<Check> check = std::move(mCheck);
    if (check->content) {
        mPackage = std::make_shared<engine::AssetStore>(std::move(check->content), engine::Case::Ignore);
        return;
    }
    if (check->exists) engine::LogWarning(mFile.string() + " is not the package that its hash names");
    // A web package that was never cached passes here with 0 whole transfers, then with 1 if its
    // hash was wrong. After the second wrong one the count is 2 and the load fails. A shipped
    // package has no address to fetch from and fails at once.
    if (mAddress.empty() || mWholeTransfers == MostWholeTransfers) {
        mError = check->exists ? "the package is damaged" : "there is no such package";
    } else {
        StartTransfer();
    }
}

void PackageLoad::StartTransfer() {
    mTransfer = engine::StartHttp({.url = mAddress,
                                   .largestAnswer = static_cast<size_t>(ZDLCManager::MAX_CACHING_SIZE_BYTE),
                                   .file = mFile.string()});
}

void PackageLoad::FollowTransfer() {
    // Keeps the greatest value, so that the shown progress does not fall back when another
    // transfer begins.
    mProgress = std::max(mProgress, mTransfer->Progress());
    if (!mTransfer->Done()) return;
    // Empties mTransfer, so that Update turns to the check next, unless StartTransfer sets it
    // again.
    const std::shared_ptr<engine::HttpRequest> ended = std::move(mTransfer);
    if (ended->Error().empty()) {
        ++mWholeTransfers;
        mReached = 0;
        StartCheck();
    } else if (ended->Status() < 400 && ended->Progress() > mReached + WorthGoingOn) {
        mReached = ended->Progress();
        StartTransfer();
    } else {
        mError = ended->Error();
    }
}
