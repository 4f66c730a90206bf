/*
 * Shows a defender before he is attacked, and lists the fights of one member of either side. The
 * defender's popup draws at once from the member it is given, asks the server for his profile when
 * that is still absent, and draws again when the reply is in; its Fight button then hands his
 * index to the team selection. The report turns the matches of the war into rows, with the
 * member's own card on the side he fought on and the opponent's card looked up.
 */
#include "ui/screens/war/WarMemberPopups.h"

#include "data/CUserCache.h"
#include "features/ZGuildManager.h"
#include "model/account/ZUserVCard.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/assault/AssaultBasePopups.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/war/WarRows.h"

using engine::Format;
using engine::ToText;

namespace {

std::string PathOf(int base) { return Format("Panel/Base/Base_{0}", base); }

std::string Since(int64_t time) { return ZTimeManager::GetStringTimeAgo(time, "_g_txtGWMinutesAgo"); }

}  // namespace

void CGuildWarEnemyMemberPopup::OnInit() {
    CloseWith({"Dim", "Panel/Exit"});
    OnTap("Panel/Fight", &CGuildWarEnemyMemberPopup::OnClickFight);
    for (int base = 1; base <= ZAssaultV2::Bases; ++base)
        OnTap(PathOf(base), [this, base] { OnClickBase(base); });
}

void CGuildWarEnemyMemberPopup::SetData(std::shared_ptr<ZGuildWar::EnemyMemberInfo> memberData,
                                        std::shared_ptr<ZUserVCard> vcardData) {
    mMemberData = std::move(memberData);
    mVCardData = std::move(vcardData);
    // Also kept in the war itself, whose target is now this member, or none when null was given.
    Me().GuildWar().TargetEnemyMember = mMemberData;
    _Refresh();
    // A profile that came once stays in the shared member, so showing that member again sends no
    // second request.
    if (!mMemberData || mMemberData->Data) return;
    GuildHall::Requests().GuildWarBattleDefenderInfo(
        mMemberData->Index,
        UxWork::Sort(UxWait::Quietly(),
                     Own<const Answer&>(&CGuildWarEnemyMemberPopup::_OnGuildWarLoadDefenderComplete),
                     Own<const Answer&>([this] { Close(); })));
}

// Runs both before and after the profile arrives. Without it the power is blank, the bases show 0
// and neither they nor Fight can be pressed.
void CGuildWarEnemyMemberPopup::_Refresh() {
    if (mVCardData) {
        CUxButtonUser::ShowIn(Need("Panel/Avatar"), mVCardData);
        SetText("Panel/Name/Text", engine::Plain(mVCardData->Name));
    }
    if (!mMemberData) return;
    const auto enemy = mMemberData->Data ? mMemberData->Data->Profile : nullptr;
    SetText("Panel/Star/Text", ToText(mMemberData->Star));
    SetText("Panel/Power/Text", enemy ? ToText(enemy->AssaultV2().GetPower()) : "");
    for (int base = 1; base <= ZAssaultV2::Bases; ++base) {
        // With a BaseLevel of 2, bases 1 and 2 can be opened and the higher ones show a power of
        // 0.
        const bool isBuilt = enemy && base <= enemy->AssaultV2().BaseLevel;
        Need<CUxButton>(PathOf(base))->SetUsable(isBuilt);
        SetText(PathOf(base) + "/Power/Power", ToText(isBuilt ? enemy->AssaultV2().GetPower(base) : 0));
    }
    const WarPrice price = WarPrice::Now();
    price.Show(Need("Panel/Fight"));
    Need<CUxButton>("Panel/Fight")->SetUsable(enemy && price.isAffordable);
}

void CGuildWarEnemyMemberPopup::_OnGuildWarLoadDefenderComplete(const Answer& answer) {
    const engine::Json* data = answer.ProfilePart("GWDefenderInfo");
    if (!data) return;
    auto enemy = std::make_shared<ZAssaultV2Enemy>();
    if (enemy->LoadJSON(*data)) return Close();
    mMemberData->Data = std::move(enemy);
    _Refresh();
}

void CGuildWarEnemyMemberPopup::OnClickBase(int base) {
    if (!mMemberData || !mMemberData->Data) return;
    if (const auto popup = ShowPopupOnTop<CAssaultV2EnemyBasePopup>("AssaultV2EnemyBasePopup"))
        popup->SetData(mMemberData->Data->Profile, base);
}

void CGuildWarEnemyMemberPopup::OnClickFight() {
    if (!mMemberData) return;
    // Stored before the panel opens, so that the chosen target is in place by the time it is
    // shown.
    CUserCache::SetGuildWarSelectedTargetIndex(mMemberData->Index);
    ShowPanel("GuildWarAttackTeamSelection2DPanel");
}

void CGuildWarPersonalReportPopup::OnInit() { CloseWith({"Dim", "Board/Exit"}); }

// Lists what a member of the player's guild did as attacker; memberData must not be null.
void CGuildWarPersonalReportPopup::SetData(const std::shared_ptr<ZGuildWar::MyMemberInfo>& memberData,
                                           const std::shared_ptr<ZUserVCard>& vcardData) {
    const ZGuildWar& war = Me().GuildWar();
    std::vector<Fight> fights;
    for (const auto& match : war.GetMyMemberMatchs(memberData->Index)) {
        const auto enemy = war.GetEnemyMember(match->DefenderIndex);
        // A match whose opponent is not found in the war gets no row.
        if (!enemy) continue;
        // A win worth 2 stars reads "+2"; with any other result the row says 0.
        const std::string star = match->Result == "win" ? Format("+{0}", match->GetDefenderStar()) : "0";
        fights.push_back({Since(match->Time), star, vcardData, GuildHall::CardOf(enemy->_ID)});
    }
    _LoadInfo(std::move(fights));
}

// The same for an enemy, but seen as defender: his card goes into the defender's place, and a win
// against him worth 2 stars reads "-2".
void CGuildWarPersonalReportPopup::SetData(const std::shared_ptr<ZGuildWar::EnemyMemberInfo>& memberData,
                                           const std::shared_ptr<ZUserVCard>& vcardData) {
    const ZGuildWar& war = Me().GuildWar();
    std::vector<Fight> fights;
    for (const auto& match : war.GetEnemyMemberMatchs(memberData->Index)) {
        const auto attacker = war.GetMyMember(match->AttackerIndex);
        if (!attacker) continue;
        const std::string star = match->Result == "win" ? Format("-{0}", match->GetDefenderStar()) : "0";
        fights.push_back({Since(match->Time), star, GuildHall::CardOf(attacker->_ID), vcardData});
    }
    _LoadInfo(std::move(fights));
}

void CGuildWarPersonalReportPopup::_LoadInfo(std::vector<Fight> fights) {
    const auto show = [](CUxGuildWarPersonalReport& row, const Fight& fight) {
        row.SetData(fight.time, fight.star, fight.attacker, fight.defender);
    };
    Need<CUxScrollView>("Board/Scroll")->Fill<CUxGuildWarPersonalReport>(this, std::move(fights), show);
}
