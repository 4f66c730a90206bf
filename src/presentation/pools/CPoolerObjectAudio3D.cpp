/*
 * Places a pooled sound in the world and lets it follow an object. UseAudio3D sets it up and shows
 * it; after that each fixed step either returns it or moves it.
 */
#include "presentation/pools/CPoolerObjectAudio3D.h"

#include "engine/world/AudioSource.h"

using engine::SceneObject;

void CPoolerObjectAudio3D::Init() {
    CPoolerObject::Init();
    AudioSourcePooler = Owner()->Get<engine::AudioSource>();
}

void CPoolerObjectAudio3D::UpdatePoolerObject() {
    // A missing source counts as a finished one, otherwise the object would stay out of its pool.
    if (!AudioSourcePooler || AudioSourcePooler->HasStopped()) return ReturnToPool();
    SetPositionFollowAudio3D();
}

void CPoolerObjectAudio3D::SetPositionFollowAudio3D() {
    if (TransformFollow) SetPosition(TransformFollow->Position());
}

SceneObject* CPoolerManager::UseAudio3D(engine::Vector3 pos, std::string_view id) {
    auto* sound = Take<CPoolerObjectAudio3D>(id, PoolerType::AUDIO3D);
    if (!sound) return nullptr;
    sound->TransformFollow = nullptr;
    sound->Init();
    sound->SetPosition(pos);
    return sound->Show();
}

SceneObject* CPoolerManager::UseAudio3D(SceneObject* trans, std::string_view id) {
    SceneObject* object = UseAudio3D(trans ? trans->Position() : engine::Vector3(), id);
    // Set afterwards, because the overload above clears the target.
    if (object) object->Get<CPoolerObjectAudio3D>()->TransformFollow = trans;
    return object;
}
