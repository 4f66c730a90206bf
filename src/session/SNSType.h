#pragma once

namespace ZClientV2 {

// Who vouches for the player.
enum class SNSType { Anonymous, Email, Facebook, Google, Tavi };

}  // namespace ZClientV2
