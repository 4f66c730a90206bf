/*
 * Two popups about a member of a war, both filled through SetData. The one for a defender holds on
 * to the member it was given, because the reply of the server is written into it; the one for the
 * report keeps nothing and turns the matches into rows at once.
 */
#pragma once

#include "model/guild/ZGuildWar.h"
#include "ui/framework/CUxBase.h"

class ZUserVCard;

// A defender before the attack: his bases, and what the attack costs.
class CGuildWarEnemyMemberPopup final : public CUxBase {
public:
    void SetData(std::shared_ptr<ZGuildWar::EnemyMemberInfo> memberData,
                 std::shared_ptr<ZUserVCard> vcardData);

private:
    void OnInit() override;
    void OnBack() override { Close(); }
    void _Refresh();
    void _OnGuildWarLoadDefenderComplete(const Answer& answer);
    void OnClickBase(int base);
    void OnClickFight();

    std::shared_ptr<ZGuildWar::EnemyMemberInfo> mMemberData;
    std::shared_ptr<ZUserVCard> mVCardData;
};

// What one member has done in this war, or suffered.
class CGuildWarPersonalReportPopup final : public CUxBase {
public:
    void SetData(const std::shared_ptr<ZGuildWar::MyMemberInfo>& memberData,
                 const std::shared_ptr<ZUserVCard>& vcardData);
    void SetData(const std::shared_ptr<ZGuildWar::EnemyMemberInfo>& memberData,
                 const std::shared_ptr<ZUserVCard>& vcardData);

private:
    // The cards stand as attacker and defender, whichever side the member is on; star already
    // carries its sign.
    struct Fight {
        std::string time, star;
        std::shared_ptr<ZUserVCard> attacker, defender;
    };

    void OnInit() override;
    void OnBack() override { Close(); }
    void _LoadInfo(std::vector<Fight> fights);
};
