#include "session/library/ZGameConfig.h"

#include "core/Common.Root.h"
#include "core/ZFileHelper.h"
#include "core/ZLog.h"
#include "core/crypto/ZCrypto.h"
#include "core/web/HttpStatus.h"
#include "engine/scene/ComponentSingleton.h"

namespace ZClientV2 {

using namespace ZCore;

namespace {

// What the server answers in place of a text.
constexpr std::string_view CopyIsCurrent = "0", UnknownName = "-1";

std::string ChecksumOf(std::string_view text) { return ZCrypto::CalculateMD5(ZCrypto::Base64(text)); }

std::optional<std::string> TakeAnswer(const std::string& name, int code, const std::string& text) {
    if (code != HttpOk) {
        ZLog::Log(ZLog::LOG_EXCEPTION, "[ZGameConfig]ConfigRefreshCallback Error {0}", code);
        return "";
    }
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZGameConfig]ConfigRefreshCallback {0}", text);
    if (text == UnknownName) {
        ZLog::Log(ZLog::LOG_EXCEPTION, "[ZGameConfig]Config Not Found {0}", name);
        return "";
    }
    if (text == CopyIsCurrent) {
        std::string checksum;
        return ZGameConfig::LoadCacheData(name, checksum);
    }
    ZGameConfig::SaveCacheData(name, text);
    return text;
}

}  // namespace

ZGameConfig* ZGameConfig::GetInstance() {
    return engine::OnlyComponent<ZGameConfig>("ZGameConfig", Common::GetRootNode());
}

void ZGameConfig::GetConfig(std::string name, Completion callback) {
    std::string checksum;
    LoadCacheData(name, checksum);
    m_WorkingQueue.push_back({std::move(name), std::move(checksum), std::move(callback)});
}

std::optional<std::string> ZGameConfig::LoadCacheData(std::string_view name, std::string& checksum) {
    std::string text;
    if (!ZFileHelper::ReadFileToString(GetConfigName(name), text)) {
        checksum.clear();
        ZLog::Log(ZLog::LOG_WARNING, "[ZGameConfig]Load CacheFile not Found");
        return std::nullopt;
    }
    checksum = ChecksumOf(text);
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZGameConfig]Load CacheFile With Checksum: {0}", checksum);
    return text;
}

void ZGameConfig::SaveCacheData(std::string_view name, std::string_view text) {
    if (!ZFileHelper::WriteStringToFile(GetConfigName(name), text)) return;
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZGameConfig]Save CacheFile With Checksum: {0}", ChecksumOf(text));
}

std::string ZGameConfig::GetConfigName(std::string_view name) {
    return engine::Format("{0}{1}.bin", CONFIGDATA_PREFIX_FILENAME, name);
}

void ZGameConfig::FixedStep(float) {
    if (m_ProcessingState != ZGameConfigState::Ready || m_ProcessingWork || m_WorkingQueue.empty()) return;
    WorkingQueue& work = m_WorkingQueue.front();
    const bool accepted = ZServerConnector::GetInstance()->Request(
        ZServerRequestTypeEnum::ZServiceGetConfig,
        {{"checksum", work.CheckSum}, {"config_name", work.ConfigName}},
        {this, &ZGameConfig::ConfigRefreshCallback});
    if (!accepted) return;
    m_ProcessingWork = std::move(work);
    m_WorkingQueue.pop_front();
    m_ProcessingState = ZGameConfigState::WaitingRequest;
}

void ZGameConfig::_OnStateChange(ConnectorState state) {
    if (state == ConnectorState::Connected) {
        Refresh();
    } else {
        Shutdown();
    }
    // The log-in under which it was asked is over, and the connector drops its answer.
    if (m_ProcessingWork) m_WorkingQueue.push_front(*std::exchange(m_ProcessingWork, std::nullopt));
}

void ZGameConfig::ConfigRefreshCallback(ZServerRequestTypeEnum, int code, const std::string& text) {
    const std::optional<WorkingQueue> work = std::exchange(m_ProcessingWork, std::nullopt);
    if (!work) return;
    m_ProcessingState = ZGameConfigState::Ready;
    work->Callback(TakeAnswer(work->ConfigName, code, text));
}

}  // namespace ZClientV2
