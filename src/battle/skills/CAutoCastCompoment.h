#pragma once

#include "battle/skills/SkillTypes.h"
#include "core/ZTimer.h"
#include "engine/Math.h"
#include "engine/Object.h"

#include <deque>

class CCharacter;
class CEntity;
namespace engine {
class SceneObject;
}

// What a character has waiting: swings that are to be something else than a normal attack, and texts that
// float up one after the other. Screens have one without an entity, for the texts.
class CAutoCastCompoment {
public:
    struct AutoCastItem {
        VORN::EAutoCastType AutoCastType = VORN::EAutoCastType::None;
        int AnimState = -1;
        std::string NotifyParticle;  // shown on the character while the item is the next one

        bool HasNotifyParticle() const { return !NotifyParticle.empty(); }
    };

    explicit CAutoCastCompoment(CEntity* entity = nullptr) : Entity(entity) {}

    void AddAutoCastItem(VORN::EAutoCastType type, int animState, std::string particle);
    // Before all that wait.
    void AddTopAutoCastItem(VORN::EAutoCastType type, int animState, std::string particle);
    // Takes the next one; of type None when none waits.
    AutoCastItem GetAutoCastItem();
    // Particles that are shown stay until the next item is taken.
    void Clear() { mAutoCastQueue.clear(); }

    // Over a character, or at a place.
    void AddStatusText(CCharacter* character, std::string id, std::string value, engine::Color color,
                       int size, std::string anim, std::string font);
    void AddStatusText(engine::Vector3 position, std::string id, std::string value, engine::Color color,
                       int size, std::string anim, std::string font);
    void ClearAllStatusText() { mStatusTextQueue.clear(); }

    // Its owner calls it in every step; it always counts as one fixed step.
    void LateUpdate();

    CEntity* Entity;

private:
    struct StatusText {
        engine::Ref<CCharacter> character;
        std::string id;
        std::string value;
        engine::Color color;
        std::string anim;
        int size = 0;
        std::string font;
        engine::Vector3 targetPosition;
    };

    void ShowNextStatusText();
    void ShowNotifyParticles();

    std::deque<AutoCastItem> mAutoCastQueue;
    std::vector<engine::Ref<engine::SceneObject>> mNotifyParticles;
    std::deque<StatusText> mStatusTextQueue;
    ZCore::ZTimer mStatusTextDelay;  // stands still while no text waits
};
