/*
 * Fills the two popups that tell what a rank earns, for a player or for a guild. Each shows the
 * avatar and name from the card, and a line of info that the caller words. Both use ShowSlots to
 * spread a reward over ready-made cells: the personal popup once, the guild popup once for each
 * range of ranks in its scrolling list.
 */
#include "ui/screens/post/LeaderboardRewardPopups.h"

#include "engine/widgets/Image.h"
#include "model/account/AvatarRows.h"
#include "model/account/ZUserVCard.h"
#include "model/boss/BossRows.h"
#include "model/guild/ZGuildVCard.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/framework/lists/CUxScrollView.h"

using engine::ToText;

namespace {

// Into the cells that the template has: what has no picture is left out, and so is what finds no cell.
void ShowSlots(const engine::SceneObject* slots, const engine::SharedJson& reward) {
    const std::vector<CUxSampleItem*> cells = slots->GetAllBelow<CUxSampleItem>();
    // Hidden first, so that a short reward leaves no cell of a longer one showing. With a null
    // reward it stays at that.
    for (const CUxSampleItem* cell : cells) cell->Owner()->SetActive(false);
    auto cell = cells.begin();
    for (const auto& [name, value] : reward ? engine::Members(*reward) : std::vector<engine::JsonMember>()) {
        // A value that is no number counts as 0 but still takes a cell if its name has a picture.
        const RewardEntry entry = RewardEntry::OfCurrency(name, engine::As<int>(value).value_or(0));
        // An entry without a picture uses up no cell: with three cells and four entries, of which
        // the second has none, the first, third and fourth are shown.
        if (!entry.picture || cell == cells.end()) continue;
        (*cell)->Owner()->SetActive(true);
        (*cell++)->SetData(entry.picture, "x " + ToText(entry.amount));
    }
}

}  // namespace

void CLeaderboardPersonalRewardPopup::SetData(const std::shared_ptr<const ZUserVCard>& userVCard,
                                              const engine::SharedJson& rewardData, std::string info,
                                              std::string infoValue) {
    const auto avatar = userVCard->AvatarInfo();
    // Set even without an avatar, so that the picture of an earlier card is replaced.
    Need<engine::Image>("Panel/Avatar/Avatar")->SetSprite(avatar ? avatar->Avatar() : nullptr);
    SetText("Panel/Name/Text", engine::Plain(userVCard->Name));
    SetText("Panel/Level/Text", ToText(userVCard->Level));
    SetText("Panel/Guild/Text", engine::Plain(userVCard->GuildName));
    SetText("Panel/Info/Title", std::move(info));
    SetText("Panel/Info/Text", std::move(infoValue));
    ShowSlots(Need("Panel/Rewards"), rewardData);
}

// The card and the reward info are read unchecked; the caller must pass both.
void CLeaderboardGuildRewardPopup::SetData(const std::shared_ptr<const ZGuildVCard>& guildVCard,
                                           const std::shared_ptr<const ZBossGuildRewardInfo>& rewardInfo,
                                           std::string info, std::string infoValue) {
    const auto avatar = guildVCard->AvatarInfo();
    Need<engine::Image>("Panel/Avatar/Avatar")->SetSprite(avatar ? avatar->Avatar() : nullptr);
    SetText("Panel/Name/Text", engine::Plain(guildVCard->Name));
    SetText("Panel/Info/Title", std::move(info));
    SetText("Panel/Info/Text", std::move(infoValue));
    const auto showRange = [](engine::SceneObject& row, const BossRankReward& range) {
        const std::string from = ToText(range.From);
        // Ranks 4 to 10 read "4-10"; a range from 1 to 1 reads just "1".
        SetText(row, "Rank", range.From < range.To ? from + "-" + ToText(range.To) : from);
        ShowSlots(engine::Need(&row, "Rewards"), range.RewardData);
    };
    Need<CUxScrollView>("Panel/Rewards")->Fill<engine::SceneObject>(this, rewardInfo->ListReward, showRange);
}
