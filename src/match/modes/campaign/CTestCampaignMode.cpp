/*
 * Runs a list of campaign battles as a small state machine, stepped once per frame. Prepare reads
 * the configuration and opens a fresh report, then LoadPlayScene waits for the lobby, takes a node
 * and opens its battle. WatchBattle keeps that battle fast until NextTest sends the machine back
 * through the lobby. The nodes left in lsNodeInt hold the progress of the run, and text gathers in
 * strOutput until Report writes it to the file.
 */
#include "match/modes/campaign/CTestCampaignMode.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "core/CGameUtility.Random.h"
#include "core/ZLog.h"
#include "data/CUserCache.h"
#include "engine/Frame.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/assets/Asset.h"
#include "engine/scene/ComponentSingleton.h"
#include "engine/scene/Scene.h"
#include "match/CMatchManager.h"
#include "match/MatchRecords.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "model/Reading.h"
#include "model/nodes/ZNodeInfo.h"
#include "presentation/audio/CAudioManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"

using engine::Format;
using engine::Json;

namespace {

constexpr int Seeds = 1000;

bool IsTesting() { return CUserCache::GetGameMode() == VORN::EGameMode::TestCampaign; }

// "h2,h3"
void ReadIDs(const Json& value, std::vector<std::string>& ids) {
    // Empty text gives an empty list, whatever pieces Split makes of it, so that no ID without a
    // name gets in.
    const std::string text = engine::Text(value);
    const std::vector<std::string_view> pieces = engine::Split(text, ',');
    ids.assign(pieces.begin(), text.empty() ? pieces.begin() : pieces.end());
}

void ReadNodes(const Json& value, std::vector<int>& nodes) { nodes = Reading::Numbers(value, ','); }

void LogParseError(size_t step) {
    engine::LogError(Format("[CTestCampaignMode] Parsing error with exception value = {0}.", step));
}

}  // namespace

CTestCampaignMode* CTestCampaignMode::Instance() {
    return engine::OnlyComponent<CTestCampaignMode>("CTestCampaignMode");
}

// Does nothing when there is no such component. The whole object that carries it goes, not just
// the component.
void CTestCampaignMode::DestroyInstance() {
    if (const auto* harness = engine::ExistingComponent<CTestCampaignMode>()) harness->Owner()->Destroy();
}

void CTestCampaignMode::Prepare() {
    LoadConfig();
    m_eState = eState::LoadPlayScene;
    strOutput.clear();
    // Assigning a new stream closes the one of an earlier run, and opening it empties the file.
    fileOuput = std::ofstream("TestCampaign.txt");
}

void CTestCampaignMode::LoadConfig() {
    using Self = CTestCampaignMode;
    constexpr auto Required = engine::Presence::Required;
    const engine::JsonField<Self> fields[] = {
        {"TimeScale", &Self::timeScale, Required},
        {"ListHero", [](const Json& value, Self& self) { ReadIDs(value, self.lsHero); }, Required},
        {"ListPet", [](const Json& value, Self& self) { ReadIDs(value, self.lsPet); }, Required},
        {"ListNode", [](const Json& value, Self& self) { ReadNodes(value, self.lsNodeInt); }, Required},
    };
    const auto* file = engine::AssetStore::BuiltIn().Load<engine::TextAsset>("Configs/Campaign/TestCampaign");
    if (!file) return ZCore::ZLog::Log(ZCore::ZLog::LOG_WARNING, Owner()->Name() + " is not found");
    const engine::SharedJson config = engine::ParseShared(file->text, nullptr, engine::JsonComments::Allow);
    if (!config) return LogParseError(0);
    // The first field that fails ends the reading, and those before it keep their new values. The
    // number in the log tells which it was: 0 for a text that does not parse at all, 3 for a bad
    // ListPet.
    for (size_t index = 0; index < std::size(fields); ++index) {
        if (fields[index].ReadFrom(*config, *this)) return LogParseError(index + 1);
    }
}

void CTestCampaignMode::FrameStep(float /*seconds*/) {
    switch (m_eState) {
        case eState::LoadComplete: return WatchBattle();
        case eState::LoadMainMenu:
            LoadMainMenu();
            m_eState = eState::LoadPlayScene;
            return;
        case eState::LoadPlayScene:
            // Asked again on each frame until it has opened a battle or found the list empty.
            if (LoadPlayScene()) m_eState = eState::LoadComplete;
            return;
    }
}

void CTestCampaignMode::WatchBattle() {
    if (!IsTesting()) return;
    const CCampaignMode* battle = CCampaignMode::Instance();
    // Set again on each frame of play, so that a speed set elsewhere in the meantime does not
    // last.
    if (battle && battle->State == VORN::EMatchState::Playing &&
        battle->PlayingState == VORN::EMatchPlaying::Playing)
        engine::Frame::SetTimeScale(static_cast<float>(timeScale));
    // Exit is cleared as it is read, so that one request quits once. timeScale drops to 1 as well,
    // or the next frame of play would bring the fast motion back.
    if (!std::exchange(Exit, false)) return;
    timeScale = 1;
    engine::Frame::SetTimeScale(1);
    CMatchManager::Quit();
    fileOuput.close();
}

void CTestCampaignMode::LoadMainMenu() {
    engine::Frame::SetTimeScale(1);
    CAudioManager::Instance()->OnActionpharseEnd();
    CUxManager::Instance()->SwitchScene("MainMenuScene", "MainMenuPanel");
}

bool CTestCampaignMode::LoadPlayScene() {
    engine::Frame::SetTimeScale(1);
    if (engine::Scene::Name() != "MainMenuScene") return false;
    // True without a battle ends the run: the state moves on to LoadComplete, and no further scene
    // is opened.
    if (lsNodeInt.empty()) {
        fileOuput.close();
        return true;
    }
    // Removed before the node is looked up, so that an unknown one is not tried again forever.
    // With 101, 102 and 103 in the list, 103 is fought first and 101 last.
    const int nodeID = lsNodeInt.back();
    lsNodeInt.pop_back();
    CUserCache::SetGameMode(VORN::EGameMode::TestCampaign);
    CDataManager* data = CDataManager::Instance();
    data->LoadCampaignMatchInfo("test_campaign", CGameUtility::RandomInRange(0, Seeds), nodeID, lsHero,
                                nullptr);
    const std::shared_ptr<ZNodeInfo>& node = data->CampaignMatchInfo->NodeInfo;
    // A node that the table lacks has been logged; the next frame takes the next.
    if (!node) return false;
    CUxManager::Instance()->SwitchPlayScene(node->SceneID);
    strOutput += Format("*** {0}\n", nodeID);
    return true;
}

void CTestCampaignMode::Report(float currentTime) {
    if (!IsTesting()) return;
    strOutput += "Current time: " + engine::ToText(currentTime) + "\n";
    for (const CCharacter* character : CEntityManager::Instance()->OwnerCharacters)
        strOutput += Format("Character {0} {1}\n", character->Name(), character->GetHealth());
    // The exchange empties strOutput for the next report, and endl flushes the file, so that a run
    // cut short keeps what was reported before.
    fileOuput << std::exchange(strOutput, "") << std::endl;
}
