#include "features/ZGuildManager.h"

#include "session/connection/ZServerConnector.h"

#include <boost/json.hpp>

using Action = EOnlineAction;

void ZGuildManager::SendWithToken(Action action, engine::JsonObject arguments, Completion completion) {
    arguments["token"] = ZClientV2::ZServerConnector::GetInstance()->AccessToken();
    AskServer(action, arguments, std::move(completion));
}

void ZGuildManager::GetGuild(Completion completion) { SendWithToken(Action::GuildGet, {}, completion); }

void ZGuildManager::SuggestGuild(bool isTutorial, Completion completion) {
    AskServer(Action::GuildSuggest, {{"isTut", isTutorial ? 1 : 0}}, completion);
}

void ZGuildManager::SearchGuild(bool isRandom, std::string_view regex, Completion completion) {
    SendWithToken(Action::GuildSetSearch, {{"isRandom", isRandom}, {"regex", regex}}, completion);
}

void ZGuildManager::CreateGuild(std::string_view name, const engine::JsonObject& data,
                                Completion completion) {
    SendWithToken(Action::GuildCreate, {{"guildName", name}, {"extra", engine::WriteJson(data)}}, completion);
}

void ZGuildManager::JoinGuild(std::string_view guildID, std::string_view extra, Completion completion) {
    SendWithToken(Action::GuildJoin, {{"guildName", guildID}, {"extra", extra}}, completion);
}

void ZGuildManager::LeaveGuild(Completion completion) { SendWithToken(Action::GuildLeave, {}, completion); }

void ZGuildManager::ApproveRequest(std::string_view memberID, Completion completion) {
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
    SendWithToken(Action::GuildChangeSetting,
                  {{"limitLV", limitLv}, {"isApprove", isApprove}, {"isAutoBossStart", isBossAutoRegister}},
                  completion);
}

void ZGuildManager::UpdateNoticeGuild(std::string_view notice, Completion completion) {
    SendWithToken(Action::GuildChangeNotice, {{"notice", notice}}, completion);
}

void ZGuildManager::AttendanceGuild(Completion completion) {
    AskServer(Action::GuildAttendance, {}, completion);
}

void ZGuildManager::ReceiveAttendanceGuild(int checkpoint, Completion completion) {
    AskServer(Action::GuildAttendanceReward, {{"checkpoint", checkpoint}}, completion);
}

void ZGuildManager::SendWish(std::string_view targetID, int level, Completion completion) {
    AskServer(Action::GuildSendWish, {{"targetID", targetID}, {"levelID", level}}, completion);
}

void ZGuildManager::RecieveWish(Completion completion) {
    AskServer(Action::GuildRecieveWish, {}, completion);
}

void ZGuildManager::ReplyWish(int level, Completion completion) {
    AskServer(Action::GuildReplyWish, {{"levelID", level}}, completion);
}

void ZGuildManager::GuildDonateItem(std::string_view taskID, const engine::JsonObject& items,
                                    Completion completion) {
    AskServer(Action::GuildDonate, {{"taskID", taskID}, {"donateItems", engine::WriteJson(items)}},
              completion);
}

void ZGuildManager::GuildHistory(int page, Completion completion) {
    AskServer(Action::GuildHistory, {{"page", page}}, completion);
}

void ZGuildManager::GuildHistoryV2(int64_t from, int64_t to, Completion completion) {
    AskServer(Action::GuildHistoryV2, {{"fromTime", from}, {"toTime", to}}, completion);
}

void ZGuildManager::GuildBossAutoStart(Completion completion) {
    AskServer(Action::GuildBossAutoStart, {}, completion);
}

void ZGuildManager::GuildBossStart(Completion completion) {
    AskServer(Action::GuildBossStart, {}, completion);
}

void ZGuildManager::GuildBossMatchMissionStart(std::span<const std::string> charIDs, Completion completion) {
    AskServer(Action::GuildBossMatchMissionStart, {{"heroes", engine::Join(charIDs, "|")}}, completion);
}

void ZGuildManager::GuildBossMatchMissionEnd(std::string_view matchID, int score, Completion completion) {
    AskServer(Action::GuildBossMatchMissionEnd, {{"matchid", matchID}, {"score", score}}, completion);
}

void ZGuildManager::GuildBossCurrentRank(Completion completion) {
    AskServer(Action::GuildBossCurrentRank, {}, completion);
}

void ZGuildManager::GuildWarCheckRank(Completion completion) {
    AskServer(Action::GuildWarCheckRank, {}, completion);
}

void ZGuildManager::GuildWarRegister(Completion completion) {
    AskServer(Action::GuildWarRegister, {}, completion);
}

void ZGuildManager::GuildWarMatching(std::string_view targetID, Completion completion) {
    AskServer(Action::GuildWarMatching, {{"targetid", targetID}}, completion);
}

void ZGuildManager::GuildWarRevenge(std::string_view logID, Completion completion) {
    AskServer(Action::GuildWarRevenge, {{"logID", logID}}, completion);
}

void ZGuildManager::GuildWarEnd(Completion completion) { AskServer(Action::GuildWarEnd, {}, completion); }

void ZGuildManager::GuildWarBattleInfo(Completion completion) {
    AskServer(Action::GuildWarBattleInfo, {}, completion);
}

void ZGuildManager::GuildWarBattleHistory(Completion completion) {
    AskServer(Action::GuildWarBattleHistory, {}, completion);
}

void ZGuildManager::GuildWarBattleDefenderInfo(int defendTargetIndex, Completion completion) {
    AskServer(Action::GuildWarBattleQueryDefender, {{"targetIndex", defendTargetIndex}}, completion);
}

void ZGuildManager::GuildWarMatchStart(int defendTargetIndex, std::string_view teamA, std::string_view teamB,
                                       Completion completion) {
    AskServer(Action::GuildWarMatchStart,
              {{"targetIndex", defendTargetIndex}, {"heroTeamA", teamA}, {"heroTeamB", teamB}}, completion);
}

void ZGuildManager::GuildWarMatchEnd(bool status, Completion completion) {
    AskServer(Action::GuildWarMatchEnd, {{"status", status}}, completion);
}
