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
using Affair = void (*)(Player& asker);
constexpr Affair Affairs[] = {ForgetOldLetters, PassGuildDays, PassGuildWars, PassBossDay,
                              AdvanceCup,       RunRaces,      AdvanceCastles};

}  // namespace

void CatchUpWorld(Player& asker) {
    const auto pass = [&asker](std::span<const Affair> affairs) {
        asker.world.Try([&] {
            for (const Affair affair : affairs) affair(asker);
        });
    };
    try {
        return pass(Affairs);
    } catch (const Refusal&) {
        // One of them stands still, and not the others.
    }
    for (const Affair& affair : Affairs) {
        try {
            pass({&affair, 1});
        } catch (const Refusal& refusal) {
            engine::LogError("a part of the world stands still: " + refusal.reason);
        }
    }
}

}  // namespace devserver
