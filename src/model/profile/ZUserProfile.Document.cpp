/*
 * Carries a document of the server into a ZUserProfile. Each update makes a short-lived Document,
 * whose static tables pair a key with the reader that puts its value into the profile. ReadKeys
 * walks such a table, logs a value that fails and goes on with the next key, so one bad value does
 * not stop the rest. Some readers also write to CUserCache or ZTraining, which belong to the
 * player, and do so only when the profile is the player's own. After a full document for the
 * player, Finish brings quests and hero notifications up to date.
 */
#include "model/profile/ZUserProfile.Document.h"

#include "core/ZLog.h"
#include "data/CUserCache.Account.h"
#include "features/ZQuestManager.h"
#include "model/Reading.h"
#include "model/account/Currencies.h"
#include "model/account/ZStats.h"
#include "model/account/ZVIP.h"
#include "model/arena/ZArena.h"
#include "model/assault/ZAssaultV2.h"
#include "model/campaign/ZCampaign.h"
#include "model/castle/ZCastle.h"
#include "model/crusade/ZCrusade.h"
#include "model/guild/ZGuild.h"
#include "model/mine/ZMine.h"
#include "model/profile/ProfileRecords.h"
#include "model/robbery/ZRobbery.h"
#include "model/training/ZTraining.h"

using engine::Json;
using Reading::Check;
namespace ZLog = ZCore::ZLog;

namespace {

// Null counts as 0; other values go through the usual check.
int ReadIntOrNull(const Json& value) { return engine::IsNull(value) ? 0 : Reading::Value<int>(value); }

}  // namespace

bool ZUserProfile::LoadJSON(const Json& data) {
    const Json* profile = engine::Find(data, "profile");
    const Json* document = profile ? engine::Find(*profile, "m_Data") : nullptr;
    // Leaves before anything is changed, so a failed load keeps the profile as it was.
    if (!document || !engine::IsObject(*document)) return false;
    // Set from the constant and not from the document, whose table below has no key for a version.
    mVersion = PROFILE_VERSION;
    UpdateProfile(*document);
    return true;
}

// A fresh Document per call means that the touched heroes of an earlier update are not carried
// over.
void ZUserProfile::UpdateProfile(const Json& document) { Document(*this).Apply(document); }

void ZUserProfile::UpdateActionResults(const Json& document) { Document(*this).ApplyActionResults(document); }

void ZUserProfile::UpdateNotice(const Json& data) { Document(*this).ApplyNotice(data); }

// The member is a template argument, so each instance is an ordinary function that fits the field
// table without any state of its own.
template <auto Member>
void ZUserProfile::Document::Plain(const Json& value, Document& document) {
    engine::ReadValue(value, document.mProfile.*Member);
}

template <auto Member>
void ZUserProfile::Document::Record(const Json& value, Document& document) {
    // Null means no news and leaves the record alone. Other values are read into the object
    // already there, so the member must point to one before a document arrives.
    if (engine::IsNull(value)) return;
    engine::ReadValue(value, *(document.mProfile.*Member));
}

void ZUserProfile::Document::Apply(const Json& document) {
    using Profile = ZUserProfile;
    // The order of this table decides, not the order in the document. Whole lists stand before
    // their "Lite" changes, as "Gem" before "LiteGem", so that changes sent along with a list are
    // applied to the new one. The options after a reader, such as EProperties::Gold, let one
    // method serve several keys.
    static const Field Fields[] = {
        {"Name", Plain<&Profile::mName>},
        {"_id", Plain<&Profile::mID>},
        {"Avatar", Plain<&Profile::mAvatar>},
        {"Frame", Plain<&Profile::mFrame>},
        {"TotalPower", Plain<&Profile::mTotalPower>},
        {"Tutorial", Plain<&Profile::mTutorial>},
        {"Level", Plain<&Profile::mLevel>},
        {"Exp", Plain<&Profile::mExp>},

        {"Gold", By<&Document::Balance, EProperties::Gold>},
        {"AGold", By<&Document::Balance, EProperties::AGold>},
        {"MGold", By<&Document::Balance, EProperties::MGold>},
        {"TrainingPoint", By<&Document::Balance, EProperties::TrainingPoint>},
        {"LotteryPoint", By<&Document::Balance, EProperties::LotteryPoint>},
        {"RaidTicket", Plain<&Profile::mRaidTicket>},
        {"PkTicket", By<&Document::PkTicket>},
        {"ArenaTicket", By<&Document::Ticket, EProperties::AssaultTicket>},
        {"RobberyTicket", By<&Document::Ticket, EProperties::RobberyTicket>},
        {"CastleTicket", By<&Document::Ticket, EProperties::CastleTicket>},
        {"CrusadeTicket", By<&Document::Ticket, EProperties::CrusadeTicket>},
        {"BossTicket", By<&Document::Ticket, EProperties::BossTicket>},
        {"CrusadeSpecialTicket", By<&Document::Ticket, EProperties::CrusadeSpecialTicket>},
        {"GuildCoin", By<&Document::Balance, EProperties::GuildCoin>},
        {"GuildWish", Plain<&Profile::mGuildWish>},
        {"GuildReply", Plain<&Profile::mGuildReply>},
        {"GuildAttendence", Plain<&Profile::mGuildAttendence>},
        {"GuildReceiveAttendence", Plain<&Profile::mGuildReceiveAttendence>},
        {"TotalCastleScore", By<&Document::CastleScore>},
        {"LGTicket", By<&Document::Ticket, EProperties::LGTicket>},
        {"VideoAdsTicket", By<&Document::VideoAdsTicket>},
        {"LDTicket", By<&Document::Ticket, EProperties::LDTicket>},
        {"Diamond", By<&Document::Balance, EProperties::Diamond>},

        {"_Stat", By<&Document::Stats>},
        {"Energy", By<&Document::Energy>},
        {"SkillPoint", Record<&Profile::mSkillPoint>},
        {"VIP", Record<&Profile::mVIP>},
        {"Assault", Record<&Profile::mAssaultV2>},
        {"Castle", Record<&Profile::mCastle>},
        {"Mine", Record<&Profile::mMine>},
        {"Arena", Record<&Profile::mArena>},
        {"Rob", Record<&Profile::mRobbery>},
        {"Campaign", Record<&Profile::mCampaign>},
        {"LiteCampaign", By<&Document::LiteCampaign>},
        {"CRUSADE", Record<&Profile::mCrusade>},

        {"ExpiredItem", By<&Document::ExpiredItems>},
        {"ListItem", By<&Document::OrdinaryItems>},
        {"Training", By<&Document::Training, &ZTraining::LoadTraining>},
        {"TrainValue", By<&Document::Training, &ZTraining::LoadTrainValue>},
        {"AutoTrainLog", By<&Document::Training, &ZTraining::LoadAutoTrainLog>},
        {"Gem", By<&Document::Gems, Sent::Whole>},
        {"LiteGem", By<&Document::Gems, Sent::Changes>},
        {"gemid", By<&Document::NewGems>},
        {"Tablet", By<&Document::Tablets, Sent::Whole>},
        {"LiteTablet", By<&Document::Tablets, Sent::Changes>},

        {"ListTask", By<&Document::TaskList>},
        {"DeleteTask", By<&Document::DeleteTasks>},
        {"Offer", By<&Document::OfferList>},
        {"ListEvTask", By<&Document::EventTasks>},
        {"ListEvBank", By<&Document::EventTasks>},
        {"ListEvPromo", By<&Document::EventTasks>},
        {"EvTaskLimit", By<&Document::TaskLimits>},

        {"GlobalGift", By<&Document::GlobalGift>},
        {"ShopPack", By<&Document::ShopPack, &ZShopPack::LoadJSON>},
        {"LiteShopPack", By<&Document::ShopPack, &ZShopPack::UpdateJSON>},
        {"_CurrencyBlock", Record<&Profile::mCurrencyBlock>},
        {"_CurrencyRefill", Record<&Profile::mCurrencyRefill>},
        {"Subs", By<&Document::Subscriptions>},
        {"_refCode", Plain<&Profile::mRefCode>},
        {"_refCodeTo", Plain<&Profile::mRefCodeTo>},
        {"_refCodeCount", Plain<&Profile::mRefCodeCount>},
        {"_notice", By<&Document::Notice>},

        {"ListHero", By<&Document::Heroes, Sent::Whole>},
        {"LiteListHero", By<&Document::Heroes, Sent::Changes>},
        {"ListPet", By<&Document::Pets, Sent::Whole>},
        {"LiteListPet", By<&Document::Pets, Sent::Changes>},
    };
    // Must precede the reading, since Stats fills it in. A document without "dailyBonus" therefore
    // leaves 0 here, while the value in CUserCache stays.
    mProfile.mDailyBonus = 0;
    ReadKeys(document, Fields);
    // The profile of somebody else must not set off refreshes of the player's quests and marks.
    if (mProfile.IsPlayer()) Finish();
}

void ZUserProfile::Document::Finish() {
    // Runs after the last key, when the list readers have settled whose marks are out of date:
    // either everyone's, or just those of the IDs in mTouched.
    if (mIsEveryoneTouched) {
        mProfile.ForeUpdateHeroNotification();
    } else {
        mProfile.ForeUpdateHeroNotification(mTouched);
    }
    ZQuestManager::Instance()->OnQuestListRefresh();
    mProfile.UpdateHeroNotificationCheck();
}

void ZUserProfile::Document::ApplyActionResults(const Json& document) {
    static const Field Fields[] = {
        {"ListRewardInfo", Plain<&ZUserProfile::mListRewardJson>},
        {"ListVIPReward", Plain<&ZUserProfile::mListVIPBonusReward>},
        {"guild", By<&Document::Guild>},
    };
    // A lone "RewardInfo" counts only when the document has no "ListRewardInfo". It takes the
    // first place in the list, which is created if the list is empty; later entries stay.
    const Json* single = engine::Find(document, "RewardInfo");
    if (single && !engine::Find(document, "ListRewardInfo")) {
        if (mProfile.mListRewardJson.empty()) mProfile.mListRewardJson.emplace_back();
        mProfile.mListRewardJson.front() = engine::Share(*single);
    }
    ReadKeys(document, Fields);
}

// Reads one key and nothing more: the daily bonus is not reset and Finish does not run, as they
// would in Apply.
void ZUserProfile::Document::ApplyNotice(const Json& data) {
    static const Field Fields[] = {{"_notice", By<&Document::Notice>}};
    ReadKeys(data, Fields);
}

void ZUserProfile::Document::ReadKeys(const Json& document, std::span<const Field> fields) {
    for (const Field& field : fields) {
        // Set before the reader runs, so that whatever is logged during the reading can name the
        // key. The view stays valid because the tables are static.
        mKey = field.key;
        if (const auto error = field.ReadFrom(document, *this)) Report(error->text);
    }
}

void ZUserProfile::Document::Report(std::string_view text) const {
    // The ID tells whose document it was, as other players' profiles pass through here too.
    ZLog::Log(ZLog::LOG_EXCEPTION, "[ZUserProfile] {0}, {1}", mProfile.mID, text);
}

void ZUserProfile::Document::Balance(const Json& value, EProperties property) {
    // Goes through SetField, so handlers hear of each value that arrives, even an unchanged one.
    mProfile.SetField(property, Reading::Value<int>(value));
}

void ZUserProfile::Document::Ticket(const Json& value, EProperties property) {
    // Differs from Balance only in that null is taken as 0.
    mProfile.SetField(property, ReadIntOrNull(value));
}

void ZUserProfile::Document::PkTicket(const Json& value) {
    // Written past SetField, which would call the handlers.
    mProfile.Balance(EProperties::PkTicket) = Reading::Value<int>(value);
}

void ZUserProfile::Document::VideoAdsTicket(const Json& value) {
    mProfile.Balance(EProperties::VideoAdsTicket) = ReadIntOrNull(value);
}

void ZUserProfile::Document::CastleScore(const Json& value) {
    // The score is kept in the castle's record, not among the balances. Its key stands before
    // "Castle" in the table, so it is written before that record is read.
    mProfile.mCastle->Fame = Reading::Value<int>(value);
}

void ZUserProfile::Document::Stats(const Json& stats) {
    const Json* sum = engine::Find(stats, "_sum");
    // The bonus sits one level down: {"_sum": {"dailyBonus": 3}} gives 3. It is read before the
    // record, so a bad bonus throws and mStats is not read at all.
    if (const Json* bonus = sum ? engine::Find(*sum, "dailyBonus") : nullptr) {
        mProfile.mDailyBonus = Reading::Value<int>(*bonus);
        // The device keeps one value, the player's; looking at another profile must not overwrite
        // it.
        if (mProfile.IsPlayer()) CUserCache::SetDailyBonus(mProfile.mDailyBonus);
    }
    Record<&ZUserProfile::mStats>(stats, *this);
}

void ZUserProfile::Document::Energy(const Json& energy) {
    Record<&ZUserProfile::mEnergy>(energy, *this);
    // The record is read straight into mEnergy, past SetField, so the handlers have to be told
    // here. They are called for a null, too, with the old quantity.
    mProfile.Emit(EProperties::Energy, mProfile.mEnergy->Quantity());
}

void ZUserProfile::Document::LiteCampaign(const Json& campaign) {
    // Changes the same mCampaign that "Campaign" fills, which is why that key comes first in the
    // table.
    Check(mProfile.mCampaign->UpdateJSON(campaign));
}

void ZUserProfile::Document::Training(const Json& value, Loader<ZTraining> load) {
    // ZTraining is a single shared object, so values from another player's document are skipped.
    // The option in the table picks which of its three loaders runs.
    if (mProfile.IsPlayer()) Check((ZTraining::Instance()->*load)(value));
}

void ZUserProfile::Document::GlobalGift(const Json& gifts) { mProfile.mGlobalGift->LoadJSON(gifts); }

void ZUserProfile::Document::ShopPack(const Json& list, Loader<ZShopPack> load) {
    // "ShopPack" comes with LoadJSON and "LiteShopPack" with UpdateJSON; an error from either goes
    // through Check.
    Check((mProfile.mShopPacks.*load)(list));
}

void ZUserProfile::Document::Notice(const Json& notice) {
    // Done first, so the flags are stored even if the record then turns out to be bad. Another
    // player's news must not raise them.
    if (mProfile.IsPlayer()) ZNotice::StoreHistoryFlags(notice);
    Record<&ZUserProfile::mNotice>(notice, *this);
}

void ZUserProfile::Document::Guild(const Json& guild) {
    // Anything but an object is passed over without an entry in the log, and the guild stays as it
    // was.
    if (engine::IsObject(guild)) mProfile.mGuild->LoadJSON(guild, mProfile.IsPlayer());
}
