/*
 * Works out what a star or quality step costs in soul stones and draws that on the bar. SoulPrice
 * takes the need and the cap on almighty souls from the character's row, and the stock from the
 * character and the profile. SoulBar draws the finished price, but reads the almighty stock anew
 * for its counter. Nothing here spends a stone.
 */
#include "ui/screens/heroes/SoulBar.h"

#include "core/Fraction.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItem.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/Screens.h"

using engine::Need;

namespace {

int OwnedAlmightySouls() { return Me().GetQuantityItem(AlmightySoulID); }

// Almighty souls only fill the gap that own stones leave. Needed 50, own 30, cap 15, stock 40:
// usable is 15 and the gap 20, so 15 count and the price stays unmet at 45. With 60 own the gap is
// -10, which the outer max turns into 0.
SoulPrice PriceFor(const ZCharacter& character, int needed, int mostAlmighty, bool useAlmighty) {
    const auto stones = character.SoulStone();
    const int own = stones ? stones->Quantity : 0;
    const int usable = useAlmighty ? std::min(OwnedAlmightySouls(), mostAlmighty) : 0;
    return {needed, own, std::max(std::min(usable, needed - own), 0), useAlmighty};
}

}  // namespace

SoulPrice SoulPrice::OfStar(const ZCharacter& character, bool useAlmighty) {
    const auto row = character.StarInfo();
    return row ? PriceFor(character, row->UpgradeSoul, row->MaxSoulAlmighty, useAlmighty) : SoulPrice();
}

SoulPrice SoulPrice::OfQuality(const ZCharacter& character, bool useAlmighty) {
    const auto row = character.QualityInfo();
    return row ? PriceFor(character, row->SoulQuantity, row->MaxSoulAlmighty, useAlmighty) : SoulPrice();
}

void SoulBar::Show(const SoulPrice& price) const {
    // The max keeps the divisor at 1 or more when no row gave a price.
    const auto share = [&price](int stones) { return Fraction(stones, std::max(price.needed, 1)); };
    const char* pattern = price.useAlmighty ? "({0}+{1}) / {2}" : "{0} / {2}";
    Draw(share(price.own), share(price.own + price.almighty),
         engine::Format(pattern, price.own, price.almighty, price.needed), price.useAlmighty);
    // Lit by own stones alone; a gap filled with almighty souls doesn't count.
    Need(mRoot, "//FX FullSoul").Show(share(price.own) >= 1);
}

void SoulBar::ShowFull(std::string words, bool useAlmighty) const {
    Draw(1, 1, std::move(words), useAlmighty);
    Need(mRoot, "//FX FullSoul").Hide();
}

void SoulBar::Draw(float own, float withAlmighty, std::string text, bool useAlmighty) const {
    Need<engine::Image>(mRoot, "//Bar")->SetFillAmount(own);
    Need<engine::Image>(mRoot, "//BarBonus")->SetFillAmount(withAlmighty);
    Need<engine::Label>(mRoot, "//Text")->SetText(std::move(text));
    Need<engine::Label>(mRoot, "//UseAlmightySoul//Number")->SetText(engine::ToText(OwnedAlmightySouls()));
    Need(mRoot, "//UseAlmightySoul//Tick").Show(useAlmighty);
}
