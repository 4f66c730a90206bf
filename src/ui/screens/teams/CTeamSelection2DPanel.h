#pragma once

#include "model/heroes/ZCharacterFixedData.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"
#include "ui/screens/teams/PickedTeam.h"

#include <set>

class CUxButtonCharacter;
class CUxButtonSelection;
class CUxScrollView;
class ZUserProfile;

// Where the teams of a mode are put together: the player's heroes and pets on a board, the places of one team
// below it or of three in turn, and perhaps the opponent's. A mode says what it wants, gives the team that it
// remembers, and takes the new one:
//
//     bool OnLoadBegin() override {
//         SetTeamStructure(ETeam::Team_1, CDataManager::Instance()->GeneralInfo().Arena);
//         return true;
//     }
//     bool OnLoadSelection() override {
//         ListCharacterTeam(ETeam::Team_1) = CUserCache::GetPKTeamAttack();
//         return true;
//     }
//     void _OnClickYes() override { Attack(ListCharacterTeam(ETeam::Team_1)); }
//
// Left alone there is one team, which attacks, and Back leads to the last panel. Everything is new at each
// visit.
class CTeamSelection2DPanel : public CUxBase {
public:
    enum class EGo { Attack, Defense };
    enum class ERole { All, Tanker, Supporter, Nuker, DamageDealer, Friend };
    BOOST_DESCRIBE_NESTED_ENUM(ERole, All, Tanker, Supporter, Nuker, DamageDealer, Friend)
    enum class EType { Hero, Pet };
    enum class ETeam { Team_1, Team_2, Team_3 };
    enum class ENumTeam { One = 1, Three = 3 };

    using Characters = std::vector<std::shared_ptr<ZCharacter>>;
    using EnemyTeam = std::vector<ZCharacterFixedData>;

protected:
    // The steps of loading, a frame each. One that answers false is asked again in the next.

    virtual bool OnLoadBegin() = 0;
    // Offers all that the player owns, but for ListUnavailableID.
    virtual bool OnLoadHero();
    virtual bool OnLoadPet();
    // Whom the player is not offered leaves the teams afterwards.
    virtual bool OnLoadSelection() { return true; }
    virtual bool OnLoadEnd() { return true; }

    // The player is content with his teams, and none is empty.
    virtual void _OnClickYes() = 0;
    virtual void OnClickBack();
    // The same, and he is told why.
    void ReturnRefused(const Answer& answer);

    // For OnLoadBegin.

    void SetButtonGo(EGo style);
    // On the board: the number of their team, and what they have left of their health and fury.
    void SetShowCharacterDetail(bool isTeam, bool isStatus);
    void SetTeamQuantity(ENumTeam num);
    void SetTeamStructure(ETeam team, ZGeneralInfo::TeamSize size, EnemyTeam enemyTeam = {});
    // These characters of an opponent, whose profile may be none.
    static EnemyTeam EnemyTeamOf(const ZUserProfile* enemy, std::span<const std::string> ids,
                                 bool isVisible = true);
    void SetDefaultRole(ERole role) { mRoles.Select(static_cast<int>(role)); }
    void SetDefaultType(EType type) { mTypes.Select(static_cast<int>(type)); }
    void SetDefaultTeam(ETeam team) { mTeamTabs.Select(static_cast<int>(team)); }

    // The IDs of its characters, the foremost first.
    PickedTeam::IDs& ListCharacterTeam(ETeam team) { return mTeams[static_cast<size_t>(team)].ids; }
    Characters ListAllHero, ListAllPet;
    std::set<std::string, std::less<>> ListUnavailableID;

private:
    struct Team : PickedTeam {
        EnemyTeam enemies;
    };

    void OnEnter() override;
    // Loads.
    bool OnVisible() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    void OnBack() override { OnClickBack(); }
    void BindTabs();
    void BindTeams();

    // More steps of loading.
    Characters Available(Characters characters) const;
    bool SortOffers();
    bool SortTeams();
    bool MakePortraits();
    bool ArePortraitsMade();

    // The board.
    void _FilterBoard();
    void _RefreshBoard();
    void ShowMarks(CUxButtonCharacter& portrait);
    void ShowStatus(CUxButtonCharacter& portrait) const;
    void OnClickCharacter(CUxButtonCharacter& portrait);
    // One of those on offer, or none.
    std::shared_ptr<ZCharacter> _GetCharacter(std::string_view id) const;

    // The teams.
    std::span<Team> Teams() { return {mTeams.data(), mNumTeams}; }
    Team& CurrentTeam() { return mTeams[static_cast<size_t>(mTeamTabs.Current())]; }
    std::vector<CUxButtonSelection*> Places() const;
    void _SetTeam(int team);
    // The current team changes places with the first or the second of the others.
    void SwapWith(int other);
    void _RefreshSelection();
    // That of each of several teams has its colour.
    void TintGround() const;
    void OnClickSelection(const CUxButtonSelection& place);
    void _RefreshEnemy();

    void OnClickGo();
    // Whether the player has nobody left to add.
    bool CheckFullTeams();

    std::array<Team, 3> mTeams;
    size_t mNumTeams = 1;
    bool mIsShowTeam = false, mIsShowStatus = false;

    UxTabs mRoles, mTypes, mTeamTabs;
    engine::Bound<CUxScrollView> mBoardCharacter;
    Characters mListFilter;           // what the board shows
    std::array<int, 2> mAnimTeams{};  // the numbers of two teams that have just changed places

    size_t mStepsLoaded = 0;
    UxWait mLoading;
    bool mIsRefreshBoard = false, mIsRefreshSelection = false, mIsRefreshEnemy = false;
};
