#pragma once

#include "engine/Math.h"

#include <boost/json/fwd.hpp>

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

// One unit of a line-up: who it is, how strong, where it stands, and what a node's file adds to that. Its
// character and the node's layout share it, and the battle uses up its buffs and summons.
class CNodeCharacterInfo {
public:
    using Numbers = std::vector<uint16_t>;

    struct BaseInfo {
        std::string ScaleLabel;  // a row of the scale table
        uint16_t Index = 0;      // its number in the line-up, by which others call it in
        std::string ID;
        engine::Vector3 Position;
        int Level = 1;
        int LevelOffset = 0;  // unless 0, its level is the attacking player's and this
        int Quality = 1, Star = 1, Grade = 1;
        bool IsBoss = false;
        Numbers ListSkillLevel;  // by slot; empty for the character's defaults

        // 1 without a row in the scale table.
        float ModelScale() const;
        float ParticleScale() const;
    };

    // When it enters its piece, and whom it brings in.
    struct ExtraInfo {
        static constexpr int Never = -999999;

        int EnteredTime = 0;    // milliseconds into the piece
        int NumDeadAllies = 0;  // above 0: it waits until so many have fallen
        int RecallHP = Never;   // at this health it calls in RecallIndexes
        Numbers RecallIndexes;
        bool IsSummonedMonster = false;            // it never enters by itself
        std::vector<Numbers> ListSummonedIndexes;  // each summons brings in one group
    };

    enum class ConditionType { HP, HPPercent, Time, Hit, BeingCrownControl, BeingKilled, CharacterAppear };

    // A buff that it gets once, on a condition: "hp_1000", "hp_30%", "time_10", "hit_5", "cc", "die",
    // "appear_h1|h2".
    struct BuffInfo {
        // False for an entry that is incomplete, or whose condition means nothing.
        bool Init(const boost::json::value& data);

        int ID = 0;  // the type of buff
        std::map<std::string, std::string> Value;
        std::string ConditionFunction;  // as written
        ConditionType Condition = ConditionType::HP;
        int ConditionValueInt = 0;  // health, milliseconds or hits
        float ConditionValueFloat = 0;
        std::string ConditionValueString;
    };

    CNodeCharacterInfo(std::string id, int level, int quality, int star, int grade, Numbers skillLevels = {});
    // These two throw engine::ParseError for a value that cannot be read.
    explicit CNodeCharacterInfo(const boost::json::value& data) { LoadJSON(data); }
    void LoadJSON(const boost::json::value& data);

    BaseInfo Base;
    std::optional<ExtraInfo> Extra;  // only units of a file have it
    std::vector<BuffInfo> ListBuff;  // those that still wait
};
