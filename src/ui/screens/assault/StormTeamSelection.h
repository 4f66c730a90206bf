#pragma once

#include "data/SettingTypes.h"
#include "ui/screens/teams/AttackTeamSelection.h"

// Who storms somebody's bases. The assault and the guild war fight the same battle, and keep apart what a
// Kind names.
class StormTeamSelection : public AttackTeamSelection {
protected:
    struct Kind {
        VORN::EGameMode mode;
        std::string_view home;  // the panel that Back leads to
        PickedTeam::IDs (*lastTeam)();
        void (*keepTeam)(const PickedTeam::IDs&);
    };

    explicit StormTeamSelection(const Kind& kind) : mKind(kind) {}

    void Refuse(const Answer& answer) override;
    void OnClickBack() override;

private:
    ZGeneralInfo::TeamSize Size() const override;
    PickedTeam::IDs LastTeam() const override { return mKind.lastTeam(); }
    const MatchRecord* Prepare(const boost::json::value& match, const Answer& answer) override;

    const Kind mKind;
};
