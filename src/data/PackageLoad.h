#pragma once

#include <filesystem>
#include <memory>
#include <string>

namespace engine {
class AssetStore;
class HttpRequest;
}  // namespace engine

// A content package on its way into the game. Nothing of it is used before its hash was compared.
class PackageLoad {
public:
    // Only what lies below this folder of an archive counts.
    static constexpr const char* AssetFolder = "Assets/Resources/";

    // One that ships with the game.
    static std::shared_ptr<PackageLoad> FromFile(std::filesystem::path file, std::string hash);
    // Out of the cache or from the web. Who asks for the same package meanwhile shares the load.
    static std::shared_ptr<PackageLoad> FromWeb(const std::string& address, const std::string& hash);

    // Goes on; call it once a frame.
    void Update();
    bool Done() const { return mPackage || !mError.empty(); }
    float Progress() const { return mPackage ? 1 : mProgress; }
    // Empty unless it failed.
    const std::string& Error() const { return mError; }
    // None before it is done, and when it failed.
    const std::shared_ptr<engine::AssetStore>& Package() const { return mPackage; }

private:
    struct Check;

    PackageLoad(std::filesystem::path file, std::string address, std::string hash);
    void StartCheck();
    void FinishCheck();
    void StartTransfer();
    void FollowTransfer();

    const std::filesystem::path mFile;
    const std::string mAddress;  // "" for a package that ships with the game
    const std::string mHash;
    std::shared_ptr<Check> mCheck;
    std::shared_ptr<engine::HttpRequest> mTransfer;
    std::shared_ptr<engine::AssetStore> mPackage;
    std::string mError;
    float mProgress = 0;
    float mReached = 0;  // by the transfers that were cut off
    int mWholeTransfers = 0;
};
