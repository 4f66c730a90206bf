/*
 * Turns taps on the hero screen's tabs into requests and keeps track of the current one. A tap, a
 * call from the screen and the default on entry meet in Request, which notifies the listeners and
 * then marks the tab. The listeners may refuse by calling Keep while they are being notified.
 */
#include "ui/screens/heroes/CHeroInfoLeftPanel.h"

#include "engine/widgets/Tab.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/heroes/CHeroInfoPanel.h"

CHeroInfoLeftPanel::CHeroInfoLeftPanel(CHeroInfoPanel& screen)
    : UxPart(engine::Need(screen.ParentPanel, "//TabBar")) {
    // The tabs come from the enum itself: Equip is sought in the scene as "EQUIP". A new value
    // therefore needs a button of that name.
    for (const engine::EnumEntry& entry : engine::EnumEntries<EBoardType>()) {
        const auto type = static_cast<EBoardType>(entry.value);
        pButtonCollection[type] =
            OnTap(engine::ToUpper(entry.name), [this, type] { OnTabClick(type); }).Owner();
    }
}

void CHeroInfoLeftPanel::OnEnter(bool setDefaultPanel) {
    SetActive(true);
    for (const auto& [type, tab] : pButtonCollection) {
        engine::Need(tab, "Locked").Show(Lobby::IsLocked(UnlockOf(type)));
    }
    if (setDefaultPanel) Request(eDefaultBoard);
}

void CHeroInfoLeftPanel::OnTabClick(EBoardType type) {
    // These two lead away to other screens, so the tutorial's hint mustn't linger over them.
    if (type == EBoardType::Artisan || type == EBoardType::Training) Lobby::HideTutorial();
    _RequestChangeBoard(type);
}

void CHeroInfoLeftPanel::_RequestChangeBoard(EBoardType type) {
    if (type != eCurrentBoardType) Request(type);
}

void CHeroInfoLeftPanel::Request(EBoardType type) {
    // The order matters. The type is set before the event, so that a listener can put the former
    // one back with Keep, and the icons follow last, so that they show whichever type remained.
    eCurrentBoardType = type;
    OnRequestChangeBoard.Raise(type);
    _UpdateActiveIcon();
}

void CHeroInfoLeftPanel::_UpdateActiveIcon() {
    for (const auto& [type, tab] : pButtonCollection) {
        engine::Need<engine::Tab>(tab, "")->SetCurrent(type == eCurrentBoardType);
    }
}

void CHeroInfoLeftPanel::ShowLink(EBoardType type, bool shown) {
    // The panel's name is made from the enum, as in "ArtisanPanel". If no such panel is found, the
    // tab stays hidden even when it is asked for.
    TabOf(type).Show(shown && CUxManager::Instance()->GetPanel(engine::EnumName(type) + "Panel"));
}

void CHeroInfoLeftPanel::SetNoti(EBoardType type, bool shown) {
    engine::Need(TabOf(type), "Notification").Show(shown);
}

void CHeroInfoLeftPanel::ResetNoti() {
    for (const auto& [type, tab] : pButtonCollection) SetNoti(type, false);
}
