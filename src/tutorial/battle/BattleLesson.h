#pragma once

#include "engine/Math.h"
#include "match/modes/campaign/CTutorialCampaign.h"

#include <memory>
#include <span>
#include <string_view>
#include <vector>

class CCampaignMode;
class CCharacter;
class CInputController;
class CTutorialManager;

// What the scripts of the first nodes have in common: where the battle stands, who is where, and the ways to
// show the player what to do. A script is asked only while its battle lasts.
class BattleLesson : public CTutorialCampaign {
public:
    using Characters = std::span<CCharacter* const>;
    using Maker = std::unique_ptr<CTutorialCampaign>(CCampaignMode&, CInputController&);

    BattleLesson(CCampaignMode& campaignMode, CInputController& inputController)
        : mCampaignMode(campaignMode), mInputController(inputController) {}

    // Nobody of the team stays tied, and no advice stays up.
    void OnEndPiece() final;

    // Who is tied stands still. Untying takes all ties off.
    static void TieCharacters(Characters list);
    static void UnTieCharacters(Characters list);

protected:
    int Piece() const;
    // Milliseconds into the piece.
    float Time() const;
    bool IsPast(int piece, float time) const { return Piece() == piece && Time() >= time; }

    static Characters Heroes();
    Characters Enemies() const;
    // Among the living, and the first of equals; none when nobody fits. The front is to the right.
    static CCharacter* GetCharacterMaxFury(Characters list);
    static CCharacter* GetCharacterMaxX(Characters list, std::string_view startWithName = "");
    static CCharacter* GetCharacterMinX(Characters list);
    static void Move(CCharacter& character, engine::Vector3 position);
    static bool IsCasting(const CCharacter& character);
    // A lesson must not wait for a drag from a pet, or from somebody who has fallen.
    static bool CanBeDragged(const CCharacter* character);

    static CTutorialManager& Teacher();
    // An overlay over the battle. Its words may name a hero.
    static void Show(std::string_view overlay, const CCharacter* hero = nullptr);
    // Points at a hero's button; waits for any hero's ultimate, without holding the fight.
    static void PointAtSkill(const CCharacter& hero);
    static void RemindOfUltimate(const CCharacter& hero);
    // Shows the drag, and grants the move that it takes.
    void ShowDrag(const CCharacter& hero, engine::Vector3 to);

    CCampaignMode& mCampaignMode;
    CInputController& mInputController;
};

BattleLesson::Maker MakeUltimateLesson, MakeMoveLesson, MakeTargetLesson, MakeHealerLesson, MakeFusionLesson;
