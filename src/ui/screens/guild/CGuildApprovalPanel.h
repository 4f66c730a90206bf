#pragma once

#include "core/ZTimer.h"
#include "ui/screens/guild/GuildTab.h"

class CUxGuildMember;
class CUxScrollView;
class ZUserVCard;

// Who would like to join. Leaders and elders take them in or send them away.
class CGuildApprovalPanel final : public GuildTab {
public:
    using GuildTab::GuildTab;

    // Looks into an empty letter box again and again.
    void OnUpdateUx(float seconds);

private:
    using Card = std::shared_ptr<ZUserVCard>;

    void OnVisible() override;
    void QueryCandidates();
    void ShowCandidates(std::vector<Card> cards);
    void ShowCandidate(CUxGuildMember& row, const Card& card);
    void _OnGuildAccept(const Card& card);
    void _OnGuildReject(const Card& card);
    void _RemoveCandidate(const Card& card);

    std::vector<Card> mListVCard;
    ZCore::ZTimer mLookTimer;
};
