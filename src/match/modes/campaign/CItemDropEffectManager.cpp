/*
 * Hides the rewards rolled by the server among the enemies and hands them out as those enemies
 * fall. The mode's events drive it: after loading, items and gold are assigned to carriers by
 * UDID; during the fight, each dead carrier gives up its gold at once and leaves its items as a
 * treasure to tap. When a piece is cleared, whatever still lies there is collected without a tap.
 * The counters receive every gain, and the list of effects lets the mode give them back to the
 * pool.
 */
#include "match/modes/campaign/CItemDropEffectManager.h"

#include "battle/control/input/FieldRays.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/BattleLayers.h"
#include "core/CGameUtility.Battle.h"
#include "core/CGameUtility.Random.h"
#include "engine/Json.h"
#include "engine/device/Input.h"
#include "engine/scene/Animator.h"
#include "engine/templates/Template.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "match/modes/campaign/DropCounters.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"

using engine::Collider;
using engine::SceneObject;

namespace {

constexpr uint16_t CoinsParticle = 314, TreasureParticle = 315;

// Any enemy of any piece; none when the piece that was drawn has nobody.
const CCharacter* DrawCarrier() {
    // Starts from 1, as entry 0 stands for no fought piece.
    CEntityManager* entities = CEntityManager::Instance();
    const int piece = CGameUtility::RandomInRange(1, static_cast<int>(entities->ListEnemyByPiece.size()));
    return CGameUtility::RandomInArray(*entities->GetEnemies(piece, false));
}

// HideGold() depends on this: with no enemies at all, its loop would draw forever. The size is
// tested first because the search starts at the second entry.
bool HasCarriers() {
    const auto& pieces = CEntityManager::Instance()->ListEnemyByPiece;
    return pieces.size() > 1 && std::any_of(pieces.begin() + 1, pieces.end(),
                                            [](const auto& enemies) { return !enemies.empty(); });
}

engine::Bound<Collider> BoxOf(SceneObject* treasure) { return engine::May<Collider>(treasure, "//Cube"); }

// None unless the pointer is over a treasure.
const Collider* BoxUnderPointer() {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return nullptr;
    const auto hit = CastOnLayer(camera->RayThrough(PointerOnScreen()), BattleLayers::Treasure);
    return hit ? hit->collider : nullptr;
}

}  // namespace

// Subscribing here means the mode must build the manager before raising OnSetRandomReward. The
// received-item event goes straight to the counters, which need nothing from the manager for it.
CItemDropEffectManager::CItemDropEffectManager(CCampaignMode& mode)
    : mCampaignMode(mode), mCounters(std::make_unique<DropCounters>()) {
    mode.OnSetRandomReward.Add(this, &CItemDropEffectManager::OnSetRandomReward);
    mode.OnUpdateItemDropEffect.Add(this, &CItemDropEffectManager::OnUpdateItemDropEffect);
    mode.OnUpdateControl.Add(this, &CItemDropEffectManager::OnUpdateControl);
    mode.OnAutoCollectTreasure.Add(this, &CItemDropEffectManager::OnAutoCollectTreasure);
    mode.OnUpdateReceivedItemEffect.Add(mCounters.get(), &DropCounters::UpdateReceivedItemEffect);
}

CItemDropEffectManager::~CItemDropEffectManager() = default;

void CItemDropEffectManager::OnSetRandomReward() {
    engine::SharedJson& reward = CDataManager::Instance()->CampaignPreReward;
    const engine::Json* items = reward ? engine::Find(*reward, "ListItemID") : nullptr;
    if (!items) return;
    // Kept in a local, since the loop looks at pieces of this text through views. Each ID is
    // copied when it is given to a carrier.
    const std::string itemIDs = engine::Text(*items);
    for (const std::string_view itemID : engine::Split(itemIDs, '|')) {
        // Empty parts are skipped: "5||8" gives two items. One enemy may be drawn several times
        // and then carries several items in one treasure.
        const CCharacter* carrier = itemID.empty() ? nullptr : DrawCarrier();
        if (carrier) mCharItemDropDic[carrier->UDID()].emplace_back(itemID);
    }
    HideGold(engine::Get<int>(*reward, "Gold"));
    // The reward is used up, so a later call cannot hide it a second time.
    reward = nullptr;
}

// Splits the gold into random portions until none is left. If 10 remain and the draw gives 3, the
// portion is 4 and 6 remain; the added 1 makes every round take something. Portions for the same
// enemy add up, and a draw that finds nobody is simply repeated.
void CItemDropEffectManager::HideGold(int gold) {
    while (gold > 0 && HasCarriers()) {
        const CCharacter* carrier = DrawCarrier();
        if (!carrier) continue;
        const int portion = CGameUtility::RandomInRange(0, gold) + 1;
        mCharCoinDropDic[carrier->UDID()] += portion;
        gold -= portion;
    }
}

// Runs on every step of the fight and meets the same dead enemies again and again; each one pays
// only once, because its entry is taken out of the maps when it drops.
void CItemDropEffectManager::OnUpdateItemDropEffect(int pieceIndex) {
    for (CCharacter* enemy : *CEntityManager::Instance()->GetEnemies(pieceIndex, false)) {
        if (!enemy->IsDead()) continue;
        DropCoins(*enemy);
        DropTreasure(*enemy);
    }
}

void CItemDropEffectManager::DropCoins(CCharacter& enemy) {
    // extract() finds and removes the entry in one go, so the next step finds nothing for this
    // enemy.
    const auto hidden = mCharCoinDropDic.extract(enemy.UDID());
    if (!hidden) return;
    PlayEffect(CoinsParticle, enemy);
    mCounters->AddGold(hidden.mapped());
}

void CItemDropEffectManager::DropTreasure(CCharacter& enemy) {
    const auto hidden = mCharItemDropDic.extract(enemy.UDID());
    if (!hidden) return;
    const Treasure treasure{PlayEffect(TreasureParticle, enemy), hidden.mapped()};
    // Without an effect there is nothing to tap, so the items are counted right away.
    if (!treasure.effect) return Collect(treasure, false);
    treasure.effect->SetName("Treasure_" + engine::ToText(enemy.UDID()));
    // Collect() switches the box off, and a pooled effect may come back in that state, so it must
    // be switched on again to be tapped.
    BoxOf(treasure.effect)->SetEnabled(true);
    mTreasures.push_back(treasure);
}

// Remembers each effect for the mode, which returns them to the pool in its ClearParticle phase. A
// null effect is not listed, so the callers must test for it.
SceneObject* CItemDropEffectManager::PlayEffect(uint16_t particleID, CCharacter& enemy) {
    SceneObject* effect = CPoolerManager::Instance()->UseParticle(enemy.GetPosition(), particleID, 0, &enemy);
    if (effect) mUnclearParticleList.emplace_back(effect);
    return effect;
}

void CItemDropEffectManager::OnUpdateControl() {
    // Reacts only to the moment of pressing, so holding the pointer down does not collect one
    // treasure after another.
    if (!CGameUtility::isUpdateActionPhase || !engine::Input::PointerWentDown()) return;
    if (const Collider* box = BoxUnderPointer()) OnTapTreasure(box);
}

// Finds the treasure by comparing the very collider that was hit; a box that belongs to no waiting
// treasure is ignored. Collecting comes before erasing, as the entry is gone afterwards.
void CItemDropEffectManager::OnTapTreasure(const Collider* box) {
    const auto treasure =
        std::ranges::find(mTreasures, box, [](const Treasure& one) { return BoxOf(one.effect).Get(); });
    if (treasure == mTreasures.end()) return;
    Collect(*treasure, true);
    mTreasures.erase(treasure);
}

void CItemDropEffectManager::OnAutoCollectTreasure() {
    // The last enemy may have fallen in this very step.
    OnUpdateItemDropEffect(mCampaignMode.CurrentPieceIndex);
    // The list is emptied first and its old content walked through, so no treasure can be
    // collected twice.
    for (const Treasure& treasure : std::exchange(mTreasures, {})) Collect(treasure, false);
}

// Sets both flags each time, so exactly one is on and a reused effect keeps nothing from its last
// use. With its box off, a collected treasure no longer catches the pointer.
void CItemDropEffectManager::Collect(const Treasure& treasure, bool isTapped) {
    const auto animator = engine::May<engine::Animator>(treasure.effect, "//Item");
    animator->SetFlag("Tap", isTapped);
    animator->SetFlag("AutoTap", !isTapped);
    BoxOf(treasure.effect)->SetEnabled(false);
    for (const std::string& itemID : treasure.items) mCounters->AddItem(itemID);
}
