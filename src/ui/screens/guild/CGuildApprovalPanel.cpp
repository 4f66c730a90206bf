/*
 * Keeps the list of people who have applied to the guild. Opening the tab loads the guild, then
 * the candidates' cards, then fills the rows; while the list is empty a timer repeats the look.
 * Accepting or rejecting sends a request, and its success ends in _RemoveCandidate, which takes
 * the person out of both mListVCard and the rows, so that the two stay in step.
 */
#include "ui/screens/guild/CGuildApprovalPanel.h"

#include "data/CLanguageManager.h"
#include "features/ZGuildManager.h"
#include "model/FindByID.h"
#include "model/account/ZUserVCard.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/guild/CGuildPanel.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/guild/GuildRows.h"

using CLanguageManager::LoadKey;

namespace {

constexpr float SecondsToNextLook = 15;

}  // namespace

// Nobody tells the client that somebody has applied.
void CGuildApprovalPanel::OnVisible() {
    mLookTimer.SetCountDown(SecondsToNextLook);
    const auto refused = [this](const Answer& answer) { mHall.OnRefused(answer); };
    GuildHall::Requests().GetGuild(AwaitAnswer(&CGuildApprovalPanel::QueryCandidates, refused));
}

// The timer is set again before the list is checked, so it keeps running while candidates are
// shown. Once the last one is gone, the next look comes within 15 seconds. A list that is not
// empty is left alone, so rows do not change under the player's hand.
void CGuildApprovalPanel::OnUpdateUx(float seconds) {
    mLookTimer.Update(seconds);
    if (!mLookTimer.IsJustDone()) return;
    mLookTimer.SetCountDown(SecondsToNextLook);
    if (!mListVCard.empty()) return;
    // The tab may have been left by the time this comes back, and an empty guild list needs no new
    // rows.
    GuildHall::Requests().GetGuild(Own<const Answer*>([this] {
        if (IsActive() && !Me().Guild().ListCandidate.empty()) QueryCandidates();
    }));
}

void CGuildApprovalPanel::QueryCandidates() {
    GuildHall::QueryCards(Me().Guild().GetCandidateIDs(),
                          Await<const GuildHall::Cards&>(&CGuildApprovalPanel::ShowCandidates));
}

void CGuildApprovalPanel::ShowCandidates(std::vector<Card> cards) {
    mListVCard = std::move(cards);
    Need("Nobody").Show(mListVCard.empty());
    Need<CUxScrollView>("Candidates")
        ->Fill<CUxGuildMember>(this, mListVCard,
                               [this](CUxGuildMember& row, const Card& card) { ShowCandidate(row, card); });
}

void CGuildApprovalPanel::ShowCandidate(CUxGuildMember& row, const Card& card) {
    row.SetData(card);
    row.SetCheckBox(false);
    row.SetButtonLeftName("_g_btnReject");
    row.SetButtonRightName("_g_btnAccept");
    // The buttons hold the card itself, not the row or its position, so they still mean the same
    // person after other rows have been removed.
    OnTap(row.ButtonLeft(), [this, card] { _OnGuildReject(card); })->SetUsable(true);
    OnTap(row.ButtonRight(), [this, card] { _OnGuildAccept(card); })->SetUsable(true);
    row.RefreshAll();
}

void CGuildApprovalPanel::_OnGuildAccept(const Card& card) {
    constexpr int HasAnother = 409;
    const auto refused = [this, card](const Answer& answer) {
        // Somebody who has joined another guild meanwhile can no longer be accepted, so the row
        // goes as after a success. After other errors it stays and can be tried again.
        if (answer.Error != HasAnother)
            return Dialogs::Refuse("_g_titleAcceptError", LoadKey("_g_contentAcceptError"));
        Dialogs::Refuse("_g_titleUserOtherGuild", LoadKey("_g_contentUserOtherGuild"));
        _RemoveCandidate(card);
    };
    GuildHall::Requests().ApproveRequest(card->_ID,
                                         AwaitAnswer([this, card] { _RemoveCandidate(card); }, refused));
}

void CGuildApprovalPanel::_OnGuildReject(const Card& card) {
    const auto refused = [] { Dialogs::Refuse("_g_titleRejectError", LoadKey("_g_contentRejectError")); };
    GuildHall::Requests().RejectRequest(card->_ID,
                                        AwaitAnswer([this, card] { _RemoveCandidate(card); }, refused));
}

void CGuildApprovalPanel::_RemoveCandidate(const Card& card) {
    RemoveByID(mListVCard, card->_ID);
    Need("Nobody").Show(mListVCard.empty());
    const auto board = Need<CUxScrollView>("Candidates");
    const auto& rows = board->GetListItems();
    // Rows are matched by the ID on their card, since positions shift with each removal. An item
    // may be empty, hence the test before its card is read.
    const auto row = std::ranges::find_if(rows, [&card](const CUxScrollView::Item& item) {
        const auto* member = item ? item->Get<CUxGuildMember>() : nullptr;
        return member && member->VCardData()->_ID == card->_ID;
    });
    if (row != rows.end()) board->RemoveItem(row->Get());
    board->Reposition();
    // The next one has moved up under the finger.
    mHall.Rest();
    mHall.RefreshNotitication();
}
