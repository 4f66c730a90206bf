/*
 * Draws the node and the selected party on the board, with a guess at how hard the fight will be.
 * FillNodeInfo draws it all for a new node and ends in SetPartyData, which the party arrows call
 * as well. The order inside SetPartyData matters: the party is saved first because the later steps
 * ask Parties for the selected one, and _LoadTeamParty has to sum mCurPartyPower before
 * _ShowNodeDifficulty divides by it.
 */
#include "ui/screens/campaign/CNodeInfoPanel.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "match/CGameplayConfig.h"
#include "model/campaign/CNodeDifficultyConfig.h"
#include "model/campaign/ZCampaign.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItemInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/CampaignNodes.h"
#include "ui/screens/common/Lobby.h"

using CLanguageManager::LoadKey;
using engine::ToText;

namespace {

constexpr size_t MostEnemies = 7, MostDrops = 7;

// Of a node's name, by the tab that shows it.
constexpr engine::Color TitleColors[] = {{0.95f, 0.82f, 0.19f}, {0.99f, 0.33f, 0.22f}, {0.45f, 1, 0.9f}};

// The color goes as text into the label's color tag, and textKey is looked up in the player's
// language.
struct Difficulty {
    std::string_view color, textKey;
};
constexpr Difficulty Easy{"#FFF5E6FF", "_nodeinfo_nodeDifficultyEasy"};
constexpr Difficulty Normal{"#FFF700FF", "_nodeinfo_nodeDifficultyNormal"};
constexpr Difficulty Hard{"#FF2F00FF", "_nodeinfo_nodeDifficultyHard"};

// "c3-241|c1-120"
int StrongestOf(std::string_view enemies) {
    // The number behind the dash counts, so the example above gives 241. An entry without a dash
    // is passed over and an unreadable number counts as 0, as does an empty list.
    int strongest = 0;
    for (const std::string_view enemy : engine::Split(enemies, '|')) {
        const std::vector<std::string_view> parts = engine::Split(enemy, '-');
        if (parts.size() > 1) strongest = std::max(strongest, engine::ParseNumber<int>(parts[1]).value_or(0));
    }
    return strongest;
}

}  // namespace

void CNodeInfoPanel::FillNodeInfo() {
    const auto title = Need<engine::Label>("EliteGroup/TextTitle");
    title->SetText(mNodeInfo->Name());
    // A tab beyond the table takes the last color: tab 5 is cut to index 2.
    title->SetColor(
        TitleColors[std::min<size_t>(CampaignNodes::TabOf(NodeID()), std::size(TitleColors) - 1)]);
    SetText("EliteGroup/Info", mNodeInfo->Description());
    SetText("EliteGroup/NodeCondition/RequiredEnergy", ToText(mNodeInfo->RequiredEnergy));
    const std::string land = "Land_" + ToText(mNodeInfo->Chapter);
    Need<engine::Image>("Land")->SetSprite(CUxAssetManager::LoadWorldMap(land));
    FillNodeStar();
    NodeBoard::ShowEnemies(mEnemies, *mNodeInfo, Need("EliteGroup/InfoView/EnemyInfo"), MostEnemies);
    _FillItems();
    CheckRaidStatus();
    SetGoButtonStatus();
    // A step of 0 stays on the selected party and only draws it.
    SetPartyData(0);
}

void CNodeInfoPanel::FillNodeStar() {
    const auto record = CampaignNodes::Progress().GetNode(NodeID());
    NodeBoard::ShowStars(Need("EliteGroup"), *mNodeInfo, record ? record->Star : ZCampaignNode::NoStars);
}

void CNodeInfoPanel::SetPartyData(int step) {
    const int count = Parties::Count();
    // Adding count keeps the sum from going below zero, so the arrows run in a circle: of 5
    // parties, one step back from index 0 gives (0 - 1 + 5) % 5 = 4, and one step on from 4 gives
    // 0. There must be at least one party.
    const int index = (Parties::SelectedIndex() + step + count) % count;
    // The party is stored unchanged. What matters is the index, which makes it the selected party
    // that the calls below read.
    Parties::Save(Parties::Load(index), index);
    SetText("EliteGroup/CharacterParty/txtParty",
            engine::Format("{0} {1}", LoadKey("_nodeinfo_partyTitle"), index + 1));
    _LoadTeamPartyIndicator();
    _LoadTeamParty();
    _ShowNodeDifficulty();
}

void CNodeInfoPanel::_LoadTeamPartyIndicator() {
    int place = 0;
    for (engine::SceneObject* dot : Need("EliteGroup/CharacterParty/PartyGrid")->Children()) {
        // The grid has its own number of dots, and those beyond the number of parties are hidden.
        dot->SetActive(place < Parties::Count());
        engine::Need(dot, "On").Show(place == Parties::SelectedIndex());
        engine::Need(dot, "Off").Show(place != Parties::SelectedIndex());
        ++place;
    }
}

void CNodeInfoPanel::_LoadTeamParty() {
    const Parties::Members party = Parties::Load(Parties::SelectedIndex());
    mCurPartyPower = 0;
    for (const std::string& id : party) {
        const auto member = Me().GetCharacter(id);
        // Has to come before Power() is read, so that the sum, and the strongest hero in GetRatioB
        // later, rest on current values.
        member->UpdatePower();
        mCurPartyPower += member->Power();
    }
    NodeBoard::ShowParty(mTeamParty, party, Need("EliteGroup/CharacterParty/Character"));
    Need("EliteGroup/CharacterParty/EmptyParty").Show(party.empty());
    // This is the look of the button only; OnClickGo refuses an empty party by itself.
    Need("EliteGroup/Go/Disable").Show(party.empty());
}

void CNodeInfoPanel::OnClickCharPartyChange() {
    Lobby::HideTutorial();
    CUxManager::Instance()->ShowPanelOfScene("TeamSelectionPanel");
}

// Weighs the node against the party, and its strongest enemy against the strongest hero.
void CNodeInfoPanel::_ShowNodeDifficulty() {
    CDataManager* tables = CDataManager::Instance();
    const auto& powers = tables->NodeDifficultyConfig()->NodePower;
    const auto power = powers.find(ToText(NodeID()));
    Need("EliteGroup/Mode").Show(power != powers.end());
    // A node that the table does not list gets no guess, and its place on the board stays hidden.
    if (power == powers.end()) return;

    const engine::Vector2 even = tables->GameplayConfig()->NodeDifficulty;
    // Stays Hard for a party without power, which also avoids a division by zero below.
    Difficulty difficulty = Hard;
    if (mCurPartyPower > 0) {
        const float ratio = static_cast<float>(power->second) / static_cast<float>(mCurPartyPower);
        // The mean of two ratios. A node of power 1200 against a party of 1000 gives 1.2; a
        // strongest enemy of 300 against a strongest hero of 375 gives 0.8; the effort is 1.0. If
        // even were 0.9 to 1.1, that would be Normal. Both bounds themselves still count as
        // Normal.
        const float effort = (ratio + GetRatioB()) * 0.5f;
        difficulty = effort < even.x ? Easy : effort <= even.y ? Normal : Hard;
    }
    SetText("EliteGroup/Mode/Text",
            engine::Format("<color={0}>{1}</color>", difficulty.color, LoadKey(difficulty.textKey)));
}

float CNodeInfoPanel::GetRatioB() const {
    const auto& enemies = CDataManager::Instance()->NodeDifficultyConfig()->NodeEnemyPowerDic;
    const auto found = enemies.find("camp_" + ToText(NodeID()));
    int strongest = 0;
    for (const std::string& id : Parties::Load(Parties::SelectedIndex()))
        strongest = std::max(strongest, Me().GetCharacter(id)->Power());
    // Covers a node without listed enemies, and a party that is empty or has no power, by which
    // the next line would divide.
    if (found == enemies.end() || strongest == 0) return 0;
    return static_cast<float>(StrongestOf(found->second)) / static_cast<float>(strongest);
}

void CNodeInfoPanel::OnClickInfoViewLeftOrRight() {
    // There are just two pages, so left and right both turn to the other one. Which page is open
    // is kept nowhere but in the scene.
    ShowInfo(!Need("EliteGroup/InfoView/ItemInfo")->IsActive());
}

void CNodeInfoPanel::ShowInfo(bool showsDrops) {
    Need("EliteGroup/InfoView/ItemInfo").Show(showsDrops);
    Need("EliteGroup/InfoView/EnemyInfo").Show(!showsDrops);
    SetText("EliteGroup/InfoView/txtInfo",
            LoadKey(showsDrops ? "_nodeinfo_txtItemInfo" : "_nodeinfo_txtEnemyInfo"));
}

// A gem names how rare it is behind its ID: "gem_3?7".
void CNodeInfoPanel::_FillItems() {
    const std::vector<std::string>& drops = mNodeInfo->ListDescriptionItemID;
    // Drops beyond MostDrops are not shown.
    const size_t count = std::min(drops.size(), MostDrops);
    NodeBoard::ShowCells(mItems, count, "SampleItemV2", Need("EliteGroup/InfoView/ItemInfo"));
    for (size_t place = 0; place < count; ++place) {
        const std::string& id = drops[place];
        const size_t sign = id.find('?');
        const bool isGem = id.find("gem") != std::string::npos;
        // "gem_3?7" is looked up as "gem_3" and gets the border "RareGem7". A gem without the sign
        // keeps its whole ID, because substr up to npos takes everything, and its border keeps the
        // sprite it has.
        const auto item = CDataManager::Instance()->GetItemInfo(isGem ? id.substr(0, sign) : id);
        // An ID that the tables do not know hides its cell, and the cells after it keep their own
        // drops.
        mItems[place].Show(item != nullptr);
        if (!item) continue;
        const auto border = engine::Need<engine::Image>(mItems[place], "Border");
        border.Show(isGem);
        if (isGem && sign != std::string::npos)
            border->SetSprite(CUxAssetManager::LoadAvatar("RareGem" + id.substr(sign + 1)));
        engine::Need<engine::Image>(mItems[place], "Image")
            ->SetSprite(CUxAssetManager::LoadAvatar(item->AvatarID));
    }
}
