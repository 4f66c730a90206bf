#pragma once

#include "engine/Event.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"

#include <map>

class CAutoCastCompoment;
class CUxScrollView;
class ZCharacter;
class ZItem;

// Gives potions of experience to heroes and pets: one for a tap on a row, one a frame while it is held. Each
// shows at once; the server hears of them all when the popup closes, and a refusal takes them all back.
class CInventoryUseExpPopup : public CUxBase {
public:
    enum class EMode { HeroMode, PetMode };

    void HidePopup();

    std::shared_ptr<CAutoCastCompoment> mAutoCastComponent;  // the floating texts of the screen below
    std::shared_ptr<ZItem> mItemSelected;                    // the potion to begin with; else the weakest
    // Once, when the records are final.
    engine::Event<> OnPopupClose;

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;
    void OnBack() override { HidePopup(); }

private:
    using Potions = std::vector<std::shared_ptr<ZItem>>;

    struct PotionItem {
        engine::Bound<> root;
        std::shared_ptr<ZItem> item;
    };
    // Where a character stood before its first potion.
    struct Before {
        std::shared_ptr<ZCharacter> character;
        int level, exp, formulaValue;
    };

    void _Refresh(int tab);
    // What the potion gives in the current tab.
    int ExpOf(const ZItem& potion) const;
    // The weakest first.
    Potions _FilterAvailableExpPotion() const;
    void _LoadPotionUI(Potions potions);
    void SelectExpPotion(const std::shared_ptr<ZItem>& potion);
    void ShowPotions() const;
    void _LoadHeroUI();

    void OnButtonClickHold(engine::SceneObject& row, const std::shared_ptr<ZCharacter>& character);
    // False when no potion was used.
    bool AddExp(const std::shared_ptr<ZCharacter>& character);
    void FloatGains(const engine::SceneObject& row, const ZCharacter& character, int levels) const;
    void DropFloatingTexts() const;

    void QueueUses();
    // The arguments of the action. The uses count as sent from then on.
    boost::json::object TakeUses();
    void RollBack();
    void _SaveProfileComplete();

    UxTabs mTabs;
    EMode mMode = EMode::HeroMode;
    engine::Bound<CUxScrollView> mScrollView, mGridPotion;
    std::vector<PotionItem> mPotionItemList;

    std::map<std::string, int> mActionCache;    // uses, by "<potion>|<character>"
    std::map<std::string, int> mCacheExpItems;  // how many of each potion there were before the first use
    std::map<std::string, Before> mCacheChars;
};
