#include "session/ZServerManager.h"

#include "core/crypto/ZCrypto.h"
#include "engine/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Http.h"
#include "features/ZEventManager.h"
#include "platform/ZWebViewHelper.h"

namespace {

bool IsWebPage(std::string_view url) {
    const std::string address = engine::ToLower(url);
    return address.starts_with("http://") || address.starts_with("https://");
}

}  // namespace

void ZServerManager::ShowWebView(const std::string& url, bool appendParam, bool forceSystemWeb) {
    if (url.empty()) return;
    if (!IsWebPage(url)) return engine::LogWarning("a link of the server leads to no web page");
    const std::string page = appendParam ? WebViewURLAddParam(url) : url;
    const ZEventManager* events = Find<ZEventManager>();
    if (forceSystemWeb || (events && events->WebViewMode != "popup")) {
        engine::GameDevice().Open(page);
    } else {
        ZWebViewHelper::ShowWebViewPopup(page);
    }
}

std::string ZServerManager::WebViewURLAddParam(const std::string& url) {
    const std::string visitor = Instance() ? Instance()->GetSdkID() : "";
    const std::string checksum = ZCore::ZCrypto::CalculateMD5(visitor + "_" + GAMENAME +
                                                              std::string(_BuildConfig::WEB_CHECKSUM_SUFFIX));
    const bool hasQuery = url.find('?') != url.npos;
    return url + (hasQuery ? "&" : "?") +
           engine::Format("TaviID={0}&serverID={1}&checksum={2}", engine::UrlEncode(visitor),
                          engine::UrlEncode(GAMENAME), checksum);
}
