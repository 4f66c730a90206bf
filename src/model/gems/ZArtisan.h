#pragma once

#include "engine/Callback.h"
#include "engine/Event.h"
#include "engine/Singleton.h"

#include <string_view>

class ZCharacter;
class ZGem;
class ZRecipe;
namespace ZClientV2 {
class ZResponse;
}

// Changes gems and tablets on the server. Each operation is sent at once; its event brings the answer, also a
// refusal, after that has reached the profile. False, and nothing is sent, when the item or the selected hero
// is none.
class ZArtisan : public engine::Singleton<ZArtisan>, public engine::Object {
public:
    using Answer = ZClientV2::ZResponse;
    using AnswerEvent = engine::Event<const Answer&>;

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
    bool SellGem(std::string_view gemID, engine::Callback<const Answer*> answered);
    bool SellRecipe(std::string_view tabletID, engine::Callback<const Answer*> answered);

    // How many loose gems and tablets the player's VIP level allows, and how many there are.
    int MaxGemContain() const;
    int MaxRecipeContain() const;
    int GemCount();
    int RecipeCount();
    // The room that was left when they were counted last.
    int CheckGemContainEmpty() const { return MaxGemContain() - mGemCount; }
    int CheckRecipeContainEmpty() const { return MaxRecipeContain() - mRecipeCount; }

    AnswerEvent OnUpgradedGem;
    AnswerEvent OnEquipedGem;
    AnswerEvent OnEquipedRecipe;
    AnswerEvent OnRemovedWithDeleteGem;
    AnswerEvent OnRemovedWithDeleteRecipe;
    AnswerEvent OnRemovedWithoutDeleteGem;
    AnswerEvent OnRemovedWithoutDeleteRecipe;

private:
    enum class Removal { Destroy = 0, PayAndKeep = 1 };

    bool RemoveGem(const ZGem* gem, Removal removal, AnswerEvent& done);
    bool RemoveRecipe(const ZRecipe* tablet, Removal removal, AnswerEvent& done);
    // A completion that raises one of its events.
    engine::Callback<const Answer*> Raising(AnswerEvent& event);

    std::weak_ptr<ZCharacter> mCharacter;
    int mGemCount = 0;
    int mRecipeCount = 0;
};
