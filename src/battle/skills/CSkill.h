#pragma once

#include "battle/entities/CEntity.h"

class CSkillController;

// Carries one cast at a time, and waits in the skill pool between them. A spawn action starts a cast; its
// controller runs it.
class CSkill final : public CEntity {
public:
    using StartParameter = std::map<std::string, Value>;
    using CEntity::CEntity;

    void SetupConnection() override;
    void RegisterObjectProperties() override;
    void OnNewAction(const std::vector<CAction*>& actions) override;
    void AutoUpdate(float dt) override;

    // None once the scene object is gone.
    CSkillController* SkillController() const { return mController.Get(); }

    // Of the cast that runs, or ran last.
    uint32_t GetSkillID() const { return mSkillID; }
    uint16_t GetSkillLevel() const { return mSkillLevel; }
    uint16_t GetOwnerUDID() const { return mOwnerUDID; }
    uint16_t GetTargetUDID() const override { return mTargetUDID; }
    const StartParameter& GetStartParameter() const { return mStartParameter; }
    // None leaves them as they are.
    void SetStartParameter(const StartParameter* parameters);
    void ClearStartParameter() { mStartParameter.clear(); }

private:
    void Spawn(CAction& action);

    ZNetworkLayer::ZObjectProperties<uint32_t> mSkillID{"SkillID", 0};
    ZNetworkLayer::ZObjectProperties<uint16_t> mSkillLevel{"SkillLevel", 1};
    ZNetworkLayer::ZObjectProperties<uint16_t> mOwnerUDID{"OwnerUDID", 0};
    ZNetworkLayer::ZObjectProperties<uint16_t> mTargetUDID{"TargetUDID", 0};
    engine::Ref<CSkillController> mController;
    StartParameter mStartParameter;
};
