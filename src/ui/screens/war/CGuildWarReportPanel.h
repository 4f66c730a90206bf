#pragma once

#include "core/ZTimer.h"
#include "ui/framework/UxView.h"

#include <optional>

class CGuildWarPanel;

// The guild's way into a war, and the muster roll of both sides while it lasts.
class CGuildWarReportPanel final : public UxPart {
public:
    CGuildWarReportPanel(CGuildWarPanel& screen, engine::SceneObject* root);

    void SetActive(bool isActive);
    bool IsActive() const { return Owner() && Owner()->IsActive(); }
    bool IsWarShown() const { return IsActive() && Need("WarReport")->IsActive(); }
    void OnUpdateUx(float seconds);
    // The roll comes up by itself, once the news has sunk in.
    void GuildWarStarted();

private:
    enum class Scene { Empty, Registration, Matching, WarReport };

    void OnVisible();
    void Lay(Scene scene) const;
    void _OnGuildWarCheckRankComplete();
    void _LoadRegistrationScene();
    void _LoadMatchingScene();
    void _LoadWarReportScene();
    void TakeWar(const Answer& answer);
    void OnWarRefused(const Answer& answer);
    // The server knows of no war.
    void AwaitNextWar();
    void ForgetWar();
    void LookForWar();

    void OnClickGuildWarRegister();
    void OnClickGuildWarMatching();
    void OnClickGuildWarRetreat();
    void Retreat();

    void _OnQuerryMembers();
    void ShowAttackers();
    void ShowDefenders();
    void _LoadProgress();
    void Tick();
    void RefreshRows(const Answer& answer);

    CGuildWarPanel& mScreen;
    ZCore::ZTimer mTimer;
    std::optional<ZCore::ZTimer> mTimerDelayStart;
};
