#pragma once

#include "engine/Event.h"
#include "engine/Json.h"

// What has happened in the player's guild: the past as the server has told it, and what chat has pushed
// since. Each entry that is read marks what it has made out of date.
class ZGuildActivity {
public:
    class ActivityInfo {
    public:
        // A past entry, and a pushed one. False when it has no kind or no data.
        bool LoadJSON(const engine::Json& data) { return Load(data, "message", "meta"); }
        bool LoadJSON2(const engine::Json& data) { return Load(data, "k", "d"); }

        // Who is named in it, until the texts are replaced.
        std::vector<std::string> MemberIDs() const;
        // Puts names in place of the IDs and roles in Meta. A member whose card is not at hand the first time
        // stays an ID.
        void ReplaceTexts();
        // Whom it is about; "" until the texts were replaced.
        const std::string& GetMemberID() const { return mMemberID; }
        // Of the month, in UTC; -1 without a time.
        int Day() const;
        bool IsNegative() const { return TextOf("neg") == "1"; }
        // Whether both were read from the same entry.
        bool IsSameAs(const ActivityInfo& other) const { return Type == other.Type && mTold == other.mTold; }

        std::string Type;                         // "JOIN", "CHAT", "GW_END"
        std::map<std::string, std::string> Meta;  // what fills the gaps of its line

    private:
        bool Load(const engine::Json& data, std::string_view kindKey, std::string_view metaKey);
        std::optional<std::string> TextOf(const std::string& key) const;
        std::optional<int64_t> Time() const;
        void ReplaceIDs();
        void _CheckNeedUpdateGuildData() const;
        void _CheckAndCacheOldMemberID() const;
        void _CheckKick() const;

        std::map<std::string, std::string> mTold;  // Meta, as it came
        bool mIsReplaced = false;
        std::string mMemberID;
        std::optional<std::string> mPreRole, mRole;  // as they came
    };
    using Activities = std::vector<std::shared_ptr<ActivityInfo>>;

    // Replaces the past.
    void LoadJSON(const engine::Json& list);
    const Activities& ListHistoryActivity() const { return mListHistoryActivity; }
    void ClearHistoryActivities() { mListHistoryActivity.clear(); }

    // One that the chat server has pushed.
    void AddNewActivity(const engine::Json& data);
    // The oldest first.
    const Activities& ListNewActivity() const { return mListNewActivity; }
    std::shared_ptr<ActivityInfo> GetNewActivity(int index) const;
    // Each once; none when all have been handed out.
    std::shared_ptr<ActivityInfo> GetNextNewActivity();
    void ClearNewActivities();

    // The player has another guild, or none.
    void Reset();

    // The player has just been removed from his guild.
    static engine::Event<>& OnPlayerRemoved();
    // His guild goes to war, or its war is over.
    static engine::Event<bool>& OnWar();

private:
    Activities mListHistoryActivity;
    Activities mListNewActivity;
    int mNewActivityIndex = 0;
};
