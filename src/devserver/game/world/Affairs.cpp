#include "devserver/game/world/Affairs.h"

#include "devserver/game/guilds/Boss.h"
#include "devserver/game/guilds/GuildWar.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/modes/Castles.h"
#include "devserver/game/modes/Cup.h"
#include "devserver/game/world/Events.h"
#include "devserver/game/world/Mail.h"
#include "engine/Log.h"

namespace devserver {

namespace {

// One for each thing that goes on, declared in its own header. Each finds out by itself what is due.
constexpr void (*Affairs[])(Player& asker) = {ForgetOldLetters, PassGuildDays, PassGuildWars, PassBossDay,
                                              AdvanceCup,       RunRaces,      AdvanceCastles};

}  // namespace

void CatchUpWorld(Player& asker) {
    try {
        asker.world.Try([&asker] {
            for (const auto affair : Affairs) affair(asker);
        });
    } catch (const Refusal& refusal) {
        engine::LogError("the world stands still: " + refusal.reason);
    }
}

}  // namespace devserver
