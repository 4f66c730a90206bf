#pragma once

#include "ui/framework/UxView.h"
#include "ui/framework/buttons/UxTabs.h"

class CCharacterSelectionPanel;
class CUxCharacterItem;
class CUxScrollView;
class ZCharacterInfo;

// The grid of the collection. First those who can be summoned now; then those who are owned, by level and
// power; then, unless the check box hides them, the others.
class CCharacterSelectMainPanel : public UxPart {
public:
    explicit CCharacterSelectMainPanel(CCharacterSelectionPanel& screen);

    // Fills it anew, on the tab that it was left on.
    void OnEnter();
    // "Tanker", or "All".
    void SetCharRole(std::string roleType);
    void SetEnableScroll(bool enable);

private:
    using Info = std::shared_ptr<const ZCharacterInfo>;
    enum Tab { Heroes, Pets };

    void _SetCharType(int tab);
    void OnClickCheckBox();
    void _LoadNotiForTabs();
    void Rebuild();
    std::vector<Info> ListCharacters() const;
    void ShowRow(CUxCharacterItem& row, const Info& info);

    void OnClickCharacterItem(CUxCharacterItem& row);
    void _OnCharacterSummon(const Info& info);
    void _OnCharacterSummonComplete(const Info& info);

    CCharacterSelectionPanel& mParentPanel;  // owns this
    engine::Bound<CUxScrollView> mBoard;
    UxTabs mTabs;
    std::string mCurCharRole = "All";
    engine::Ref<CUxCharacterItem> mCurCharacterItem;  // the row that was tapped last
};
