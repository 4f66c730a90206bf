#pragma once

#include "engine/Json.h"

// A row of "UserProfileLevelInfo": what an account level means.
class ZUserProfileLevelInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    uint16_t _Level = 0;
    int RequiredExp = 0;  // to leave this level
    uint16_t LimitHeroLevel = 0;
    int MaxEnergy = 0;
    int BonusEnergy = 0;  // for reaching it
    int RewardID = 0;
};

// A row of "UnlockProgression": a feature that opens at an account level.
class ZUnlockProgression {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string _ID;
    // Language keys: when it opens; what opens next.
    std::string CurrentInfo;
    std::string NextInfo;
    int Level = 0;
    std::vector<std::string> Scenes;  // and panels, that it opens
};

// A row of "ThemeInfo": what the choice of the first hero says of each.
class ZThemeInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    int _ID = 0;
    std::string Name;
};

// A row of "LoadingTheme".
class ZLoadingThemeInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string Background;
    std::string Tip;  // a language key
};
