/*
 * Fetches the content packages, shows how far they have come, and then goes on to the next scene.
 * Begin listens to the package manager, whose events lead either to the retry button or to
 * OnCheckComplete, and both ends stop listening. With no content address it goes straight to the
 * end.
 */
#include "app/StartupScreen.h"

#include "data/CLanguageManager.h"
#include "data/HubSlots.h"
#include "data/ZDLCManager.h"
#include "engine/ComponentClass.h"
#include "engine/Numbers.h"
#include "engine/Scene.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"

void StartupScreen::Describe(engine::ClassTable<StartupScreen>& table) {
    table.Field("NextScene", &StartupScreen::mNextScene);
}

void StartupScreen::Started() {
    mStatus = engine::Need<engine::Label>(Owner(), "Status");
    mPercent = engine::Need<engine::Label>(Owner(), "Percent");
    mBar = engine::Need<engine::Slider>(Owner(), "Progress");
    mRetry = engine::Need<engine::Button>(Owner(), "Retry");
    if (mRetry) mRetry->onClick.Set(this, &StartupScreen::Retry);
    Begin();
}

void StartupScreen::Begin() {
    const std::string& address = HubSlots::Instance()->contentAddress;
    if (address.empty()) return OnCheckComplete();
    ZDLCManager* packages = ZDLCManager::Instance();
    // Listening starts before the load, so events raised during that call are heard too.
    packages->OnDLCProgression.Add(this, &StartupScreen::OnProgression);
    packages->OnDLCDownloadError.Add(this, &StartupScreen::OnDownloadError);
    packages->OnDLCCheckComplete.Add(this, &StartupScreen::OnCheckComplete);
    // Shares from an earlier try would distort the average.
    mProgress.clear();
    Show("_startup_looking", true);
    ShowProgress(0);
    packages->LoadDirectoryFile(address);
}

void StartupScreen::OnProgression(const std::string& package, float share) {
    mProgress[package] = share;
    float sum = 0;
    for (const auto& [name, part] : mProgress) sum += part;
    Show("_startup_loading", true);
    // An average over the packages heard of so far, so it can fall: one package at 1 shows 100%,
    // and a second that starts at 0 brings it to 50%.
    ShowProgress(sum / static_cast<float>(mProgress.size()));
}

void StartupScreen::OnDownloadError(const std::string&) {
    // What else still comes of this list does not make it whole.
    StopListening();
    Show("_startup_failed", false);
    // Has to follow Show, which hides the button.
    if (mRetry) mRetry->Owner()->SetActive(true);
}

void StartupScreen::OnCheckComplete() {
    StopListening();
    // The packages may have brought other texts.
    CLanguageManager::LoadDefaultLanguage();
    // Comes before Show, so that the next text is already the new one.
    CLanguageManager::RefreshLocalize();
    Show("_startup_ready", false);
    StartRoutine(GoOn());
}

engine::Routine StartupScreen::GoOn() {
    co_await engine::Seconds(0.6f);  // long enough to be read
    engine::Scene::LoadAsync(mNextScene);
}

void StartupScreen::StopListening() {
    ZDLCManager* packages = ZDLCManager::Instance();
    packages->OnDLCProgression.Remove(this);
    packages->OnDLCDownloadError.Remove(this);
    packages->OnDLCCheckComplete.Remove(this);
}

// The bar and the percentage are seen only while loading. Each new status hides the retry button.
void StartupScreen::Show(std::string_view key, bool isLoading) {
    if (mStatus) mStatus->SetText(CLanguageManager::LoadKey(key));
    if (mBar) mBar->Owner()->SetActive(isLoading);
    if (mPercent) mPercent->Owner()->SetActive(isLoading);
    if (mRetry) mRetry->Owner()->SetActive(false);
}

// Cut off, not rounded: 0.996 shows 99%, so 100% appears only at the end.
void StartupScreen::ShowProgress(float share) {
    if (mBar) mBar->SetValue(share);
    if (mPercent) mPercent->SetText(engine::Format("{0}%", engine::Truncate(share * 100)));
}
