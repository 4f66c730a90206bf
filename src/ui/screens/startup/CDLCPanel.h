#pragma once

#include "engine/Json.h"
#include "ui/framework/CUxBase.h"

namespace engine {
class Label;
class Slider;
}  // namespace engine

// The first screen, and the one that a lost connection leads back to. In one pass it asks the directory for
// the servers, fetches new content, reads the tables and goes on to the log-in. Every failure ends in a
// dialog whose button begins the pass again.
class CDLCPanel : public CUxBase {
public:
    // Chooses the graphics quality by the table of devices, on the first start only.
    static void AutoAdjustGraphics(std::string_view model);

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    bool OnInvisible() override;
    void OnBack() override;

private:
    enum class EDLCLoadingStep { DownloadDLC, PreloadData };

    void _Start();
    // It no longer hears the content packages: a pass has one outcome.
    void _Reset();
    void RequestLookupDirectory();
    void OnDirectoryLookupComplete(int status, const std::string& text, const std::shared_ptr<void>&);
    // False for an answer that cannot be used.
    static bool ParseLookupDirectory(const std::string& text);
    static void LoadDLCEntry();
    void BeginGameProcess();
    void DLCManager_OnDLCProgression(const std::string& name, float progress);
    void DLCManager_OnDLCDownloadError(const std::string&);
    void DLCManager_OnDLCCheckComplete();
    static void GoToLoginPanel();
    static void PreloadData();
    static void PreloadEnum();
    void _ShowErrorPopup(std::string message);
    void _ShowForceUpdatePopup(std::string message);
    void forceUpdatePopup_OnOKButton();

    engine::Bound<engine::Label> mDlcStatus;
    engine::Bound<engine::Slider> mSlider;
    std::map<std::string, float> mProgression;  // by package, 0 to 1
    EDLCLoadingStep mStep = EDLCLoadingStep::DownloadDLC;
};
