#pragma once

#include "ui/framework/CUxBase.h"

class CHeroInfoEquipBoard;
class CUxButtonCharacter;
class ZCharacter;

// Base of the popups that show a character before and after a step. Each has "Dim" and "Exit".
class EvolutionPopup : public CUxBase {
public:
    // Before it is entered.
    void SetCharacter(std::shared_ptr<ZCharacter> character) { mChar = std::move(character); }

protected:
    void OnInit() override;
    void OnBack() override { Close(); }
    // Shows the character on it as it is now.
    engine::Bound<CUxButtonCharacter> FillPortrait(std::string_view path) const;

    std::shared_ptr<ZCharacter> mChar;
};

// Asks for the next quality, with its price in soul stones and diamonds.
class CEvolveQualityPopup final : public EvolutionPopup {
public:
    void SetHeroInfoEquipBoard(CHeroInfoEquipBoard* board);
    // Its check box begins so; the player's setting never follows it.
    void SetUseAlmightySoul(bool value) { isUseAlmightySoul = value; }

private:
    void OnInit() override;
    void OnEnter() override;

    void SetActiveStar(std::string_view row, int count, bool next) const;
    void LoadInfo();
    void OnClickUseSoulAlmighty();
    void OnClickConfirm();

    engine::Ref<CHeroInfoEquipBoard> mBoard;
    bool isUseAlmightySoul = false;
};

// Makes it and the three popups that follow a step known by their names.
void RegisterEvolutionPopups();
