#pragma once

#include "engine/Event.h"
#include "engine/scene/Bound.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine
class CUxButton;
class ZGem;
class ZItem;
class ZItemInfo;

// Shows an item of the player on a row of the template "ItemSmall", or on one with only some of its marks.
class CItemSmall : public engine::Object {
public:
    enum class EButtonState { Disable, Enable, Selected, SelectedTick, EnableSelectedTick };

    CItemSmall(engine::SceneObject* root, std::shared_ptr<ZItem> item);
    virtual ~CItemSmall() = default;

    // Both leave it enabled and usable. A stack that has run out hides its row.
    virtual void Refresh(engine::SceneObject* root, std::shared_ptr<ZItem> item);
    virtual void Refresh();
    // The two states with the frame leave the button as it is.
    void SetState(EButtonState state);
    void SetTime(bool expires) { Part("Time").Show(expires); }
    void SetUsable(bool isUsable) { Part("Dim").Show(!isUsable); }
    void SetActive(bool active) { m_goItem.Show(active); }
    // From now on the button's presses and releases, and nothing else, raise the two events.
    void AddListener();
    void RemoveListener();

    EButtonState State() const { return m_eState; }
    const std::shared_ptr<ZItem>& Item() const { return m_pItem; }
    std::shared_ptr<ZItemInfo> ItemInfo() const;
    engine::SceneObject* Root() const { return m_goItem; }
    engine::Bound<engine::Image> Avatar() const;

    // The finger comes down on it; it lets go without having scrolled.
    engine::Event<std::shared_ptr<ZItem>> OnFocusItem, OnSelectItem;

protected:
    // The first descendant of that name, which the row may lack.
    engine::Bound<> Part(std::string_view name) const;
    // The frame and the level of a gem or tablet.
    void ShowRank(std::string_view frame, engine::Sprite* picture, int level);

private:
    engine::Bound<CUxButton> Button() const;
    void ShowItem();

    engine::Bound<> m_goItem;
    std::shared_ptr<ZItem> m_pItem;
    EButtonState m_eState = EButtonState::Enable;
};

// A gem, on "GemSmall". Whether it is worn is shown only when the cell is made.
class CGemSmall : public CItemSmall {
public:
    CGemSmall(engine::SceneObject* root, std::shared_ptr<ZItem> item);
    static engine::Sprite* RarityFrame(const ZGem& gem);

    void Refresh(engine::SceneObject* root, std::shared_ptr<ZItem> item) override;
    void Refresh() override;

private:
    void ShowGem();
};

// A recipe tablet, on "RecipeSmall". Border and level are renewed only with the item.
class CRecipeSmall : public CItemSmall {
public:
    CRecipeSmall(engine::SceneObject* root, std::shared_ptr<ZItem> item);

    using CItemSmall::Refresh;
    void Refresh(engine::SceneObject* root, std::shared_ptr<ZItem> item) override;

private:
    void ShowRecipe();
};
