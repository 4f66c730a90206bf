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

// What an affair was refused with, or what in the file it could make no sense of.
std::optional<std::string> WhyNot(const std::function<void()>& affairs) {
    try {
        affairs();
        return std::nullopt;
    } catch (const Refusal& refusal) {
        return refusal.reason;
    } catch (const DatabaseError&) {
        throw;
    } catch (const std::exception& error) {
        return error.what();
    }
}

}  // namespace

void CatchUpWorld(Player& asker) {
    const auto pass = [&asker](std::span<const Affair> affairs) {
        asker.world.Try([&] {
            for (const Affair affair : affairs) affair(asker);
        });
    };
    // One of them stands still, and not the others.
    if (!WhyNot([&] { pass(Affairs); })) return;
    for (const Affair& affair : Affairs) {
        if (const auto why = WhyNot([&] { pass({&affair, 1}); }))
            engine::LogError("a part of the world stands still: " + *why);
    }
}

}  // namespace devserver
