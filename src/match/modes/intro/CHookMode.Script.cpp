#include "match/modes/intro/CHookMode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/controller/CCharacterController.h"
#include "data/CLanguageManager.h"
#include "engine/scene/Animator.h"
#include "match/CMatchManager.h"
#include "match/modes/intro/HookWords.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/audio/Narration.h"

using engine::Vector3;

namespace {

constexpr float TypingSeconds = 0.5f;

CCharacter* At(const CEntityManager::CharacterList& side, size_t index) {
    return index < side.size() ? side[index] : nullptr;
}

}  // namespace

// One cue a tenth of a second at most, so that the second of two with the same time comes a little later.
std::span<const CHookMode::Cue> CHookMode::Timeline() {
    static constexpr Cue Cues[] = {
        {500,
         [](CHookMode&) {
             _Move(Enemy(4), {76, 0, -53});
         }},
        {1400,
         [](CHookMode&) {
             _Move(Own(2), {-100, 0, -150});
         }},
        {1900, [](CHookMode& show) { show._Ultimate(Own(2)); }},
        {5000,
         [](CHookMode&) {
             _Move(Enemy(1), {-150, 0, -35});
         }},
        {5000,
         [](CHookMode&) {
             _Move(Enemy(1), {-150, 0, -35});
         }},
        {9400,
         [](CHookMode&) {
             Pose(Enemy(1), {-150, 0, -30});
             _Idle(Enemy(2));
             Pose(Enemy(4), {72, 0, -50});
             Pose(Own(2), {-98, 0, -140});
             Pose(Own(3), {-235, 0, 20});
             Pose(Own(4), {-220, 0, -75});
         }},
        {9500,
         [](CHookMode& show) {
             show._Talk({{Enemy(3), "_hook_script3"}, {Own(4), "_hook_script4"}});
         }},
        {10100, [](CHookMode& show) { show._Ultimate(Enemy(3)); }},
        {10600, [](CHookMode& show) { show._Ultimate(Own(4)); }},
        {11000, [](CHookMode& show) { show._Ultimate(Enemy(1)); }},
        {11500,
         [](CHookMode&) {
             _Move(Enemy(2), {-50, 0, -170});
             _Move(Own(3), {70, 0, 60});
         }},
        {12000, [](CHookMode&) { CMatchManager::ShakeIntensity(50); }},
        {13400,
         [](CHookMode& show) {
             CMatchManager::ShakeIntensity(1);
             show._SetCamera(Clash);
         }},
        {13600, [](CHookMode& show) { show._Ultimate(Enemy(2)); }},
        {15000,
         [](CHookMode&) {
             _Suicide({Own(2), Own(4)});
         }},
        {16900, [](CHookMode&) { Halt(Enemy(2)); }},
        {18000, [](CHookMode& show) { show._Ultimate(Enemy(4)); }},
        {19700, [](CHookMode& show) { show._Ultimate(Own(3)); }},
        {22300,
         [](CHookMode&) {
             _Suicide({Enemy(1), Enemy(2), Enemy(3)});
         }},
        {22500,
         [](CHookMode&) {
             _Suicide({Enemy(4), Own(1), Own(3)});
         }},
        {25900,
         [](CHookMode&) {
             Pose(Own(0), {-69, 0, -26});
         }},
        {26000,
         [](CHookMode& show) {
             _SetSpeed(1);
             show._Talk({{Enemy(0), "_hook_script5"}, {Own(0), "_hook_script6"}});
         }},
        {26100, [](CHookMode& show) { show._SetCamera(Duel); }},
        {26300, [](CHookMode& show) { show._Ultimate(Enemy(0)); }},
        {26500, [](CHookMode& show) { show._Ultimate(Own(0)); }},
    };
    return Cues;
}

CCharacter* CHookMode::Own(size_t index) { return At(CEntityManager::Instance()->OwnerCharacters, index); }

CCharacter* CHookMode::Enemy(size_t index) { return At(CEntityManager::Instance()->EnemyCharacters, index); }

void CHookMode::_Move(CCharacter* character, Vector3 pos) {
    if (character) character->Order(VORN::EAction::CHARACTER_MOVE, pos, VORN::ETargetType::None);
}

void CHookMode::Halt(CCharacter* character) {
    if (character) _Move(character, character->SceneObject()->Position());
}

void CHookMode::_Idle(CCharacter* character) {
    if (character) character->CharController()->SetAnimState(VORN::EAnimState::Idle);
}

void CHookMode::Pose(CCharacter* character, Vector3 pos) {
    _Move(character, pos);
    _Idle(character);
}

void CHookMode::_Ultimate(CCharacter* character) {
    if (!character || !mInputController) return;
    character->SetFury(character->GetCharacterData()->GetFury());
    mInputController->AddPlaySkillCommand(*character, VORN::UltimateSlot);
}

void CHookMode::_Suicide(std::initializer_list<CCharacter*> characters) {
    for (CCharacter* character : characters) {
        if (character) character->SetHealth(0);
    }
}

void CHookMode::_Talk(std::initializer_list<Line> lines) {
    std::ranges::copy_if(lines, std::back_inserter(mTalk), &Line::speaker);
    _OnClickTalk();
}

void CHookMode::_OnClickTalk() {
    StopAllSound2DAnd3D();
    mBubbleTalkLeft->Hide();
    mBubbleTalkRight->Hide();
    mIsPause = !mTalk.empty();
    mCameraAnimator->speed = mIsPause ? 0 : 1;
    if (!mIsPause) return;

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
