#pragma once

#include "model/guild/ZGuildWar.h"
#include "ui/framework/UxView.h"

class CUxButton;
class ZUserProfile;
class ZUserVCard;

// One of the player's own side: his stars and his attacks.
class CUxGuildWarMyMember final : public UxRow {
public:
    using Member = std::shared_ptr<ZGuildWar::MyMemberInfo>;

    void SetData(Member member, std::shared_ptr<ZUserVCard> card);
    // Everything, or only what changes during a war.
    void Refresh(bool isFull);
    engine::Bound<CUxButton> BG() const;

    const Member& MemberData() const { return mMemberData; }
    const std::shared_ptr<ZUserVCard>& VCardData() const { return mVCardData; }

private:
    Member mMemberData;
    std::shared_ptr<ZUserVCard> mVCardData;
};

// A defender: what he is worth, and whether he can be attacked.
class CUxGuildWarEnemyMember final : public UxRow {
public:
    using Member = std::shared_ptr<ZGuildWar::EnemyMemberInfo>;

    void SetData(Member member, std::shared_ptr<ZUserVCard> card);
    void RefreshInfo();
    // Looks the member up again, for the war may have been loaded anew.
    void RefreshStatus();
    engine::Bound<CUxButton> BG() const;
    engine::Bound<CUxButton> Fight() const;

    const Member& MemberData() const { return mMemberData; }
    const std::shared_ptr<ZUserVCard>& VCardData() const { return mVCardData; }

private:
    void _LoadTotalStar() const;
    void _LoadCurrentStar() const;

    Member mMemberData;
    std::shared_ptr<ZUserVCard> mVCardData;
};

// A past war of the guild.
class CUxGuildWarHistory final : public UxRow {
public:
    using Entry = std::shared_ptr<ZGuildWar::HistoryInfo>;

    void SetData(Entry data, bool isCanRevenge);
    // Hides itself when the guild took no part.
    void Refresh();
    engine::Bound<CUxButton> BG() const;
    engine::Bound<CUxButton> Revenge() const;

    const Entry& Data() const { return mData; }

private:
    void ShowAttack() const;
    void ShowDefence() const;

    Entry mData;
    bool mIsCanRevenge = false;
};

// Somebody and his stars; hidden without a card.
class CUxGuildWarMiniHistory final : public UxRow {
public:
    void SetData(const ZGuildWar::MemberAchivement& achivement, const std::shared_ptr<ZUserVCard>& card);
    void SetData(int star, const std::shared_ptr<ZUserVCard>& card);
};

// One fight of the war.
class CUxGuildWarPersonalReport final : public UxRow {
public:
    void SetData(std::string time, std::string star, const std::shared_ptr<ZUserVCard>& attacker,
                 const std::shared_ptr<ZUserVCard>& defender);
};

// What an attack costs the player now: one of his free ones, or diamonds.
struct WarPrice {
    static WarPrice Now();

    int diamonds = 0;  // 0 for a free attack
    bool isAffordable = true;

    // On the children "Icon" and "Cost".
    void Show(engine::SceneObject* box) const;
};
