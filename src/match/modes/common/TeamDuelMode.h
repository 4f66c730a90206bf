#pragma once

#include "match/modes/common/BattleMode.h"
#include "match/replay/ReplayTypes.h"

namespace VORN {
enum class ETeam : uint8_t;
}
class CArenaNodeConfig;
class CInputController;
class ZUserProfile;
struct MatchRecord;

// Two stored teams meet on one field and fight by themselves, while the player looks on: what the duel and
// the robbery do alike. A mode tells whose team stands where, judges who has won, and shows the result.
class TeamDuelMode : public BattleMode {
public:
    // Only while the simulation moves, or their orders would pile up.
    bool StepsControllers() const final;

protected:
    struct Terms {
        std::shared_ptr<const MatchRecord> record;
        EReplayGameType replayType;
        std::string replayName;
        int matchTimeMs;
        float secondsBetweenChecks;
        int speed;
    };
    explicit TeamDuelMode(Terms terms);

    // The IDs of the characters with whom this player fights, by place.
    virtual std::vector<std::string> TeamOf(const ZUserProfile& player) const = 0;
    virtual const CArenaNodeConfig& Layout() const = 0;
    // Whether the player has won; none while the battle goes on.
    virtual std::optional<bool> Judge() const = 0;
    virtual void BeginFight();

    bool IsTimeUp() const;
    static bool AreAllDown(std::span<CCharacter* const> side);
    // Whom neither player owns, such as summoned creatures, leaves the lists of the sides.
    static void KeepOwnedCharacters();

    engine::Ref<CInputController> mInputController;

private:
    std::vector<LoadingStep> LoadingPlan() final;
    void SetUp();
    void LoadReplayManager() const;
    bool LoadTeam(VORN::ETeam team);
    void StartBattle();

    void _UpdatePlaying(float dt) final;
    void UpdateStart(float dt);
    void Fight(float dt);
    void UpdateEndGame();
    void CloseReplay(float dt);
    void WaitForUpload();

    const Terms mTerms;
    engine::Ref<engine::SceneObject> mPiece;
    ZCore::ZTimer mTimerPlaying;  // of the opening, then of the checks, and last of the wait for the result
    bool mIsAnnounced = false;
};
