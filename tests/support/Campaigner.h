#pragma once

#include "data/SettingTypes.h"
#include "engine/Object.h"
#include "support/Player.h"

#include <optional>
#include <vector>

class CCampaignMode;
class CCharacter;

// Whom a player owns and takes into battle. The account has their level too.
struct Party {
    std::vector<std::string> members = {"h2", "h3", "h18"};
    int level = 1;
    // Of the main road. All before it are won.
    int node = 20001;
    bool isInTutorial = false;
    // Whatever else the account has.
    Profile::Change change;
    VORN::EGameMode gameMode = VORN::EGameMode::Campaign;
};

// A player who fights a node of the campaign, without the screens that lead there.
//
//     Campaigner player({.level = 10, .node = 20002});
//     player.Enter().FightToTheEnd();
class Campaigner : public Player, public engine::Object {
public:
    explicit Campaigner(Party party = {});

    // Asks the server for the battle, and waits until its first fight begins.
    Campaigner& Enter();
    // The same with a seed of its own, and without the server, who will refuse its result. It may be another
    // node, with another layout.
    Campaigner& EnterOffline(int seed, std::optional<int> nodeID = {}, std::string_view layout = "");
    Campaigner& WaitForPiece(int piece);
    // Fells the enemies of this piece, or of all up to that one.
    Campaigner& ClearPiece();
    Campaigner& SkipToPiece(int piece);
    Campaigner& FightToTheEnd();

    CCampaignMode& Battle() const;
    // The first of that ID, on either side; or by its number in the line-up.
    CCharacter& Fighter(std::string_view id) const;
    CCharacter& Fighter(uint16_t index) const;

private:
    void Prepare(std::string matchID, int seed, int nodeID) const;
    Campaigner& March();

    const Party mParty;
};
