/*
 * Takes interface elements from the pools: plain ones, health bars and floating texts. Each is
 * filled with its data, initialised and then shown, since a reused element may still carry values
 * of its last use. Texts on a character are also reported to the replay, those at a free position
 * are not.
 */
#include "presentation/pools/CPoolerManager.h"

#include "battle/entities/character/CCharacter.h"
#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "match/CMatchManager.h"
#include "match/replay/CReplayManager.h"
#include "presentation/pools/CPooler.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "presentation/pools/CPoolerObjectUx_SliderChase.h"
#include "presentation/pools/CPoolerObjectUx_Text.h"

using engine::SceneObject;

namespace {

// None for a character without health: its bar has gone back at once.
SceneObject* ShowBar(HealthBar& bar, CCharacter& character) {
    // The entity has to be set before Init, and Character can be tested only after it.
    bar.Entity = &character;
    bar.Init();
    return bar.Character ? bar.Show() : nullptr;
}

// Words are recorded by their keys: whoever looks on reads his own language. The players of a real-time
// battle know only the older form.
void RecordText(uint16_t udid, std::string_view id, std::string_view value, engine::Color color, uint8_t size,
                std::string_view anim, std::string_view font) {
    CReplayManager* replay = CReplayManager::Instance();
    if (CMatchManager::IsMPMode()) {
        replay->OnSpawnText(udid, id, value, color, size, anim, font);
    } else {
        replay->OnSpawnText_V2(udid, id, value, color, size, anim, font);
    }
}

SceneObject* ShowText(CPoolerObjectUx_Text& text, std::string_view value, engine::Color color, int size,
                      std::string_view anim, std::string_view font) {
    // Only the shown text is translated. The caller records the untranslated `value`.
    text.Value = CLanguageManager::LoadKey(value);
    text.Color = color;
    text.Size = size;
    text.Anim = anim;
    text.Font = font;
    // The flag is copied at this moment, so a later change of it on the manager does not alter
    // this text here.
    text.isShowText = CPoolerManager::Instance()->isShowText;
    text.Init();
    SceneObject* object = text.Show();
    // The animation starts only after the object has been shown.
    text.PlayAnim();
    return object;
}

}  // namespace

SceneObject* CPoolerManager::UseUx(std::string_view id) {
    auto* element = Take<CPoolerObjectUx>(id, PoolerType::Ux);
    if (!element) return nullptr;
    element->Init();
    return element->Show();
}

SceneObject* CPoolerManager::UseUx(engine::Vector3 pos, std::string_view id) {
    SceneObject* object = UseUx(id);
    if (object) object->SetPosition(pos);
    return object;
}

// Goes through Use instead of Take to be able to force a new object. It is initialised, but Show
// is left to the caller.
SceneObject* CPoolerManager::CreateUx(std::string_view id) {
    SceneObject* object = Use(id, PoolerType::Ux, true);
    if (object) object->Get<CPoolerObject>()->Init();
    return object;
}

// A pool exists only after its first take, so an unknown id counts as 0.
int CPoolerManager::CountFreeUx(std::string_view id) const {
    const CPooler* pool = Pooler(id);
    return pool ? static_cast<int>(pool->PoolerFree().size()) : 0;
}

// Only a scale of exactly 1 gets the plain bar: 0.8 gives the small one, and even 1.01 the large
// one.
SceneObject* CPoolerManager::UseUx_FilledChase(CCharacter* character, float scale) {
    if (scale == 1) return UseUx_FilledChase(character, "FilledChase");
    return UseUx_FilledChase(character, scale < 1 ? "FilledChaseSmall" : "FilledChaseLarge");
}

SceneObject* CPoolerManager::UseUx_FilledChase(CCharacter* character, std::string_view id) {
    // The character is checked before the take, so a null one leaves no bar handed out.
    auto* bar = character ? Take<CPoolerObjectUx_FilledChase>(id, PoolerType::Ux) : nullptr;
    if (!bar) return nullptr;
    character->FilledChase = bar;
    return ShowBar(*bar, *character);
}

// Unlike the filled bar, this one is not stored in the character.
SceneObject* CPoolerManager::UseUx_SliderChase(CCharacter* character, std::string_view id) {
    auto* bar = character ? Take<CPoolerObjectUx_SliderChase>(id, PoolerType::Ux) : nullptr;
    return bar ? ShowBar(*bar, *character) : nullptr;
}

SceneObject* CPoolerManager::UseUx_Text(CEntity* character, std::string_view id, std::string_view value,
                                        engine::Color color, int size, std::string_view anim,
                                        std::string_view font, bool isOfSkill) {
    if (!character) return nullptr;
    // Recorded before the take, so the replay hears of the text even when its template is missing
    // here. The record holds the size as a uint8_t, while the shown text keeps the full int.
    RecordText(character->UDID(), id, value, color, engine::Saturate<uint8_t>(size), anim, font);
    auto* text = Take<CPoolerObjectUx_Text>(id, PoolerType::Ux);
    if (!text) return nullptr;
    text->Entity = character;
    // Clears the place that an earlier use at a free position may have left.
    text->TargetPosition = {};
    text->IsOfSkill = isOfSkill;
    return ShowText(*text, value, color, size, anim, font);
}

SceneObject* CPoolerManager::UseUx_Text(engine::Vector3 position, std::string_view id, std::string_view value,
                                        engine::Color color, int size, std::string_view anim,
                                        std::string_view font) {
    auto* text = Take<CPoolerObjectUx_Text>(id, PoolerType::Ux);
    if (!text) return nullptr;
    text->TargetPosition = position;
    return ShowText(*text, value, color, size, anim, font);
}

// Shows the element without a value or an animation, which is enough for PreloadTexts to fill the
// pool.
SceneObject* CPoolerManager::LoadUx_Text(engine::Vector3 pos, std::string_view id) { return UseUx(pos, id); }
