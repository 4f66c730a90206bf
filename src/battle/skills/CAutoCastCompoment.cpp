/*
 * Runs two independent queues for one owner. Auto-cast items wait until GetAutoCastItem takes the
 * front one, and LateUpdate meanwhile shows that item's particles on the entity. Status texts are
 * released by LateUpdate itself, one per run of the delay timer. Particles on show are held in
 * mNotifyParticles, which also tells LateUpdate that a cue is already up.
 */
#include "battle/skills/CAutoCastCompoment.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/rules/ParticleRef.h"
#include "engine/Frame.h"
#include "presentation/pools/CPoolerManager.h"
#include "ui/framework/CUxConfigs.h"

void CAutoCastCompoment::AddAutoCastItem(VORN::EAutoCastType type, int animState, std::string particle) {
    mAutoCastQueue.push_back({type, animState, std::move(particle)});
}

void CAutoCastCompoment::AddTopAutoCastItem(VORN::EAutoCastType type, int animState, std::string particle) {
    mAutoCastQueue.push_front({type, animState, std::move(particle)});
}

CAutoCastCompoment::AutoCastItem CAutoCastCompoment::GetAutoCastItem() {
    if (mAutoCastQueue.empty()) return {};
    // The member is emptied before the particles go back to the pool. LateUpdate needs it empty to
    // show the cue of the item that becomes the front one.
    for (const auto& particle : std::exchange(mNotifyParticles, {}))
        CPoolerManager::Instance()->ReturnParticle(particle);
    AutoCastItem item = std::move(mAutoCastQueue.front());
    mAutoCastQueue.pop_front();
    return item;
}

void CAutoCastCompoment::AddStatusText(CCharacter* character, std::string id, std::string value,
                                       engine::Color color, int size, std::string anim, std::string font) {
    // The other overload appends the text, so back() is the one just added. Once it has a
    // character, the zero position is not used.
    AddStatusText(engine::Vector3(), std::move(id), std::move(value), color, size, std::move(anim),
                  std::move(font));
    mStatusTextQueue.back().character = character;
}

void CAutoCastCompoment::AddStatusText(engine::Vector3 position, std::string id, std::string value,
                                       engine::Color color, int size, std::string anim, std::string font) {
    mStatusTextQueue.push_back(
        {nullptr, std::move(id), std::move(value), color, std::move(anim), size, std::move(font), position});
}

void CAutoCastCompoment::LateUpdate() {
    if (!mStatusTextQueue.empty()) {
        // The delay runs only while a text waits, and by one fixed step a call, whatever the real
        // frame time.
        mStatusTextDelay.Update(engine::Frame::FixedSeconds());
        if (mStatusTextDelay.IsDone()) ShowNextStatusText();
    }
    const bool hasCue = !mAutoCastQueue.empty() && mAutoCastQueue.front().HasNotifyParticle();
    // Without the check for particles on show, the cue would be spawned again in every step.
    // Entity is null for screens, which have nothing to attach a cue to.
    if (hasCue && mNotifyParticles.empty() && Entity) ShowNotifyParticles();
}

void CAutoCastCompoment::ShowNextStatusText() {
    // Restarted before the text is shown, so texts queued together appear at least one delay
    // apart.
    mStatusTextDelay.SetCountDown(CUxConfigs::STATUS_TEXT_DELAY_SECONDS);
    const StatusText text = std::move(mStatusTextQueue.front());
    mStatusTextQueue.pop_front();
    // Generic, because UseUx_Text is called with either a character or a position.
    const auto showAt = [&text](auto where) {
        CPoolerManager::Instance()->UseUx_Text(where, text.id, text.value, text.color, text.size, text.anim,
                                               text.font);
    };
    if (text.character) {
        showAt(text.character.Get());
    } else {
        showAt(text.targetPosition);
    }
}

void CAutoCastCompoment::ShowNotifyParticles() {
    // A text without a valid entry gives an empty list, and nothing is spawned.
    for (const ParticleRef particle : ParticleList(mAutoCastQueue.front().NotifyParticle)) {
        mNotifyParticles.emplace_back(
            CPoolerManager::Instance()->UseParticle(Entity, particle.id, particle.profile, Entity));
    }
}
