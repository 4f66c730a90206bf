#pragma once

#include "engine/Callback.h"
#include "ui/screens/common/Parties.h"

namespace ZClientV2 {
class ZResponse;
}

// The way from a node's screens into its battle.
namespace CampaignBattle {

// The error of a battle whose level of the crusade is over.
constexpr int PackageExpired = 412;

// `answered` gets the error code, and the server's answer or none.
void Request(int nodeID, const Parties::Members& party,
             engine::Callback<int, const ZClientV2::ZResponse*> answered);
// The dialog for an error code other than 0.
void TellOfFailure(int errCode, std::string_view closeKey = "_main_btnClose");
// Leaves for the battle's scene, if the answer has a match.
void Enter(int nodeID, const Parties::Members& party, const ZClientV2::ZResponse& answer);

}  // namespace CampaignBattle
