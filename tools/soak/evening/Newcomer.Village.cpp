/*
 * Runs the errands of the village, each only when its button or red mark shows. Every visit has to
 * end in the village again, because the next mark is read there. A hero drawn in the lottery sets
 * mHasNewFaces, so the party is chosen anew at the next node.
 */
#include "Newcomer.h"

#include "engine/Text.h"

namespace {

struct Pack {
    const char* card;
    const char* counter;
    // What he keeps for skills, or for energy.
    int savings;
};
constexpr Pack Packs[] = {{"TicketLottery (0)", "Coin", 5000}, {"TicketLottery (1)", "Diamond", 0}};

// Before a new hero.
constexpr float AdmiringSeconds = 10;

}  // namespace

void Newcomer::RunErrands() {
    if (CanTap("ButtonClaim")) Press("ButtonClaim").Press("Confirm").Note("welcome");
    if (IsMarked("Daily")) ClaimDailyGift();
    if (IsMarked("Lottery")) VisitLottery();
    if (IsMarked("Journal")) ClaimQuests();
    if (IsMarked("Inventory")) OpenGifts();
}

bool Newcomer::IsMarked(std::string_view entry) const {
    return Sees(engine::Format("HUDPanel/{0}/Notification", entry));
}

void Newcomer::ClaimDailyGift() {
    Press("BotBar/Daily").Press("Due").Press("Confirm").Press("Exit").Note("gift");
}

void Newcomer::ClaimQuests() {
    Press("Dock/Journal");
    for (const std::string tab : {"Tabs/Main", "Tabs/Daily", "Tabs/Achievement"}) {
        if (!Sees(tab + "/Noti")) continue;
        Press(tab);
        // Claims until no finished quest is left on this tab. A failed press could leave the mark
        // standing, so a failure has to end the loop too.
        while (Sees("Status/Complete") && !testing::Test::HasFailure())
            Press("Status/Complete").Press("Confirm").Note("quest");
    }
    GoHome();
}

void Newcomer::OpenGifts() {
    Press("BotBar/Inventory").Press("Gift");
    // Whatever can be used is used up, one press at a time; here too a failure ends both loops.
    while (CanTap("btnUse") && !testing::Test::HasFailure()) {
        Press("btnUse").Note("hamper");
        // Some let him choose first.
        while (CanTap("Confirm") && !testing::Test::HasFailure()) Press("Confirm");
    }
    GoHome();
}

// The free draws bring him here. He takes ten more when he is rich.
void Newcomer::VisitLottery() {
    Press("Dock/Lottery");
    for (const auto& [card, counter, savings] : Packs) {
        const std::string free = engine::Format("{0}/OpenFree", card);
        const std::string ten = engine::Format("{0}/BUY10", card);
        if (Sees(free)) Draw(free);
        // The savings must remain after the purchase: if ten draws cost 10000 coins, he buys from
        // 15000 on, whereas diamonds may go down to nothing. The purse is read after the free
        // draw.
        if (Number(counter) >= Number(ten + "/Text") + savings) Draw(ten);
    }
    GoHome();
}

void Newcomer::Draw(std::string_view button) {
    // The kind of draw is told from the end of the path, so it depends on how VisitLottery builds
    // it.
    Press(button).Note(button.ends_with("BUY10") ? "ten draws" : "draw");
    const auto isOver = [this] { return Sees("BG/Confirm"); };
    // One draw may present several heroes in turn. Each is admired and confirmed until the closing
    // button shows.
    while (!isOver() && !testing::Test::HasFailure()) {
        WaitUntil([&] { return isOver() || Sees("ConfirmHero"); });
        if (isOver()) break;
        mHasNewFaces = true;
        Wait(AdmiringSeconds);
        Press("ConfirmHero");
    }
    Press("BG/Confirm");
}
