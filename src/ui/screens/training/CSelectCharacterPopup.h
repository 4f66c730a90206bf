#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"

class CCharacterSmall;
class CUxScrollView;
class ZCharacter;

// Lets the player pick one of his heroes for another screen. CUserCache remembers whom he tapped last.
class CSelectCharacterPopup final : public CUxBase {
public:
    CSelectCharacterPopup();
    ~CSelectCharacterPopup() override;

    // Opens it for a screen that keeps hold of it until it is left: so long the filter stays.
    static void Open(std::shared_ptr<CSelectCharacterPopup>& held,
                     const engine::Callback<const std::shared_ptr<ZCharacter>&>& accepted);

    engine::Callback<const std::shared_ptr<ZCharacter>&> OnAcceptCharacter;

private:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }

    // By the filter.
    bool IsWanted(const ZCharacter& hero) const;
    void ActionFilter(int filter);
    void ActionSelectCharacter(const std::shared_ptr<ZCharacter>& hero);
    void ActionAccept();
    void ReloadCharacterState() const;

    std::shared_ptr<ZCharacter> m_pCharacter;
    std::vector<std::unique_ptr<CCharacterSmall>> m_lsCharacter;
    engine::Bound<CUxScrollView> m_scvCharacter;
    UxTabs m_tabsFilter;
    int m_filter = 0;
};
