/*
 * Ties the lottery's two effect components, its panel and its reveal popup to the names they are
 * created by, so it has to run before any of them is needed.
 */
#include "ui/screens/lottery/LotteryScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/lottery/CLotteryPanel.h"
#include "ui/screens/lottery/CLotteryRewardPopup.h"
#include "ui/screens/lottery/LotteryEffects.h"

void RegisterLotteryScreens() {
    engine::RegisterComponent<LotteryGem>("LotteryGem");
    engine::RegisterComponent<LotteryPrize>("LotteryPrize");
    RegisterPanel<CLotteryPanel>("LotteryPanel");
    RegisterPopup<CLotteryRewardPopup>("LotteryRewardPopup", "PopupLotteryItem");
}
