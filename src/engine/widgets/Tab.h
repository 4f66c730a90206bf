#pragma once

#include "engine/scene/Component.h"

namespace engine {

// One of several buttons of which one is the current one: that one is blue with a gold line.
class Tab : public Component {
public:
    bool IsCurrent() const { return mCurrent; }
    void SetCurrent(bool current);

    static void Describe(ClassTable<Tab>& table);

protected:
    void Created() override { SetCurrent(mCurrent); }

private:
    bool mCurrent = false;
};

}  // namespace engine
