#include "devserver/game/Affairs.h"

#include "devserver/game/Boss.h"
#include "devserver/game/Castles.h"
#include "devserver/game/Cup.h"
#include "devserver/game/Events.h"
#include "devserver/game/GuildWar.h"
#include "devserver/game/Guilds.h"
#include "devserver/game/Mail.h"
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
