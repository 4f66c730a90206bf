#pragma once

#include "engine/scene/Bound.h"
#include "ui/framework/buttons/CUxButton.h"

class CUxButtonCharacter;
class ZCharacter;

// A place in a team that is being put together, on the template "TeamSlot": a word, and a portrait over it.
class CUxButtonSelection : public CUxButtonBasic {
public:
    // Gets it a portrait. With `isFull` that is hidden, and as new.
    void Init(bool isFull);
    // "h" for a hero, "p" for a pet, "f" for a friend.
    void SetType(std::string_view type);
    // None hides the portrait.
    void SetData(std::shared_ptr<ZCharacter> hero);
    const engine::Bound<CUxButtonCharacter>& Button() const { return mCharacter; }
    // Gives the portrait back to the pool.
    void ReturnObject();

private:
    engine::Bound<CUxButtonCharacter> mCharacter;
};

// A hero to pick, on the template "HeroPickItem": picture, level and a mark.
class CUxHeroPickItem : public engine::Component {
public:
    // Not selected.
    void Init();
    // Hides the mark, whether it is selected or not.
    void SetData(std::shared_ptr<ZCharacter> hero);
    // Or unselects it.
    void Select();

    const std::shared_ptr<ZCharacter>& Data() const { return mData; }
    CUxButton* Button() const;
    bool IsSelect() const { return mIsSelect; }

private:
    void ShowMark(bool shown);

    std::shared_ptr<ZCharacter> mData;
    bool mIsSelect = false;
};
