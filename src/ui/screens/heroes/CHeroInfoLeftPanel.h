#pragma once

#include "engine/Enum.h"
#include "engine/Event.h"
#include "ui/framework/UxView.h"

#include <map>

class CHeroInfoPanel;

// The column of tabs on the hero's screen. It turns every tap into a request, and decides nothing itself.
class CHeroInfoLeftPanel : public UxPart {
public:
    // Six boards, and two screens of their own.
    enum class EBoardType { Equip, Skill, Attribute, Story, Cheer, Fate, Artisan, Training };
    BOOST_DESCRIBE_NESTED_ENUM(EBoardType, Equip, Skill, Attribute, Story, Cheer, Fate, Artisan, Training)

    // The row of the unlock table that opens a tab.
    static std::string UnlockOf(EBoardType type) { return "Unlock_" + engine::EnumName(type); }

    explicit CHeroInfoLeftPanel(CHeroInfoPanel& screen);

    // With `setDefaultPanel` it asks for the equipment, even when that is the current tab.
    void OnEnter(bool setDefaultPanel);
    // Nothing for the current tab.
    void _RequestChangeBoard(EBoardType type);
    // Where a request led nowhere, the last tab stays the current one.
    void Keep(EBoardType type) { eCurrentBoardType = type; }

    void SetActive(bool active) { Show(active); }
    void SetActiveArtisan(bool active) { ShowLink(EBoardType::Artisan, active); }
    void SetActiveTraining(bool active) { ShowLink(EBoardType::Training, active); }
    void SetActiveCheer(bool active) { TabOf(EBoardType::Cheer).Show(active); }

    // The red marks.
    void SetNotiCheer(bool shown) { SetNoti(EBoardType::Cheer, shown); }
    void SetNotiEquip(bool shown) { SetNoti(EBoardType::Equip, shown); }
    void ResetNoti();

    engine::Event<EBoardType> OnRequestChangeBoard;

private:
    static constexpr EBoardType eDefaultBoard = EBoardType::Equip;

    const engine::Bound<>& TabOf(EBoardType type) const { return pButtonCollection.at(type); }
    void OnTabClick(EBoardType type);
    void Request(EBoardType type);
    void _UpdateActiveIcon();
    // A tab that leads to another screen, if the game has that one.
    void ShowLink(EBoardType type, bool shown);
    void SetNoti(EBoardType type, bool shown);

    std::map<EBoardType, engine::Bound<>> pButtonCollection;
    EBoardType eCurrentBoardType = eDefaultBoard;
};
