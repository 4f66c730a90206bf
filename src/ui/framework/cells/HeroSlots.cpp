/*
 * Two cells for choosing heroes. CUxButtonSelection gets its portrait once and keeps it until
 * ReturnObject; SetData fills and shows it, or hides it when there is no hero. CUxHeroPickItem
 * keeps a hero and a selected flag, which Init clears and Select toggles together with the mark.
 */
#include "ui/framework/cells/HeroSlots.h"

#include "data/CLanguageManager.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "presentation/pools/CPoolerManager.h"
#include "ui/framework/cells/CUxButtonCharacter.h"

using engine::Need;

namespace {

std::string NameOfType(std::string_view type) {
    if (type == "h") return CLanguageManager::LoadKey("_main_txtHero");
    if (type == "p") return CLanguageManager::LoadKey("_main_txtPet");
    // Any other type gives an empty text.
    return type == "f" ? CLanguageManager::LoadKey("_main_txtFriend") : "";
}

}  // namespace

void CUxButtonSelection::Init(bool isFull) {
    if (!mCharacter) {
        mCharacter = CUxButtonCharacter::FindOrTake(Owner());
        // The last sibling is drawn over the others, which puts the portrait in front of the word.
        mCharacter.Owner()->MoveToLast();
    }
    if (!isFull) return;
    mCharacter.Hide();
    mCharacter->Init();
}

void CUxButtonSelection::SetType(std::string_view type) {
    Need<engine::Label>(Owner(), "Background/Text")->SetText(NameOfType(type));
}

void CUxButtonSelection::SetData(std::shared_ptr<ZCharacter> hero) {
    // Makes sure that there is a portrait, without hiding or resetting one that is already there.
    Init(false);
    mCharacter.Show(hero != nullptr);
    if (!hero) return;
    mCharacter->SetData(std::move(hero));
    mCharacter->SetEnable(true);
}

void CUxButtonSelection::ReturnObject() {
    CPoolerManager::Instance()->ReturnUx(std::exchange(mCharacter, nullptr).Owner());
}

void CUxHeroPickItem::Init() {
    mIsSelect = false;
    // Called for its effect: it adds the button if the object has none yet.
    Button();
    ShowMark(false);
}

CUxButton* CUxHeroPickItem::Button() const { return Owner()->GetOrAdd<CUxButton>(); }

void CUxHeroPickItem::SetData(std::shared_ptr<ZCharacter> hero) {
    mData = std::move(hero);
    // A null hero is stored, but picture, level and mark stay as they were.
    if (!mData) return;
    const auto info = mData->Info();
    Need<engine::Image>(Owner(), "Img")->SetSprite(info ? info->Avatar() : nullptr);
    Need<engine::Label>(Owner(), "Amount")->SetText(engine::ToText(mData->Level()));
    ShowMark(false);
}

void CUxHeroPickItem::Select() {
    mIsSelect = !mIsSelect;
    ShowMark(mIsSelect);
}

void CUxHeroPickItem::ShowMark(bool shown) { Need(Owner(), "Selected").Show(shown); }
