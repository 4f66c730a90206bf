#pragma once

#include "engine/Callback.h"
#include "engine/scene/Bound.h"

#include <initializer_list>
#include <vector>

// A row of tabs, of which one is the current one and shows its page.
class UxTabs : public engine::Object {
public:
    // Paths below the screen's root. A tab without a page of its own leaves the rest to the screen.
    struct Entry {
        std::string_view tab;
        std::string_view page;
    };

    // In place of those that it had. `selected` gets the place of the tab, from 0.
    void Bind(engine::SceneObject* root, std::initializer_list<Entry> entries,
              const engine::Callback<int>& selected = nullptr);
    // As a tap on it does, but also when it is the current one.
    void Select(int index);
    // -1 before the first was selected.
    int Current() const { return mCurrent; }

private:
    struct Parts {
        engine::Bound<> tab, page;
    };

    std::vector<Parts> mTabs;
    engine::Callback<int> mSelected;
    int mCurrent = -1;
};
