#pragma once

class CEntity;

// A scene component that drives an entity.
class ZEntityControllerInterface {
public:
    virtual CEntity* GetEntity() const = 0;
    virtual void SetEntity(CEntity* entity) = 0;

protected:
    ~ZEntityControllerInterface() = default;
};
