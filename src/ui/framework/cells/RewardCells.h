#pragma once

#include "engine/Math.h"
#include "engine/scene/Bound.h"

#include <span>
#include <string>
#include <vector>

namespace engine {
class Image;
class Sprite;
}  // namespace engine
class ZItem;
class ZItemInfo;
class ZReward;

// One thing that is given or asked for, as a cell shows it.
struct RewardEntry {
    engine::Sprite* picture = nullptr;
    int amount = 1;
    bool expires = false;
    bool isGem = false;

    static RewardEntry Of(const ZItemInfo& item, int amount = 1);
    // By its name in the table of currencies: "Gold".
    static RewardEntry OfCurrency(std::string_view name, int amount);
};

// All that a bundle gives: currencies, items, heroes.
std::vector<RewardEntry> ListRewards(const ZReward& reward);
// Shows them in the "SampleItem" cells below an object: missing ones are built, spare ones hidden.
void ShowRewards(engine::SceneObject* holder, std::span<const RewardEntry> entries);

// A thing with its amount, on the template "SampleItem". Every filling brings its colours back.
class CUxSampleItem : public engine::Component {
public:
    static constexpr int NoVIP = -1;

    std::string Note;  // free for its owner

    // One of an item. An unknown one leaves the cell as it is, or hides it.
    void SetData(std::string_view itemID, bool isIgnoreAmount = false, bool isDeactiveIfNull = false);
    void SetData(const ZItemInfo* info, bool isIgnoreAmount = false, bool isDeactiveIfNull = false);
    // As many as the player has.
    void SetData(const ZItem& item, bool isIgnoreAmount = false);
    void SetData(const RewardEntry& entry, bool isIgnoreAmount = false);
    void SetData(engine::Sprite* picture, int amount, int vip = NoVIP, bool time = false,
                 bool isIgnoreAmount = false, bool isShowBG = false);
    void SetData(engine::Sprite* picture, std::string amount, int vip = NoVIP, bool time = false,
                 bool isIgnoreAmount = false, bool isShowBG = false);
    void SetAmount(int amount);
    void SetGray(bool isGray);
    // Another than a gem's usual one; none hides it.
    void SetBackground(engine::Sprite* picture);

protected:
    void Created() override;

private:
    engine::Bound<> mTime, mAmount, mVIP;
    engine::Bound<engine::Image> mBG, mAvatar;
    engine::Ref<engine::Sprite> mUsualBackground;
};

// A small picture with "x 3" beside it, on the template "SampleReward".
class CUxSampleReward : public engine::Component {
public:
    // Where both lie in the cell: 0, 0.5 or 1 from the left and from the top.
    void Init(engine::Vector2 childAlignment);

    // An unknown item leaves the cell as it is.
    void SetData(std::string_view itemID);
    void SetData(const ZItemInfo* info);
    void SetData(const ZItem& item);
    // It shows at least 1.
    void SetData(engine::Sprite* picture, int amount, bool time = false);
    void SetData(engine::Sprite* picture, std::string_view amount, bool time = false);
};
