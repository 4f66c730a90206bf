#pragma once

#include "session/library/ConnectionFollower.h"
#include "session/library/Documents.h"

namespace ZClientV2 {

// The document of the library's shop, fetched whenever somebody logs in. The device keeps a copy, and the
// server sends it again only when it has changed. ZShopManager makes items of it.
class ZShop final : public ConnectionFollower {
public:
    // It stays Waiting after a good answer.
    enum class ZShopState { None, Init, Refresh, Waiting, ErrorWhileRefreshing = 5 };

    static constexpr const char* SHOPDATA_FILENAME = "kPLIY2If.uqd";

    ZShop() : ConnectionFollower("[ZShop]") {}
    static ZShop* GetInstance();

    void Refresh() { m_ProcessingState = ZShopState::Refresh; }
    void Shutdown() { m_ProcessingState = ZShopState::None; }

    bool IsHasData() const { return m_ShopData != nullptr; }
    // What the document holds under a key, if it is of that kind.
    template <class T>
    std::optional<T> GetProfileKey(std::string_view key) const {
        return Documents::Exactly<T>(m_ShopData, key);
    }

    // Takes the device's copy as the document, and tells nobody.
    void LoadCacheData();
    void SaveCacheData(std::string_view text);
    // Announces a document.
    void LoadShopData(engine::SharedJson document) { OnShopDataRefresh.Raise(document); }

    std::string GameName;        // the owner's; nothing here reads it
    std::string ProfileRawData;  // the last answer, or why there was none
    engine::Event<const engine::SharedJson&> OnShopDataRefresh;

private:
    void FixedStep(float seconds) override;
    void _OnStateChange(ConnectorState state) override;
    void ShopRefreshCallback(ZServerRequestTypeEnum type, int code, const std::string& text);

    ZShopState m_ProcessingState = ZShopState::None;
    engine::SharedJson m_ShopData;
    std::string m_CheckSum;  // of the device's copy
};

}  // namespace ZClientV2
