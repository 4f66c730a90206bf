#pragma once

#include "ui/framework/CUxBase.h"

#include <span>

class CCharacter;

// After a battle: a bar for each fighter of both sides with the damage that he has dealt, counting up. Who
// has no bar is left out.
class CStatisticalDamagePopup final : public CUxBase {
public:
    CStatisticalDamagePopup();
    ~CStatisticalDamagePopup() override;

    void SetData(std::span<CCharacter* const> teamA, std::span<CCharacter* const> teamB);
    // What a replay tells at its end: lists of rows as "teamA" and "teamB".
    void SetData(const boost::json::value& statistics);
    // Whether the film of the battle can be shared.
    void SetShareable(bool isShareable) const { Need("Panel/Share").Show(isShareable); }
    void SetActionQuit(engine::Callback<> action) { mAction = std::move(action); }

private:
    struct Fighter;
    class Bar;
    using Fighters = std::vector<Fighter>;
    using Bars = std::vector<std::unique_ptr<Bar>>;

    void OnInit() override;
    void OnUpdateUx(float seconds) override;
    void OnBack() override { OnClickQuit(); }
    void OnClickQuit();

    Bars BindBars(std::string_view list) const;
    void Show(const Fighters& teamA, const Fighters& teamB) const;

    Bars mListTeamA, mListTeamB;
    engine::Callback<> mAction;
};
