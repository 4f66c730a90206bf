/*
 * Turns the time left on a blocked ticket into either a running count-down or a visible price.
 * Refresh sets that state and hands itself to the count-down, so the end of a wait leads back into
 * it. Admit gates the battle button and may offer to pay; the payment goes through _OnClickYes and
 * Unblock, and its success ends in Refresh again.
 */
#include "ui/screens/common/TicketBlock.h"

#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "model/account/Currencies.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/widgets/CUxCountDown.h"

#include <boost/json.hpp>

// The ticket's texts are kept as views, so they must outlive the block, as literals do.
TicketBlock::TicketBlock(engine::SceneObject* root, const Ticket& ticket, std::string_view countDown,
                         std::string_view price, const engine::Callback<>& freed)
    : UxPart(root),
      mTicket(ticket),
      mBlockTime(Need<CUxCountDown>(countDown)),
      mPrice(Need(price)),
      mFreed(freed.Weak()) {}

int TicketBlock::SecondsLeft() const {
    const int64_t left = Me().CurrencyBlock().GetRemainingTimeMs(mTicket.currency);
    // Rounds up, so that zero means the wait is over: 1 ms gives 1 second, 1001 ms give 2, and an
    // overdue time is cut to 0.
    return engine::Ceil(static_cast<double>(std::max<int64_t>(left, 0)) / 1000);
}

void TicketBlock::Refresh() {
    const int seconds = SecondsLeft();
    mBlockTime.Show(seconds > 0);
    mPrice.Show(seconds == 0);
    if (seconds > 0) return mBlockTime->Start(seconds, Own(&TicketBlock::Refresh));
    mBlockTime->Stop();
    mFreed();
}

bool TicketBlock::Admit() {
    if (SecondsLeft() == 0) return true;
    if (const auto row = CDataManager::Instance()->GetCurrencyInfo(mTicket.currency)) {
        Dialogs::AskYesNo(mTicket.titleKey, CLanguageManager::LoadKey(mTicket.contentKey, row->DiamondUnlock),
                          Own(&TicketBlock::_OnClickYes));
    }
    return false;
}

void TicketBlock::_OnClickYes() {
    // The price is looked up afresh at the moment of consent, and without a row nothing is bought.
    const auto row = CDataManager::Instance()->GetCurrencyInfo(mTicket.currency);
    if (!row) return;
    if (Me().Diamond() < row->DiamondUnlock) return Dialogs::TellNotEnoughMoney();
    Unblock(row->DiamondUnlock);
}

// A refusal shows nothing: the count-down goes on.
void TicketBlock::Unblock(int diamonds) {
    const auto freed = [this, diamonds] {
        PlayUiSound("sfx_coins");
        if (!mTicket.mode.empty())
            CAnalyticTrackingMethod::SendDiamondOutSkipWaitingTimeAnalyticReport(diamonds, mTicket.mode);
        Refresh();
    };
    Send(EOnlineAction::ResetCurrencyBlock, {{"name", mTicket.currency}}, freed, [] {});
}
