#pragma once

#include "model/guild/ZGuildWar.h"
#include "ui/framework/CUxBase.h"

// The wars that the guild has fought and suffered. Those who lead it can avenge a defeat.
class CGuildWarHistoryPanel final : public UxPart {
public:
    using UxPart::UxPart;

    void SetActive(bool isActive);
    bool IsActive() const { return Owner()->IsActive(); }
    // Loads anew when it is next shown.
    void SetRefresh(bool isRefresh) { mIsRefresh = isRefresh; }

private:
    using Entry = std::shared_ptr<ZGuildWar::HistoryInfo>;

    void _OnGuildWarHistoryComplete(const Answer& answer);
    void OnClickHistory(const Entry& war) const;
    void OnClickRevenge(const Entry& war);
    void _OnGuildWarRevenge(const Entry& war);

    bool mIsRefresh = true;
};

// Who has done what in a past war.
class CGuildWarHistoryPopup final : public CUxBase {
public:
    void SetData(std::vector<ZGuildWar::MemberAchivement> members);

private:
    void OnInit() override;
    void OnBack() override { Close(); }
};
