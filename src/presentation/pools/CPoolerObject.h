#pragma once

#include "presentation/pools/CPoolerManager.h"

namespace engine {
class Camera;
}

// What every pooled object carries: where it belongs, and whom it serves.
class CPoolerObject : public engine::Component {
public:
    std::string IDPooler;
    CPoolerManager::PoolerType PoolerType = CPoolerManager::PoolerType::PARTICLE;
    engine::Ref<CEntity> Entity;
    // A number that its user gives it, to find it again.
    uint16_t LogicUDID = 0;

    // A new one at each take; replays name the object by it.
    uint16_t UDID() const { return mUDID; }
    void setUDID(uint16_t val) { mUDID = val; }
    static uint16_t NextUDID();
    // The next one is 1 again.
    static void ResetUDIDs();

    // Begins a use, before the object is shown.
    virtual void Init();
    // Answers its object.
    engine::SceneObject* Show();
    // Each fixed step while it is shown.
    virtual void UpdatePoolerObject() {}
    // Ends a use: the object is back in its pool.
    virtual void Release();

    void SetPosition(engine::Vector3 pos);
    // Where the main camera shows that point of the world.
    void SetPosition2D(engine::Vector3 pos);

protected:
    void FixedStep(float) override { UpdatePoolerObject(); }
    void ReturnToPool();
    // That of the object "Main Camera", or none.
    engine::Camera* SceneCamera();

private:
    uint16_t mUDID = 0;
};
