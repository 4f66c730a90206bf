#pragma once

#include "engine/Json.h"

class ZGuildAvatarInfo;
class ZGuildFrameInfo;
class ZGuildTaskInfo;

// The player's guild, or one of the guild browser. Times are server milliseconds.
class ZGuild {
public:
    struct BossInfo {
        // Anything but an object switches the boss off.
        void LoadJSON(const engine::Json& data);

        bool IsEnable = false;
        int Pack = 0;
        int64_t EndTime = 0;
    };

    struct WarInfo {
        void LoadJSON(const engine::Json& data);
        // From what is newer than the guild's document. A war that has yet to end is "playing".
        void ManualUpdate(std::string id, int64_t endTime);

        int Rank = -1;
        std::string _ID;
        std::string State;  // "idle" or "playing"
        int64_t EndTime = 0;
    };

    // What a member did on one day.
    struct MemberHistory {
        void LoadJSON(const engine::Json& data);
        bool IsOfToday() const;
        // For the player's own record of today: whether a reward for the guild's attendance waits.
        bool IsHasAttendenceReward() const;

        int64_t ActiveTime = 0;
        int GuildPoint = 0;
        // To whom the member sent a wish, and who sent one to the member.
        std::string WishUserID, WasWishedByUserID;
        int WishLevel = 0, WasWishedByLevel = 0;
        bool IsReceived = false, IsReplied = false;
        // What is left for the day.
        int GuildAttendance = 0, GuildWish = 0, GuildReply = 0;
        int GuildReceiveAttendance = 0;  // 0 for who has left another guild that day
        // For each row of the attendance rewards, above 0 when it was taken.
        std::optional<std::vector<int>> GuildAttendanceReward;
    };

    // A member, or somebody who has applied.
    struct MemberInfo {
        void LoadJSON(const engine::Json& data);

        // One whom the computer plays.
        bool IsBot() const { return _ID.starts_with("gb_"); }
        bool IsMe() const;
        std::string GetRoleName() const;
        // Days are those of UTC; none without a record. An older one that holds a wish counts as today's.
        std::shared_ptr<MemberHistory> GetTodayHistory() const;
        std::shared_ptr<MemberHistory> GetHistory(int beforeDays) const;

        std::string _ID;
        std::string Role;  // one of GuildRoles
        int64_t LastActiveTime = 0;
        int Level = 0;
        std::vector<std::shared_ptr<MemberHistory>> ListHistory;  // the newest first
    };
    using Members = std::vector<std::shared_ptr<MemberInfo>>;
    using IDs = std::vector<std::string>;

    // Only the player's own guild tells its points to the profile, and has chat join its room.
    void LoadJSON(const engine::Json& data, bool isItMe);
    // The player has left it.
    void Reset();

    // "" without an ID.
    std::string Name() const { return _ID.empty() ? "" : mName; }
    std::shared_ptr<ZGuildAvatarInfo> AvatarInfo() const;
    std::shared_ptr<ZGuildFrameInfo> FrameInfo() const;
    // The task that its members donate to, and the one after it; or none.
    std::shared_ptr<ZGuildTaskInfo> CurrentMission() const;
    std::shared_ptr<ZGuildTaskInfo> NextMission() const;

    // As the server has counted them, while none is listed.
    int CountMember() const;
    int CountSenior() const;
    // How many have attended today, and how many have the level for guild war.
    int GetAttendanceQuantity() const;
    int GetNumValidGuildWarMember() const;

    std::shared_ptr<MemberInfo> GetMember(std::string_view id) const;
    bool CheckGuildmates(std::string_view id1, std::string_view id2) const;
    IDs GetMemberIDs(bool isExceptBot) const;
    IDs GetCandidateIDs() const;
    // Former members are remembered, because the activity feed still names them.
    void CheckAndCacheOldMemberID(const std::string& id, bool isForce);
    IDs GetNewAndOldMemberIDs() const;

    std::string _ID;  // "" for a player without one
    std::string LeaderID;
    std::string Notice;
    // Who may join.
    bool IsApproval = false;
    int RequiredLevel = 1;
    int GuildPoint = 0, GuildPointToday = 0;
    int CurrentMissionProgress = 0;
    bool IsBossAutoRegister = false;
    BossInfo Boss;
    WarInfo War;
    Members ListMember;  // grouped by role as the server has them, and within a group by falling level
    Members ListCandidate;
    std::shared_ptr<MemberInfo> MyInfo;  // none while the player was not among the members

private:
    void ReadData(const engine::Json& data);
    void ChooseMission(const engine::Json& tasks);
    void ReadMembers(const engine::Json& list);
    void AnnounceOwn(const engine::Json& data) const;

    std::string mName;
    std::string mMissionID;
    int mAvatar = 0;
    int mMemberQuantity = 0;
    IDs mListOldMemberID;
};
