#pragma once

#include "engine/Event.h"
#include "ui/framework/UxView.h"

// The pigeonholes of the mailbox, and which of them have news.
class CMailBoxLeftPanel final : public UxPart {
public:
    enum class EBoardType { Reward, Guild, Tournament, System };
    // The tag of the letters that lie there.
    static std::string TagOf(EBoardType board);

    explicit CMailBoxLeftPanel(engine::SceneObject* root);
    // Chooses the first one. The badges wait for the letters.
    void OnEnter();
    void RefreshNotify(bool reward, bool guild, bool tournament, bool system) const;

    // Also when the board that is shown is to be looked at again.
    engine::Event<EBoardType> OnRequestChangeBoard;

private:
    void OnTournamentButtonClick();
    void OnSystemButtonClick();
    // Nothing for the one that is shown.
    void _RequestChangeBoard(EBoardType board);
    void ShowBoard(EBoardType board);

    EBoardType mCurrentBoardType = EBoardType::Reward;
};
