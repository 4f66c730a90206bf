/*
 * Answers the node boards' questions about a campaign node, fills their grids with cells, and
 * sends raids and resets of elite tries to the server. The answers are worked out on each call
 * from the player's profile, his progress and the tables, and nothing is cached here. HasTries and
 * HasEnergyFor only answer, while CheckNodeUnlocked and CheckEnergy also open a dialog or the shop
 * before they return false. Raids and resets both go through Ask, which lets the caller redraw
 * after either answer.
 */
#include "ui/screens/campaign/NodeBoard.h"

#include "battle/entities/character/CCharacterData.h"
#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "match/CGameplayConfig.h"
#include "model/account/ZVIP.h"
#include "model/campaign/ZCampaign.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/audio/ScreenSounds.h"
#include "presentation/pools/CPoolerManager.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/campaign/CRaidPopup.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/CampaignNodes.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Format;

namespace NodeBoard {

namespace {

const ZGeneralInfo::CampaignInfo& Rules() { return CDataManager::Instance()->GeneralInfo().Campaign; }

// Creeps have no row among the heroes. False for one who is not known at all.
bool ShowFace(CUxButtonCharacter& portrait, const std::string& characterID) {
    // SetInfo gets whatever the heroes' table returns, and Info() then tells whether it was a
    // hero. Only when it was not are the avatar and the element taken from the character's own
    // data.
    CDataManager* tables = CDataManager::Instance();
    portrait.Init();
    portrait.SetInfo(tables->GetCharacterInfo(characterID));
    if (portrait.Info()) return true;
    const auto creep = tables->GetCharacterData(characterID, false);
    if (!creep) return false;
    portrait.SetAvatar(creep->GetAvatarID());
    portrait.SetElement(creep->GetElemental());
    return true;
}

// The lists of figures may be shorter than the list of enemies, and a figure that is missing
// counts as 1. With {3, 4}, index 1 gives 4 and index 2 gives 1.
int FigureAt(const std::vector<int>& figures, size_t index) {
    return index < figures.size() ? figures[index] : 1;
}

void ShowRaidResult() {
    const auto popup = ShowPopup<CRaidPopup>("RaidPopup");
    // The title counts the rewards that the profile holds, not the battles that were asked for.
    const size_t battles = Me().ListRewardJson().size();
    if (popup) popup->SetTitle(LoadKey("_nodeinfo_txtRaidBattles", battles));
}

void Ask(EOnlineAction action, const engine::JsonObject& arguments, const engine::Callback<>& accepted,
         const engine::Callback<>& redraw) {
    using Answer = ZClientV2::ZResponse;
    // Both callbacks are captured by value, since the caller's references may be gone when the
    // answer comes. `accepted` runs before `redraw`, so the board is drawn with whatever it has
    // changed.
    const auto done = [accepted, redraw](const Answer&) {
        accepted();
        redraw();
    };
    const auto refused = [redraw](const Answer& answer) {
        Dialogs::ShowRefusal(answer);
        redraw();
    };
    AskServer(action, arguments,
              UxWork::Sort(UxWait::WithSpinner(), {UxWait::Keeper(), done}, {UxWait::Keeper(), refused}));
}

}  // namespace

int NumOfEliteTabs() {
    const auto config = CDataManager::Instance()->GameplayConfig();
    return config ? config->NumOfEliteTabs : 0;
}

bool IsElite(const ZNodeInfo& node) { return node.Type == VORN::ENodeType::Campaign_Elite; }

// The result is null for a normal node and may be null for an elite, so callers have to test it
// before they read tries from it.
std::shared_ptr<ZCampaignEliteNode> TriesOf(const ZNodeInfo& node) {
    return IsElite(node) ? CampaignNodes::Progress().GetEliteNode(node._ID) : nullptr;
}

// A normal node has no limit. An elite needs both a record and at least one turn left in it.
bool HasTries(const ZNodeInfo& node) {
    const auto tries = TriesOf(node);
    return !IsElite(node) || (tries && tries->Turn > 0);
}

std::string TurnsText(const ZNodeInfo& node) {
    const auto tries = TriesOf(node);
    if (!tries) return "";
    return Format("{0} ({1}/{2})", LoadKey("_nodeinfo_turnRemainingValue"), tries->Turn,
                  Rules().EliteDefaultTurn);
}

std::optional<int> GetEliteResetCost(const ZNodeInfo& node) {
    const auto tries = TriesOf(node);
    const auto vip = ZVIP::InfoOfPlayer();
    // An empty list of costs has to leave here: `last` would be -1 below, and std::clamp must not
    // get an upper bound under its lower one.
    if (!tries || !vip || vip->EliteResetCosts.empty()) return std::nullopt;
    const int last = static_cast<int>(vip->EliteResetCosts.size()) - 1;
    // ResetTimes counts down, so the difference is the number of resets already bought. With 3 a
    // day and 2 left, `used` is 1 and the second cost applies. When the list is shorter than the
    // number of resets, its last cost goes on applying: 5 used with two costs gives index 1.
    const int used = std::clamp(vip->EliteResetTime - tries->ResetTimes, 0, last);
    return vip->EliteResetCosts[static_cast<size_t>(used)];
}

engine::Bound<> TakeCell(std::string_view name, engine::SceneObject* grid) {
    const engine::Bound<> cell = CPoolerManager::Instance()->UseUx(name);
    cell->SetParent(grid);
    return cell;
}

void ShowStars(engine::SceneObject* holder, const ZNodeInfo& node, int stars) {
    for (int index = 0; index < ZCampaignNode::MostStars; ++index) {
        const auto star = engine::Need<engine::Image>(holder, "Star_" + engine::ToText(index));
        // A count of 2 lights stars 0 and 1 and leaves star 2 dark. 0 shows them all dark, and -1
        // hides them all.
        star.Show(stars >= 0);
        star->SetSprite(IsElite(node) ? CUxAssetManager::LoadEliteStarStatus(index < stars,
                                                                             CampaignNodes::TabOf(node._ID))
                                      : CUxAssetManager::LoadStarStatus(index < stars));
    }
}

void ShowParty(Portraits& cells, const Parties::Members& party, engine::SceneObject* grid) {
    // This has to come before the loop, because it grows `cells` until each index below exists.
    // Cells left over from a larger party are hidden and kept for later.
    ShowCells(cells, party.size(), "SampleHeroV2", grid);
    for (size_t index = 0; index < party.size(); ++index) {
        cells[index]->Init();
        cells[index]->SetData(Me().GetCharacter(party[index]));
    }
}

void ShowEnemies(Portraits& cells, const ZNodeInfo& node, engine::SceneObject* grid, size_t most) {
    const std::vector<std::string>& enemies = node.ListDescriptionCharacterID;
    // The limit of the caller may be larger than the list, as its default is, and then the whole
    // list is shown.
    const size_t count = std::min(enemies.size(), most);
    ShowCells(cells, count, "SampleHeroV2", grid);
    for (size_t index = 0; index < count; ++index) {
        const engine::Bound<CUxButtonCharacter>& portrait = cells[index];
        // An enemy that no table knows hides its cell but keeps its index, so the figures of those
        // after it still match. The next call shows the cell again through ShowCells before this
        // line decides anew.
        portrait.Show(ShowFace(*portrait, enemies[index]));
        portrait->SetQuality(FigureAt(node.ListDescriptionCharacterQuality, index));
        portrait->SetStar(FigureAt(node.ListDescriptionCharacterStar, index));
        portrait->SetGrade(FigureAt(node.ListDescriptionCharacterGrade, index));
    }
}

bool CheckTeamFull(const Parties::Members& party) {
    // A kind is full when all its places are taken or when the player has no more to put there.
    // With 5 places, 3 chosen of 3 owned are enough, but 3 of 8 are not. A player without pets
    // passes for pets, as 0 >= 0.
    const auto fills = [](const Parties::Members& chosen, const ZUserProfile::Characters& owned, int places) {
        return chosen.size() >= owned.size() || std::ssize(chosen) >= places;
    };
    return fills(Parties::HeroesOf(party), Me().ListHero(), Rules().MaxNumHero) &&
           fills(Parties::PetsOf(party), Me().ListPet(), Rules().MaxNumPet);
}

bool HasEnergyFor(const ZNodeInfo& node, int battles) {
    // Energy is needed for the whole series at once: 3 battles at 6 each need 18.
    return Me().Energy().Quantity() >= battles * node.RequiredEnergy;
}

bool CheckNodeUnlocked(const ZNodeInfo& node) {
    const auto isUnmet = [&node](const std::pair<const int, int>& constraint) {
        // Each constraint pairs another node's ID with the stars that it must have. If 3 are asked
        // and the record shows 2, it is unmet, and one such pair is enough to refuse.
        const auto& [nodeID, stars] = constraint;
        const auto record = CampaignNodes::Progress().GetNode(nodeID);
        return Me().Level() < node.RequiredLevel || (record && record->Star < stars);
    };
    if (!TriesOf(node) || std::ranges::none_of(node.Constraint, isUnmet)) return true;

    TellConstraint(node, "_nodeinfo_nodeConstraintTitle", "_main_btnClose");
    return false;
}

bool CheckEnergy(const ZNodeInfo& node, int battles) {
    // The answer stays false even if the player then buys energy, so the caller has to check again
    // afterwards.
    if (HasEnergyFor(node, battles)) return true;
    CShopChangeCurrencyPopup::SellOne("exchangeEnergy");
    return false;
}

void TellConstraint(const ZNodeInfo& elite, std::string_view titleKey, std::string_view closeKey) {
    const int tab = CampaignNodes::TabOf(elite._ID);
    // Elite tabs after the first have their own text. Both texts get the same arguments in the
    // same order: level, tab, stars.
    const std::string why =
        LoadKey(tab > 1 ? "_nodeinfo_unavailableEliteTabContent2" : "_nodeinfo_unavailableEliteTabContent1");
    // Only the first constraint is told to the player, and 0 stands in when there is none.
    const int stars = elite.Constraint.empty() ? 0 : elite.Constraint.begin()->second;
    Dialogs::RefuseWithButton(LoadKey(titleKey, tab), Format(why, elite.RequiredLevel, tab, stars), closeKey);
}

void OnCampaignRaid(const Node& node, int battles, const engine::Callback<>& redraw) {
    // The level is read now, before the request goes out, so that the report carries the level at
    // which the energy was spent, even if the raid raises it. The shared pointer keeps the node
    // alive until the answer.
    const auto raided = [node, battles, level = CAnalyticTrackingMethod::LevelText()] {
        CAnalyticTrackingMethod::SendEnergyOutUseAnalyticReport(battles, *node, level);
        ShowRaidResult();
    };
    Ask(EOnlineAction::CampaignRaid, {{"nodeID", node->_ID}, {"quantity", battles}},
        {UxWait::Keeper(), raided}, redraw);
}

void OnEliteCampaignReset(const Node& elite, int cost, const engine::Callback<>& redraw) {
    // `cost` serves the report alone. The request carries only the node's ID, so the price is not
    // sent. Neither the sound nor the report happens on a refusal.
    const auto bought = [elite, cost] {
        PlayUiSound("sfx_coins");
        CAnalyticTrackingMethod::SendDiamondOutCampaignEliteTicketAnalyticReport(*elite, cost);
    };
    Ask(EOnlineAction::CampaignEliteReset, {{"nodeID", elite->_ID}}, {UxWait::Keeper(), bought}, redraw);
}

}  // namespace NodeBoard
