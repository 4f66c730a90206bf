#pragma once

#include "ui/screens/teams/CTeamSelection2DPanel.h"

class ZCastleOwner;

// What besiegers and defenders have alike: three teams, in which nobody stands who defends one of the
// player's other castles.
class CastleTeamSelection : public CTeamSelection2DPanel {
protected:
    // The castle to which the player returns.
    virtual int NodeID() const = 0;
    void OnClickBack() final;

    static constexpr ETeam Teams[] = {ETeam::Team_1, ETeam::Team_2, ETeam::Team_3};
    // The number of a team in the records, from 1.
    static constexpr int NumberOf(ETeam team) { return static_cast<int>(team) + 1; }

    void LeaveOutDefenders(int exceptNodeID = 0);
    // [["h2", "p1"], ["h3"], ["h5"]]
    std::string WriteTeams();
    // He returns when he has read it.
    void Refuse(std::string_view titleKey, std::string_view contentKey);
    void Refuse(const Answer& answer);
};

// The teams that besiege a castle.
class CCastleAttackTeamSelection2DPanel final : public CastleTeamSelection {
public:
    static void Open(const std::shared_ptr<ZCastleOwner>& owner);
    void SetData(std::shared_ptr<ZCastleOwner> owner) { mCastleOwner = std::move(owner); }

private:
    int NodeID() const override;
    bool OnLoadBegin() override;
    bool OnLoadSelection() override;
    void _OnClickYes() override;
    void _OnCastleStartComplete(const Answer& answer);
    void OnRefused(const Answer& answer);

    std::shared_ptr<ZCastleOwner> mCastleOwner;
};

// The teams that hold one of the player's castles.
class CCastleDefenseTeamSelection2DPanel final : public CastleTeamSelection {
public:
    static void Open(int nodeID);
    void SetNodeID(int nodeID) { mCastleNodeID = nodeID; }

private:
    int NodeID() const override { return mCastleNodeID; }
    bool OnLoadBegin() override;
    bool OnLoadSelection() override;
    void _OnClickYes() override;
    void _OnCastleSetDefenseTeamComplete();
    void OnRefused(const Answer& answer);
    void GreetFirstLord();

    int mCastleNodeID = 0;
};
