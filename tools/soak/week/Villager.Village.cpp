/*
 * Collects what the village gives, from letters, chores and the mine, and spends it at the market,
 * the drill barn and the artisan. Loops that repeat a purchase or a claim read the screen anew
 * each round, and end when the button or the money is gone or the test has failed. TakeHeroTo
 * opens the hero's screen for both Drill and SetGems, which rely on being there.
 */
#include "Villager.h"

#include "engine/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "support/Sight.h"

using engine::Format;

namespace {

constexpr int Sockets = 5;
constexpr const char* Elements[] = {"Fire", "Ice", "Lightning", "Poison", "Arcane"};

}  // namespace

void Villager::ReadPost() {
    if (!IsMarked("Mail")) return;
    Press("BotBar/Mail");
    for (const std::string tab : {"Reward", "Guild", "Tournament", "System"}) {
        // Only tabs with a mark are opened; the others would cost a press and give nothing.
        if (!Sees("LeftBar/" + tab + "/Noti")) continue;
        Press("LeftBar/" + tab);
        if (CanTap("ClaimAll")) Press("ClaimAll").Note("letters");
        Shut();
    }
}

void Villager::ReadNotices() {
    Press("EventButtons/Event").Press("Tabs/Valley Chores");
    // One chore is claimed per round, and its reward confirmed before the button is looked for
    // again.
    while (CanTap("EventAchivement/Claim") && !testing::Test::HasFailure())
        Press("EventAchivement/Claim").Press("PopupReward/Confirm").Note("chore");
    Press("Tabs/Candle Box");
    if (CanTap("BankChest/ClaimReward")) Press("BankChest/ClaimReward").Note("candle");
}

void Villager::Talk() {
    Press("ChatBox").Type("PopupChat/ChatBox", "Good morning, valley");
    Press("PopupChat/Send").Note("line");
}

void Villager::DigInMine() {
    Press("Dock/Mine").WaitFor("GoldPanel").Settle();
    for (const std::string shaft : {"GoldPanel", "ItemPanel", "GemPanel"}) {
        // A grey background means there is nothing to fetch from that shaft. Shut runs either way,
        // to clear what the press brought up.
        if (!Sees(shaft + "/BG_Gray") && CanTap(shaft + "/BG2")) Press(shaft + "/BG2").Note("mine");
        Shut();
    }
    if (!Sees("Upgrade/Ready")) return;
    Press("Upgrade").Press("ImgUpgrade").Note("deeper mine");
}

void Villager::GoToMarket() {
    Press("Dock/Shop");
    for (const char* stall : {"Guild", "Lottery", "Assault", "Challenge", "VIP", "Normal"}) BuyAll(stall);
}

void Villager::BuyAll(std::string_view stall) {
    Press(Format("LeftBar/{0}", stall));
    // The wares are gathered once, before anything is bought.
    for (engine::SceneObject* ware : Sight::Find("S1/BtnBuy")) {
        // A stamp covers what is sold.
        if (!Sight::IsReachable(*ware)) continue;
        Press(*ware);
        // If the price is too high the board stays open, and Shut below closes it without buying.
        if (CanTap("Board/Confirm") && CanPay("Board/Confirm/txtPrice"))
            Press("Board/Confirm").Note(Format("bought ({0})", stall));
        Shut();
    }
}

// What he cannot pay is red.
bool Villager::CanPay(std::string_view price) const {
    const engine::Color color = Find(price)->Get<engine::Label>()->GetColor();
    // Red counts when it is at least twice the green: white, with both equal, passes, while 1.0
    // against 0.3 fails, as 1.0 is not below 0.6.
    return color.r < 2 * color.g;
}

void Villager::TakeHeroTo(std::string_view tab) {
    Press("Dock/Heroes").Press("TabHero").Summon();
    Press("TabPet").Press("TabHero");
    // Takes the first name in the list, so there must be at least one hero.
    Press("Characters/" + NamesWith("Icon").front()).Press(Format("TabBar/{0}", tab)).Wait(1);
}

// As often as he can pay, and only what makes nothing worse. The drill master wants to see something left.
void Villager::Drill() {
    const auto canPay = [this](std::string_view currency, std::string_view price) {
        // One more than the price: at 100 he needs 101, so at least 1 is left afterwards.
        return Owns(currency, Number(price) + 1);
    };
    TakeHeroTo("TRAINING");
    if (Sees("btnGetLevel/Ready")) {
        Press("btnGetLevel");
        if (canPay("Gold", "TrainingLevelUpPopup/Price/Value")) Press("btnLevelUp").Note("drill level");
        Press("TrainingLevelUpPopup/btnExit");
    }
    Press("btnAutoTrain");
    // Prices are read again before each drill, and either currency running short ends it.
    while (canPay("Gold", "AutoTrainingView/Price/Value") &&
           canPay("TrainingPoint", "AutoTrainingView/TrainingPoint/Value") && !testing::Test::HasFailure())
        Press("AutoTrainingView/btnTrain").Press("AutoTrainingLogView/btnClose").Note("drill");
    Press("AutoTrainingView/Exit");
}

// Those that he has into free sockets, and the rest as food for those that sit there.
void Villager::SetGems() {
    TakeHeroTo("ARTISAN");
    Press("Filter/Recipe");
    // A recipe is tried only while S6 shows no gem, before the gems are set.
    if (!Sees("Tablet/S6/Gem") && CanTap("Scroll/RecipeSmall")) {
        Press("Scroll/RecipeSmall");
        if (IsReady("btnEquip")) Press("btnEquip").Note("tablet");
        // Not all gems fit it yet.
        if (CanTap("Yes")) Press("Yes");
        Shut();
    }
    for (const char* element : Elements) SetGemsOf(element);
    for (int socket = 1; socket <= Sockets; ++socket) FeedGem(Format("Tablet/S{0}", socket));
}

void Villager::SetGemsOf(std::string_view element) {
    // Looks through the list afresh on each call, as the last gem set is marked by then. Null when
    // all of them are in use.
    const auto freeGem = [&]() -> engine::SceneObject* {
        for (engine::SceneObject* gem : Sight::Find("Scroll/GemSmall")) {
            if (!gem->FindDescendant("IsEquip")->IsActive()) return gem;
        }
        return nullptr;
    };
    Press(Format("Filter/{0}", element));
    // Ends when all sockets are filled or no free gem of this element is left, so earlier elements
    // get the sockets first.
    while (Sight::Find("Tablet/Gem").size() < Sockets && freeGem() && !testing::Test::HasFailure()) {
        Press(*freeGem());
        // Without this the same free gem would be chosen again and again.
        if (!IsReady("btnEquip")) return;
        Press("btnEquip").Note("gem");
    }
}

void Villager::FeedGem(const std::string& socket) {
    if (!Sees(socket + "/Gem")) return;
    Press(socket).Press("btnUpgrade");
    while (CanTap("GemView/Scroll/GemSmall") && !testing::Test::HasFailure()) {
        Press("GemView/Scroll/GemSmall");
        // Leaves the loop rather than the method, so that HUDBack below still returns to the
        // tablet for the next socket.
        if (!IsReady("btnUpGrade") || !Owns("Gold", Number("btnUpGrade/txtPrice"))) break;
        Press("btnUpGrade").Note("gem fed");
        Shut();
    }
    Press("HUDBack");
}
