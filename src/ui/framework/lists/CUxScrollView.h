#pragma once

#include "engine/Callback.h"
#include "engine/templates/Template.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {
class LineGroup;
class ScrollRect;
}  // namespace engine
class CUxGridLayoutGroup;

// A scrolling list of rows from the pool; every `list` of a template is one. Its content places the rows by
// the rules of templates, or by a CUxGridLayoutGroup or LineGroup where it has one.
class CUxScrollView : public engine::Component {
public:
    using Item = engine::Ref<engine::SceneObject>;

    std::string rowName;  // the template behind "list of"
    int rowsPerFrame = 12;

    // Shows these records from the top, in place of all that it held, a few each frame:
    //     mList->Fill<CUxGiftLine>(this, gifts, [](CUxGiftLine& row, const Gift& gift) { row.Show(gift); });
    // `Row` is a component of the row, or engine::SceneObject. The rows go back by themselves when their
    // screen is put away, and the filling ends with `owner`.
    template <class Row, class Record, class Show>
    void Fill(const engine::Object* owner, std::vector<Record> records, Show show,
              const engine::Callback<>& done = nullptr) {
        const size_t count = records.size();
        const auto showRow = [records = std::move(records), show](engine::SceneObject& row, size_t index) {
            show(*engine::Need<Row>(&row, ""), records[index]);
        };
        BeginFilling({owner->Watch(), count, showRow, done.Weak()});
    }
    bool IsFilling() const { return mFilling && mFilling->shown < mFilling->count; }
    // Those at or below an object that hold rows from Fill.
    static std::vector<engine::Ref<CUxScrollView>> FilledBelow(const engine::SceneObject* root);

    // In the order of adding.
    int Count() const { return static_cast<int>(listItem.size()); }
    // None beyond the last.
    engine::SceneObject* GetItem(int index) const;
    const std::vector<Item>& GetListItems() const { return listItem; }
    void AddItem(engine::SceneObject* item);
    void AddItemAsFirst(engine::SceneObject* item);
    void AddItemAsLast(engine::SceneObject* item) { AddItem(item); }
    // These give the rows back to the pool.
    void RemoveItem(int index) { RemoveItem(GetItem(index)); }
    void RemoveItem(engine::SceneObject* item);
    void RemoveAllItem();
    // Sizes the content of a layout group for its items; with `autoActive` it wakes a disabled grid.
    void Reposition(bool autoActive = true);

    // Evenly, over so many seconds; nothing while it is hidden.
    void Move(float percent, float moveTime);
    void MoveToStart(float moveTime) { Move(0, moveTime); }
    void MoveToMid(float moveTime) { Move(0.5f, moveTime); }
    void MoveToEnd(float moveTime) { Move(1, moveTime); }
    // At once.
    void MoveToStartInstance() { JumpTo(0); }
    void MoveToMidInstance() { JumpTo(0.5f); }
    void MoveToEndInstance() { JumpTo(1); }
    void MoveToIndexInstance(int index);

    static void Describe(engine::ClassTable<CUxScrollView>& table);

protected:
    void Created() override;
    void FrameStep(float seconds) override;

private:
    struct Filling {
        engine::LifeRef owner;
        size_t count;
        std::function<void(engine::SceneObject& row, size_t index)> show;
        engine::Callback<> done;
        size_t shown = 0;
    };

    void BeginFilling(Filling filling);
    void FillSome();
    void JumpTo(float percent);
    engine::Vector2 ViewSize() const;
    engine::Vector2 GridSize(bool autoActive);
    engine::Vector2 LineSize() const;
    int CountColumns() const;

    engine::Bound<engine::ScrollRect> scroll;
    engine::Bound<> mContainer;
    engine::Ref<CUxGridLayoutGroup> gridView;
    engine::Ref<engine::LineGroup> mLineView;
    std::vector<Item> listItem;
    std::shared_ptr<Filling> mFilling;  // kept when it is through, until the rows go back
};
