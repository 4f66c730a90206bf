#pragma once

#include "session/library/ConnectionFollower.h"
#include "session/library/Documents.h"

namespace ZClientV2 {

// The player's profile as a bare document, fetched whenever somebody logs in. The game has a ZUserProfile of
// its own, outside this namespace.
class ZUserProfile final : public ConnectionFollower {
public:
    // It stays Waiting after a good answer.
    enum class ZUserProfileState { None, Refresh, Waiting, ErrorWhileRefreshing = 4 };

    ZUserProfile() : ConnectionFollower("[ZUserProfile]") {}
    static ZUserProfile* GetInstance();

    // Drops the document and asks anew.
    void Refresh();
    void Shutdown() { m_ProcessingState = ZUserProfileState::None; }

    bool IsLoadingComplete() const { return m_ProfileData != nullptr; }
    // What the document holds under a key, if it is of that kind.
    template <class T>
    std::optional<T> GetProfileKey(std::string_view key) const {
        return Documents::Exactly<T>(m_ProfileData, key);
    }

    std::string GameName;        // whose part of the profile is asked for
    std::string ProfileRawData;  // the last answer, or why there was none
    // Asks in place of the usual request, and tells whether it did.
    std::function<bool(ZServerConnector::RequestCallback)> ExternalProfileRequest;
    engine::Event<const engine::SharedJson&> OnUserProfileRefresh;

private:
    void FixedStep(float seconds) override;
    void _OnStateChange(ConnectorState state) override;
    bool Ask();
    void UserProfileRefreshCallback(ZServerRequestTypeEnum type, int code, const std::string& text);

    ZUserProfileState m_ProcessingState = ZUserProfileState::None;
    engine::SharedJson m_ProfileData;
};

}  // namespace ZClientV2
