/*
 * Draws the rows of the war's lists, and works out what the next attack costs. The rows for
 * members and past wars store their data in SetData and show most of it when refreshed; the
 * smaller ones draw at once. The member rows keep the card they were given but look the member up
 * again in the player's war, so a reloaded war reaches them at a later refresh. WarPrice serves
 * the enemy row here as well as the defender's popup, which keeps both to the same price.
 */
#include "ui/screens/war/WarRows.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/account/ZUserVCard.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/screens/guild/GuildHall.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::ToText;

namespace {

constexpr int MostStars = 3;

std::string NameOf(const ZUserVCard& card) { return engine::Plain(card.Name); }

// "Stars: 3/8", the figures in white.
std::string Figure(const char* key, const std::string& value) {
    return Format("{0} <color=#FFFFFFFF>{1}</color>", LoadKey(key), value);
}

// 5 becomes "+5", while 0 and -3 stay as they are, the minus coming from the number itself.
std::string WithSign(int points) { return points >= 1 ? "+" + ToText(points) : ToText(points); }

}  // namespace

// Without MyInfo, or with a ticket left, the result is the default: 0 diamonds and affordable.
// Otherwise the price follows from Buy, the attacks already paid for.
WarPrice WarPrice::Now() {
    const auto& me = Me().GuildWar().MyInfo;
    if (!me || me->Ticket >= 1) return {};
    const int price = GuildHall::Rules().War.GetDiamondForExtraAttack(me->Buy);
    return {.diamonds = price, .isAffordable = Me().Diamond() >= price};
}

void WarPrice::Show(engine::SceneObject* box) const {
    const std::string free = CDataManager::Instance()->GeneralInfo().Mapping.Map("GuildAttack");
    engine::Need<engine::Image>(box, "Icon")
        ->SetSprite(CUxAssetManager::LoadAvatar(diamonds > 0 ? "ava_Diamond" : free));
    // A free attack costs one ticket, hence the 1.
    engine::Need<engine::Label>(box, "Cost")->SetText(diamonds > 0 ? ToText(diamonds) : "1");
}

void CUxGuildWarMyMember::SetData(Member member, std::shared_ptr<ZUserVCard> card) {
    mMemberData = std::move(member);
    mVCardData = std::move(card);
}

engine::Bound<CUxButton> CUxGuildWarMyMember::BG() const { return Need<CUxButton>(""); }

void CUxGuildWarMyMember::Refresh(bool isFull) {
    if (isFull && mVCardData) {
        SetText("Name", NameOf(*mVCardData));
        CUxButtonUser::ShowIn(Need("Avatar"), mVCardData);
    }
    // Looked up again, for the war may have been loaded anew.
    if (mMemberData) {
        if (const auto present = Me().GuildWar().GetMyMember(mMemberData->_ID)) mMemberData = present;
    }
    if (!mMemberData) return;
    const int free = GuildHall::Rules().War.FreeAttack;
    // With 2 free attacks, a Ticket of 1 and a Buy of 0 give 1/2, and a Buy of 1 gives 3/2. Once
    // something is bought, the tickets no longer count.
    const int made = mMemberData->Buy < 1 ? free - mMemberData->Ticket : free + mMemberData->Buy;
    SetText("Star/Value", ToText(mMemberData->CurrentStar));
    SetText("Turn/Value", Format("{0}/{1}", made, free));
}

void CUxGuildWarEnemyMember::SetData(Member member, std::shared_ptr<ZUserVCard> card) {
    mMemberData = std::move(member);
    mVCardData = std::move(card);
    _LoadTotalStar();
}

engine::Bound<CUxButton> CUxGuildWarEnemyMember::BG() const { return Need<CUxButton>(""); }
engine::Bound<CUxButton> CUxGuildWarEnemyMember::Fight() const { return Need<CUxButton>("Fight"); }

void CUxGuildWarEnemyMember::_LoadTotalStar() const {
    if (!mMemberData) return;
    for (const char* row : {"Stars_1", "Stars_2"}) {
        // A Star of 2 shows Star_0 and Star_1 in both rows and hides Star_2.
        for (int star = 0; star < MostStars; ++star)
            Need(Format("{0}/Star_{1}", row, star)).Show(star < mMemberData->Star);
    }
}

// The first row is for the last win that is left.
void CUxGuildWarEnemyMember::_LoadCurrentStar() const {
    if (!mMemberData) return;
    const auto paint = [this](const char* row, bool isLeft) {
        // Switches the marks of all three stars, as those beyond his worth are already hidden by
        // _LoadTotalStar.
        for (int star = 0; star < MostStars; ++star) Need(Format("{0}/Star_{1}/On", row, star)).Show(isLeft);
    };
    paint("Stars_1", mMemberData->CurrentStar > 0);
    // With a TotalStar of 4, a CurrentStar of 4 lights both rows, 2 only the first and 0 neither.
    paint("Stars_2", mMemberData->CurrentStar == mMemberData->TotalStar);
}

void CUxGuildWarEnemyMember::RefreshInfo() {
    if (!mVCardData || !mMemberData) return;
    SetText("Name", NameOf(*mVCardData));
    CUxButtonUser::ShowIn(Need("Avatar"), mVCardData);
    _LoadCurrentStar();
}

void CUxGuildWarEnemyMember::RefreshStatus() {
    const ZGuildWar& war = Me().GuildWar();
    // Unlike the player's own row, this one takes the result even when it is null, and then leaves
    // the drawing as it was.
    if (mVCardData) mMemberData = war.GetEnemyMember(mVCardData->_ID);
    if (!mMemberData) return;
    _LoadCurrentStar();
    // A fight counts as running only until its Timeout, so a status that stays other than idle
    // does not block the defender for good.
    const bool isFought =
        mMemberData->Status != "idle" && mMemberData->Timeout >= ZTimeManager::GetServerTimeNow();
    const bool isDefeated = mMemberData->CheckWinner(Me().ID());
    const bool isOpen = !isFought && !isDefeated;
    Need("Status").Show(!isOpen);
    Need("Fight").Show(isOpen);
    if (!isOpen) return SetText("Status", LoadKey(isFought ? "_g_txtGWFighting" : "_g_txtGWDefeated"));
    const WarPrice price = WarPrice::Now();
    price.Show(Need("Fight/Box"));
    // MyInfo is asked for as well, since WarPrice::Now calls the attack free and affordable when
    // it is absent.
    Fight()->SetUsable(price.isAffordable && mMemberData->CurrentStar != 0 && war.MyInfo);
}

void CUxGuildWarHistory::SetData(Entry data, bool isCanRevenge) {
    mData = std::move(data);
    mIsCanRevenge = isCanRevenge;
}

engine::Bound<CUxButton> CUxGuildWarHistory::BG() const { return Need<CUxButton>(""); }
engine::Bound<CUxButton> CUxGuildWarHistory::Revenge() const { return Need<CUxButton>("Revenge"); }

void CUxGuildWarHistory::Refresh() {
    const std::string& own = Me().Guild()._ID;
    const bool hasAttacked = mData && mData->AttackerID == own;
    const bool hasDefended = mData && !hasAttacked && mData->DefenderID == own;
    Owner()->SetActive(hasAttacked || hasDefended);
    if (hasAttacked) ShowAttack();
    if (hasDefended) ShowDefence();
}

void CUxGuildWarHistory::ShowAttack() const {
    const bool isWon = mData->AttackerPoint >= 1, isRevenge = mData->IsRevengeMode;
    SetText("Name", engine::Plain(mData->DefenderName));
    SetText("Star", Figure("_g_txtGWGain", Format("{0}/{1}", mData->CurrentStar, mData->TotalStar)));
    SetText("Point", Figure("_g_txtGWRankPoint", WithSign(mData->AttackerPoint)));
    const char* success = isRevenge ? "_g_txtGWRevengeSuccess" : "_g_txtGWAttackSuccess";
    const char* fail = isRevenge ? "_g_txtGWRevengeFail" : "_g_txtGWAttackFail";
    SetText("Success", isWon ? LoadKey(success) : "");
    SetText("Fail", isWon ? "" : LoadKey(fail));
    Need("Revenge").Hide();
}

void CUxGuildWarHistory::ShowDefence() const {
    // Here 0 points go to the attacker: the defence has held only when he lost points.
    const bool hasHeld = mData->AttackerPoint < 0, isRevenge = mData->IsRevengeMode;
    const bool isAvenged = isRevenge && !hasHeld;
    SetText("Name", engine::Plain(mData->AttackerName));
    SetText("Star", Figure("_g_txtGWProtect", Format("{0}/{1}", mData->CurrentStar, mData->TotalStar)));
    // A revenge that took 12 points reads as the guild's own -12; in the other cases the
    // attacker's points are shown, such as +12.
    SetText("Point", isAvenged ? Figure("_g_txtGWRankPoint", ToText(-mData->AttackerPoint))
                               : Figure("_g_txtGWAttackerRankPoint", WithSign(mData->AttackerPoint)));
    const char* held = isRevenge ? "_g_txtGWDefenseFail" : "_g_txtGWDefenseSuccess";
    SetText("Success", hasHeld ? LoadKey(held) : "");
    SetText("Fail", isAvenged ? LoadKey("_g_txtGWBeRevenged") : "");
    // Offered after a lost defence that was not itself a revenge. Once avenged, or when the caller
    // forbids it, the button stays visible but cannot be pressed.
    Need("Revenge").Show(!isRevenge && !hasHeld);
    Revenge()->SetUsable(!mData->IsRevenged && mIsCanRevenge);
}

void CUxGuildWarMiniHistory::SetData(const ZGuildWar::MemberAchivement& achivement,
                                     const std::shared_ptr<ZUserVCard>& card) {
    Owner()->SetActive(card != nullptr);
    if (!card) return;
    SetText("Name", NameOf(*card));
    SetText("//Star", achivement.Achivement);
    CUxButtonUser::ShowIn(Need("Avatar"), card);
}

void CUxGuildWarMiniHistory::SetData(int star, const std::shared_ptr<ZUserVCard>& card) {
    SetData({.ID = "", .Achivement = ToText(star)}, card);
}

void CUxGuildWarPersonalReport::SetData(std::string time, std::string star,
                                        const std::shared_ptr<ZUserVCard>& attacker,
                                        const std::shared_ptr<ZUserVCard>& defender) {
    SetText("Time", std::move(time));
    SetText("//Star", std::move(star));
    for (const auto& [side, card] : {std::pair("Attacker", attacker), std::pair("Defender", defender)}) {
        // Either card may be missing: the name is then blanked, so that no earlier one stays.
        SetText(Format("{0}/Name", side), card ? NameOf(*card) : "");
        CUxButtonUser::ShowIn(Need(Format("{0}/Avatar", side)), card);
    }
}
