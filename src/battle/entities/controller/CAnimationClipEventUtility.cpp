/*
 * Gathers animation clip events from JSON files into one list for the whole program and finds them
 * by clip name. Load fetches a file's text and hands it to Parse, which reads clip after clip and
 * appends them. Nothing here removes a clip, so the list grows with each load.
 */
#include "battle/entities/controller/CAnimationClipEventUtility.h"

#include "data/CDlcUtility.h"
#include "engine/Log.h"
#include "engine/Singleton.h"

using enum engine::Presence;

namespace {

struct KnownClips : engine::Singleton<KnownClips> {
    // A deque keeps its elements in place when one is added at the end, so pointers from
    // GetAnimationClipEvent outlast later loads. A vector would move them.
    std::deque<AnimationClipEvent> ListAnimationEvents;
};

}  // namespace

std::optional<engine::ParseError> AnimationClipEvent::Event::LoadJSON(const engine::Json& data) {
    // Function and Time must be there; the three arguments may be left out and then keep their
    // defaults.
    static const engine::JsonField<Event> Fields[] = {
        {"Function", &Event::Function, Required},
        {"Time", &Event::Time, Required},
        {"Float", &Event::Float},
        {"Int", &Event::Int},
        {"String", &Event::String},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> AnimationClipEvent::LoadJSON(const engine::Json& data) {
    static const engine::JsonField<AnimationClipEvent> Fields[] = {
        {"AnimationClip", &AnimationClipEvent::AnimationClipName, Required},
        {"Events", &AnimationClipEvent::Events, Required},
    };
    return engine::ReadRecord(data, *this, Fields);
}

void CAnimationClipEventUtility::Load(std::string_view fileName) {
    // A file that cannot be had becomes empty text, which Parse logs as a fault like any other.
    Parse(CDlcUtility::GetConfig("Configs/AnimationEvents/" + std::string(fileName)).value_or(""));
}

void CAnimationClipEventUtility::Parse(std::string_view text) {
    const engine::SharedJson file = engine::ParseShared(text);
    const engine::Json* clips = file ? engine::Find(*file, "AnimationEvents") : nullptr;
    try {
        if (!clips || !engine::IsList(*clips)) throw engine::ParseError{"AnimationEvents is no list"};
        for (const engine::Json& written : engine::Items(*clips)) {
            // Read into a local first, so a clip that fails halfway never reaches the list. If the
            // third of four is faulty, the first two stay and the fourth is not read.
            AnimationClipEvent clip;
            engine::ReadValue(written, clip);
            KnownClips::Instance()->ListAnimationEvents.push_back(std::move(clip));
        }
    } catch (const engine::ParseError& error) {
        engine::LogError("Exception when parsing: " + error.text + " current key ");
    }
}

const AnimationClipEvent* CAnimationClipEventUtility::GetAnimationClipEvent(std::string_view clipName) {
    const auto& clips = KnownClips::Instance()->ListAnimationEvents;
    // The earliest loaded clip wins, so a later file cannot replace one by using its name again.
    const auto found = std::ranges::find(clips, clipName, &AnimationClipEvent::AnimationClipName);
    return found == clips.end() ? nullptr : &*found;
}
