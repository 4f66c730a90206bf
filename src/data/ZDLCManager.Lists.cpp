/*
 * Reads the list of shipped packages and the one from the web, and turns their entries into loads.
 * UpdateBoot works through the shipped list. LoadDirectoryFile requests the other, whose answer
 * goes through LoadDLCConfig to _Init, which fills m_DLCWaitingPackage; Update then moves those
 * loads on and hands finished ones to TakeOver. The boot belongs before the online list, since
 * _Init logs an error without it.
 */
#include "data/ZDLCManager.h"

#include "core/web/HttpStatus.h"
#include "core/web/ZHttpService.h"
#include "data/PackageLoad.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/device/Files.h"
#include "engine/scene/Routine.h"

#include <boost/json.hpp>

namespace {

constexpr const char* ListFile = "/info.txt";
constexpr size_t HashDigits = 32;

// The package's name and hash, which every list gives; "" for what is missing or no hash.
std::string ReadKey(const engine::Json& entry) {
    const engine::Json* key = engine::Find(entry, "key");
    return key ? engine::Text(*key) : "";
}

std::string ReadHash(const engine::Json& entry) {
    const engine::Json* value = engine::Find(entry, "hash");
    // In lower case, because PackageCache::HasHash compares with lower-case digits. The "" for
    // anything else makes that check fail, and makes an online entry invalid.
    const std::string hash = value ? engine::ToLower(engine::Text(*value)) : "";
    const bool isHash = hash.size() == HashDigits && hash.find_first_not_of("0123456789abcdef") == hash.npos;
    return isHash ? hash : "";
}

}  // namespace

struct ZDLCManager::OnlinePackage {
    std::string key;
    std::string hash;
    std::string url;
    bool streaming = false;

    // False when something is missing or makes no sense.
    bool Read(const engine::Json& entry, const std::string& directory) {
        key = ReadKey(entry);
        hash = ReadHash(entry);
        const engine::Json* address = engine::Find(entry, "url");
        // Without an address of its own a package is expected beside the list: directory D and key
        // K give D/K.
        url = address ? engine::Text(*address) : directory + "/" + key;
        const engine::Json* ships = engine::Find(entry, "streaming");
        // A missing flag counts as false, but one that cannot be parsed leaves this empty, and the
        // entry is then refused.
        const std::optional<bool> flag = ships ? engine::ParseBool(engine::Text(*ships)) : false;
        streaming = flag.value_or(false);
        return flag && !key.empty() && !hash.empty();
    }
};

std::string ZDLCManager::GetStreamingAssetsPath() {
    return (engine::GameFolders().content / GetPlatformFolder()).string();
}

engine::Routine ZDLCManager::UpdateBoot() {
    _InitVariable();
    const std::string folder = GetStreamingAssetsPath();
    const std::optional<engine::Json> list =
        engine::ParseJson(engine::ReadFile(folder + ListFile).value_or(""));
    // A list that is missing, unreadable or no array counts as empty, and the boot completes
    // without a package.
    const engine::JsonArray entries = list && list->is_array() ? list->get_array() : engine::JsonArray();
    for (const engine::Json& entry : entries) {
        DLCPackageInfo package{.name = ReadKey(entry), .m_Hash = ReadHash(entry), .IsStreaming = true};
        const std::shared_ptr<PackageLoad> load =
            PackageLoad::FromFile(folder + "/" + package.name, package.m_Hash);
        package.m_Downloader = load;
        // One load runs at a time, so packages are taken over in the order of the list. A load
        // that failed is also done and goes to TakeOver like the others.
        for (load->Update(); !load->Done(); load->Update()) co_await engine::NextFrame();
        TakeOver(std::move(package));
    }
    InvokeBootComplete();
}

void ZDLCManager::LoadDirectoryFile(std::string directoryUrl) {
    // Kept because OnlinePackage::Read builds addresses from it when the answer arrives.
    DirectoryFile = std::move(directoryUrl);
    using ZClientV2::ZHttpService;
    ZHttpService::GetInstance()->AddRequest({DirectoryFile + ListFile,
                                             ZHttpService::HTTPRequestMethod::GET,
                                             {this, &ZDLCManager::OnOnlineConfigRequestComplete}});
}

void ZDLCManager::OnOnlineConfigRequestComplete(int code, const std::string& text,
                                                const std::shared_ptr<void>&) {
    if (code == HttpOk) {
        LoadDLCConfig(text);
    } else {
        OnDLCDownloadError.Raise("DLC Directory Donwload Error");
    }
}

// Unlike the shipped list, this one is an object with the array under "dlc". An object without
// that key gets its own error, and everything else that cannot be used gets the parsing error. In
// both cases _Init is not reached, and the packages in use and those still waiting stay as they
// are.
void ZDLCManager::LoadDLCConfig(const std::string& text) {
    const std::optional<engine::Json> read = engine::ParseJson(text);
    const engine::Json* list = read ? engine::Find(*read, "dlc") : nullptr;
    if (read && read->is_object() && !list) return OnDLCDownloadError.Raise("DLC Directory Missing Key dlc");
    std::vector<OnlinePackage> packages;
    const auto readEntry = [&](const engine::Json& entry) {
        return packages.emplace_back().Read(entry, DirectoryFile);
    };
    // Half a list would leave the game with half of its content.
    if (!list || !list->is_array() || !std::ranges::all_of(list->get_array(), readEntry)) {
        return OnDLCDownloadError.Raise("DLC Directory Parsing Error");
    }
    _Init(packages);
}

void ZDLCManager::_Init(const std::vector<OnlinePackage>& packages) {
    if (!m_IsBooted) {
        engine::LogError("[ZDLCManager] Did you call Boot First ?");
        _InitVariable();
    }
    // Lets go of what earlier online lists brought, while the packages that ship with the game
    // stay.
    for (DLCPackageInfo& package : m_DowloadedList) {
        if (!package.IsStreaming) package.m_Package = nullptr;
    }
    // What an earlier list still waits for would come late and replace newer packages. A load that both lists
    // ask for goes on.
    std::vector<DLCPackageInfo> waiting;
    for (const OnlinePackage& package : packages) {
        if (package.streaming) continue;
        waiting.push_back(
            {.m_Downloader = PackageLoad::FromWeb(package.url, package.hash), .name = package.key});
    }
    // Replaced only after the loop: until then the old entries keep their loads alive, and FromWeb
    // finds them through its weak pointers. If the old list were emptied first, a load that both
    // lists name could be lost and begun again.
    m_DLCWaitingPackage = std::move(waiting);
    // With nothing left to wait for, Update has no finished package after which it would raise
    // this.
    if (IsDownloadComplete()) OnDLCCheckComplete.Raise();
}

void ZDLCManager::Update(float) {
    for (size_t i = 0; i < m_DLCWaitingPackage.size();) {
        const std::string name = m_DLCWaitingPackage[i].name;
        // Shares the load, because the entry is moved out and erased below while its error is
        // still needed.
        const std::shared_ptr<PackageLoad> load = m_DLCWaitingPackage[i].m_Downloader;
        load->Update();
        OnDLCProgression.Raise(name, load->Progress());
        if (!load->Done()) {
            ++i;
            continue;
        }
        DLCPackageInfo package = std::move(m_DLCWaitingPackage[i]);
        // The next entry slides into this place, so i stays: when B of A, B, C is done, C stands
        // at 1 and is updated in the same call.
        m_DLCWaitingPackage.erase(m_DLCWaitingPackage.begin() + static_cast<ptrdiff_t>(i));
        TakeOver(std::move(package));
        // A failed package raises the error with its name and no completion, even when it was the
        // last one waiting.
        if (!load->Error().empty()) {
            OnDLCDownloadError.Raise(name);
        } else if (IsDownloadComplete()) {
            OnDLCCheckComplete.Raise();
        }
    }
}
