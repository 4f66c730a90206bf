/*
 * Shows how many places the player has lost in his league, under the title of a lost battle.
 */
#include "ui/screens/assault/CAssaultV2BeatenPopup.h"

#include "engine/widgets/Image.h"
#include "ui/screens/assault/Leagues.h"
#include "ui/screens/common/BattleResult.h"

void CAssaultV2BeatenPopup::SetInfo(int leagueID, int oldRank, int newRank) {
    Need<engine::Image>("//DecorTitle")->SetSprite(BattleResult::Title(/*isWon=*/false));
    Leagues::Show(Need("//BG/IconLeague"), leagueID);
    SetText("//BG/Parenthesis_End/NewRank", engine::ToText(oldRank));
    // A larger number is a worse rank: from 10 to 13 gives 3.
    SetText("//BG/Parenthesis_End/RankDown", engine::ToText(newRank - oldRank));
}
