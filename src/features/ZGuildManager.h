#pragma once

#include "session/AskServer.h"
#include "session/HubManager.h"

#include <span>

// The requests of guild, guild boss and guild war, and the marks of what is out of date. The account applies
// the guild that an answer holds; the rest of it is the caller's.
class ZGuildManager final : public HubManager {
public:
    using Completion = ServerAnswered;

    // Finding, founding and leaving a guild.

    void GetGuild(Completion completion);
    void SuggestGuild(bool isTutorial, Completion completion);
    void SearchGuild(bool isRandom, std::string_view regex, Completion completion);
    void CreateGuild(std::string_view name, const engine::JsonObject& data, Completion completion);
    void JoinGuild(std::string_view guildID, std::string_view extra, Completion completion);
    void LeaveGuild(Completion completion);

    // Leading a guild.

    void ApproveRequest(std::string_view memberID, Completion completion);
    void RejectRequest(std::string_view memberID, Completion completion);
    void KickGuild(std::string_view memberID, Completion completion);
    void SetRoleGuild(std::string_view memberID, std::string_view role, Completion completion);
    void CheckNameGuild(std::string_view name, Completion completion);
    void ChangeNameGuild(std::string_view name, Completion completion);
    void ChangeAvatarGuild(int avatar, Completion completion);
    void UpdateSettingGuild(int limitLv, bool isApprove, bool isBossAutoRegister, Completion completion);
    void UpdateNoticeGuild(std::string_view notice, Completion completion);

    // A member's day.

    void AttendanceGuild(Completion completion);
    void ReceiveAttendanceGuild(int checkpoint, Completion completion);
    void SendWish(std::string_view targetID, int level, Completion completion);
    void RecieveWish(Completion completion);
    void ReplyWish(int level, Completion completion);
    void GuildDonateItem(std::string_view taskID, const engine::JsonObject& items, Completion completion);
    void GuildHistory(int page, Completion completion);
    // The activities between two server times.
    void GuildHistoryV2(int64_t from, int64_t to, Completion completion);

    // The guild boss.

    void GuildBossAutoStart(Completion completion);
    void GuildBossStart(Completion completion);
    void GuildBossMatchMissionStart(std::span<const std::string> charIDs, Completion completion);
    void GuildBossMatchMissionEnd(std::string_view matchID, int score, Completion completion);
    void GuildBossCurrentRank(Completion completion);

    // Guild war.

    void GuildWarCheckRank(Completion completion);
    void GuildWarRegister(Completion completion);
    void GuildWarMatching(std::string_view targetID, Completion completion);
    void GuildWarRevenge(std::string_view logID, Completion completion);
    void GuildWarEnd(Completion completion);
    void GuildWarBattleInfo(Completion completion);
    void GuildWarBattleHistory(Completion completion);
    void GuildWarBattleDefenderInfo(int defendTargetIndex, Completion completion);
    void GuildWarMatchStart(int defendTargetIndex, std::string_view teamA, std::string_view teamB,
                            Completion completion);
    void GuildWarMatchEnd(bool status, Completion completion);

    // What screens have to load again. The marks outlast a log-out.

    // Without priority the guild is due five minutes after the first reminder.
    static void RemindUpdateGuild(bool isHighPriority);
    static void JustUpdatedGuild();
    static bool IsNeedUpdateGuild();

    static void RemindUpdateGuildTabMember();
    static void JustUpdatedGuildTabMember();
    static bool IsNeedUpdateGuildTabMember();

    static void RemindUpdateGuildActivity();
    static void JustUpdatedGuildActivity();
    static bool IsNeedUpdateGuildActivity();

    static void RemindUpdateGuildWar();
    static void JustUpdatedGuildWar();
    static bool IsNeedUpdateGuildWar();

private:
    void SendWithToken(EOnlineAction action, engine::JsonObject arguments, Completion completion);
};
