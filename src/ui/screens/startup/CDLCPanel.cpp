/*
 * Runs the start-up pass as a chain of callbacks. _Start asks the directory, whose answer supplies
 * the addresses and decides between a dialog and the content check. ZDLCManager then reports
 * progress, an error or completion, and completion starts the server connection, reads the tables
 * and shows LoginPanel. Meanwhile OnUpdateUx draws the bar from mStep and mProgression, which the
 * callbacks only write. The subscriptions to ZDLCManager last for one pass and are dropped at each
 * outcome.
 */
#include "ui/screens/startup/CDLCPanel.h"

#include "battle/entities/EEntityDataFields.h"
#include "core/ZEnumParser.h"
#include "core/ZLog.h"
#include "core/web/HttpStatus.h"
#include "core/web/ZHttpService.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "data/ZDLCManager.h"
#include "engine/Frame.h"
#include "engine/device/Device.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "platform/analytics/CAnalyticReportManager.h"
#include "platform/analytics/CGAReportRule.h"
#include "presentation/effects/CLineRendererUtility.h"
#include "presentation/effects/ZParticleUtility.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "session/ZServerManager.h"
#include "tables/CDataManager.h"
#include "tables/ConfigFile.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/CDialog1ButtonPopup.h"

using CLanguageManager::LoadKey;
using engine::Json;
using ZClientV2::ZHttpService;

namespace {

// What the bar shows while the tables are read.
constexpr float PreloadShare = 0.9f;

// The retry runs only from the dialog's button; if the dialog cannot be shown, nothing is started.
void OfferRetry(std::string message, engine::Callback<> retry) {
    const auto dialog = ShowPopup<CDialog1ButtonPopup>("Dialog1ButtonPopup");
    if (!dialog) return;
    dialog->SetContent(LoadKey("_startup_titleError"), std::move(message), LoadKey("_startup_retry"));
    dialog->SetAction(std::move(retry));
}

void SwitchTrackingID(std::string_view trackingID) {
    if (CAnalyticReportManager::AnalyticType != VORN::EAnalyticType::Web) return;
    // The cast gives null for a rule of another kind, and the ID is then left as it was.
    auto* rule = dynamic_cast<CGAReportRule*>(CAnalyticReportManager::Instance()->AnalyticReportRule());
    if (rule) rule->SwitchTrackingID(trackingID);
}

// False for a row that cannot be read.
bool ApplyQuality(std::string_view model, const Json& row) {
    const Json* level = engine::Find(row, "Quality");
    const Json* memory = engine::Find(row, "LowMem");
    const std::optional<int> quality = level ? engine::As<int>(*level) : std::nullopt;
    // Both fields are checked before anything is set, so a row that is refused leaves the quality
    // and the cache unchanged.
    if (!quality || !memory) return false;
    const std::string lowMemory = engine::Text(*memory);
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "[AutoGFX] {0} : {1} : {2}", model, *quality, lowMemory);
    ZAutoQualitySetting* governor = ZAutoQualitySetting::GetInstance();
    // Only the text "1" means low memory; anything else counts as no.
    governor->isLowMemDevice = lowMemory == "1";
    CUserCache::SetCustomData("IsLowMemDevice", lowMemory);
    governor->setQuality(*quality);
    // The level goes both to the running governor and to the cache, as does the memory flag above.
    CUserCache::SetGraphicQuality(*quality);
    return true;
}

}  // namespace

void CDLCPanel::OnInit() {
    mDlcStatus = Need<engine::Label>("txtLoading");
    mSlider = Need<engine::Slider>("DownloadDLC");
}

void CDLCPanel::OnEnter() {
    mStep = EDLCLoadingStep::DownloadDLC;
    _Start();
}

void CDLCPanel::OnUpdateUx(float) {
    constexpr float NeverZero = 0.001f;
    float sum = 0;
    for (const auto& [name, progress] : mProgression) sum += progress;
    // Each package weighs the same, whatever its size. The small addend avoids 0/0 while no
    // package has reported, at the price of a bar that stops just short: 1 and 0.5 give 1.5 /
    // 2.001, shown as 74.96%, and two finished packages show 99.95%.
    const float fetched = sum / (static_cast<float>(mProgression.size()) + NeverZero);
    const float share = mStep == EDLCLoadingStep::PreloadData ? PreloadShare : fetched;
    mDlcStatus->SetText(engine::Format("{0:0.00}%", share * 100));
    mSlider->SetValue(share);
}

bool CDLCPanel::OnInvisible() {
    // A hidden panel must not react to packages that are still reporting.
    _Reset();
    return true;
}

void CDLCPanel::OnBack() { engine::Frame::Quit(); }

// The beginning of every pass, reached from OnEnter and from the buttons of the dialogs. Without a
// server manager no request is made.
void CDLCPanel::_Start() {
    engine::GameDevice().SetNeverSleep(true);
    if (ZServerManager::Instance()) RequestLookupDirectory();
}

// Removes whatever this panel has registered. It also runs right before registering, so a repeated
// pass does not hear each event twice.
void CDLCPanel::_Reset() {
    ZDLCManager* packages = ZDLCManager::Instance();
    packages->OnDLCCheckComplete.Remove(this);
    packages->OnDLCDownloadError.Remove(this);
    packages->OnDLCProgression.Remove(this);
}

void CDLCPanel::RequestLookupDirectory() {
    using Hub = ZServerManager;
    ZHttpService::GetInstance()->AddRequest(
        {Hub::DEFAULT_ZSERVER_PROTOCOL + "://" + Hub::DEFAULT_ZSERVER_ADDRESS + "/directory",
         ZHttpService::HTTPRequestMethod::POST,
         {{"ver", Hub::CLIENT_VERSION_MAJOR + Hub::CLIENT_VERSION_MINOR}},
         {this, &CDLCPanel::OnDirectoryLookupComplete}});
}

void CDLCPanel::OnDirectoryLookupComplete(int status, const std::string& text, const std::shared_ptr<void>&) {
    // The text is parsed only for a good status. The server status is read afterwards, so it
    // belongs to an answer that was accepted.
    if (status != HttpOk || !ParseLookupDirectory(text)) return _ShowErrorPopup(LoadKey("_startup_noServer"));
    const ZServerManager::GameServerStatus& server = ZServerManager::Instance()->ServerStatus;
    // Maintenance is tested before the update, so when both are set the player sees the
    // maintenance message.
    if (server.IsMaintenance) return _ShowErrorPopup(engine::Plain(server.MaintenanceMsg));
    if (server.IsNeedToUpdate) return _ShowForceUpdatePopup(LoadKey("_startup_update"));
    BeginGameProcess();
}

bool CDLCPanel::ParseLookupDirectory(const std::string& text) {
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "{0}", text);
    const engine::SharedJson answer = engine::ParseShared(text);
    const Json* content = answer ? engine::Find(*answer, "DLC") : nullptr;
    // The content address and the server list are required. Without them the answer is refused
    // before any of the addresses below is replaced.
    if (!content || !ZServerManager::Instance()->ParseLogicGameServer(*answer)) return false;

    ZServerManager::DLC_BASE_ADDRESS = engine::Text(*content);
    // Builds on the base address set in the line above, so the two must stay in this order.
    LoadDLCEntry();
    // This entry and the two after it are optional; a missing one keeps the value that was there
    // before.
    if (const Json* chat = engine::Find(*answer, "Push"))
        ZServerManager::DEFAULT_ZPUSH_SERVER_URL = engine::Text(*chat);
    if (const Json* trackingID = engine::Find(*answer, "TrackingID"))
        SwitchTrackingID(engine::Text(*trackingID));
    if (const Json* adUnit = engine::Find(*answer, "AdsIDAndroid"))
        _BuildConfig::REWARDED_ANDROID_AD_ID = engine::Text(*adUnit);
    return true;
}

void CDLCPanel::LoadDLCEntry() {
    ZServerManager::BUILD_DLC_ENTRY =
        ZServerManager::DLC_BASE_ADDRESS + "/" + ZDLCManager::GetPlatformFolder();
}

void CDLCPanel::BeginGameProcess() {
    _Reset();
    ZDLCManager* packages = ZDLCManager::Instance();
    packages->OnDLCCheckComplete.Add(this, &CDLCPanel::DLCManager_OnDLCCheckComplete);
    packages->OnDLCDownloadError.Add(this, &CDLCPanel::DLCManager_OnDLCDownloadError);
    packages->OnDLCProgression.Add(this, &CDLCPanel::DLCManager_OnDLCProgression);
    // Comes after the handlers are registered, so that no event raised by this call is missed.
    packages->LoadDirectoryFile(ZServerManager::BUILD_DLC_ENTRY);
}

// Only records the latest value, which the next OnUpdateUx draws.
void CDLCPanel::DLCManager_OnDLCProgression(const std::string& name, float progress) {
    mProgression[name] = progress;
}

void CDLCPanel::DLCManager_OnDLCDownloadError(const std::string&) {
    // Unsubscribing first means that a second failing package cannot open another dialog over this
    // one.
    _Reset();
    _ShowErrorPopup(LoadKey("_startup_failed"));
}

void CDLCPanel::DLCManager_OnDLCCheckComplete() {
    using Hub = ZServerManager;
    _Reset();
    // The push address is the one from the directory if it named one, because ParseLookupDirectory
    // has already replaced the default.
    Hub::Instance()->ZServerStarting(Hub::DEFAULT_ZSERVER_PROTOCOL, Hub::DEFAULT_ZSERVER_ADDRESS,
                                     Hub::DEFAULT_ZPUSH_SERVER_URL);
    mStep = EDLCLoadingStep::PreloadData;
    GoToLoginPanel();
}

// The tables and texts are read before the next panel is shown, so the log-in starts with them in
// place.
void CDLCPanel::GoToLoginPanel() {
    PreloadData();
    AutoAdjustGraphics(engine::GameDevice().Model());
    CUxManager::Instance()->ShowPanelOfScene("LoginPanel");
}

void CDLCPanel::PreloadData() {
    CDataManager::Instance()->PreloadTables();
    ZParticleUtility::ImportDictionaryParticle();
    PreloadEnum();
    CLineRendererUtility::GetEntityLineRenderer("0");
    // The packages may have brought other texts.
    CLanguageManager::LoadDefaultLanguage();
}

// From now on tables may write the names of stats in any letter case.
void CDLCPanel::PreloadEnum() {
    for (const engine::EnumEntry& stat : engine::EnumEntries<VORN::EEntityDataFields>())
        ZEnumParser::ParseEnum<VORN::EEntityDataFields>(stat.name);
}

void CDLCPanel::AutoAdjustGraphics(std::string_view model) {
    if (!CUserCache::GetCustomData("AutoAdjustGFX").empty()) return;
    // The mark is set before the table is read, so a missing table or a bad row is not tried again
    // at the next start.
    CUserCache::SetCustomData("AutoAdjustGFX", "1");
    const engine::SharedJson table = ConfigFile::Read("Configs/Database/AutoQualitySetting");
    if (!table) return;
    for (const Json& row : engine::Items(*table)) {
        const Json* device = engine::Find(row, "_ID");
        // A row without an ID ends the search, and so does a matching row that cannot be read.
        // After a match that was applied the loop goes on, so a later row for the same model would
        // override it.
        if (!device || (engine::Text(*device) == model && !ApplyQuality(model, row))) return;
    }
}

void CDLCPanel::_ShowErrorPopup(std::string message) {
    OfferRetry(std::move(message), Own(&CDLCPanel::_Start));
}

void CDLCPanel::_ShowForceUpdatePopup(std::string message) {
    OfferRetry(std::move(message), Own(&CDLCPanel::forceUpdatePopup_OnOKButton));
}

// Opens the update page and at once begins a new pass, so the dialog comes back for as long as the
// directory asks for an update.
void CDLCPanel::forceUpdatePopup_OnOKButton() {
    ZServerManager::ShowWebView(ZServerManager::Instance()->ServerStatus.ForceUpdateURL, false, true);
    _Start();
}
