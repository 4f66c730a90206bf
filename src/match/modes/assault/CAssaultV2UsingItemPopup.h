#pragma once

#include "ui/framework/CUxBase.h"

#include <span>

namespace engine {
class Label;
struct PointerEvent;
}  // namespace engine
struct AssaultPotion;
class CAssaultV2Mode;
class CCharacter;
class CUxButtonCharacter;
class ZAssaultV2;
class ZCharacter;
class ZUserProfile;

// The halt at a gate: for a moment the player may give potions to his team.
class CAssaultV2UsingItemPopup : public CUxBase {
public:
    void SetData(CAssaultV2Mode* mode, std::shared_ptr<ZUserProfile> profile);
    // At most five. Each stands for the fighter of its ID.
    void SetCharacters(std::span<const std::shared_ptr<ZCharacter>> listData,
                       std::span<CCharacter* const> listEntity);
    // Seconds until it closes by itself.
    void SetTime(int seconds) { mCountdown = static_cast<float>(seconds); }

private:
    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    void OnUpdateUx(float seconds) override;
    void OnBack() override { Close(); }
    void OnExit() override;

    void OnClickItem(const AssaultPotion& potion);
    void OnClickCharacter(CUxButtonCharacter& portrait);
    void Use(const AssaultPotion& potion, CCharacter& character);
    void _RefreshCharacters();
    void _RefreshItems();

    ZAssaultV2& Assault() const;
    engine::Bound<> ItemOf(const AssaultPotion& potion) const;
    void ShowEffect(bool shown) const;

    std::shared_ptr<ZUserProfile> mProfile;
    engine::Ref<CAssaultV2Mode> mAssaultV2Mode;
    std::vector<engine::Bound<CUxButtonCharacter>> mCharacters;
    engine::Bound<engine::Label> mTime;
    const AssaultPotion* mTarget = nullptr;  // the chosen potion
    float mCountdown = -1;
};
