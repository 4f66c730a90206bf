#include "ui/screens/campaign/PartyStage.h"

#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "data/CDlcUtility.h"
#include "engine/templates/Template.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "presentation/models/CLODUtility.h"
#include "ui/screens/common/MenuModels.h"

using engine::Bound;
using engine::Need;

namespace {

// "" for a character whom the tables lack.
std::string ModelOf(const ZCharacter& character) {
    if (character.IsHero()) return character.Info() ? character.Info()->CharLogicID() : "";
    return character.LevelData() ? character.LevelData()->GetModel() : "";
}

void Place(engine::SceneObject& model, const Bound<>& slot) {
    model.SetParent(Need(slot, "Pos"));
    model.SetLocalPosition({});
    model.SetLocalRotation({});
    model.SetActive(true);
}

}  // namespace

PartyStage::PartyStage(engine::SceneObject* slots) {
    for (int index = 0; slots && index < slots->ChildCount(); ++index)
        mSlots.push_back(Need(slots, "Slot_" + engine::ToText(index)));
}

void PartyStage::Show(std::vector<std::shared_ptr<ZCharacter>> party) {
    mParty = std::move(party);
    for (const auto& member : mParty) {
        if (!mModelCollection.contains(member->_ID())) LoadModel(member);
    }
    Arrange();
}

void PartyStage::Arrange() {
    for (const auto& [id, model] : mModelCollection) {
        if (std::ranges::count(mParty, id, &ZCharacter::_ID) == 0) model.Hide();
    }
    for (size_t index = 0; index < mSlots.size(); ++index) {
        if (index >= mParty.size()) {
            SetHeroSlotStatus(mSlots[index], EHeroSlotStatus::None);
            continue;
        }
        const auto found = mModelCollection.find(mParty[index]->_ID());
        const bool isLoaded = found != mModelCollection.end();
        SetHeroSlotStatus(mSlots[index], isLoaded ? EHeroSlotStatus::HeroInside : EHeroSlotStatus::Loading);
        if (isLoaded) Place(*found->second, mSlots[index]);
    }
}

void PartyStage::SetHeroSlotStatus(const Bound<>& slot, EHeroSlotStatus status) {
    slot.Show(status != EHeroSlotStatus::None);
    Need(slot, "Image").Show(status == EHeroSlotStatus::HeroInside);
    Need(slot, "Loading").Show(status == EHeroSlotStatus::Loading);
}

void PartyStage::LoadModel(const std::shared_ptr<ZCharacter>& character) {
    if (!mLoading.insert(character->_ID()).second) return;
    const auto loaded = [this, character](engine::Asset* asset, const std::shared_ptr<void>&) {
        OnModelLoaded(*character, asset);
    };
    CDlcUtility::GetPrefabAcsync(MenuModels::PathOf(ModelOf(*character)), {this, loaded});
}

// The party may have changed meanwhile.
void PartyStage::OnModelLoaded(const ZCharacter& character, engine::Asset* asset) {
    mLoading.erase(character._ID());
    const auto* prefab = dynamic_cast<engine::TemplateAsset*>(asset);
    if (!prefab) return;
    engine::SceneObject* model = prefab->Build();
    model->SetName(character._ID());
    if (character.IsHero()) CLODUtility::HandleMenuLOD(model, character.Star(), false, false, "Default");
    CGameUtility::AdjustHeroStarShader(character._ID(), character.Star(), model);
    mModelCollection[character._ID()] = model;
    Arrange();
}
