/*
 * Turns JSON into mail objects and keeps two lists, each with a count of gifts; the sum of the
 * counts decides whether there is new mail. Refresh asks for the own mails, and OnRefreshComplete
 * replaces ListMessage with them, while UpdateNewsEmail replaces ListMessageNews from the
 * configuration. Both ways use ZEmailMessage::Parse and leave out a mail that it refuses. They
 * touch separate lists and counts, so they may run in either order.
 */
#include "features/mail/ZEmailManager.h"

#include "core/ZLog.h"
#include "data/CUserCache.Account.h"
#include "engine/Log.h"
#include "model/Reading.Answers.h"
#include "model/Reading.h"
#include "model/profile/ZUserProfile.h"
#include "session/connection/ZResponse.h"
#include "session/connection/ZServerConnector.h"

using engine::Find;
using engine::Get;
using engine::Json;
using namespace ZClientV2;
using ZEmailMessage = ZEmailManager::ZEmailMessage;

namespace {

// An object, or a text that holds one; else none.
engine::SharedJson ObjectIn(const Json* value) {
    const engine::SharedJson parsed = value ? engine::ParseShared(engine::Text(*value)) : nullptr;
    return parsed && engine::IsObject(*parsed) ? parsed : nullptr;
}

void ReadBody(const Json& body, ZEmailMessage& mail) {
    mail.Content = Get<std::string>(Reading::Object(body), "content");
    mail.Arg = ObjectIn(Find(body, "arg"));
    mail.Loc = ObjectIn(Find(body, "loc"));
    // A body without "extra" gets an empty object, while an "extra" that holds no object gives
    // none. IsGift takes both for nothing attached; other readers have to check for none.
    mail.ExtraData = Find(body, "extra") ? ObjectIn(Find(body, "extra")) : engine::ParseShared("{}");
}

void ReadSender(const Json& meta, ZEmailMessage& mail) {
    if (const Json* card = Find(meta, "vcard")) mail.SenderName = Get<std::string>(*card, "m_Name");
}

// The mails to everybody that stand below a key.
ZEmailManager::Messages GlobalMails(const Json& configuration, std::string_view key) {
    ZEmailManager::Messages mails;
    const Json* list = Find(configuration, key);
    if (!list) return mails;
    for (const Json& item : engine::Items(*list)) {
        auto mail = std::make_shared<ZEmailMessage>();
        mail->IsGlobalMessage = true;
        if (mail->Parse(item)) mails.push_back(std::move(mail));
    }
    return mails;
}

}  // namespace

bool ZEmailMessage::Parse(const Json& data) {
    using enum engine::Presence;
    static const engine::JsonField<ZEmailMessage> Fields[] = {
        {"_id", &ZEmailMessage::ID, Required},
        {"m_Title", &ZEmailMessage::Title, Required},
        {"m_Tag", Reading::AsTexts<&ZEmailMessage::Tag>},
        {"m_Meta", ReadSender},
        {"m_Body", ReadBody},
        {"m_CreateTime", Reading::AsDate<&ZEmailMessage::CreateTime>, Required},
        {"m_ExpireTime", Reading::AsDate<&ZEmailMessage::ExpiredTime>},
    };
    // Without the date ExpiredTime stays 0, and this flag tells that apart from a date that was
    // read.
    IsExpired = Find(data, "m_ExpireTime") != nullptr;
    // ReadRecord returns something when it fails, hence the negation. A refused mail may be partly
    // filled, so callers drop it.
    return !engine::ReadRecord(data, *this, Fields);
}

bool ZEmailMessage::IsGift() const {
    // Tags "news" and "gift" with {"gold": 5} attached make a gift; the same tags with {} do not.
    return std::ranges::count(Tag, "gift") > 0 && ExtraData && !engine::Members(*ExtraData).empty();
}

void ZEmailManager::Refresh(const GameService::Completion& callback) {
    const auto onAnswer = [this, callback](ZServerRequestTypeEnum, int, const std::string& answer) {
        OnRefreshComplete(answer, callback);
    };
    ZServerConnector::GetInstance()->Request("/message", {{"service", "zmessage"}, {"method", "me"}},
                                             {this, onAnswer});
}

void ZEmailManager::OnRefreshComplete(const std::string& answer, const GameService::Completion& callback) {
    const std::shared_ptr<ZResponse> response = ZResponse::Parse(answer);
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "[ZEMailManager] {0}", answer);
    // A failure returns before anything is cleared, so the mails and the count of the last good
    // answer stay.
    if (!response || !response->IsSuccess() || !response->DecodeDataAsList()) return callback(nullptr);
    // Counting anew also replaces the 1 that MarkedNewMail may have set: if no fetched mail is a
    // gift, the count goes back to 0.
    NumberGiftCount = 0;
    ListMessage.clear();
    for (const Json& item : engine::Items(*response->Data)) {
        auto mail = std::make_shared<ZEmailMessage>();
        if (!mail->Parse(item)) {
            engine::LogError("ko parse được mail nè");
            continue;
        }
        if (mail->IsGift()) ++NumberGiftCount;
        ListMessage.push_back(std::move(mail));
    }
    // The lists are complete by now, so the callback may read them. The response is released when
    // this method ends, so its pointer must not be kept.
    callback(response.get());
}

void ZEmailManager::UpdateNewsEmail(const Json& data) {
    // This has to live as long as the reference below, which may point into it.
    const engine::SharedJson wrapped = ObjectIn(Find(data, "d"));
    const Json& configuration = wrapped ? *wrapped : data;
    ListMessageNews = GlobalMails(configuration, "News");
    NumberGlobalGiftCount = 0;
    const ZUserProfile* player = ZUserProfile::Instance();
    for (const auto& gift : GlobalMails(configuration, "Gifts")) {
        // Without a profile no gift is listed or counted, and the news stand alone until the next
        // call. What stands below "Gifts" is not tested with IsGift.
        if (!player || !player->IsGlobalGiftValid(gift->ID)) continue;
        ListMessageNews.push_back(gift);
        ++NumberGlobalGiftCount;
    }
}

bool ZEmailManager::HasNewCommunityEmail() { return CUserCache::CheckHasNewCommunityEmail(); }
bool ZEmailManager::HasNewTournamentEmail() { return CUserCache::CheckHasNewTournamentEmail(); }

void ZEmailManager::OnAccountChanged() {
    ListMessageNews.clear();
    ListMessage.clear();
    NumberGiftCount = NumberGlobalGiftCount = 0;
}
