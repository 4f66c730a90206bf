#pragma once

#include "engine/Event.h"
#include "ui/framework/CUxBase.h"

namespace engine {
class Sprite;
}
class LotteryPrize;
class ModelTurntable;
class ZCharacterInfo;
class ZShopItemInfo;

// What a draw has brought: the prizes turn over one by one, and a hero among them steps forward first. For
// the collection it shows only the figure of one hero.
class CLotteryRewardPopup : public CUxBase {
public:
    CLotteryRewardPopup();
    ~CLotteryRewardPopup() override;

    // The row that was drawn, and what drawing it again costs.
    void SetLotteryInfo(std::shared_ptr<const ZShopItemInfo> row) { mShopItemInfo = std::move(row); }
    void SetIcon(engine::Sprite* currency);
    void SetPrice(std::string price);
    void SetBuyType(bool isOne) { isBuyOne = isOne; }

    void SetDoOnlyShowHeroDemo(bool enable) { mDoOnlyShowHeroDemo = enable; }
    void SetShowHeroDemoID(std::string_view heroID) { mShowHeroDemoID = heroID; }

    void HidePopup();

    int OldLotteryPoint = 0;  // before the draw
    // It ends with one of these; the second tells whether the draw was a single one.
    engine::Event<> OnClose;
    engine::Event<bool> OnClickBuyContinues;

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    bool OnInvisible() override;
    void OnBack() override { OnHidePopupClick(); }

private:
    struct Prize {
        engine::Bound<LotteryPrize> cell;
        std::shared_ptr<const ZCharacterInfo> hero;  // none for a thing
        int amount = 1;                              // above 1 for a hero who has become soul stones
    };

    // The prizes.
    void SummaryReward(const boost::json::value& entry);
    void Report(std::string_view id, int quantity) const;
    void AddRewardHero(std::shared_ptr<const ZCharacterInfo> hero, int amount);
    void AddRewardGem(std::string_view gemID);
    engine::Bound<> AddCell(engine::Sprite* picture, std::string name, int amount);

    // Turning them over.
    void Reveal();
    void Punch();
    void SetActivePanelReward(bool value);
    void AllowClosing(bool value);
    void OnHidePopupClick();
    void OnBuyPopupClick();

    // The hero who steps forward.
    void ShowHero(const ZCharacterInfo& hero, int star);
    void LoadModelCharacter(const ZCharacterInfo& hero, int star);
    void PlaceModel(engine::SceneObject& model);
    void CheckOwnedHero(const ZCharacterInfo& hero, int soul);
    void OnButtonDoneClick();
    void HideHero();

    std::shared_ptr<const ZShopItemInfo> mShopItemInfo;
    bool isBuyOne = true;
    bool mDoOnlyShowHeroDemo = false;
    std::string mShowHeroDemoID;

    std::vector<Prize> mRewardItem;
    size_t mIndex = 0;  // of the one that is being revealed
    bool isPlayAnim = false;
    bool isHeroAppear = false;
    bool isCanTouch = false;

    engine::Bound<> mPanelCharacter, mModelDummy;
    std::unique_ptr<ModelTurntable> mTurntable;
    int mModelRequest = 0;  // a model that comes for an earlier one is dropped
};
