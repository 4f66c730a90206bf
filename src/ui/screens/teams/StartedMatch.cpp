/*
 * Turns the server's match object into a StartedMatch, or into nothing when the id or a numeric
 * seed is missing. The two profiles stay pointers into that JSON, so it must outlive the result.
 */
#include "ui/screens/teams/StartedMatch.h"

#include "engine/Json.h"
#include "engine/Text.h"
#include "model/Reading.Answers.h"

using engine::Json;

std::optional<StartedMatch> StartedMatch::Read(const Json& match) {
    const Json* id = engine::Find(match, "mid");
    const std::optional<int> seed = engine::ParseNumber<int>(engine::Get<std::string>(match, "seed"));
    if (!id || !seed) return std::nullopt;
    StartedMatch started{.id = engine::Text(*id),
                         .seed = *seed,
                         .me = Reading::ObjectAt(match, "me"),
                         .target = Reading::ObjectAt(match, "target")};
    // Without this list the team stays empty and the match still counts.
    if (const Json* team = engine::Find(match, "atkHero")) {
        for (const Json& member : engine::Items(*team)) started.team.push_back(engine::Text(member));
    }
    return started;
}
