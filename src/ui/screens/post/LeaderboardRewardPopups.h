#pragma once

#include "engine/Json.h"
#include "ui/framework/CUxBase.h"

class ZBossGuildRewardInfo;
class ZGuildVCard;
class ZUserVCard;

// What a rank on the players' damage board earns.
class CLeaderboardPersonalRewardPopup final : public CUxBase {
public:
    void SetData(const std::shared_ptr<const ZUserVCard>& userVCard, const engine::SharedJson& rewardData,
                 std::string info, std::string infoValue);

private:
    void OnInit() override { CloseWith({"Dim", "Panel/Exit"}); }
    void OnBack() override { Close(); }
};

// What a guild's rank earns its members, by their ranks within it.
class CLeaderboardGuildRewardPopup final : public CUxBase {
public:
    void SetData(const std::shared_ptr<const ZGuildVCard>& guildVCard,
                 const std::shared_ptr<const ZBossGuildRewardInfo>& rewardInfo, std::string info,
                 std::string infoValue);

private:
    void OnInit() override { CloseWith({"Dim", "Panel/Exit"}); }
    void OnBack() override { Close(); }
};
