/*
 * Fills a row of places with the player cards of the strongest teams, by rank. Update draws what
 * the card manager already has and sends one query for the rest; the answer calls Update again to
 * draw the newcomers. mAsked remembers the IDs already asked for, which keeps that circle from
 * going on when a card does not come.
 */
#include "ui/screens/lobby/PowerStrip.h"

#include "data/CLanguageManager.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"
#include "features/cards/ZVCardManager.h"
#include "model/account/AvatarRows.h"
#include "model/account/ZUserVCard.h"
#include "model/leaderboards/ZLeaderboard.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/PlayerPicture.h"

using engine::Need;

namespace {

constexpr int LongestName = 14;

// Without a card the place is hidden.
void Show(engine::SceneObject* place, const ZUserVCard* card) {
    place->SetActive(card != nullptr);
    if (!card) return;
    ShowPlayerPicture(place, card->AvatarInfo().get(), card->FrameInfo().get());
    Need<engine::Label>(place, "Name")->SetText(engine::Plain(engine::Cut16(card->Name, LongestName)));
    Need<engine::Label>(place, "Vip")
        ->SetText(CLanguageManager::LoadKey("txtVIP") + " " + engine::ToText(card->VIP));
}

}  // namespace

void PowerStrip::Bind(engine::SceneObject* ranks) {
    mRanks = ranks;
    mAsked.clear();
    for (engine::SceneObject* place : mRanks->Children()) Show(place, nullptr);
}

void PowerStrip::Update() {
    ZVCardManager* cards = ZServerManager::Find<ZVCardManager>();
    const ZLeaderboard::IDs ids = Me().Leaderboard().GetTeamPowerIDs(mRanks->ChildCount());
    ZLeaderboard::IDs wanted;
    for (engine::SceneObject* place : mRanks->Children()) {
        // A place's position among its siblings is its rank, counted from 0; places beyond the end
        // of the list are hidden.
        const auto rank = static_cast<size_t>(place->SiblingIndex());
        const auto card = rank < ids.size() ? cards->GetExistedUserVCard(ids[rank]) : nullptr;
        Show(place, card.get());
        if (card) {
            // Cards grow old and go, and are asked for again.
            mAsked.erase(card->_ID);
        } else if (rank < ids.size() && mAsked.insert(ids[rank]).second) {
            wanted.push_back(ids[rank]);
        }
    }
    if (wanted.empty()) return;
    // Say A is at hand and B and C are asked for. If only B comes, the new Update shows it, and C,
    // still in mAsked, is not asked for again. A failure only forgets the IDs; the next call of
    // Update asks.
    cards->QueryUserVCards(wanted, {this, [this](const ZVCardManager::Found<ZUserVCard>& found) {
                                        // A query that has failed is made again.
                                        found.response ? Update() : mAsked.clear();
                                    }});
}
