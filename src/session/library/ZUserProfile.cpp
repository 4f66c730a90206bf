/*
 * Fetches the profile document and announces it. A log-in or a caller sets Refresh, FixedStep
 * sends the request, and the callback stores the document and raises the event. After an error
 * nothing more is asked until Refresh is called again.
 */
#include "session/library/ZUserProfile.h"

#include "core/Common.Root.h"
#include "core/ZLog.h"
#include "core/web/HttpStatus.h"
#include "engine/scene/ComponentSingleton.h"

namespace ZClientV2 {

using namespace ZCore;

ZUserProfile* ZUserProfile::GetInstance() {
    return engine::OnlyComponent<ZUserProfile>("ZUserProfile", Common::GetRootNode());
}

void ZUserProfile::Refresh() {
    m_ProcessingState = ZUserProfileState::Refresh;
    m_ProfileData = nullptr;
}

void ZUserProfile::FixedStep(float) {
    if (m_ProcessingState != ZUserProfileState::Refresh) return;
    // Refresh may be called while offline: the state stands until there is a connection, for an
    // owner's request too.
    if (ZServerConnector::GetInstance()->GetState() != ConnectorState::Connected) return;
    // Beforehand, because an owner's request may be answered at once.
    m_ProcessingState = ZUserProfileState::Waiting;
    // A request that did not go out is tried again on the next step.
    if (!Ask()) m_ProcessingState = ZUserProfileState::Refresh;
}

bool ZUserProfile::Ask() {
    const ZServerConnector::RequestCallback completion(this, &ZUserProfile::UserProfileRefreshCallback);
    if (ExternalProfileRequest) return ExternalProfileRequest(completion);
    return ZServerConnector::GetInstance()->Request(ZServerRequestTypeEnum::ZServiceProfile,
                                                    {{"filter", GameName}}, completion);
}

void ZUserProfile::_OnStateChange(ConnectorState state) {
    if (state == ConnectorState::Connected) Refresh();
    if (state == ConnectorState::Disconnected) Shutdown();
}

void ZUserProfile::UserProfileRefreshCallback(ZServerRequestTypeEnum, int code, const std::string& text) {
    if (code != HttpOk) {
        m_ProcessingState = ZUserProfileState::ErrorWhileRefreshing;
        ProfileRawData = "ZUserProfileState.ErrorWhileRefreshing " + engine::ToText(code);
        return;
    }
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZUserProfile]UserProfileRefreshCallback {0}", text);
    ProfileRawData = text;
    const engine::SharedJson document = Documents::ParseObject(text);
    // Stored before the event, so that listeners can already use GetProfileKey. The event gets the
    // local pointer, because a listener that calls Refresh clears m_ProfileData.
    m_ProfileData = document;
    if (document) OnUserProfileRefresh.Raise(document);
}

}  // namespace ZClientV2
