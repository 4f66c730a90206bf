/*
 * Plays the intro's fixed scene from a table of timed cues. UpdateMatch hands the battle's time to
 * PlayCuesUpTo, which walks the table with mStep, and Play turns each due cue into an order, a
 * cast, a death, a spoken line or a change of camera. Speech goes through the queue mTalk: while a
 * bubble is open, mIsPause holds back battle and camera, and a tap shows the next line or lets the
 * show go on. StartCamera must have bound mCameraAnimator before the first line is spoken.
 */
#include "match/modes/intro/CHookMode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/CCharacterController.h"
#include "data/CLanguageManager.h"
#include "engine/scene/Animator.h"
#include "match/CMatchManager.h"
#include "match/modes/intro/HookWords.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/audio/Narration.h"

using engine::Vector3;

// One line of the intro's script.
struct HookCue {
    struct Role {
        bool isEnemy = false;
        size_t index = 0;  // in the line-up of its side
    };
    enum class Deed {
        Walks,
        Poses,  // goes there as if it stood still
        Idles,
        Halts,
        Casts,
        Falls,
        Says,
        // The camera's.
        StartShake,
        StopShake,
        UsualSpeed,
        FilmClash,
        FilmDuel,
    };

    float time;  // milliseconds of the battle
    Role role;
    Deed deed;
    // Read by Walks and Poses alone, as line is by Says; the other deeds leave both empty.
    Vector3 place = {};
    std::string_view line = {};
};

namespace {

using enum HookCue::Deed;

constexpr float TypingSeconds = 0.5f;
constexpr uint16_t HardShake = 50, LastShake = 1;

constexpr HookCue::Role Ours(size_t index) { return {false, index}; }
constexpr HookCue::Role Theirs(size_t index) { return {true, index}; }
// Equal to Ours(0), since both are the default Role. That does no harm, because the camera's deeds
// never look at the actor.
constexpr HookCue::Role Camera;

// Keep the rows in order of time: the player stops at the first cue that is still to come, so a
// row placed too late in the table would be played late. Spoken lines hold up what follows. The
// cast at 10100 comes 600 ms of battle after the lines at 9500, however long their bubbles stay
// open.
constexpr HookCue Timeline[] = {
    // The teams meet.
    {500, Theirs(4), Walks, {76, 0, -53}},
    {1400, Ours(2), Walks, {-100, 0, -150}},
    {1900, Ours(2), Casts},
    {5000, Theirs(1), Walks, {-150, 0, -35}},
    {5100, Theirs(1), Walks, {-150, 0, -35}},

    // The ram and the smith have words.
    {9400, Theirs(1), Poses, {-150, 0, -30}},
    {9400, Theirs(2), Idles},
    {9400, Theirs(4), Poses, {72, 0, -50}},
    {9400, Ours(2), Poses, {-98, 0, -140}},
    {9400, Ours(3), Poses, {-235, 0, 20}},
    {9400, Ours(4), Poses, {-220, 0, -75}},
    {9500, Theirs(3), Says, {}, "_hook_script3"},
    {9500, Ours(4), Says, {}, "_hook_script4"},
    {10100, Theirs(3), Casts},
    {10600, Ours(4), Casts},
    {11000, Theirs(1), Casts},
    {11500, Theirs(2), Walks, {-50, 0, -170}},
    {11500, Ours(3), Walks, {70, 0, 60}},
    {12000, Camera, StartShake},

    // The field empties.
    {13400, Camera, StopShake},
    {13400, Camera, FilmClash},
    {13600, Theirs(2), Casts},
    {15000, Ours(2), Falls},
    {15000, Ours(4), Falls},
    {16900, Theirs(2), Halts},
    {18000, Theirs(4), Casts},
    {19700, Ours(3), Casts},
    {22300, Theirs(1), Falls},
    {22300, Theirs(2), Falls},
    {22300, Theirs(3), Falls},
    {22500, Theirs(4), Falls},
    {22500, Ours(1), Falls},
    {22500, Ours(3), Falls},

    // The last two duel, until the camera calls the end.
    {25900, Ours(0), Poses, {-69, 0, -26}},
    {26000, Camera, UsualSpeed},
    {26000, Theirs(0), Says, {}, "_hook_script5"},
    {26000, Ours(0), Says, {}, "_hook_script6"},
    {26100, Camera, FilmDuel},
    {26300, Theirs(0), Casts},
    {26500, Ours(0), Casts},
};

// An index beyond the line-up gives null, which the deeds below take as nothing to do.
CCharacter* At(const CEntityManager::CharacterList& side, size_t index) {
    return index < side.size() ? side[index] : nullptr;
}

}  // namespace

// Plays all that has fallen due since the last call, in the order of the table. If the time goes
// from 9300 to 9600, the six cues of 9400 and the two of 9500 run in one call. mStep has moved on
// before Play starts, so no cue is played twice.
void CHookMode::PlayCuesUpTo(float time) {
    while (mStep < std::size(Timeline) && Timeline[mStep].time <= time) Play(Timeline[mStep++]);
}

void CHookMode::Play(const HookCue& cue) {
    CCharacter* actor = cue.role.isEnemy ? Enemy(cue.role.index) : Own(cue.role.index);
    // There is no default, so a new Deed needs a case of its own here or its cues do nothing.
    switch (cue.deed) {
        case Walks: return _Move(actor, cue.place);
        case Poses: _Move(actor, cue.place); return _Idle(actor);
        case Idles: return _Idle(actor);
        case Halts: return Halt(actor);
        case Casts: return _Ultimate(actor);
        case Falls: return _Suicide(actor);
        case Says: return _AddTalk(actor, cue.line);
        case StartShake: return CMatchManager::ShakeIntensity(HardShake);
        case StopShake: return CMatchManager::ShakeIntensity(LastShake);
        case UsualSpeed: return _SetSpeed(1);
        case FilmClash: return _SetCamera(Clash);
        case FilmDuel: return _SetCamera(Duel);
    }
}

// Looked up afresh for each cue, so the index counts in the manager's list as it is at that
// moment.
CCharacter* CHookMode::Own(size_t index) { return At(CEntityManager::Instance()->OwnerCharacters, index); }

CCharacter* CHookMode::Enemy(size_t index) { return At(CEntityManager::Instance()->EnemyCharacters, index); }

void CHookMode::_Move(CCharacter* character, Vector3 pos) {
    if (character) character->Order(VORN::EAction::CHARACTER_MOVE, pos, VORN::ETargetType::None);
}

// Stops a walk by ordering a move to the very spot where the character stands.
void CHookMode::Halt(CCharacter* character) {
    if (character) _Move(character, character->SceneObject()->Position());
}

void CHookMode::_Idle(CCharacter* character) {
    if (character) character->CharController()->SetAnimState(VORN::EAnimState::Idle);
}

void CHookMode::_Ultimate(CCharacter* character) {
    if (!character || !mInputController) return;
    // The fury is filled before the command is given, so that the script need not wait for the
    // character to earn it.
    FillFury(*character);
    mInputController->AddPlaySkillCommand(*character, VORN::UltimateSlot);
}

void CHookMode::_Suicide(CCharacter* character) {
    if (character) character->SetHealth(0);
}

// Two lines at one time show how this works. The first finds no pause, is shown at once and sets
// mIsPause; the second stays in mTalk until a tap calls _OnClickTalk.
void CHookMode::_AddTalk(CCharacter* character, std::string_view key) {
    if (!character) return;
    mTalk.push_back({character, std::string(key)});
    if (!mIsPause) _OnClickTalk();
}

// Serves both as the answer to a tap and as the way to open the first bubble. It clears away the
// old line with its sound, then either shows the next one or, with mTalk empty, ends the pause.
void CHookMode::_OnClickTalk() {
    StopAllSound2DAnd3D();
    mBubbleTalkLeft->Hide();
    mBubbleTalkRight->Hide();
    mIsPause = !mTalk.empty();
    // The camera has to stop with the battle, as its animation calls _End and would otherwise run
    // ahead of the cues.
    mCameraAnimator->speed = mIsPause ? 0 : 1;
    if (!mIsPause) return;

    // A copy, not a reference: pop_front destroys the entry while speaker and key are still needed
    // below.
    const auto [speaker, key] = mTalk.front();
    mTalk.pop_front();
    Narrate(key);
    CBubbleTalk& bubble = speaker->GetTeam() == VORN::ETeam::TeamB ? *mBubbleTalkRight : *mBubbleTalkLeft;
    bubble.SetText(speaker->Name(), CLanguageManager::LoadKey(key), TypingSeconds);
    bubble.Show();
}

void CHookMode::StopAllSound2DAnd3D() {
    CAudioManager& audio = *CAudioManager::Instance();
    audio.StopAllSFX2D();
    audio.StopAllVoice2D();
    audio.StopAllSFX3D();
}
