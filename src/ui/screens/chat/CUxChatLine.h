#pragma once

#include "engine/scene/Bound.h"
#include "engine/scene/Component.h"

#include <cstdint>

namespace engine {
class Label;
}
class ZChatInfo;

// One line of the chat, on the template "ChatLineNew": what the player said stands on the one side, what
// others said on the other, and news in the middle.
class CUxChatLine : public engine::Component {
public:
    // One that cannot be read is hidden.
    void SetData(ZChatInfo& info);
    // How long ago it was said.
    void RefreshTime();

private:
    void ShowSpeech(engine::SceneObject& group, const ZChatInfo& info, bool isMine);

    engine::Bound<engine::Label> mTime;  // none for news
    int64_t mCreatedTime = 0;            // server milliseconds
};
