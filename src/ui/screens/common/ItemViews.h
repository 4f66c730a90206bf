#pragma once

#include "engine/Callback.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {
class SceneObject;
class Sprite;
}  // namespace engine
class ZItem;
class ZItemInfo;

// What the screens about items know and show alike.
namespace ItemViews {

struct Price {
    int64_t amount = 0;
    std::string currency;
};

// How many the player has.
int Owned(std::string_view itemID);
bool IsGemStorageFull();
// Goes on at once, or asks first when no more gems fit in.
void MindTheGems(engine::Callback<> go, engine::Callback<> stay = nullptr);
// Has the device remember that there is a new kind of gift box, until the inventory has shown it.
void NoteNewGiftBoxes();
// For one unit. Gems and tablets have prices of their own.
Price SellPrice(const ZItem& item);
// With the figures of that star filled in.
std::string Describe(const ZItemInfo& info, int star = 0);

// Whether the game can tell any way to get it.
bool IsItemFindingInfoAvailable(const ZItemInfo& info);
void TellNoInformation();

// Whether the player has all that its recipe asks for.
bool IsAbleToCraft(const ZItemInfo& info);

// On an image.
void ShowIcon(engine::SceneObject* image, std::string_view itemID);
// The picture of a ware, on an image. A tablet's reaches to its edges, and is shown a little smaller.
void ShowWare(engine::SceneObject* image, engine::Sprite* picture);
// On the one of the holder's "ItemSmall", "GemSmall" and "RecipeSmall" that fits; hides the other two.
void ShowCell(engine::SceneObject* holder, const std::shared_ptr<ZItem>& item);
// On the children "txtPrice" and "imgCurrency".
void ShowPrice(engine::SceneObject* line, const Price& price);
// "2/3", red while some are missing.
std::string Stock(std::string_view itemID, int needed, std::string_view between);

}  // namespace ItemViews
