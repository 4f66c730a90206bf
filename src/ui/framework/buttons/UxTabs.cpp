/*
 * Binds a row of tab buttons to pages and keeps one tab current. A tap goes through Select, which
 * updates marks and pages and then tells the screen.
 */
#include "ui/framework/buttons/UxTabs.h"

#include "engine/templates/Template.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Tab.h"

void UxTabs::Bind(engine::SceneObject* root, std::initializer_list<Entry> entries,
                  const engine::Callback<int>& selected) {
    mTabs.clear();
    mSelected = selected.Weak();
    // No index equals -1, so the first tap is let through even on tab 0.
    mCurrent = -1;
    for (const Entry& entry : entries) {
        // The size before the push is the place of this tab: 0 for the first, 1 for the second.
        const int index = static_cast<int>(mTabs.size());
        const auto button = engine::Need<engine::Button>(root, entry.tab);
        button->onClick.Set(this, [this, index](const engine::PointerEvent*) {
            if (index != mCurrent) Select(index);
        });
        mTabs.push_back({button.Owner(), entry.page.empty() ? nullptr : engine::Need(root, entry.page)});
    }
}

void UxTabs::Select(int index) {
    // An index out of range changes nothing and tells nobody.
    if (index < 0 || index >= std::ssize(mTabs)) return;
    mCurrent = index;
    const Parts& current = mTabs[static_cast<size_t>(index)];
    for (const Parts& parts : mTabs) {
        engine::May<engine::Tab>(parts.tab, "")->SetCurrent(&parts == &current);
        // Several tabs may share a page.
        parts.page.Show(parts.page == current.page);
    }
    // Comes last, so the receiver already finds the new Current and page.
    mSelected(index);
}
