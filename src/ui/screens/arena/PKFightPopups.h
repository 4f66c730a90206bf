#pragma once

#include "ui/framework/CUxBase.h"

class CUxButton;
class ZUserProfile;
namespace engine {
class InputField;
}

// A box to call somebody out by his name. It leads to the next popup.
class CArenaV1MatchPopup final : public CUxBase {
public:
    void SetEnemyName(std::string_view name) const;

private:
    void OnInit() override;
    void OnEnter() override;
    void OnEndEditName() const;
    void OnClickCheck();
    void ShowEnemy(const std::shared_ptr<ZUserProfile>& enemy);

    engine::Bound<engine::InputField> mInput;
    engine::Bound<CUxButton> mConfirm;
};

// Both teams and their power, before a bout against the neighbour whom the data layer holds as profile B.
class CArenaV1FightPopup final : public CUxBase {
private:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }
    void _LoadTeam(std::string_view side, const ZUserProfile& player, std::span<const std::string> ids) const;
    void OnClickChange();
    void OnClickFight();

    std::shared_ptr<ZUserProfile> mEnemyFakeProfile;
};
