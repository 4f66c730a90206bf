#pragma once

#include "model/heroes/ZCharacter.h"
#include "ui/screens/heroes/SoulBar.h"
#include "ui/screens/heroes/boards/CHeroInfoBaseBoard.h"

namespace engine {
class Animator;
}
class CItemEquipPopupV2;

// The first board of the hero's screen: the six items of the grade, experience and soul stones, and the three
// evolutions: grade, star and quality.
class CHeroInfoEquipBoard : public CHeroInfoBaseBoard {
public:
    using CHeroInfoBaseBoard::CHeroInfoBaseBoard;

    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnInvisible() override;

    // Shows all of it anew. Whoever has changed items or levels updates the hero's slot states first.
    void RefreshSlotsItem();
    // Only the items' pictures and the two bars.
    void Refresh();
    // All that a single equip does, ahead of the server: wears the item of a slot (from 0) if the hero can,
    // takes it from the inventory, queues the action, lets the gains rise and redraws.
    void Equip(int index);

    // Sends the step that the quality popup has agreed on.
    void OnEvolveQuality(bool useAlmighty);

private:
    // What plays over the screen after an evolution, before its popup opens.
    struct Celebration {
        std::string_view effect, playing, resting;  // an animator, and two of its states
        std::string_view sound, popup;
    };

    engine::Bound<> Slot(int index) const;
    engine::Bound<> SlotEffect(int index) const;
    void RefreshMarksAndSlots();
    // Answers what it has shown.
    ZCharacter::EItemSlotStatus UpdateSlotStatus(const ZCharacter& hero, int index);
    void _LoadGrade();
    void _LoadExp(const ZCharacter& character);
    void OnClickItem(int index);
    void OpenItemPopup();
    void OnClickAddExp();
    void OnClickAddSoul();

    void OnClickEquipAll();
    void OnClickYesEquipAll();
    // From the inventory, or crafted on the way. Nothing happens when neither can be done.
    void Wear(int index);
    void _UpdateAttribute(ZCharacter& hero, const StatBonus& attributes);
    void FinishEquipping();

    void InitEvolutions();
    void ShowEvolutions(const ZCharacter& character);
    void ShowPromises(const ZCharacter& character);
    void _LoadStar(const ZCharacter& character);
    void OnClickUseSoulAlmighty();
    void OnClickEvolveGrade();
    void OnClickEvolveStar();
    void OnClickEvolveQuality();
    void _OnEvolveGradeComplete(const ZCharacter& hero, bool isSucessful);
    void _OnEvolveStarComplete(const ZCharacter& character);
    void _OnEvolveQualityComplete(const ZCharacter& character, int requiredDiamond);
    void Celebrate(const Celebration& celebration, const StatBonus& gains);
    void StopCelebrating();
    engine::Bound<engine::Animator> EffectOf(const Celebration& celebration) const;

    static const Celebration Promotion, StarUp, QualityUp;

    SoulBar mSoulBar;
    engine::Ref<CItemEquipPopupV2> mItemEquipPopup;
    StatBonus mAttribute;                           // what the items of this equip have added
    std::vector<const Celebration*> mCelebrations;  // those that play
};
