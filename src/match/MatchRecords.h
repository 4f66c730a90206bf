#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

class CNodeCharacterInfo;
class ZMultiMatchInfo;
class ZNodeInfo;

// A match record selects and seeds one battle. The builders of CDataManager make them and hold one at a time.
struct MatchRecord {
    int Version = 1;
    int RandomSeed = 0;
    std::string MatchID;                  // the server's, sent back with the result
    std::shared_ptr<ZNodeInfo> NodeInfo;  // none when the table has no such node
};

// A battle for which the player chose a party. Its units are all of level 1: the real figures come from the
// profile when the battle loads.
struct PartyMatchRecord : MatchRecord {
    std::vector<std::shared_ptr<CNodeCharacterInfo>> SelectedCharacters;

protected:
    void Select(std::span<const std::string> ids);
};

// For the campaign and the crusade.
class CCampaignMatchInfo : public PartyMatchRecord {
public:
    void SetSelectedCharIDs(std::span<const std::string> ids) { Select(ids); }
};

class CBossMatchInfo : public PartyMatchRecord {
public:
    void SetSelectedCharacters(std::span<const std::string> ids) { Select(ids); }

    std::string BossID;
};

// For the assault and the guild war.
class CAssaultV2MatchInfo : public MatchRecord {
public:
    std::vector<std::string> SelectedCharIDs;
};

class CCastleMatchInfo : public MatchRecord {
public:
    int BuffID = 0;
};

class CArenaMatchV1Info : public MatchRecord {};
class CRobberyMatchInfo : public MatchRecord {};
class CMultiMatchInfo : public MatchRecord {
public:
    std::shared_ptr<ZMultiMatchInfo> OpponentInfo;
};

// The intro is always the same.
class CHookMatchInfo {
public:
    int RandomSeed = 1;
    std::string NodeID = "hook_01";
    std::string SceneID = "PlaySceneIntro";
    std::string BGM = "hook_bg|hook_bg";
};
