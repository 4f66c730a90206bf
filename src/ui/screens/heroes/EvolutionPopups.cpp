/*
 * Shows a character before and after a step up in quality, star or grade. CEvolveQualityPopup
 * comes before the step: it lists the gains and the price, and on confirmation hands the step to
 * the equip board. The three confirm popups come after a step, when the character already has its
 * new values, so they get the old side by subtracting 1. SetCharacter has to be called before any
 * of them is entered, since OnEnter uses mChar without a check.
 */
#include "ui/screens/heroes/EvolutionPopups.h"

#include "battle/entities/EEntityDataFields.h"
#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "engine/drawing/Material.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/heroes/ProgressionRows.h"
#include "model/profile/ZUserProfile.h"
#include "model/skills/SkillRows.h"
#include "model/skills/ZSkill.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/UxRegistry.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/HeldNote.h"
#include "ui/screens/heroes/HeroNumbers.h"
#include "ui/screens/heroes/boards/CHeroInfoEquipBoard.h"

using CLanguageManager::LoadKey;
using engine::Label;
using VORN::EEntityDataFields;

void EvolutionPopup::OnInit() { CloseWith({"//Dim", "//Exit"}); }

engine::Bound<CUxButtonCharacter> EvolutionPopup::FillPortrait(std::string_view path) const {
    const auto portrait = Need<CUxButtonCharacter>(path);
    portrait->Init();
    portrait->SetData(mChar);
    return portrait;
}

void CEvolveQualityPopup::SetHeroInfoEquipBoard(CHeroInfoEquipBoard* board) { mBoard = board; }

void CEvolveQualityPopup::OnInit() {
    EvolutionPopup::OnInit();
    OnTap("//EvolveQuality", &CEvolveQualityPopup::OnClickConfirm);
    OnTap("//UseAlmightySoul//BoxCheck", &CEvolveQualityPopup::OnClickUseSoulAlmighty);
}

void CEvolveQualityPopup::OnEnter() {
    const auto quality = mChar->QualityInfo();
    if (!quality) return;
    FillPortrait("//CurrentQuality")->SetStar(CUxButtonCharacter::Hidden);
    const auto next = FillPortrait("//NextQuality");
    next->SetStar(CUxButtonCharacter::Hidden);
    // FillPortrait has put the present quality on it, so the next one must be set afterwards.
    next->SetQuality(mChar->Quality() + 1);
    SetActiveStar("//CurrentStars", quality->MaxStar, false);
    // A quality that allows 3 stars shows 3 in the first row and 4 in the second, the fourth being
    // dark.
    SetActiveStar("//NextStars", quality->MaxStar + 1, true);

    const StatBonus gains = HeroNumbers::GainOfQuality(*mChar, mChar->Quality() + 1);
    Need<Label>("//Gains")->SetText(HeroNumbers::ListGains(*mChar, gains));
    Need<Label>("//Type2/txtRequired")->SetText(engine::ToText(quality->DiamondQuantity));
    LoadInfo();
}

// With `next` the last one is dark: the place that the step makes.
void CEvolveQualityPopup::SetActiveStar(std::string_view row, int count, bool next) const {
    constexpr engine::Color Dark = engine::Color::Hex(0x464646, 130.0f / 255);
    int number = 0;
    for (engine::Image* star : Need(row)->GetAllBelow<engine::Image>()) {
        // The number is raised before it is compared, so the first star is 1 and those past the
        // count are switched off. The colour below is set either way, so a star that was dark once
        // does not stay so.
        star->Owner()->SetActive(++number <= count);
        star->color = next && number == count ? Dark : engine::Color();
    }
}

void CEvolveQualityPopup::LoadInfo() {
    SoulBar(Need("//Type1")).Show(SoulPrice::OfQuality(*mChar, isUseAlmightySoul));
}

void CEvolveQualityPopup::OnClickUseSoulAlmighty() {
    isUseAlmightySoul = !isUseAlmightySoul;
    LoadInfo();
}

void CEvolveQualityPopup::OnClickConfirm() {
    // The popup closes whatever the outcome; the checks and the refusals come after it.
    Close();
    if (!mChar->StarInfo()) return Dialogs::Refuse(LoadKey("_ch_txtSomethingWrong"));
    if (!mChar->SoulStone() || !mChar->QualityInfo() || !mBoard) return;
    // The price is worked out at the tap, for the box as it stands then. Soul stones and diamonds
    // must both suffice and CheckMaxStar must hold; one refusal covers all three.
    const bool canPay = SoulPrice::OfQuality(*mChar, isUseAlmightySoul).IsMet() &&
                        Me().Diamond() >= mChar->QualityInfo()->DiamondQuantity;
    if (canPay && mChar->CheckMaxStar()) return mBoard->OnEvolveQuality(isUseAlmightySoul);
    Dialogs::Refuse("_ch_titleEvolveQuality", LoadKey("_ch_txtNeedUpStarOrSoulStoneOrDiamonds"));
}

namespace {

// Tells of a step that was taken.
class ConfirmPopup : public EvolutionPopup {
protected:
    void OnInit() override {
        EvolutionPopup::OnInit();
        OnTap("//Confirm", &CUxBase::Close);
    }

    // Fills a column of the comparison with the stats at this star and quality.
    void _Refresh(const std::string& column, int star, int quality) const {
        using enum EEntityDataFields;
        // The labels are named Stat1 to Stat4 in the order of this list, so a change of order here
        // moves the numbers to other rows. The base part of each stat is shown, without its extra.
        int number = 0;
        for (const EEntityDataFields field : {Damage, HP, HPRegen, SkillPower_Physical}) {
            const float value = HeroNumbers::StatOf(*mChar, field, star, quality).base;
            Need<Label>(column + "/Stat" + engine::ToText(++number))
                ->SetText(engine::ToText(engine::Round(value)));
        }
    }
};

// The new grade, and the skill that it opens or else the next that is still locked.
class CEvolveGradeConfirmPopup final : public ConfirmPopup {
    void OnEnter() override {
        // At grade 5 the old portrait is set to 4 and the new one stays as filled. The skill is
        // the one that grade 5 opens, or else the next after it; with neither, the board is
        // hidden.
        const int grade = mChar->Grade();
        FillPortrait("//OldGrade")->SetGrade(grade - 1);
        FillPortrait("//NewGrade");
        const auto opened = mChar->GetSkillByGrade(grade);
        const auto skill = opened ? opened : mChar->GetNextSkillByGrade(grade);
        Need("//BoardUnlockSkill").Show(skill != nullptr);
        if (skill) ShowSkill(*skill, opened != nullptr);
    }

    void ShowSkill(const ZSkill& skill, bool isOpen) {
        const ZSkillInfo& info = *skill.Info();
        const std::string locked = LoadKey("_ch_txtGradeHeroToUnlock", info.Grade());
        Need<Label>("//txtUnlockSkill")
            ->SetText(isOpen ? "<color=#59FFFFFF>" + LoadKey("_ch_txtUnlockNewSkill") + "</color>"
                             : "<color=#FF0000FF>" + locked + "</color>");
        Need<Label>("//SkillName")->SetText(info.Name());
        Need<Label>("//SkillDes")
            ->SetText(HeroNumbers::DescribeSkill(info, skill.Level(), mChar->Quality()).value_or(""));
        const auto picture = Need<engine::Image>("//SkillAvatar");
        picture->SetSprite(CUxAssetManager::LoadSkillIcon(info.AvatarID()));
        picture->material = CUxAssetManager::GrayIf(!isOpen);
        ShowWhileHeld(picture.Owner(), Need("//PopupInfo"));
    }
};

class CEvolveStarConfirmPopup final : public ConfirmPopup {
    void OnEnter() override {
        FillPortrait("//OldStar")->SetStar(mChar->Star() - 1);
        FillPortrait("//NewStar");
        // Both columns use the present quality, so they differ by the star alone: for a character
        // at star 4, star 3 stands against star 4.
        _Refresh("//Old", mChar->Star() - 1, mChar->Quality());
        _Refresh("//New", mChar->Star(), mChar->Quality());
    }
};

class CEvolveQualityConfirmPopup final : public ConfirmPopup {
    void OnEnter() override {
        FillPortrait("//OldQuality")->SetQuality(mChar->Quality() - 1);
        FillPortrait("//NewQuality");
        // Here the star is held and the quality varies, so the columns show what the quality alone
        // brought.
        _Refresh("//Old", mChar->Star(), mChar->Quality() - 1);
        _Refresh("//New", mChar->Star(), mChar->Quality());
    }
};

}  // namespace

// The classes of the confirm popups sit in an unnamed namespace, so other files cannot name them
// and depend on the names registered here.
void RegisterEvolutionPopups() {
    RegisterPopup<CEvolveQualityPopup>("EvolveQualityPopup", "PopupEvolveQuality");
    RegisterPopup<CEvolveGradeConfirmPopup>("EvolveGradeConfirmPopup", "PopupEvolveGradeConfirm");
    RegisterPopup<CEvolveStarConfirmPopup>("EvolveStarConfirmPopup", "PopupEvolveStarConfirm");
    RegisterPopup<CEvolveQualityConfirmPopup>("EvolveQualityConfirmPopup", "PopupEvolveQualityConfirm");
}
