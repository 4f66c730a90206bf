/*
 * Shows the pack and level that the user cache names and starts a battle there. OnEnter resolves
 * them through _Refresh into mPackInfo, mLevelInfo and mNode, which later steps dereference
 * without a check, so a failed _Refresh leads straight back. The party lives in the cache under
 * its pack, not in the panel. A tap on Fight passes the checks of OnClickFight and the gem check,
 * is sent by OnCrusadeStart, and ends in _OnCrusadeStartComplete, which loads the match and
 * switches the scene.
 */
#include "ui/screens/crusade/CCrusadeNodeInfoPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "match/MatchRecords.h"
#include "model/heroes/ZCharacter.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/TeamRow.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/TicketBlock.h"
#include "ui/screens/teams/StartedMatch.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

constexpr engine::Color Met{1, 0.9607843f, 0.9019608f, 1}, Unmet{1, 0.11764706f, 0, 1};

}  // namespace

// Defined here because the header merely declares TicketBlock, and unique_ptr needs the whole type
// to destroy it.
CCrusadeNodeInfoPanel::CCrusadeNodeInfoPanel() = default;
CCrusadeNodeInfoPanel::~CCrusadeNodeInfoPanel() = default;

void CCrusadeNodeInfoPanel::OnInit() {
    const TicketBlock::Ticket ticket{"CrusadeTicket", "_cs_titleWaitingTime", "_cs_contentWaitingTime",
                                     "Challenge"};
    mBlock = std::make_unique<TicketBlock>(Need("Panel"), ticket, "//BlockTime", "//Price");
    OnTap("Panel//Change", &CCrusadeNodeInfoPanel::OnClickChange);
    OnTap("Panel//Fight", &CCrusadeNodeInfoPanel::OnClickFight);
}

void CCrusadeNodeInfoPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Energy, Diamond, CrusadeTicket}, Own(&CCrusadeNodeInfoPanel::OnBack));
    if (!_Refresh()) return OnBack();
    mBlock->Refresh();
}

bool CCrusadeNodeInfoPanel::_Refresh() {
    // Each lookup depends on the one before, so a single test of mNode covers a missing pack,
    // level or node.
    mPackInfo = CDataManager::Instance()->GetCrusadePackageInfo(CUserCache::GetCrusadePack());
    mLevelInfo = mPackInfo ? mPackInfo->GetLevelInfo(CUserCache::GetCrusadePackLevel()) : nullptr;
    mNode = mLevelInfo ? mLevelInfo->NodeInfo() : nullptr;
    if (!mNode) return false;
    SetText("Panel//Title", mNode->Name());
    SetText("Panel//Description", mNode->Description());
    SetText("Panel//Energy", engine::ToText(mNode->RequiredEnergy));
    if (const auto requirement = mPackInfo->RequirementInfo())
        SetText("Panel//Requirement", requirement->Description());
    ShowParty();
    ShowRewards();
    return true;
}

// Whoever has left the player leaves the party, too.
void CCrusadeNodeInfoPanel::ShowParty() {
    IDs party = CUserCache::GetCrusadeTeamAttack(mPackInfo->_Pack);
    std::erase_if(party, [](const std::string& id) { return !Me().GetCharacter(id); });
    // The cleaned party is stored before it is shown, so that OnClickFight later reads the same
    // heroes.
    CUserCache::SetCrusadeTeamAttack(mPackInfo->_Pack, party);
    ShowTeam(Need("Panel//Characters"), Me().GetListCharacter(party));
    Need("Panel//Empty").Show(party.empty());
    _CheckRequirement(party);
}

// The picture of a gem may name how rare it is: "ava_gem_fire?3".
void CCrusadeNodeInfoPanel::ShowRewards() const {
    const std::vector<std::string>& pictures = mLevelInfo->RewardAvatars;
    const auto cells = Need("Panel//Reward")->Children();
    for (size_t place = 0; place < cells.size(); ++place) {
        const std::string words = place < pictures.size() ? pictures[place] : "";
        // "ava_gem_fire?3" has its mark at 12: the picture is "ava_gem_fire" and the border
        // "RareGem3". Without a mark, find gives npos, the whole name is loaded and the border is
        // hidden. A place past the list gets an empty name.
        const size_t mark = words.find('?');
        engine::Sprite* picture = CUxAssetManager::LoadAvatar(words.substr(0, mark));
        cells[place]->SetActive(picture != nullptr);
        engine::Need<engine::Image>(cells[place], "Image")->SetSprite(picture);
        const auto border = engine::Need<engine::Image>(cells[place], "Border");
        border.Show(mark != words.npos);
        if (mark != words.npos)
            border->SetSprite(CUxAssetManager::LoadAvatar("RareGem" + words.substr(mark + 1)));
    }
}

bool CCrusadeNodeInfoPanel::_CheckRequirement(const IDs& party) {
    const auto requirement = mPackInfo->RequirementInfo();
    // Without a requirement, whatever party there is will do, even an empty one.
    const bool isMet = !requirement || requirement->CheckRequirement(Me().GetListCharacter(party));
    Need<engine::Label>("Panel//Requirement")->SetColor(isMet ? Met : Unmet);
    Need<CUxButton>("Panel//Fight")->SetUsable(isMet);
    return isMet;
}

void CCrusadeNodeInfoPanel::OnClickChange() { ShowPanel("CrusadeAttackTeamSelection2DPanel"); }

void CCrusadeNodeInfoPanel::OnClickFight() {
    // The order decides what the player is told first: the wait, a missing ticket, missing energy,
    // then the party. An empty party leads to the selection instead of a refusal.
    if (!mBlock->Admit()) return;
    if (Me().CrusadeTicket() <= 0) return CShopChangeCurrencyPopup::SellOne("exchangeCrusade");
    if (Me().Energy().Quantity() < mNode->RequiredEnergy)
        return CShopChangeCurrencyPopup::SellOne("exchangeEnergy");
    const IDs party = CUserCache::GetCrusadeTeamAttack(mPackInfo->_Pack);
    if (party.empty()) return OnClickChange();
    // Asked again, though the button was set by the same test, since the party is read anew from
    // the cache.
    if (!_CheckRequirement(party)) return;
    // The party is copied into the callback, which may run after this method has returned.
    ItemViews::MindTheGems(Own([this, party] { OnCrusadeStart(party); }));
}

void CCrusadeNodeInfoPanel::OnCrusadeStart(const IDs& party) {
    Send(EOnlineAction::CrusadeStart,
         {{"pack", mPackInfo->_Pack},
          {"level", mLevelInfo->_Level},
          {"attackChars", engine::Join(party, "_")}},
         &CCrusadeNodeInfoPanel::_OnCrusadeStartComplete, &CCrusadeNodeInfoPanel::Refuse);
}

void CCrusadeNodeInfoPanel::Refuse(const Answer& answer) {
    constexpr int IsOver = 4090, NoProfile = 4091;
    if (answer.Error == IsOver)
        return Dialogs::Refuse("_main_txtTitleGameSessionExpiredTitle",
                               LoadKey("_main_txtTitleGameSessionExpiredContent"));
    if (answer.Error == NoProfile)
        return Dialogs::Refuse("_as_titleMissingAssaultProfile", LoadKey("_as_contentMissingAssaultProfile"));
    Dialogs::ShowRefusal(answer);
}

void CCrusadeNodeInfoPanel::_OnCrusadeStartComplete(const Answer& answer) {
    const engine::Json* told = answer.ProfilePart("CrusadeV2Match");
    const std::optional<StartedMatch> match = told ? StartedMatch::Read(*told) : std::nullopt;
    // Without a readable match the mode, the stored party and the scene stay as they are.
    if (!match) return;
    CUserCache::SetGameMode(VORN::EGameMode::Crusade);
    // The party in the answer replaces the stored one, so the next visit starts from the heroes of
    // this match.
    CUserCache::SetCrusadeTeamAttack(mPackInfo->_Pack, match->team);
    CDataManager* data = CDataManager::Instance();
    data->CampaignPreReward = nullptr;
    data->LoadCampaignMatchInfo(match->id, match->seed, mLevelInfo->NodeID, match->team, match->me);
    // The scene comes from what LoadCampaignMatchInfo left in the shared data, so without node
    // info the panel stays.
    if (data->CampaignMatchInfo && data->CampaignMatchInfo->NodeInfo)
        CUxManager::Instance()->SwitchPlayScene(data->CampaignMatchInfo->NodeInfo->SceneID);
}

void CCrusadeNodeInfoPanel::OnBack() { CUxManager::Instance()->GoBack(); }
