#pragma once

#include "ui/screens/inventory/ItemScreen.h"

// A page about one item, which a screen lays over itself on the popup layer. At its top stands a trail: the
// item that the player wants, and the materials that he has stepped into. It lives as long as its screen.
class ItemPage : public engine::Object {
public:
    using Trail = std::vector<std::string>;  // item IDs

    explicit ItemPage(ItemScreen& screen) : mScreen(screen) {}
    virtual ~ItemPage() = default;

    bool IsShown() const { return mRoot; }

protected:
    // Shows its template in front. `iconName` is that of the trail's icons, without their numbers.
    void ShowPage(std::string_view templateName, std::string_view iconName);
    void HidePage();
    void Play(std::string_view state) const;

    template <class T = engine::SceneObject>
    engine::Bound<T> Need(std::string_view path) const {
        return engine::Need<T>(mRoot, path);
    }
    // Until the page is hidden, the button can also be reached by its name.
    void OnTap(std::string_view path, const std::function<void()>& action);

    // The item that the page is about: the last of the trail.
    const std::string& ItemID() const { return mTrail.back(); }
    // Its name, and the first four steps with what the player owns of each.
    void ShowTrail() const;
    // Cuts the trail after that step.
    void SetTrackingIconByIndex(size_t step) { mTrail.resize(step + 1); }
    virtual void OnClickTrackingIcon(size_t step) = 0;

    ItemScreen& mScreen;
    Trail mTrail;

private:
    std::string IconPath(size_t step) const;

    engine::Bound<> mRoot;  // none while it is hidden
    std::string mIconName;
    std::vector<engine::Bound<>> mNamedButtons;
};
