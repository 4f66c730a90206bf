#pragma once

#include "engine/scene/Bound.h"

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace engine {
class Asset;
}
class ZCharacter;

// The row of slots on which the members of a party stand. A model is loaded when it is first needed, and then
// kept for as long as the stage.
class PartyStage : public engine::Object {
public:
    // The children "Slot_0", "Slot_1" and so on.
    explicit PartyStage(engine::SceneObject* slots);

    // One a slot, from the first.
    void Show(std::vector<std::shared_ptr<ZCharacter>> party);
    bool IsLoading() const { return !mLoading.empty(); }
    const std::vector<engine::Bound<>>& Slots() const { return mSlots; }

private:
    enum class EHeroSlotStatus { None, Loading, HeroInside };

    struct Model {
        engine::Bound<> object;
        int star = 0;  // that it is dressed for
    };

    void Arrange();
    static void SetHeroSlotStatus(const engine::Bound<>& slot, EHeroSlotStatus status);
    void LoadModel(const std::shared_ptr<ZCharacter>& character);
    void OnModelLoaded(const std::string& characterID, engine::Asset* asset);
    static void Place(Model& model, const ZCharacter& character, const engine::Bound<>& slot);

    std::vector<engine::Bound<>> mSlots;
    std::vector<std::shared_ptr<ZCharacter>> mParty;
    // By the ID of its character.
    std::map<std::string, Model> mModelCollection;
    std::set<std::string> mLoading;
};
