#pragma once

#include "ui/framework/UxView.h"

class CGuildPanel;

// A tab of the guildhall. It loads whenever it is shown.
class GuildTab : public UxPart {
public:
    GuildTab(CGuildPanel& hall, engine::SceneObject* root) : UxPart(root), mHall(hall) {}

    void SetActive(bool isActive) {
        if (!isActive && IsActive()) OnInvisible();
        Show(isActive);
        if (isActive) OnVisible();
    }
    bool IsActive() const { return Owner()->IsActive(); }

protected:
    virtual void OnVisible() = 0;
    virtual void OnInvisible() {}

    CGuildPanel& mHall;
};
