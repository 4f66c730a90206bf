#pragma once

#include "engine/Event.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/CUxButton.h"

class ZItemInfo;

// A page about one item, which a screen lays over itself on the popup layer. At its top stands a trail: the
// item that the player wants, and the materials that he has stepped into. It lives as long as its screen.
class ItemPage : public UxPart {
public:
    using Trail = std::vector<std::string>;  // item IDs

    explicit ItemPage(CUxBase& screen) : UxPart(nullptr), mScreen(screen) {}

    // Nothing happens while it is hidden.
    void HidePage();

protected:
    // Shows its template in front. `iconName` is that of the trail's icons, without their numbers.
    void ShowPage(std::string_view templateName, std::string_view iconName);
    void Play(std::string_view state) const;

    // As OnTap. Until the page is hidden, the button can also be reached by its name.
    template <class Action>
    void OnNamedTap(std::string_view path, Action action) {
        AddNamed(OnTap(path, std::move(action)).Owner());
    }
    // Asks the server for one, or tells the player why there will be none.
    void Craft(const ZItemInfo& info, const engine::Callback<>& crafted);

    // The item that the page is about: the last of the trail.
    const std::string& ItemID() const { return mTrail.back(); }
    // Its name, and the first four steps with what the player owns of each.
    void ShowTrail() const;
    // Cuts the trail after that step.
    void SetTrackingIconByIndex(size_t step) { mTrail.resize(step + 1); }
    virtual void OnClickTrackingIcon(size_t step) = 0;

    CUxBase& mScreen;
    Trail mTrail;

private:
    void AddNamed(const engine::Bound<>& button);
    std::string IconPath(size_t step) const;

    std::string mIconName;
    std::vector<engine::Bound<>> mNamedButtons;
};

// One that another page opens over itself. It tells that page how the player has left it.
class ItemSubPage : public ItemPage {
public:
    using ItemPage::ItemPage;

    engine::Event<> OnClickBack, OnClickExit;  // by its button; by the dim layer
    engine::Event<size_t> OnStepBack;          // to that step of the trail

protected:
    void ShowSubPage(std::string_view templateName, std::string_view iconName, std::string_view backButton);
    void Leave(const engine::Event<>& way);

private:
    void OnClickTrackingIcon(size_t step) override;
};
