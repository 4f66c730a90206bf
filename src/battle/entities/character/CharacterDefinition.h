#pragma once

#include "engine/Json.h"

class CCharacterData;
class StatBonus;

// Reads a stat block from the "Character" object of a definition. Every key is optional. One that the object
// lacks is looked for in the traits that it names under "Like", the last of them first.
class CharacterDefinition {
public:
    // `traits` is an object of such objects, by name. Either may be none.
    CharacterDefinition(const engine::Json* character, const engine::Json* traits)
        : mCharacter(character), mTraits(traits) {}

    // None when anything in it is wrong.
    std::shared_ptr<CCharacterData> Read(std::string_view characterID);
    // How far the reading came, "", "level_bonus" or "quality_bonus", and what was wrong there.
    std::string_view Progress() const { return mProgress; }
    const std::string& Fault() const { return mFault; }

private:
    // All of these throw ParseError.
    void GatherSources();
    void ReadIdentity(CCharacterData& data) const;
    void ReadStats(CCharacterData& data) const;
    void ReadElements(CCharacterData& data) const;
    std::vector<std::optional<StatBonus>> ReadBonusTables(std::string_view key) const;
    const engine::Json* Find(std::string_view key) const;
    template <class T>
    std::optional<T> Get(std::string_view key) const;

    const engine::Json* mCharacter;
    const engine::Json* mTraits;
    std::vector<const engine::Json*> mSources;  // the later wins
    std::string_view mProgress;
    std::string mFault;
};
