/*
 * Turns the notices that arrive through the chat into reactions of the game. RouteNotice parses a
 * message and hands a plain text to ProcessNoticeType1 and an object to ProcessNoticeType2, which
 * chooses by "t". Many notices just mark data as out of date, post a system notification or raise
 * an event. An attack takes two steps: the notice waits in NoticeDic until the attacker's card has
 * been looked up. CatchUp needs no notice and renews guild, tournament, mail and castle data
 * together.
 */
#include "features/chat/ZChatManager.h"

#include "core/CGameUtility.Text.h"
#include "data/CGameUtility.Localisation.h"
#include "data/CLanguageManager.h"
#include "features/ZCastleManager.h"
#include "features/ZGuildManager.h"
#include "features/ZTournamentManager.h"
#include "features/cards/ZVCardManager.h"
#include "features/mail/ZEmailManager.h"
#include "model/account/ZUserVCard.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/castle/ZCastleOwner.h"
#include "model/guild/ZGuildActivity.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZNotification.h"
#include "platform/CNotificationManager.h"
#include "session/ZServerManager.h"
#include "tables/CDataManager.h"

using CLanguageManager::LoadKey;
using engine::Find;
using engine::Get;
using engine::Json;

namespace {

constexpr float AttackPopupSeconds = 2.5f;
// As a reload time.
constexpr int64_t DueAtOnce = 0;

// Made plain last, so that this also covers whatever the conversion yields.
std::string ShownName(std::string_view name) { return engine::Plain(CGameUtility::ConvertName(name)); }

// A value of an announcement, as the player reads it.
std::string ShownValue(std::string_view key, const std::string& value) {
    if (key == "name" || key == "targetName") return ShownName(value);
    if (key == "charID") {
        // An ID that the tables do not know falls through to the end, so the player sees the ID
        // itself and not a gap.
        if (const auto hero = CDataManager::Instance()->GetCharacterInfo(value)) return hero->Name();
    } else if (key == "itemID") {
        if (const auto item = CDataManager::Instance()->GetItemInfo(value)) return item->Name();
    }
    return engine::Plain(value);
}

void Announce(const Json& notice) {
    const Json* arguments = Find(notice, "arg");
    // Both keys are required: an announcement without values still needs an "arg", if only an
    // empty one.
    if (!arguments || !Find(notice, "text")) return;
    std::map<std::string, Value> values;
    for (const auto& [key, value] : engine::Members(*arguments)) {
        values[std::string(key)] = ShownValue(key, engine::Text(value));
    }
    // "text" is the key of a localised pattern, not the wording itself.
    const std::string pattern = LoadKey(Get<std::string>(notice, "text"));
    const std::string text = CGameUtility::ExpandStringMacroWithLoc(pattern, values, "_loc.");
    // The keys are converted after the values have been filled in, so keys within the values are
    // converted as well.
    CNotificationManager::AddSystemNotification(CGameUtility::ConvertLocalizedKeysInString(text), false);
}

void OnCastleMatchBegin(const Json& notice) {
    ZCastleManager::Instance()->SetCastleOwnerEndTime(Get<int>(notice, "nod"), Get<int64_t>(notice, "end"));
}

std::string NewsOfNewLord(const Json& notice, int node) {
    const std::string lord = ShownName(Get<std::string>(notice, "me"));
    const std::string formerLord = ShownName(Get<std::string>(notice, "tar"));
    const auto row = CDataManager::Instance()->GetCastleNodeInfo(node);
    // A castle without a row goes by its number: node 7 is called "7".
    const std::string castle = row ? row->Name() : engine::ToText(node);
    // No former lord means that the castle had none, which has a wording of its own.
    if (formerLord.empty()) return LoadKey("_cas_notiFirstLord", lord, castle);
    return LoadKey("_cas_notiChangeLord", lord, formerLord, castle);
}

void TellLordChange(int node) {
    // Marked before the event is raised, so that listeners already find the owner due for a
    // reload.
    ZCastleManager::Instance()->SetCastleOwnerUpdateTime(node, DueAtOnce);
    ZCastleManager::Instance()->OnLordChange.Raise(node);
}

void OnCastleMatchEnd(const Json& notice) {
    ZCastleManager* castles = ZCastleManager::Instance();
    const int node = Get<int>(notice, "nod");
    // Any state but "win" just sets the end time to 0: no news is posted, and history and lord are
    // not marked for reload.
    if (Get<std::string>(notice, "st") != "win") return castles->SetCastleOwnerEndTime(node, 0);
    CNotificationManager::AddSystemNotification(NewsOfNewLord(notice, node), false);
    castles->SetCastleNodeHistoryUpdateTime(node, DueAtOnce);
    TellLordChange(node);
}

// "status" is how it went for the attacker.
std::string NewsOfAttack(const Json& notice, const std::string& attacker) {
    // The attacker's win is the player's loss: "WIN" in a "rob_end" notice picks the RobLose text.
    // Any other status, also a missing one, counts as the player's win.
    const bool playerLost = engine::Equal(Get<std::string>(notice, "status"), "win", engine::Case::Ignore);
    if (Get<std::string>(notice, "t") == "rob_end") {
        return LoadKey(playerLost ? "_rob_txtNoticeRobLose" : "_rob_txtNoticeRobWin", attacker);
    }
    return LoadKey("_arenaV1_txtNoticePKResult", LoadKey(playerLost ? "_txtLost" : "_txtWon"), attacker);
}

}  // namespace

void ZChatManager::CatchUp() {
    ZGuildManager::RemindUpdateGuildActivity();
    ZGuildManager::RemindUpdateGuildWar();
    ZTournamentManager::RemindUpdateTournamentGeneral();
    ZServerManager::Find<ZEmailManager>()->Refresh(nullptr);
    // Iterates over a list of its own, because the listeners called by TellLordChange could change
    // the manager's list meanwhile.
    const ZCastleManager::Owners lords = ZCastleManager::Instance()->ListCastleOwner();
    for (const auto& lord : lords) TellLordChange(lord->_ID);
}

void ZChatManager::RouteNotice(const std::string& text) {
    const engine::SharedJson message = engine::ParseShared(text);
    const Json* notice = message ? Find(*message, "c") : nullptr;
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!notice || !player) return;
    if (!engine::IsObject(*notice)) return ProcessNoticeType1(engine::Text(*notice));
    // Guild history is stored here because ProcessNoticeType2 has no case for it and returns early
    // when nobody listens to the chat.
    if (Get<std::string>(*notice, "t") == "ghistory") player->GuildActitity().AddNewActivity(*notice);
    ProcessNoticeType2(message, *notice);
}

void ZChatManager::ProcessNoticeType1(std::string_view msgContent) {
    if (msgContent == "newMessage") {
        ZServerManager::Find<ZEmailManager>()->MarkedNewMail();
    } else if (msgContent == "ut") {
        // The player is not checked again, since RouteNotice goes no further without one.
        ZUserProfile::Instance()->Notice().Tournament = 1;
        ZTournamentManager::RemindUpdateTournamentGeneral();
    }
}

void ZChatManager::ProcessNoticeType2(const engine::SharedJson& full, const Json& notice) {
    using enum ZChatInfo::EType;
    // This holds for all kinds, also for castle and attack notices, which do not raise this event
    // themselves.
    if (!OnChatReceived.Any()) return;
    const std::string kind = Get<std::string>(notice, "t");
    if (kind == "noticetext") {
        Announce(notice);
    } else if (kind == "summonrarechar") {
        // Passes the whole message and not just the notice, because ZChatInfo looks for "c", "f"
        // and "t" at the top level. The room is Global whatever the message names.
        OnChatReceived.Raise(full, SummonRareChar, ZChatInfo::ERoom::Global);
    } else if (kind == "castlematchbegin") {
        OnCastleMatchBegin(notice);
    } else if (kind == "castlematchend") {
        OnCastleMatchEnd(notice);
    } else if (kind == "castlechange") {
        TellLordChange(Get<int>(notice, "nodeID"));
    } else if (kind == "gwmatchbegin" || kind == "gwmatchend") {
        // The beginning and the end of a match both put the guild war out of date; only the type
        // of the chat line differs.
        ZGuildManager::RemindUpdateGuildWar();
        OnChatReceived.Raise(full, kind == "gwmatchbegin" ? GWMatchBegin : GWMatchEnd,
                             ZChatInfo::ERoom::Global);
    } else if (kind == "pk_end") {
        LookUpAttacker(notice);
    } else if (kind == "rob_end") {
        LookUpAttacker(notice);
        ZUserProfile::Instance()->Notice().RobberyHistory = 1;
    } else if (kind == "pk_matching_res") {
        OnPKMatchingResult.Raise(notice);
    }
}

void ZChatManager::LookUpAttacker(const Json& notice) {
    if (!Find(notice, "attacker")) return;
    // Set before the query, whose completion runs inside the call when the card is at hand. A
    // later attack overwrites one that still waits.
    NoticeDic = engine::Share(notice);
    // An array of one because the query takes a span. It need only last for the call, since the
    // query copies the IDs it keeps.
    const std::string attacker[] = {Get<std::string>(notice, "attacker")};
    ZServerManager::Find<ZVCardManager>()->QueryUserVCards(
        attacker, {this, [this](const ZVCardManager::Found<ZUserVCard>&) { _OnQueryVcardComplete(); }});
}

// Whichever look-up it was, it is the latest attack that the player hears of, once.
void ZChatManager::_OnQueryVcardComplete() {
    // Null once an earlier look-up has shown the notice. If attack B follows A before A's card has
    // come, both completions look at B: the first to find B's card shows it, and the other stops
    // here.
    if (!NoticeDic || !Find(*NoticeDic, "status")) return;
    const std::string attacker = Get<std::string>(*NoticeDic, "attacker");
    const auto card = ZServerManager::Find<ZVCardManager>()->GetExistedUserVCard(attacker);
    // The notice stays in place here, so a look-up still under way can show it.
    if (!card) return;
    // Taken out only now that there is a name to show, which keeps a second completion from
    // showing it again.
    const engine::SharedJson notice = std::exchange(NoticeDic, nullptr);
    ZNotification::ShowPopup(NewsOfAttack(*notice, engine::Plain(card->Name)), AttackPopupSeconds);
}
