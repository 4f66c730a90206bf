#pragma once

#include "session/ZServerConfig.h"
#include "ui/framework/CUxBase.h"
#include "ui/screens/post/Letters.h"

// An opened letter: a gift to claim, a page of the community to visit, or only words.
class CMailDetailPopup final : public CUxBase {
public:
    void SetData(std::shared_ptr<const ZServerConfig::CommunityEmail> mail) { mMail = std::move(mail); }
    // Who takes part in the tournament reads of it without any gift.
    void SetData(std::shared_ptr<const Letters::Letter> mail, bool isTournamentParticipant);
    // Has the cup's page lead on to the player's teams.
    static void SetTeamEdit();

    engine::Callback<> OnRefreshGift;  // the gift was claimed, or refused

private:
    void OnInit() override;
    // Not before: the letter in front may stand on the same template.
    void OnEnter() override { _Refresh(); }
    void OnBack() override { Close(); }

    void _Refresh();
    void _ShowCommunityEmailMode();
    void _ShowGiftMode();
    // With the title, the sender and the words of the letter.
    void ShowMode(std::string_view panel, std::string title, std::string sender, std::string content);
    void ShowLetter(std::string_view panel);
    void OnClickLearnTutorial();
    void OnClickSetupTeam();
    void OnClickConfirmGift();
    void OnClaimed();
    void OnRefused();

    std::shared_ptr<const Letters::Letter> mMsgData;
    std::shared_ptr<const ZServerConfig::CommunityEmail> mMail;
    bool mIsTournamentParticipantEmail = false;
};
