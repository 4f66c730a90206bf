#pragma once

#include "engine/Math.h"
#include "engine/scene/Bound.h"

#include <string>

class CUxButton;

// A tab of a node's screen, on the template "NodeTab": open or locked, and perhaps the current one.
class CUxCampaignNodeInfoTab final : public engine::Component {
public:
    void SetEnable(bool isOpen);
    // What opens it, for as long as it is locked.
    void SetCondition(std::string words);
    bool IsEnable() const;
    void SetActive(bool isCurrent) { mActive.Show(isCurrent); }
    bool IsActive() const;

    const engine::Bound<CUxButton>& Button() const { return mButton; }
    // Of its caption.
    engine::Color Color() const;

private:
    void Created() override;

    engine::Bound<> mEnable, mDisable, mActive;
    engine::Bound<CUxButton> mButton;
};
