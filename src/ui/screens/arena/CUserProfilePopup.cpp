/*
 * Fills in a player's card and leads from it to a duel. SetData keeps the name, OnClickPK has it
 * looked up if the arena is open and a ticket is left, and Fight hands the profile that was found
 * to the next popup by way of the data manager.
 */
#include "ui/screens/arena/CUserProfilePopup.h"

#include "model/account/ZUserVCard.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/screens/arena/Challenges.h"
#include "ui/screens/common/Lobby.h"

void CUserProfilePopup::OnInit() {
    CloseWith({"Dim", "Panel/Exit"});
    OnTap("Panel/PK", &CUserProfilePopup::OnClickPK);
}

void CUserProfilePopup::SetData(const std::shared_ptr<const ZUserVCard>& card) {
    if (!card) return Close();
    mName = card->Name;
    SetText("Panel/Info/Name", engine::Plain(card->Name));
    SetText("Panel/Info/Guild/Text", engine::Plain(card->GuildName));
    Need("Panel/Info/Guild").Show(!card->GuildName.empty());
    SetText("Panel/Info/VIP/Text", engine::ToText(card->VIP));
    const auto portrait = CUxButtonUser::FindOrTake(Need("Panel/Info/Avatar"));
    portrait->SetEnable(false);
    portrait->SetData(card);
    portrait->Refresh();
}

void CUserProfilePopup::OnClickPK() {
    if (!Lobby::Admit("Unlock_Arena")) return;
    if (Me().PkTicket() > 0)
        return Challenges::LookUp(mName,
                                  Own<const std::shared_ptr<ZUserProfile>&>(&CUserProfilePopup::Fight));
    Challenges::OfferTickets();
}

void CUserProfilePopup::Fight(const std::shared_ptr<ZUserProfile>& opponent) {
    // Has to be set before the popup is shown, as CArenaV1FightPopup reads FakeProfileB when it is
    // entered.
    CDataManager::Instance()->FakeProfileB = opponent;
    Close();
    Lobby::ShowPopupOnTop("ArenaV1FightPopup");
}
