#pragma once

#include "ui/screens/teams/CTeamSelection2DPanel.h"

struct MatchRecord;

// The team for an attack in a mode of one team. It offers whoever attacked last, has the server begin the
// battle, and enters the scene of its node. A mode says the rest:
//
//     class CRobberyAttackTeamSelection2DPanel : public AttackTeamSelection {
//         ZGeneralInfo::TeamSize Size() const override { return Rules().Robbery; }
//         PickedTeam::IDs LastTeam() const override { return CUserCache::GetRobberyTeamAttack(); }
//         void _OnClickYes() override { Start(EOnlineAction::RobberyStart, {...}, "RobMatchData"); }
//         const MatchRecord* Prepare(const boost::json::value& match, const Answer&) override { ... }
//     };
class AttackTeamSelection : public CTeamSelection2DPanel {
protected:
    virtual ZGeneralInfo::TeamSize Size() const = 0;
    virtual EnemyTeam Opponents() const { return {}; }
    virtual PickedTeam::IDs LastTeam() const = 0;
    // Makes the match record from what the answer tells of the battle under `record`, and keeps the mode and
    // the team. None when that makes no battle.
    virtual const MatchRecord* Prepare(const boost::json::value& match, const Answer& answer) = 0;
    virtual void Refuse(const Answer& answer);

    void Start(EOnlineAction action, const boost::json::object& arguments, std::string record);
    PickedTeam::IDs& Team() { return ListCharacterTeam(ETeam::Team_1); }

private:
    bool OnLoadBegin() override;
    bool OnLoadSelection() override;
};
