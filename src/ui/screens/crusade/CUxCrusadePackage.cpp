/*
 * Draws one package as a card that follows its opening hours by itself. SetInfo must come first:
 * it stores the package, builds the level buttons and calls Refresh, which reads the hours and,
 * while the package is awaited, starts a count-down that calls Refresh again. A tap on a level
 * leaves pack and level in the user cache for the next panel.
 */
#include "ui/screens/crusade/CUxCrusadePackage.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Image.h"
#include "model/crusade/CrusadeRows.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerConfig.h"
#include "session/ZTimeManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/widgets/CUxCountDown.h"

namespace {

// The largest value there is, so that a package without hours sorts last and gets no count-down.
constexpr int64_t Never = std::numeric_limits<int64_t>::max();

bool IsOpen(const ZCrusadePackageInfo& package) {
    const ZServerConfig* config = ZServerConfig::Instance();
    return config && config->CheckCrusadePackAvailble(package._Pack);
}

}  // namespace

int64_t CUxCrusadePackage::BeginOf(const ZCrusadePackageInfo& package) {
    const ZServerConfig* config = ZServerConfig::Instance();
    const auto* hours = config ? config->GetCrusadePackage(package._Pack) : nullptr;
    if (!hours) return Never;
    const auto begin = IsOpen(package) ? hours->GetCurrentBeginTime() : hours->GetNextBeginTime();
    // Hours without a further window give the present time, not Never, so the card still counts as
    // awaited.
    return begin.value_or(ZTimeManager::GetServerTimeNowAsDateTime());
}

void CUxCrusadePackage::SetInfo(std::shared_ptr<const ZCrusadePackageInfo> info) {
    mInfo = std::move(info);
    Need<engine::Image>("//BG")->SetSprite(CUxAssetManager::LoadAvatar(mInfo->BG));
    ShowLevels();
    Refresh();
}

void CUxCrusadePackage::Refresh() {
    const bool isOpen = IsOpen(*mInfo);
    const int64_t begin = BeginOf(*mInfo);
    const auto countDown = Need<CUxCountDown>("//Time");
    const bool isAwaited = !isOpen && begin != Never;
    Need("Dim").Show(!isOpen);
    countDown.Show(isAwaited);
    SetText("//Name", isAwaited ? "" : mInfo->Name());
    SetText("//Hours", mInfo->Time());
    if (!isAwaited) return countDown->Stop();
    const double left = static_cast<double>(begin - ZTimeManager::GetServerTimeNowAsDateTime());
    // Once the last window has ended, it looks again every second.
    countDown->Start(std::max(left / engine::TicksPerSecond, 1.0), Own(&CUxCrusadePackage::Refresh));
}

void CUxCrusadePackage::ShowLevels() {
    const auto rows = Need("//Levels")->Children();
    for (size_t index = 0; index < rows.size(); ++index) {
        // The rows are those the card already has: spare ones are hidden, and levels beyond the
        // last row get no button.
        const bool isShown = index < mInfo->ListLevelInfo.size();
        rows[index]->SetActive(isShown);
        if (!isShown) continue;
        const int level = mInfo->ListLevelInfo[index]->_Level;
        const std::string words = CLanguageManager::LoadKey("_main_txtLevel");
        SetText(*rows[index], "Text", engine::Format("{0} {1}", words, level));
        const auto button =
            OnTap(engine::Need<CUxButton>(rows[index], ""), [this, level] { OnClickFight(level); });
        // The level's number is also the account level it takes: level 20 is unusable at 19 and
        // opens at 20.
        button->SetUsable(Me().Level() >= level);
    }
}

void CUxCrusadePackage::OnClickFight(int level) const {
    // Stored before the panel is shown, because it reads both when it is entered.
    CUserCache::SetCrusadePack(mInfo->_Pack);
    CUserCache::SetCrusadePackLevel(level);
    ShowPanel("CrusadeNodeInfoPanel");
}
