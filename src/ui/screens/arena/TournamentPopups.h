#pragma once

#include "model/tournament/ZTournament.h"
#include "ui/framework/CUxBase.h"

class CUxScrollView;

// The battles of a match of the cup that is decided. Each can be watched.
class CTournamentMatchHistoryPopup final : public CUxBase {
public:
    // Before it is entered.
    void SetData(std::shared_ptr<const ZTournament::Match> match) { mMatchData = std::move(match); }

private:
    using Battle = ZTournament::MatchDetail::BattleResult;

    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }
    void _OnTournamentLoadMatchDetailComplete(const Answer& answer);
    void _LoadBattles();
    void ShowBattle(engine::SceneObject& row, const Battle& battle);

    engine::Bound<CUxScrollView> mBoard;
    std::shared_ptr<const ZTournament::Match> mMatchData;
};

class CTournamentRulePopup final : public CUxBase {
private:
    void OnInit() override { CloseWith({"Dim", "//Exit"}); }
};
