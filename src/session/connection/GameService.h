#pragma once

#include "core/web/FormData.h"
#include "engine/Callback.h"

namespace ZClientV2 {
class ZResponse;
}

// Questions to the game service that are no online actions, in one call:
//
//     GameService::Ask("/match", {{"method", "campaign_end"}, {"matchID", id}}, {this, &Mode::OnEnded});
namespace GameService {

// Gets the envelope, also that of a refusal; none when nobody is logged in or the answer is no envelope.
// After a lost connection it is never called: the hub tells the player.
using Completion = engine::Callback<const ZClientV2::ZResponse*>;

// An answer that tells the server's time sets the clock first.
void Ask(std::string path, ZClientV2::FormData payload, Completion completion);

}  // namespace GameService
