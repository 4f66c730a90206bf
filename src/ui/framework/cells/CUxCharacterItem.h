#pragma once

#include "ui/framework/UxView.h"

class CUxButtonCharacter;
class ZCharacter;
class ZCharacterInfo;

// A row of the collection, on the template "CharacterItem": a hero with his power and equipment, or one who
// is not owned with the soul stones that would summon him.
class CUxCharacterItem : public UxRow {
public:
    // Gets it a portrait, in colour.
    void Init();
    // Refresh shows them.
    void SetData(std::shared_ptr<ZCharacter> hero);
    void SetData(std::shared_ptr<const ZCharacterInfo> info);
    void Refresh();
    void ShowFXSummon();
    // Gives the portrait back, if it came from the pool.
    void ReturnObject();

    const std::shared_ptr<ZCharacter>& CharacterData() const { return mCharacterData; }
    const std::shared_ptr<const ZCharacterInfo>& CharacterInfo() const { return mCharacterInfo; }
    engine::Bound<CUxButton> Button() const;

private:
    void ShowOwned();
    void ShowEquipment();
    void ShowSoulStones();

    std::shared_ptr<ZCharacter> mCharacterData;
    std::shared_ptr<const ZCharacterInfo> mCharacterInfo;
    engine::Bound<CUxButtonCharacter> mIcon;
};
