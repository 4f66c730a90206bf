/*
 * Sets up the connection to the server and composes the one game name that ZGMManagerClient and
 * ZGMManagerServer share.
 */
#include "session/Common.h"

#include "engine/Text.h"
#include "session/ZAccountManager.h"
#include "session/connection/ZGMManagerClient.h"
#include "session/connection/ZServerConnector.h"
#include "session/library/ZGMManagerServer.h"

namespace ZClientV2::Common {

void Init(const std::string& protocol, const std::string& serverAddress, const std::string& gameName,
          bool isDebugGM) {
    ZServerConnector::GetInstance()->SetServer(protocol, serverAddress);
    ZAccountManager::GetInstance();
    ZGMManagerClient::Init();
    ChangeServer(gameName, isDebugGM);
}

void ChangeServer(const std::string& gameName, bool isDebugGM) {
    // The suffix is added after the lowering: "RUD_Beta" gives "zrud_betagm", and with isDebugGM
    // "zrud_betagm_test".
    ZGMManagerClient::GameName = engine::ToLower("z" + gameName + "gm") + (isDebugGM ? "_test" : "");
    // Copied, so that the two cannot differ.
    ZGMManagerServer::GameName = ZGMManagerClient::GameName;
}

}  // namespace ZClientV2::Common
