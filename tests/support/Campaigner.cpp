/*
 * Fights campaign battles without the menus. The constructor logs in with an account made from the
 * Party; Enter or EnterOffline then loads the match info, and March switches to the node's scene
 * and waits for piece 1. The other methods need that battle: ClearPiece fells enemies, and
 * WaitForPiece lets the game go on to the piece after them.
 */
#include "support/Campaigner.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "data/CUserCache.h"
#include "devserver/DevServer.h"
#include "devserver/game/world/World.h"
#include "match/CMatchManager.h"
#include "match/MatchRecords.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "model/nodes/ZNodeInfo.h"
#include "session/connection/ZResponse.h"
#include "support/LogIn.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"

namespace {

constexpr float LongestBattle = 240;

void LogInWith(Player& player, const Party& party) {
    // For node 20002 this is 20001, so the party's own node is still to be won.
    Profile profile = Profile().Level(party.level).Won(party.node - 1);
    if (party.isInTutorial) profile.Set("Tutorial", "1");
    for (const std::string& id : party.members) profile.Hero(id, party.level);
    if (party.change) profile.With(party.change);
    // The hook keeps its own copy of the profile, since it outlives this function.
    player.Server().GameWorld().onNewPlayer = [profile](devserver::Player& account) {
        profile.ApplyTo(account);
    };
    // The server keeps its players for the whole test.
    static int guests = 0;
    // The names run guest1, guest2 and so on. The profile is applied only to new players, so a
    // name the server knows already would not get it.
    LogIn(player, "guest" + engine::ToText(++guests));
}

template <class T>
T& Existing(T* found) {
    // Throws instead of noting a failure, because the callers return a reference and would have
    // none to give.
    if (!found) throw std::runtime_error("the battle has no such thing");
    return *found;
}

}  // namespace

Campaigner::Campaigner(Party party)
    : Player("MainMenuScene", [&] { LogInWith(*this, party); }), mParty(std::move(party)) {}

Campaigner& Campaigner::Enter() {
    bool isPrepared = false;
    const auto prepare = [&](int error, const ZClientV2::ZResponse* answer) {
        ASSERT_TRUE(error == 0 && answer) << "The server refuses the battle: " << error;
        Prepare(engine::Get<std::string>(*answer->Data, "_id"), engine::Get<int>(*answer->Data, "seed"),
                mParty.node);
        isPrepared = true;
    };
    CCampaignMode::OnCampaignRequestMatch(mParty.node, mParty.members, {}, {this, prepare});
    WaitUntil([&] { return isPrepared; });
    // A refusal leaves the callback before isPrepared is set, so no scene is switched when the
    // wait ends.
    return isPrepared ? March() : *this;
}

Campaigner& Campaigner::EnterOffline(int seed, std::optional<int> nodeID, std::string_view layout) {
    Prepare("offline", seed, nodeID.value_or(mParty.node));
    std::shared_ptr<ZNodeInfo>& node = CDataManager::Instance()->CampaignMatchInfo->NodeInfo;
    // The node's info is shared, so it is copied before LogicID changes. Otherwise everybody else
    // who holds it would see the new layout.
    node = std::make_shared<ZNodeInfo>(*node);
    if (!layout.empty()) node->LogicID = layout;
    return March();
}

void Campaigner::Prepare(std::string matchID, int seed, int nodeID) const {
    CUserCache::SetGameMode(mParty.gameMode);
    CDataManager::Instance()->LoadCampaignMatchInfo(std::move(matchID), seed, nodeID, mParty.members,
                                                    nullptr);
}

Campaigner& Campaigner::March() {
    CUxManager::Instance()->SwitchPlayScene(CDataManager::Instance()->CampaignMatchInfo->NodeInfo->SceneID);
    return WaitForPiece(1);
}

Campaigner& Campaigner::WaitForPiece(int piece) {
    // Waits for exactly this piece. One that has already gone by isn't matched, so pieces have to
    // be awaited in order.
    WaitUntil([=] { return CMatchManager::IsPlaying() && CMatchManager::Mode()->CurrentPieceIndex == piece; },
              LongestBattle);
    return *this;
}

Campaigner& Campaigner::ClearPiece() {
    for (CCharacter* enemy : *CEntityManager::Instance()->GetEnemies(Battle().CurrentPieceIndex, false))
        enemy->SetHealth(0);
    return *this;
}

Campaigner& Campaigner::SkipToPiece(int piece) {
    // From piece 1, SkipToPiece(3) clears 1, waits for 2, clears 2 and waits for 3, whose enemies
    // still stand. Nothing happens when that piece has been reached already.
    for (int next = Battle().CurrentPieceIndex + 1; next <= piece; ++next) ClearPiece().WaitForPiece(next);
    return *this;
}

Campaigner& Campaigner::FightToTheEnd() {
    WaitUntil(CMatchManager::IsEnding, LongestBattle);
    return *this;
}

CCampaignMode& Campaigner::Battle() const { return Existing(CCampaignMode::Instance()); }

CCharacter& Campaigner::Fighter(std::string_view id) const {
    return Existing(CCharacter::From(CEntityManager::Instance()->FindEntityByName(id)));
}

CCharacter& Campaigner::Fighter(uint16_t index) const {
    return Existing(CEntityManager::Instance()->FindEntityByIndex(index));
}
