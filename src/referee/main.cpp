/*
 * Fights one battle described in a JSON file and writes its outcome to another. Fight completes
 * both profiles, starts the battle and advances it in fixed steps until it is decided;
 * FinishRecording then goes on until the match is ending, so that the replay can be read back. An
 * undecided battle gives no result file and exit code 1, while a missing recording only leaves the
 * replay empty.
 */
#include "app/Registration.h"
#include "core/ZFileHelper.h"
#include "engine/Frame.h"
#include "engine/Json.h"
#include "engine/Singleton.h"
#include "engine/device/Files.h"
#include "engine/device/OwnFolders.h"
#include "match/CMatchManager.h"
#include "match/modes/common/BattleMode.h"
#include "match/replay/CReplayManager.h"
#include "referee/Unattended.h"

#include <boost/json.hpp>

#include <cstdio>
#include <thread>

namespace {

constexpr const char* Usage =
    "vorn_referee BOUT RESULT   fights the battle that the first file describes: its mode, seed, attacker "
    "and\n"
    "                           defender. The second file then tells whether the attacker has won, and has\n"
    "                           the recording.\n";

// All that the document has, in the order of the lists.
std::vector<std::string> TeamOf(const engine::Json& player) {
    std::vector<std::string> team;
    for (const char* list : {"ListHero", "ListPet"}) {
        const engine::Json* members = engine::Find(player, list);
        // A missing list is skipped. Heroes h1 and h2 with pet p1 give h1, h2, p1.
        if (!members) continue;
        for (const engine::Json& member : engine::Items(*members))
            team.push_back(engine::Get<std::string>(member, "_ID"));
    }
    return team;
}

// Whoever has stored no team fights with all.
engine::Json Armed(const engine::Json& player) {
    engine::Json armed = player;
    for (const char* record : {"Arena", "Rob"}) {
        // Indexing adds a null entry when the record is missing. The next line turns whatever is
        // no object into an empty one, so that a team can be stored in it.
        engine::Json& stored = armed.as_object()[record];
        if (!stored.is_object()) stored.emplace_object();
        // A stored team is kept. Otherwise heroes h1 and h2 with pet p1 are stored as h1_h2_p1.
        if (engine::Get<std::string>(stored, "ListDefenseCharacterID").empty())
            stored.as_object()["ListDefenseCharacterID"] = engine::Join(TeamOf(player), "_");
    }
    armed.as_object()["Tutorial"] = Unattended::TutorialOver;
    return armed;
}

// As the server names it.
VORN::EGameMode ModeNamed(std::string_view name) {
    if (name == "rob") return VORN::EGameMode::Robbery;
    if (name == "as2h") return VORN::EGameMode::AssaultV2;
    if (name == "castle_notice") return VORN::EGameMode::Castle;
    // Any other name, or none, means an attack in the arena.
    return VORN::EGameMode::ArenaV1_Attack;
}

// The castle that this player defends; 0 without one.
int CastleOf(const engine::Json& player) {
    const engine::Json* castles = engine::Find(player, "Castle");
    if (!castles || engine::Members(*castles).empty()) return 0;
    // Only the first key counts: "12" gives 12, and a key that is no number gives 0.
    return engine::ParseNumber<int>(engine::Members(*castles).front().key).value_or(0);
}

// The recording is written beside the game.
bool FinishRecording() {
    // At 0.025 s a step this is 100 seconds of game time.
    constexpr int MostSteps = 4000;
    for (int step = 0; step < MostSteps; ++step) {
        if (CMatchManager::Mode()->State == VORN::EMatchState::Ending) return true;
        engine::Frame::Advance(Unattended::StepSeconds);
        // Steps do not wait for the real clock, so a short sleep in each gives the writing of the
        // recording real time to proceed.
        if (Unattended::IsDecided()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}

std::optional<engine::Json> Fight(const engine::Json& bout) {
    // This lets a battle last 500 seconds of game time; one still undecided then has no result.
    constexpr int MostSteps = 20000;
    const engine::Json *attacker = engine::Find(bout, "attacker"), *defender = engine::Find(bout, "defender");
    if (!attacker || !defender || !attacker->is_object() || !defender->is_object()) return std::nullopt;
    // The bout only refers to the profiles, so the completed copies are kept in locals that
    // outlive it.
    const engine::Json ours = Armed(*attacker), theirs = Armed(*defender);
    // The party is the whole team and the node is the defender's castle, whichever mode is fought;
    // the mode decides which of them is used.
    if (!Unattended::Begin({.mode = ModeNamed(engine::Get<std::string>(bout, "mode")),
                            .seed = engine::Get<int>(bout, "seed"),
                            .attacker = ours,
                            .defender = &theirs,
                            .party = TeamOf(ours),
                            .nodeID = CastleOf(theirs)}))
        return std::nullopt;
    for (int step = 0; step < MostSteps && !Unattended::IsDecided(); ++step)
        engine::Frame::Advance(Unattended::StepSeconds);
    if (!Unattended::IsDecided()) return std::nullopt;
    // Taken as soon as the battle is decided, because FinishRecording advances the match further.
    const bool isWon = CMatchManager::Mode<BattleMode>()->IsWon();
    const auto recording =
        FinishRecording() ? ZCore::ZFileHelper::ReadFileAsBase64(CReplayManager::FilePath()) : std::nullopt;
    return engine::JsonObject{{"win", isWon}, {"replay", recording.value_or("")}};
}

}  // namespace

int main(int count, char** words) {
    if (count != 3) {
        std::fputs(Usage, stderr);
        return 2;
    }
    const std::optional<std::string> text = engine::ReadFile(words[1]);
    const engine::SharedJson bout = text ? engine::ParseShared(*text) : nullptr;
    if (!bout) return 1;
    // Made before the game is registered and, being a local, destroyed only after the singletons
    // are dropped, so it outlasts them.
    const engine::OwnFolders folders("referee");
    RegisterGame();
    const std::optional<engine::Json> result = Fight(*bout);
    // The result is written before the game is taken down. Without a result, or when writing
    // fails, the exit code is 1.
    const bool isTold = result && engine::WriteFile(words[2], engine::WriteJson(*result));
    engine::Frame::Reset();
    engine::DropAllSingletons();
    return isTold ? 0 : 1;
}
