/*
 * Fills a button with an opponent's picture, name, league rank and power, and keeps the record for
 * whoever asks for it later.
 */
#include "ui/screens/assault/CUxButtonAssaultEnemy.h"

#include "core/CGameUtility.Text.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"
#include "model/account/AvatarRows.h"
#include "model/assault/ZAssault.h"
#include "model/assault/ZAssaultEnemyInfo.h"
#include "ui/framework/cells/PlayerPicture.h"

using engine::Label;
using engine::Need;

void CUxButtonAssaultEnemy::SetInfo(std::shared_ptr<const ZAssaultEnemyInfo> info) {
    // A null record leaves the button as it was.
    if (!info) return;
    mInfo = std::move(info);
    // From here on read mInfo, as info has been moved from.
    ShowPlayerPicture(Need(Owner(), "//Avatar"), mInfo->AvatarInfo().get(), mInfo->FrameInfo().get());
    Need<Label>(Owner(), "//Name")->SetText(engine::Plain(CGameUtility::ConvertName(mInfo->Name)));
    // No Assault data shows as rank 0.
    Need<Label>(Owner(), "//Rank")->SetText(engine::ToText(mInfo->Assault ? mInfo->Assault->LeagueRank : 0));
    Need<Label>(Owner(), "//Power")->SetText(engine::ToText(mInfo->GetNodeHighestPower(true)));
}
