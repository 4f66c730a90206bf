/*
 * Builds a profile and answers for its account data: the player's own instance, table rows for
 * level and pictures, tasks, offers, gifts and campaign progress. The constructor creates one
 * record of each kind, which lets the header's accessors dereference them without a test.
 * CreateInstance puts a profile into a single holder, from which Instance and IsPlayer read it.
 * SetCampaignNode first notes the stars of a node and then, if asked, adds the next one.
 */
#include "model/profile/ZUserProfile.h"

#include "core/CGameUtility.Text.h"
#include "engine/Singleton.h"
#include "model/FindByID.h"
#include "model/account/AvatarRows.h"
#include "model/account/Currencies.h"
#include "model/account/ZStats.h"
#include "model/account/ZVIP.h"
#include "model/arena/ZArena.h"
#include "model/assault/ZAssaultV2.h"
#include "model/campaign/ZCampaign.h"
#include "model/campaign/ZCampaignChapterInfo.h"
#include "model/castle/ZCastle.h"
#include "model/crusade/ZCrusade.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildActivity.h"
#include "model/guild/ZGuildWar.h"
#include "model/leaderboards/ZLeaderboard.h"
#include "model/mine/ZMine.h"
#include "model/profile/ProfileRecords.h"
#include "model/rewards/ZReward.h"
#include "model/robbery/ZRobbery.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInvestment.h"
#include "model/training/ZTraining.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

namespace {

// From this step on, the tutorial is over.
constexpr int TutorialEnd = 410000;

// Keeps the player's profile for as long as singletons live.
struct LoggedIn : engine::Singleton<LoggedIn> {
    // Null until CreateInstance has run.
    std::shared_ptr<ZUserProfile> profile;
};

// Goes back to the first picture when the time of the chosen one has run out.
template <class Row>
bool ResetIfExpired(const std::shared_ptr<Row>& picture, int& index) {
    // No row, or an end of 0 or less, means that nothing expires. The moment of the end itself
    // still counts as valid.
    const int64_t end = picture ? picture->GetExpiredTime() : 0;
    if (end <= 0 || end >= ZTimeManager::GetServerTimeNow()) return false;
    index = 0;
    return true;
}

}  // namespace

ZUserProfile::ZUserProfile()
    : mEnergy(std::make_shared<ZEnergy>()),
      mSkillPoint(std::make_shared<ZSkillPoint>()),
      mVIP(std::make_shared<ZVIP>()),
      mCurrencyBlock(std::make_shared<ZCurrencyBlock>()),
      mCurrencyRefill(std::make_shared<ZCurrencyRefill>()),
      mStats(std::make_shared<ZStats>()),
      mNotice(std::make_shared<ZNotice>()),
      mGlobalGift(std::make_shared<ZGlobalGift>()),
      mCurReward(std::make_shared<ZReward>()),
      mCampaign(std::make_shared<ZCampaign>()),
      mArena(std::make_shared<ZArena>()),
      mAssaultV2(std::make_shared<ZAssaultV2>()),
      mCrusade(std::make_shared<ZCrusade>()),
      mRobbery(std::make_shared<ZRobbery>()),
      mCastle(std::make_shared<ZCastle>()),
      mMine(std::make_shared<ZMine>()),
      mGuild(std::make_shared<ZGuild>()),
      mGuildActivity(std::make_shared<ZGuildActivity>()),
      mGuildWar(std::make_shared<ZGuildWar>()),
      mLeaderboard(std::make_shared<ZLeaderboard>()) {
    // A raw pointer, because shared_from_this cannot work in a constructor: no shared_ptr owns the
    // object yet.
    mAssaultV2->SetUserProfile(this);
    mRobbery->SetUserProfile(this);
}

ZUserProfile* ZUserProfile::Instance() {
    // Existing instead of Instance, so a mere question does not create the holder. The pointer
    // handed out owns nothing; whoever needs the profile beyond the next CreateInstance must hold
    // a shared_ptr.
    const LoggedIn* player = LoggedIn::Existing();
    return player ? player->profile.get() : nullptr;
}

void ZUserProfile::CreateInstance() {
    ZTraining::Drop();
    // Needs a profile already owned by a shared_ptr; otherwise shared_from_this throws
    // std::bad_weak_ptr.
    LoggedIn::Instance()->profile = shared_from_this();
}

std::string ZUserProfile::Name() const { return CGameUtility::ConvertName(mName); }

std::shared_ptr<const ZUserProfileLevelInfo> ZUserProfile::LevelInfo() const {
    return CDataManager::Instance()->GetUserProfileLevelInfo(mLevel);
}

std::shared_ptr<const ZAccountAvatarInfo> ZUserProfile::AvatarInfo() const {
    return CDataManager::Instance()->GetAccountAvatarInfo(mAvatar);
}

std::shared_ptr<const ZAccountFrameInfo> ZUserProfile::FrameInfo() const {
    return CDataManager::Instance()->GetAccountFrameInfo(mFrame);
}

bool ZUserProfile::CheckAvatarExpire() {
    // Two separate statements, since joining the calls with || would skip the frame whenever the
    // avatar has expired.
    const bool avatarExpired = ResetIfExpired(AvatarInfo(), mAvatar);
    const bool frameExpired = ResetIfExpired(FrameInfo(), mFrame);
    return avatarExpired || frameExpired;
}

// 0 does not count as being in the tutorial; steps 1 to 409,999 do.
bool ZUserProfile::IsTutorial() const { return mTutorial > 0 && mTutorial < TutorialEnd; }

void ZUserProfile::SetLeaderboard(std::shared_ptr<ZLeaderboard> leaderboard) {
    // A null is ignored, since Leaderboard() dereferences the pointer without a test.
    if (leaderboard) mLeaderboard = std::move(leaderboard);
}

std::shared_ptr<ZTask> ZUserProfile::GetTask(std::string_view id) const { return FindByID(mListTask, id); }

std::shared_ptr<ZTaskInvestment> ZUserProfile::GetTaskInvestment(std::string_view id) const {
    return FindByID(mListTaskInvestment, id);
}

std::shared_ptr<ZShopPack::ZShopPackItem> ZUserProfile::GetShopPack(std::string_view name) const {
    return mShopPacks.GetShopPackByName(name);
}

bool ZUserProfile::IsGlobalGiftValid(std::string_view id) const { return mGlobalGift->IsGlobalGiftValid(id); }

void ZUserProfile::SetCampaignNode(int nodeID, int star, const engine::Callback<bool>& callback,
                                   int unlockedNodeID, int unlockedStar) {
    // With an unknown node the next one is not opened either. Otherwise the callback gets true if
    // nothing was to be unlocked, or else whether the node was really added.
    if (!_SetCampaignNode(nodeID, star)) return callback(false);
    callback(unlockedNodeID == -1 || _AddCampaignNode(unlockedNodeID, unlockedStar));
}

bool ZUserProfile::_SetCampaignNode(int nodeID, int star) {
    const auto node = mCampaign->GetNode(nodeID);
    if (!node) return false;
    // Stars only rise: 3 stays after a run with 2. The exception is -1, which is written whatever
    // was there.
    if (star == -1 || node->Star < star) node->Star = star;
    return true;
}

bool ZUserProfile::_AddCampaignNode(int nodeID, int star) {
    // Takes the length of the list for the highest ID in it, which holds while nodes are numbered
    // from 1 without gaps: with 5 nodes, 5 is refused as present and 6 is added.
    if (std::ssize(mCampaign->ListAvailableNode) >= nodeID) return false;
    mCampaign->ListAvailableNode.push_back(std::make_shared<ZCampaignNode>(nodeID, star));
    if (mCampaign->HighestNodeID >= nodeID) return true;
    mCampaign->HighestNodeID = nodeID;
    const auto chapter = CDataManager::Instance()->GetCampaignChapterInfo(mCampaign->HighestChapter);
    // The chapter is the one that was highest before this node. If it ends at node 10, node 10
    // leaves it and node 11 moves on by one. A call never moves more than one chapter.
    if (chapter && chapter->EndNodeID < nodeID) ++mCampaign->HighestChapter;
    return true;
}
