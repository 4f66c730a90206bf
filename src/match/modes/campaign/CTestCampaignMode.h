#pragma once

#include "engine/scene/Component.h"

#include <fstream>
#include <string>
#include <vector>

// For developers: fights the nodes of "Configs/Campaign/TestCampaign" one after the other, unattended, in
// fast motion and without telling the server.
class CTestCampaignMode final : public engine::Component {
public:
    static CTestCampaignMode* Instance();
    static void DestroyInstance();

    // Reads the configuration and begins a new "TestCampaign.txt". The first node starts from the lobby.
    void Prepare();
    // A battle is over.
    void NextTest() { m_eState = eState::LoadMainMenu; }
    // Writes the nodes that were begun since the last report, and the health of the team.
    void Report(float currentTime);

    const std::vector<std::string>& GetSelectedHeroIDs() const { return lsHero; }
    const std::vector<std::string>& GetSelectedPetIDs() const { return lsPet; }

    // Stops the run by pausing its battle.
    bool Exit = false;

protected:
    void FrameStep(float seconds) override;

private:
    enum class eState { LoadMainMenu, LoadPlayScene, LoadComplete };

    void LoadConfig();
    void WatchBattle();
    static void LoadMainMenu();
    // False while the lobby is not there yet.
    bool LoadPlayScene();

    eState m_eState = eState::LoadComplete;
    int timeScale = 1;
    std::vector<std::string> lsHero, lsPet;
    std::vector<int> lsNodeInt;  // the last is fought next
    std::string strOutput;
    std::ofstream fileOuput;
};
