#pragma once

#include "engine/Math.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The constants that all battles share, from "Configs/Gameplay/gameplay".
class CGameplayConfig {
public:
    // Fills it key by key. A fault ends the reading, and the answer is the marker of its step.
    // `fault` then tells what is wrong.
    std::optional<std::string> Read(std::string_view content, std::string& fault);

    // Any key of the file, as a text.
    bool IsFieldExit(std::string_view field) const { return RawData.contains(field); }
    std::optional<std::string> GetField(std::string_view field) const;
    std::map<std::string, std::string, std::less<>> RawData;

    // Places of the camera rig: on a single field, on each piece, and while the team gathers behind the first
    // and the second piece (zero for no move).
    int PieceWidth = 0;
    engine::Vector3 Only1PieceCameraPosition;
    std::vector<engine::Vector3> ListPieceCameraPosition;
    engine::Vector3 CameraTransitionPiece1, CameraTransitionPiece2;
    // The fighting zone by the shape of the screen ("16:9"), in the order of the file.
    std::vector<std::pair<std::string, std::string>> APBehaviourBoundary;

    // The command gauge.
    float F1_MILESTONE = 0, F2_MILESTONE = 0, F3_MILESTONE = 0;
    float F_INITIALIZATION = 0, F_REGEN = 0;

    // Fury.
    float FURY_REGEN_COEFFICIENT = 0, ATTACK_COEFFICIENT = 0, ATTACKED_COEFFICIENT = 0;
    float LASTHIT_COEFFICIENT = 0, COMPLETE_WAVE_COEFFICIENT = 0;

    // The field darkens around a hero who casts an ultimate.
    float SpecialEffectFadeInDuration = 0, SpecialEffectFadingDuration = 0, SpecialEffectFadeOutDuration = 0;
    float SpecialEffectSlowMotionValue = 0;

    // By slot: how far the level of a skill stays below that of its hero.
    std::vector<int> SkillLevelMaxOffset;
    // Account levels.
    int MiniumLevelSkillPoint = 0, MiniumLevelRaid = 0, InactiveMoveIndicatorAtAccLevel = 0;
    // The campaign's screens.
    int NumOfPartiesForAP = 0, NumOfEliteTabs = 0;
    engine::Vector2 NodeDifficulty;

    // The file must have these, though nothing depends on them.
    int CharBuilderVersion = 0, TimeMatch = 0;
    float CommandCountdown = 0, AITimeDelay = 0;
    int MPTotalHeroChoices = 0, MPHeroChoicesFirstPhase = 0, MPHeroChoicesSecondPhase = 0;
    float MPFirstPhaseTime = 0, MPSecondPhaseTime = 0, MPReadyCooldown = 0;
};
