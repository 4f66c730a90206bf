/*
 * Lets the player spend potions on his team while it rests at a gate. A tap on a potion makes it
 * mTarget, and a tap on a portrait then applies it, if RefusalOf finds no objection. Uses left are
 * counted in the attacker's ZAssaultV2, and both refresh methods redraw from that and from the
 * fighters themselves. SetData has to come before the popup is entered, since the counts are read
 * through the profile. However the popup closes, OnExit tells the mode, which holds the team at
 * the gate until then.
 */
#include "match/modes/assault/CAssaultV2UsingItemPopup.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "engine/device/Input.h"
#include "engine/widgets/Label.h"
#include "engine/world/Camera.h"
#include "match/CMatchManager.h"
#include "match/modes/assault/CAssaultV2Mode.h"
#include "match/modes/common/Fighters.h"
#include "match/replay/CReplayManager.h"
#include "model/assault/AssaultPotions.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/Lobby.h"

using engine::Label;

namespace {

constexpr size_t MostCharacters = 5;
constexpr float TouchDepth = 50;

bool IsShown(const CCharacter& character) { return character.SceneObject()->IsActive(); }

// What keeps a potion from somebody: a language key, or "" where that goes without saying. None when it
// helps.
std::optional<std::string_view> RefusalOf(const AssaultPotion& potion, const CCharacter& character) {
    const CCharacterData& data = *character.GetCharacterData();
    if (potion.nameInMatch == "HP") {
        if (character.IsDead()) return "_as_txtDeadCharacterCannotUseThis";
        if (static_cast<float>(character.GetHealth()) >= data.GetHP()) return "_as_txtFullHPCannotUseThis";
    } else if (potion.nameInMatch == "Fury") {
        // Pets are checked before the dead, so a fallen pet gets the answer for pets.
        if (character.IsPet()) return "_as_txtPetCannotUseThis";
        if (character.IsDead()) return "";
        if (static_cast<float>(character.GetFury()) >= data.GetFury()) return "_as_txtFullFuryCannotUseThis";
    } else {
        if (!character.IsDead()) return "_as_txtAliveCharacterCannotUseThis";
        // It is still falling.
        if (IsShown(character)) return "";
    }
    return std::nullopt;
}

// He is put in place before he becomes active and the effects start, so that they appear where he
// will stand. The target point is his place at the gate, which AssaultWalk gives also to those who
// cannot walk.
void Revive(CCharacter& character, int health) {
    // The team has gathered, but whoever fell shortly before has sunk into the ground where he fell.
    character.SetPosition(character.GetTargetPoint());
    character.SetFury(0);
    character.SetHealth(static_cast<float>(health));
    character.SetRevival(true);
    character.SetActive(true);
    CPoolerManager::Instance()->UseUx_FilledChase(&character, character.ScaleRatio);
    // A recording has to know where he stands before it shows his arrival.
    CReplayManager::Instance()->ForceUpdateEntityInfo(&character);
    Fighters::ShowArrival(character);
}

// Where the finger is, over the interface. Who watches a replay has no popup under it.
void ShowParticle(uint16_t particle) {
    // Without an interface camera the screen point cannot be converted, and the effect is left
    // out.
    const engine::Camera* camera = CMatchManager::UICamera();
    if (!camera) return;
    const engine::Vector2 finger = engine::Input::PointerPosition();
    const engine::Vector3 place =
        camera->FromScreen({finger.x, finger.y, 0}) + engine::Vector3{0, 0, TouchDepth};
    CPoolerManager::Instance()->UseParticle(place, particle, 0, nullptr, /*skipReplayRecord=*/true);
}

}  // namespace

void CAssaultV2UsingItemPopup::OnInit() {
    mTime = Need<Label>("BG/Time/Text");
    const auto grid = Need("BG/Characters/Grid");
    // Hero_0 to Hero_4 are taken in order, so the index of a portrait is also the index into the
    // data given to SetCharacters.
    for (size_t index = 0; index < MostCharacters; ++index)
        mCharacters.push_back(engine::Need<CUxButtonCharacter>(grid, "Hero_" + engine::ToText(index)));
    // The loop has to run by reference: the handler keeps the address of the table's entry,
    // mTarget stores it, and _RefreshItems compares addresses to find the chosen potion.
    for (const AssaultPotion& potion : AssaultPotions) {
        OnTap(engine::Need<CUxButton>(ItemOf(potion), "Button"), [this, &potion] { OnClickItem(potion); });
        engine::Need(ItemOf(potion), "FXUseItem").Hide();
    }
    OnTap("Dim", &CAssaultV2UsingItemPopup::Close);
    OnTap("BG/Exit", &CAssaultV2UsingItemPopup::Close);
}

void CAssaultV2UsingItemPopup::SetData(CAssaultV2Mode* mode, std::shared_ptr<ZUserProfile> profile) {
    mAssaultV2Mode = mode;
    mProfile = std::move(profile);
}

void CAssaultV2UsingItemPopup::SetCharacters(std::span<const std::shared_ptr<ZCharacter>> listData,
                                             std::span<CCharacter* const> listEntity) {
    for (size_t index = 0; index < mCharacters.size(); ++index) {
        CUxButtonCharacter& portrait = *mCharacters[index];
        // A fighter belongs to a portrait when his name equals the ID in the data. Portraits
        // beyond the data, or whose hero is not in the team, are hidden: with three heroes, the
        // last two go.
        const auto fighter = index < listData.size()
                                 ? std::ranges::find(listEntity, listData[index]->_ID(), &CCharacter::Name)
                                 : listEntity.end();
        portrait.SetActive(fighter != listEntity.end());
        if (fighter == listEntity.end()) continue;
        portrait.Init();
        portrait.SetData(listData[index]);
        portrait.SetStar(CUxButtonCharacter::Hidden);
        portrait.SetGrade(CUxButtonCharacter::Hidden);
        portrait.SetLevel(CUxButtonCharacter::Hidden);
        portrait.SetElement(nullptr);
        portrait.SetEntity(*fighter);
        // The handler refers to the portrait itself and not to the element of mCharacters that
        // points to it.
        OnTap(mCharacters[index], [this, &portrait] { OnClickCharacter(portrait); });
    }
}

void CAssaultV2UsingItemPopup::OnEnter() {
    _RefreshCharacters();
    _RefreshItems();
}

// With no use left of any potion there is nothing to choose, so the popup closes again at once and
// the team need not wait for the countdown.
bool CAssaultV2UsingItemPopup::OnVisible() {
    const bool hasAny = std::ranges::any_of(
        AssaultPotions, [&](const AssaultPotion& potion) { return Assault().*potion.useInMatch > 0; });
    if (hasAny) {
        Lobby::TellTutorial(*this, "enter");
    } else {
        Close();
    }
    // Nobody has been revived here; the call only starts the mode's short countdown to a refresh
    // of the overlay.
    if (mAssaultV2Mode) mAssaultV2Mode->PopupUsingItemOnUseRevival();
    _RefreshCharacters();
    return true;
}

void CAssaultV2UsingItemPopup::OnUpdateUx(float seconds) {
    // Nothing happens at zero or below, so a countdown that has run out does not close the popup a
    // second time.
    if (mCountdown <= 0) return;
    // Fractions are cut off: 9.6 seconds show as 9. The text is set before the check for a lesson,
    // so the remaining time stays readable during one.
    mTime->SetText(engine::ToText(engine::Truncate(mCountdown)));
    // Time stands still while a lesson speaks.
    if (CTutorialManager::Instance()->IsShowTutorial()) return;
    mCountdown -= seconds;
    if (mCountdown <= 0) Close();
}

void CAssaultV2UsingItemPopup::OnExit() {
    Lobby::HideTutorial();
    ShowEffect(false);
    // This is what ends the wait in UseItem; without it the team would stay at the gate.
    if (mAssaultV2Mode) mAssaultV2Mode->PopupUsingItemOnExit();
}

ZAssaultV2& CAssaultV2UsingItemPopup::Assault() const { return mProfile->AssaultV2(); }

engine::Bound<> CAssaultV2UsingItemPopup::ItemOf(const AssaultPotion& potion) const {
    return Need("BG/Items/" + std::string(potion.nameInMatch));
}

// The effect sits on the item of mTarget, so it has to be hidden before another potion is chosen.
// Before the first choice there is nothing to show or hide.
void CAssaultV2UsingItemPopup::ShowEffect(bool shown) const {
    if (mTarget) engine::Need(ItemOf(*mTarget), "FXUseItem").Show(shown);
}

void CAssaultV2UsingItemPopup::_RefreshCharacters() {
    for (const auto& portrait : mCharacters) {
        const CCharacter* character = portrait->Entity();
        // Portraits that SetCharacters left without a fighter are passed over.
        if (!character) continue;
        const bool isDead = character->IsDead();
        portrait->SetDead(isDead);
        // The dead show neither bar, and living pets show an empty fury bar.
        portrait->SetHeath(isDead ? CUxButtonCharacter::Hidden : character->GetHealthPercentage());
        const float fury = character->IsPet() ? 0 : character->GetFuryPercentage();
        portrait->SetFury(isDead ? CUxButtonCharacter::Hidden : fury);
    }
}

void CAssaultV2UsingItemPopup::_RefreshItems() {
    for (const AssaultPotion& potion : AssaultPotions) {
        const auto row = potion.OpenRow(Assault());
        // A potion without an open row counts as having no uses, and its amount stays blank. With
        // 2 uses left of 3 it reads "2/3"; at "0/3" the button is grey and cannot be tapped.
        const int left = row ? Assault().*potion.useInMatch : 0;
        const auto item = ItemOf(potion);
        const auto button = engine::Need<CUxButton>(item, "Button");
        button->SetEnable(left > 0);
        button->SetGray(left <= 0);
        engine::Need<Label>(item, "Amount")
            ->SetText(row ? engine::Format("{0}/{1}", left, row->MaxUsePerMatch) : "");
        // The mark also needs a use left, so it disappears with the last one although mTarget
        // still points to the potion.
        engine::Need(button.Owner(), "Selected").Show(left > 0 && mTarget == &potion);
    }
}

void CAssaultV2UsingItemPopup::OnClickItem(const AssaultPotion& potion) {
    Lobby::TellTutorial(*this, "chooseItem");
    // Has to come before mTarget changes, or the effect of the previous potion would stay visible.
    ShowEffect(false);
    mTarget = &potion;
    _RefreshItems();
}

void CAssaultV2UsingItemPopup::OnClickCharacter(CUxButtonCharacter& portrait) {
    if (!mTarget) return;
    // The count is checked again here, because mTarget outlasts the last use and a disabled button
    // does not clear it.
    if (CCharacter* character = portrait.Entity(); character && Assault().*mTarget->useInMatch > 0) {
        const std::optional<std::string_view> refusal = RefusalOf(*mTarget, *character);
        // There are three outcomes: no refusal spends the potion, a key opens a dialog, and an
        // empty key does nothing. The bars and amounts are redrawn in each case.
        if (!refusal) Use(*mTarget, *character);
        if (refusal && !refusal->empty()) Dialogs::Refuse(CLanguageManager::LoadKey(*refusal));
    }
    _RefreshCharacters();
    _RefreshItems();
    Lobby::SaveTutorialCheckPoint("firstUsingAssaultV2Item");
}

// Relies on the caller having checked that a use is left and that RefusalOf has no objection; the
// use is taken off before the effect is applied.
void CAssaultV2UsingItemPopup::Use(const AssaultPotion& potion, CCharacter& character) {
    const CCharacterData& data = *character.GetCharacterData();
    --(Assault().*potion.useInMatch);
    if (potion.nameInMatch == "HP") {
        // Healing stops at the maximum: 900 health and 300 points with a maximum of 1000 give
        // 1000, not 1200.
        const int health = character.GetHealth() + Assault().HPInfo()->Point;
        character.SetHealth(static_cast<float>(std::min(health, engine::Truncate(data.GetHP()))));
    } else if (potion.nameInMatch == "Fury") {
        character.SetFury(data.GetFury());
    } else {
        // Here the points are the whole health he returns with, not an addition. The overlay
        // follows a few steps later, through the mode's countdown.
        Revive(character, Assault().RPInfo()->Point);
        if (mAssaultV2Mode) mAssaultV2Mode->PopupUsingItemOnUseRevival();
    }
    // Acts on the item of mTarget, which is the potion passed in by OnClickCharacter.
    ShowEffect(true);
    ShowParticle(potion.particle);
    CAudioManager::Instance()->PlaySFX2D(CDataManager::SFX_CHARACTER_BASE_PATH, "sfx_heal", false);
}
