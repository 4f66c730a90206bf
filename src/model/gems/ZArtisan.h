#pragma once

#include "engine/Callback.h"
#include "engine/Event.h"
#include "engine/Singleton.h"

#include <string_view>

class ZCharacter;
class ZGem;
class ZRecipe;

// Changes gems and tablets on the server. Each operation is sent at once; its event tells whether it
// succeeded, after the answer has reached the profile. False, and nothing is sent, when the item or the
// selected hero is none.
class ZArtisan : public engine::Singleton<ZArtisan>, public engine::Object {
public:
    void SelectCharacter(const std::shared_ptr<ZCharacter>& hero) { mCharacter = hero; }
    // None once the player no longer has that hero.
    std::shared_ptr<ZCharacter> Character() const { return mCharacter.lock(); }

    bool EquipGem(const ZGem* gem, int slotIndex);
    bool EquipRecipe(const ZRecipe* tablet);
    // Taking it out for free destroys it; keeping it has a price.
    bool RemoveGemWithDelete(const ZGem* gem);
    bool RemoveGemWithoutDelete(const ZGem* gem);
    bool RemoveRecipeWithDelete(const ZRecipe* tablet);
    bool RemoveRecipeWithoutDelete(const ZRecipe* tablet);
    bool UpgradeGem(const ZGem* upgraded, const ZGem* fed);
    // These need no hero.
    bool SellGem(std::string_view gemID, const engine::Callback<bool>& callback);
    bool SellRecipe(std::string_view tabletID, const engine::Callback<bool>& callback);

    // How many loose gems and tablets the player's VIP level allows, and how many there are.
    int MaxGemContain() const;
    int MaxRecipeContain() const;
    int GemCount();
    int RecipeCount();
    // The room that was left when they were counted last.
    int CheckGemContainEmpty() const { return MaxGemContain() - mGemCount; }
    int CheckRecipeContainEmpty() const { return MaxRecipeContain() - mRecipeCount; }

    engine::Event<bool> OnUpgradedGem;
    engine::Event<bool> OnEquipedGem;
    engine::Event<bool> OnEquipedRecipe;
    engine::Event<bool> OnRemovedWithDeleteGem;
    engine::Event<bool> OnRemovedWithDeleteRecipe;
    engine::Event<bool> OnRemovedWithoutDeleteGem;
    engine::Event<bool> OnRemovedWithoutDeleteRecipe;

private:
    enum class Removal { Destroy = 0, PayAndKeep = 1 };

    bool RemoveGem(const ZGem* gem, Removal removal, engine::Event<bool>& done);
    bool RemoveRecipe(const ZRecipe* tablet, Removal removal, engine::Event<bool>& done);
    // A completion that raises one of its events.
    engine::Callback<bool> Raising(engine::Event<bool>& event);

    std::weak_ptr<ZCharacter> mCharacter;
    int mGemCount = 0;
    int mRecipeCount = 0;
};
