#pragma once

#include "engine/Callback.h"
#include "engine/Singleton.h"
#include "session/SNSType.h"
#include "session/ZOnlineAction.h"

namespace ZClientV2 {
class ZResponse;
}
class ZNotification;
class ZUserProfile;

// The session of the player who is logged in: loads the profile, and carries every change that the player
// makes to the server and back. It has no log-out of its own; the next log-in replaces all that it holds.
//
// After a lost connection or an expired token no completion is called: the hub tells the player.
class ZAccount : public engine::Singleton<ZAccount>, public engine::Object {
public:
    ZAccount();
    ~ZAccount();
    static void DestroyInstance() { Drop(); }

    // Begins the session of a log-in that has just succeeded. True when the profile has been loaded.
    void SetAccount(ZClientV2::SNSType cre, std::string credential, std::string_view accessToken,
                    engine::Callback<bool> callback);
    static bool IsLoggedIn();

    const std::string& _ID() const { return mID; }
    // The kind of credential, ':' and the user name.
    const std::string& _Username() const { return mUsername; }
    ZClientV2::SNSType CredentialType() const { return mCredentialType; }
    // None when the last load has failed.
    ZUserProfile* UserProfile() const { return mUserProfile.get(); }
    ZNotification& Notification() const { return *mNotification; }

    // Whether the account is linked to the social network, or to the publisher.
    bool HasSns(ZClientV2::SNSType type) const;
    // Takes the links from "accStat", if the data has it.
    void UpdateCredentialList(const engine::Json& data);

    // Waits for the next flush of anybody.
    void AddOnlineAction(EOnlineAction action, const engine::JsonObject& arguments);
    void AddOnlineAction(EOnlineAction action);
    bool HasWaitingActions() const { return !mOnlineActionList.empty(); }
    // Sends all that wait as one batch, once. True when the server accepted it, and at once when none waits;
    // the profile has been updated by then. The reason of a refusal is logged as an error.
    void FlushAction(engine::Callback<bool> callback);
    // Offers the server an empty profile.
    void SaveProfile(engine::Callback<bool> callback);

    // The answer to the last batch or load; none while a batch is under way.
    std::shared_ptr<ZClientV2::ZResponse> LastFlushActionResponse;

private:
    void _LoadUserProfile(engine::Callback<bool> callback);
    bool _OnLoadProfileComplete(const std::string& answer);
    void TakeBesidesProfile(const engine::Json& data);
    void _SendAction(const ZOnlineActionList& actions, engine::Callback<bool> callback);
    bool _OnFlushActionComplete(const std::string& answer);
    bool _OnSaveProfileComplete(const std::string& answer);

    std::string mUsername;
    std::string mID;
    ZClientV2::SNSType mCredentialType = ZClientV2::SNSType::Anonymous;
    std::shared_ptr<ZUserProfile> mUserProfile;
    ZOnlineActionList mOnlineActionList;
    engine::SharedJson mAccountCredentialList;  // by provider, or none
    std::unique_ptr<ZNotification> mNotification;
};
