#pragma once

#include "engine/Callback.h"
#include "engine/scene/Bound.h"

#include <array>
#include <string>

namespace engine {
class Image;
class Label;
struct PointerEvent;
}  // namespace engine
class CUxTextUtility;

// A character's line, with its portrait and name. A tap anywhere on its "Dim" goes on.
class CBubbleTalk final : public engine::Component {
public:
    void Init();
    void SetAction(engine::Callback<> action) { mAction = std::move(action); }
    // Without seconds it is typed in the time of the last line.
    void SetText(std::string_view charID, std::string content, float seconds);
    void Show();
    void Hide();

private:
    void OnClickClose(const engine::PointerEvent* /*eventData*/) { mAction(); }

    engine::Bound<engine::Image> mAvatar;
    engine::Bound<engine::Label> mName, mContent;
    engine::Bound<CUxTextUtility> mTextUtility;
    engine::Callback<> mAction;
};

// Up to ten lines of narration, typed one after the other; further ones are ignored.
class CHookStoryline final : public engine::Component {
public:
    void Init();
    // The line before it stays; or it stands alone.
    void SetText(std::string content, float seconds) { AddLine(std::move(content), seconds, 1); }
    void SetLastText(std::string content, float seconds) { AddLine(std::move(content), seconds, 0); }

private:
    void AddLine(std::string content, float seconds, size_t linesKept);

    std::array<engine::Bound<CUxTextUtility>, 10> mTextUtilities;
    size_t mIndex = 0;
};
