/*
 * Turns calls about the guild, its boss and its war into server requests, each an action with
 * named arguments. Send first flushes the account's waiting actions and then asks the server;
 * SendWithToken adds the access token and goes through Send. Looking up, searching, founding,
 * joining, leaving and leading a guild take the token, while suggestions, a member's day, the boss
 * and the war go without it. The methods keep no state and pass values on unchecked, and the
 * answer goes to the completion.
 */
#include "features/ZGuildManager.h"

#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/connection/ZServerConnector.h"

#include <boost/json.hpp>

using Action = EOnlineAction;

namespace {

// What waits goes ahead on its own, so that nobody takes its refusal for that of this request.
void Send(Action action, const engine::JsonObject& arguments, ZGuildManager::Completion completion) {
    // This has to come before AskServer, or the waiting actions would still be pending when the
    // request goes out.
    ZAccount::Instance()->FlushAction(nullptr);
    AskServer(action, arguments, std::move(completion));
}

}  // namespace

void ZGuildManager::SendWithToken(Action action, engine::JsonObject arguments, Completion completion) {
    // The token is read at each call and not stored, so a request carries the one that is current
    // when it is made. The arguments are taken by value, so adding to them does not touch the
    // caller's object.
    arguments["token"] = ZClientV2::ZServerConnector::GetInstance()->AccessToken();
    Send(action, arguments, std::move(completion));
}

void ZGuildManager::GetGuild(Completion completion) { SendWithToken(Action::GuildGet, {}, completion); }

void ZGuildManager::SuggestGuild(bool isTutorial, Completion completion) {
    // The flag travels as the number 1 or 0, unlike isRandom in SearchGuild, which travels as a
    // JSON boolean.
    Send(Action::GuildSuggest, {{"isTut", isTutorial ? 1 : 0}}, completion);
}

void ZGuildManager::SearchGuild(bool isRandom, std::string_view regex, Completion completion) {
    // Both arguments are sent either way, so a random search carries the regex too.
    SendWithToken(Action::GuildSetSearch, {{"isRandom", isRandom}, {"regex", regex}}, completion);
}

void ZGuildManager::CreateGuild(std::string_view name, const engine::JsonObject& data,
                                Completion completion) {
    // The data travels as JSON text inside a string, not as a nested object: {"avatar": 3} becomes
    // the value "{\"avatar\":3}" of "extra".
    SendWithToken(Action::GuildCreate, {{"guildName", name}, {"extra", engine::WriteJson(data)}}, completion);
}

void ZGuildManager::JoinGuild(std::string_view guildID, std::string_view extra, Completion completion) {
    // The ID goes under "guildName", the key that CreateGuild uses for a name. The extra is sent
    // as it comes, so a caller who wants JSON in it has to write the text first.
    SendWithToken(Action::GuildJoin, {{"guildName", guildID}, {"extra", extra}}, completion);
}

void ZGuildManager::LeaveGuild(Completion completion) { SendWithToken(Action::GuildLeave, {}, completion); }

void ZGuildManager::ApproveRequest(std::string_view memberID, Completion completion) {
    // The key is "memberjid" in all four requests about a member, and JSON keys are
    // case-sensitive.
    SendWithToken(Action::GuildApprove, {{"memberjid", memberID}}, completion);
}

void ZGuildManager::RejectRequest(std::string_view memberID, Completion completion) {
    SendWithToken(Action::GuildReject, {{"memberjid", memberID}}, completion);
}

void ZGuildManager::KickGuild(std::string_view memberID, Completion completion) {
    SendWithToken(Action::GuildKick, {{"memberjid", memberID}}, completion);
}

void ZGuildManager::SetRoleGuild(std::string_view memberID, std::string_view role, Completion completion) {
    SendWithToken(Action::GuildSetRole, {{"memberjid", memberID}, {"role", role}}, completion);
}

void ZGuildManager::CheckNameGuild(std::string_view name, Completion completion) {
    // Nothing of the answer is kept here, so ChangeNameGuild sends its request whether or not a
    // name was checked before.
    SendWithToken(Action::GuildCheckName, {{"name", name}}, completion);
}

void ZGuildManager::ChangeNameGuild(std::string_view name, Completion completion) {
    SendWithToken(Action::GuildChangeName, {{"name", name}}, completion);
}

void ZGuildManager::ChangeAvatarGuild(int avatar, Completion completion) {
    SendWithToken(Action::GuildChangeAvatar, {{"avatarID", avatar}}, completion);
}

void ZGuildManager::UpdateSettingGuild(int limitLv, bool isApprove, bool isBossAutoRegister,
                                       Completion completion) {
    // The three settings go out together. To change one of them, a caller has to pass the present
    // values of the other two.
    SendWithToken(Action::GuildChangeSetting,
                  {{"limitLV", limitLv}, {"isApprove", isApprove}, {"isAutoBossStart", isBossAutoRegister}},
                  completion);
}

void ZGuildManager::UpdateNoticeGuild(std::string_view notice, Completion completion) {
    SendWithToken(Action::GuildChangeNotice, {{"notice", notice}}, completion);
}

void ZGuildManager::AttendanceGuild(Completion completion) { Send(Action::GuildAttendance, {}, completion); }

void ZGuildManager::ReceiveAttendanceGuild(int checkpoint, Completion completion) {
    Send(Action::GuildAttendanceReward, {{"checkpoint", checkpoint}}, completion);
}

void ZGuildManager::SendWish(std::string_view targetID, int level, Completion completion) {
    // The level goes under "levelID", as in ReplyWish, but only this request names a target.
    Send(Action::GuildSendWish, {{"targetID", targetID}, {"levelID", level}}, completion);
}

void ZGuildManager::RecieveWish(Completion completion) { Send(Action::GuildRecieveWish, {}, completion); }

void ZGuildManager::ReplyWish(int level, Completion completion) {
    Send(Action::GuildReplyWish, {{"levelID", level}}, completion);
}

void ZGuildManager::GuildDonateItem(std::string_view taskID, const engine::JsonObject& items,
                                    Completion completion) {
    // The items are written as JSON text, like the extra of CreateGuild, so "donateItems" is a
    // string and not an object.
    Send(Action::GuildDonate, {{"taskID", taskID}, {"donateItems", engine::WriteJson(items)}}, completion);
}

void ZGuildManager::GuildHistory(int page, Completion completion) {
    Send(Action::GuildHistory, {{"page", page}}, completion);
}

void ZGuildManager::GuildHistoryV2(int64_t from, int64_t to, Completion completion) {
    Send(Action::GuildHistoryV2, {{"fromTime", from}, {"toTime", to}}, completion);
}

void ZGuildManager::GuildBossAutoStart(Completion completion) {
    Send(Action::GuildBossAutoStart, {}, completion);
}

void ZGuildManager::GuildBossStart(Completion completion) { Send(Action::GuildBossStart, {}, completion); }

void ZGuildManager::GuildBossMatchMissionStart(std::span<const std::string> charIDs, Completion completion) {
    // The IDs "3" and "7" go out as "3|7", in the order given. An ID with a '|' in it would read
    // as two.
    Send(Action::GuildBossMatchMissionStart, {{"heroes", engine::Join(charIDs, "|")}}, completion);
}

void ZGuildManager::GuildBossMatchMissionEnd(std::string_view matchID, int score, Completion completion) {
    // The match is named by the ID that the caller passes, as this class does not remember the one
    // it started.
    Send(Action::GuildBossMatchMissionEnd, {{"matchid", matchID}, {"score", score}}, completion);
}

void ZGuildManager::GuildBossCurrentRank(Completion completion) {
    Send(Action::GuildBossCurrentRank, {}, completion);
}

void ZGuildManager::GuildWarCheckRank(Completion completion) {
    Send(Action::GuildWarCheckRank, {}, completion);
}

void ZGuildManager::GuildWarRegister(Completion completion) {
    Send(Action::GuildWarRegister, {}, completion);
}

void ZGuildManager::GuildWarMatching(std::string_view targetID, Completion completion) {
    // The key is "targetid" here but "targetID" in SendWish, so the two cannot share one spelling.
    Send(Action::GuildWarMatching, {{"targetid", targetID}}, completion);
}

void ZGuildManager::GuildWarRevenge(std::string_view logID, Completion completion) {
    Send(Action::GuildWarRevenge, {{"logID", logID}}, completion);
}

void ZGuildManager::GuildWarEnd(Completion completion) { Send(Action::GuildWarEnd, {}, completion); }

void ZGuildManager::GuildWarBattleInfo(Completion completion) {
    Send(Action::GuildWarBattleInfo, {}, completion);
}

void ZGuildManager::GuildWarBattleHistory(Completion completion) {
    Send(Action::GuildWarBattleHistory, {}, completion);
}

void ZGuildManager::GuildWarBattleDefenderInfo(int defendTargetIndex, Completion completion) {
    // The defender is named by an index under "targetIndex", the same key that GuildWarMatchStart
    // uses.
    Send(Action::GuildWarBattleQueryDefender, {{"targetIndex", defendTargetIndex}}, completion);
}

void ZGuildManager::GuildWarMatchStart(int defendTargetIndex, std::string_view teamA, std::string_view teamB,
                                       Completion completion) {
    // Each team is one text that the caller has already put together, unlike the boss match, where
    // the list of heroes is joined here.
    Send(Action::GuildWarMatchStart,
         {{"targetIndex", defendTargetIndex}, {"heroTeamA", teamA}, {"heroTeamB", teamB}}, completion);
}

void ZGuildManager::GuildWarMatchEnd(bool status, Completion completion) {
    // Only the outcome is sent, as a JSON boolean; unlike the end of a boss match, it names no
    // match and no score.
    Send(Action::GuildWarMatchEnd, {{"status", status}}, completion);
}
