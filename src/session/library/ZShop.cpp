/*
 * Holds the shop document, from a file on the device or from the server, and announces it to
 * listeners such as ZShopManager. In state None, FixedStep reads the file and moves on to Init; a
 * log-in sets Refresh, and the next step sends the checksum. The answer is either a new document,
 * which is saved and announced, or word that the copy is current, which announces the one already
 * held.
 */
#include "session/library/ZShop.h"

#include "core/Common.Root.h"
#include "core/ZFileHelper.h"
#include "core/ZLog.h"
#include "core/crypto/ZCrypto.h"
#include "core/web/HttpStatus.h"
#include "engine/scene/ComponentSingleton.h"
#include "session/library/ZShopManager.h"

namespace ZClientV2 {

using namespace ZCore;

namespace {

// What the server answers in place of a document.
constexpr std::string_view CopyIsCurrent = "0";

}  // namespace

ZShop* ZShop::GetInstance() { return engine::OnlyComponent<ZShop>("ZShop", Common::GetRootNode()); }

void ZShop::LoadCacheData() {
    std::string text;
    if (!ZFileHelper::ReadFileToString(SHOPDATA_FILENAME, text)) {
        return ZLog::Log(ZLog::LOG_WARNING, "[ZShop]Load CacheFile not Found");
    }
    m_CheckSum = ZCrypto::CalculateMD5(text);
    m_ShopData = Documents::ParseObject(text);
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZShop]Load CacheFile With Checksum: {0}", m_CheckSum);
}

void ZShop::SaveCacheData(std::string_view text) {
    // Taken from the raw text, as in LoadCacheData, so that the same document gives the same
    // checksum after a restart.
    m_CheckSum = ZCrypto::CalculateMD5(text);
    if (!ZFileHelper::WriteStringToFile(SHOPDATA_FILENAME, text)) return;
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZShop]Save CacheFile With Checksum: {0}", m_CheckSum);
}

void ZShop::FixedStep(float) {
    if (m_ProcessingState == ZShopState::None) {
        LoadCacheData();
        // Its constructor subscribes to OnShopDataRefresh, so it has to exist before a document is
        // announced.
        ZShopManager::GetInstance();
        m_ProcessingState = ZShopState::Init;
    } else if (m_ProcessingState == ZShopState::Refresh) {
        const bool accepted = ZServerConnector::GetInstance()->Request(ZServerRequestTypeEnum::ZServiceShop,
                                                                       {{"checksum", m_CheckSum}},
                                                                       {this, &ZShop::ShopRefreshCallback});
        // A refused request leaves Refresh standing and is tried again on the next step.
        if (accepted) m_ProcessingState = ZShopState::Waiting;
    }
}

void ZShop::_OnStateChange(ConnectorState state) {
    if (state == ConnectorState::Connected) {
        Refresh();
    } else {
        Shutdown();
    }
}

void ZShop::ShopRefreshCallback(ZServerRequestTypeEnum, int code, const std::string& text) {
    if (code != HttpOk) {
        m_ProcessingState = ZShopState::ErrorWhileRefreshing;
        ProfileRawData = "ZShopState.ErrorWhileRefreshing " + engine::ToText(code);
        return;
    }
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZShop]ShopRefreshCallbackCallback {0}", text);
    ProfileRawData = text;
    if (text == CopyIsCurrent) return LoadShopData(m_ShopData);
    m_ShopData = Documents::ParseObject(text);
    // Parsed before it is saved, so an answer that is no object never replaces the device's copy.
    if (!m_ShopData) return;
    SaveCacheData(text);
    LoadShopData(m_ShopData);
}

}  // namespace ZClientV2
