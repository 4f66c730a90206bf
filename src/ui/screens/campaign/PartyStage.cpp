/*
 * Stands a model of each party member in a row of slots and loads the models as they are needed.
 * Show stores the party, requests what is lacking and calls Arrange, which sets every slot from
 * the current party. OnModelLoaded adds one model and calls Arrange again, so models may arrive in
 * any order, or after their characters have left the party. Models are kept by character ID and
 * are hidden while their characters are absent.
 */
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

}  // namespace

PartyStage::PartyStage(engine::SceneObject* slots) {
    // Without a holder there are no slots, and Arrange then places nobody. The child count decides
    // which names are looked up, so the names must run from "Slot_0" without gaps.
    for (int index = 0; slots && index < slots->ChildCount(); ++index)
        mSlots.push_back(Need(slots, "Slot_" + engine::ToText(index)));
}

void PartyStage::Show(std::vector<std::shared_ptr<ZCharacter>> party) {
    mParty = std::move(party);
    for (const auto& member : mParty) {
        if (!mModelCollection.contains(member->_ID())) LoadModel(member);
    }
    // This does not wait for the loads: members whose models are here stand at once, and the
    // others' slots show that they are loading.
    Arrange();
}

void PartyStage::Arrange() {
    for (const auto& [id, model] : mModelCollection) {
        // A model stays a child of its last slot, so without this it would stand there together
        // with the newcomer.
        if (std::ranges::count(mParty, id, &ZCharacter::_ID) == 0) model.object.Hide();
    }
    for (size_t index = 0; index < mSlots.size(); ++index) {
        // Slots past the end of the party disappear. With 5 slots and 3 members, slots 3 and 4 are
        // hidden.
        if (index >= mParty.size()) {
            SetHeroSlotStatus(mSlots[index], EHeroSlotStatus::None);
            continue;
        }
        const auto found = mModelCollection.find(mParty[index]->_ID());
        const bool isLoaded = found != mModelCollection.end();
        SetHeroSlotStatus(mSlots[index], isLoaded ? EHeroSlotStatus::HeroInside : EHeroSlotStatus::Loading);
        if (isLoaded) Place(found->second, *mParty[index], mSlots[index]);
    }
}

void PartyStage::SetHeroSlotStatus(const Bound<>& slot, EHeroSlotStatus status) {
    slot.Show(status != EHeroSlotStatus::None);
    Need(slot, "Image").Show(status == EHeroSlotStatus::HeroInside);
    Need(slot, "Loading").Show(status == EHeroSlotStatus::Loading);
}

void PartyStage::LoadModel(const std::shared_ptr<ZCharacter>& character) {
    // The insertion fails while a request for this ID is on its way, so showing the same party
    // twice does not load a model twice.
    if (!mLoading.insert(character->_ID()).second) return;
    const auto loaded = [this, id = character->_ID()](engine::Asset* asset, const std::shared_ptr<void>&) {
        OnModelLoaded(id, asset);
    };
    CDlcUtility::GetPrefabAcsync(MenuModels::PathOf(ModelOf(*character)), {this, loaded});
}

// The party may have changed meanwhile.
void PartyStage::OnModelLoaded(const std::string& characterID, engine::Asset* asset) {
    // The ID is removed before the asset is checked, so that a failed load no longer counts as
    // loading and the next Show can request it again.
    mLoading.erase(characterID);
    const auto* prefab = dynamic_cast<engine::TemplateAsset*>(asset);
    if (!prefab) return;
    engine::SceneObject* model = prefab->Build();
    model->SetName(characterID);
    // The star starts at 0, so Place dresses the new model for its real star when that is not 0.
    mModelCollection[characterID] = {.object = model};
    Arrange();
}

// He may have gained a star since he last stood here.
void PartyStage::Place(Model& model, const ZCharacter& character, const Bound<>& slot) {
    engine::SceneObject& object = *model.object;
    // The new star is stored and the old one compared in one step. A model dressed for 3 is
    // dressed again at 4, and left as it is on later calls with 4.
    if (std::exchange(model.star, character.Star()) != character.Star()) {
        if (character.IsHero()) CLODUtility::HandleMenuLOD(&object, model.star, false, false, "Default");
        CGameUtility::AdjustHeroStarShader(character._ID(), model.star, &object);
    }
    object.SetParent(Need(slot, "Pos"));
    // Members change slots with the order of the party, so the offset and the turn under the new
    // parent are cleared.
    object.SetLocalPosition({});
    object.SetLocalRotation({});
    // Arrange may have hidden him while he was out of the party.
    object.SetActive(true);
}
