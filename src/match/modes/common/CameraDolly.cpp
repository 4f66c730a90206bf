/*
 * Moves the camera's dolly to the local position of a named shot, by tween or at once; both
 * animator events end in Travel.
 */
#include "match/modes/common/CameraDolly.h"

#include "engine/Text.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Tween.h"
#include "engine/templates/Template.h"

void CameraDolly::GlideTo(std::string_view shotAndSeconds) {
    const std::vector<std::string_view> words = engine::Split(shotAndSeconds, ' ');
    // "Close" alone is first and last word at once; it is no number, so the seconds become 0 and
    // the glide a cut.
    Travel(words.front(), engine::ParseNumber<float>(words.back()).value_or(0));
}

void CameraDolly::Travel(std::string_view shot, float seconds) {
    engine::SceneObject& dolly = *engine::Need(Owner(), "Dolly");
    const engine::Vector3 place = engine::Need(Owner(), "Shots/" + std::string(shot))->LocalPosition();
    // Also before a cut, or a running tween would pull the dolly away again.
    engine::Tween::StopAll(dolly);
    if (seconds <= 0) return dolly.SetLocalPosition(place);
    engine::Tween::Move(dolly, place, {.seconds = seconds});
}

void CameraDolly::Describe(engine::ClassTable<CameraDolly>& table) {
    table.Call("GlideTo", &CameraDolly::GlideTo).Call("CutTo", &CameraDolly::CutTo);
}
