#pragma once

#include "engine/Math.h"
#include "engine/Object.h"
#include "engine/Singleton.h"

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class SceneObject;
}
namespace VORN {
enum class EAction;
}
class CCampaignMode;
class CCharacter;
class CInputController;
class CTutorialCampaign;
class CUxBase;

// Teaches the game to a new player. How far he has come is one number of his profile, which grows in
// checkpoints as the screens report what he did; they call only while the profile is in the tutorial.
class CTutorialManager : public engine::Singleton<CTutorialManager> {
public:
    CTutorialManager();
    ~CTutorialManager();

    // Progress

    // The player has done what the note says ("equipFirstItem"). Where that is the step he was at, the next
    // checkpoint is saved and queued for the server.
    void SaveTutorialCheckPoint(std::string_view note, bool isFlushRightNow, bool isHideTut);
    // Never goes back, and never begins a tutorial.
    static void _SaveTutorialCheckPoint(int checkPoint, bool isFlushRightNow);
    // Screens tell it where the player is, and it shows what comes next.
    void LoadTutorialMainMenu(CUxBase& screen, std::string_view note);
    // The checkpoint that belongs to the name of an analytics step; 0 for none.
    static int GetTutorialCode(std::string_view content);

    // Screens hold some of their buttons back during these stretches.
    static bool IsTutorialCampaignNode();
    static bool IsTutorialLottery();
    static bool IsTutorialAssaultMatching();
    static bool IsTutorialRobberyMatching();

    // The account level that opens a feature ("Unlock_Guild"); 1 for one that has no row.
    static int _GetUnlockLevel(std::string_view mode);
    // Whether so many heroes have the highest level that the account allows.
    static bool _CheckHeroMaxLevel(int num);
    // All heroes become the only party of the campaign, without automatic skills.
    static void _SetCampaignDefaultTeamAttack();

    // Overlays and pointers

    // The overlay of that name from "Prefabs/Tutorials/", with its voice, in place of the last one.
    void ShowTutorialScene(engine::SceneObject* parent, std::string_view name);
    void HideTutorial();
    bool IsShowTutorial() const;
    // How often the player has tapped what that overlay points at, since his last progress.
    int& TapsOn(std::string_view overlay);
    // Point at the skill button of the first to third hero, or for 1 or 2 at the combination's. Any other
    // number hides the pointer.
    static void ShowUltimatePosition(int slot);
    static void ShowCombinationPosition(int slot);
    // A hand that drags across the field, over and over.
    void ShowSwipeDirection(engine::Vector3 from, engine::Vector3 to);
    // The overlay and every pointer.
    void HideAll();

    // Lessons in battle

    // The script of that node when it has one and is the furthest that the player has reached. The manager
    // keeps it until it is asked for the next.
    CTutorialCampaign* GetTutorialCampaign(int nodeID, CCampaignMode& campaignMode,
                                           CInputController* inputController);
    // What the lesson waits for, and from whom: 0 is anybody. Those listed are untied when it happens.
    void SetExpectedAction(VORN::EAction action, uint16_t udid, std::span<CCharacter* const> listUntie = {});
    // A character reports an order; the lesson that waits for it goes on.
    void CheckAction(VORN::EAction action, uint16_t udid);
    // The enemy that the player is told to attack. Its fall ends the wait as well.
    void SetTarget(CCharacter* target);
    bool CheckTargetDie() const;

private:
    void PlaceCooldownMarker();

    engine::Ref<engine::SceneObject> mTutorialScene;  // the overlay that was shown last
    std::map<std::string, int, std::less<>> mTaps;
    int mProgressOfTaps = 0;
    // Of a swipe: the point of the field that the hand follows, the ring at its end, the mark on the gauge.
    engine::Ref<engine::SceneObject> mDummyHand, mTargetEffect, mCooldownEffect;

    engine::Ref<CCampaignMode> mCampaignMode;  // while a battle has a script
    std::unique_ptr<CTutorialCampaign> mScript;
    VORN::EAction mExpectedAction{};
    uint16_t mExpectedUDID = 0;
    std::vector<CCharacter*> mListUntie;  // of that battle
    engine::Ref<CCharacter> mTarget;
};
