/*
 * Declares the popup on a single guild member, which takes its data from the member list that
 * opens it and reports changes back to that list.
 */
#pragma once

#include "ui/framework/CUxBase.h"

#include <span>

class CGuildMemberPanel;
class ZUserVCard;

// What a member has done lately, and what the player may do about it.
class CGuildMemberDetailPopup final : public CUxBase {
public:
    // Before it is entered.
    void SetData(CGuildMemberPanel* memberPanel, std::shared_ptr<ZUserVCard> data);

private:
    struct Step;

    void OnInit() override { CloseWith({"Dim", "BG/Exit"}); }
    void OnBack() override { Close(); }

    void _LoadInfo();
    void _LoadWishes() const;
    void ShowWishButtons();
    void ShowButtons();
    // The pointers lead to constants that last as long as the program, so button handlers may keep
    // them.
    std::vector<const Step*> StepsAllowed() const;
    void Take(const Step& step);

    void OnClickSenior(const Step& step);
    void OnClickLeave(const Step& step);
    void Confirm(const Step& step);
    void _OnGuildSetRole(std::string_view role);
    void _OnGuildKick();
    void _OnGuildLeave();
    void OnRefused(const Answer& answer);
    void OnLeaveRefused(const Answer& answer);
    void OnChanged();

    // Empty until SetData, and _LoadInfo closes the popup if it was given nothing.
    std::shared_ptr<ZUserVCard> mData;
    engine::Ref<CGuildMemberPanel> mMemberPanel;
};
