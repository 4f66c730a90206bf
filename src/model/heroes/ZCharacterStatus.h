#pragma once

#include "engine/Json.h"
#include "model/heroes/HeroTypes.h"

// The health and fury that a unit carries from one fight to the next, as fractions of the most it can have.
class ZCharacterStatus {
public:
    ZCharacterStatus() = default;
    // One of the player's units, by its ID; an enemy, by its place in the line-up.
    ZCharacterStatus(std::string id, float hp, float fury) : mID(std::move(id)), mHP(hp), mFury(fury) {}
    ZCharacterStatus(int index, float hp, float fury) : mIndex(index), mHP(hp), mFury(fury) {}

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;

    const std::string& ID() const { return mID; }
    int Index() const { return mIndex; }
    bool IsHero() const { return IsHeroID(mID); }
    bool IsPet() const { return IsPetID(mID); }

    float HP() const { return mHP; }
    float Fury() const { return mFury; }
    // At most 1.
    void SetHP(float hp);
    void SetFury(float fury);
    void SetValues(float hp, float fury);

private:
    std::string mID;
    int mIndex = -1;
    float mHP = 0;
    float mFury = 0;
};
