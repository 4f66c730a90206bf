/*
 * Shows a row for each skill slot of the chosen character and lets the player spend skill points
 * on them. OnEnter fills the rows and the point counter, and OnUpdateUx then renews the counter on
 * a timer. A tap passes the tutorial, lock and point checks before the skill is raised; only then
 * are its row and the counter redrawn. Raises are counted, and the queued actions are flushed
 * after a batch, or sooner when the points run out.
 */
#include "ui/screens/heroes/boards/CHeroInfoSkillBoard.h"

#include "battle/entities/controller/ControllerTypes.h"
#include "core/CGameUtility.Text.h"
#include "data/CLanguageManager.h"
#include "engine/drawing/Material.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollRect.h"
#include "match/CGameplayConfig.h"
#include "model/account/Currencies.h"
#include "model/account/ZVIP.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "model/skills/SkillRows.h"
#include "model/skills/ZSkill.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/common/HeldNote.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/heroes/CHeroInfoPanel.h"
#include "ui/screens/heroes/HeroNumbers.h"

using CLanguageManager::LoadKey;

namespace {

// Decides between the enabled and disabled button of a row. The player's level, the character's
// grade and the skill itself must all allow a raise; without a config the player's level is not
// tested. Skill points are left out here, because the tap handler answers their lack with an
// offer. The skill must have its info.
bool IsOffered(const ZSkill& skill, const ZCharacter& character) {
    const auto config = CDataManager::Instance()->GameplayConfig();
    const bool mayRaise = !config || Me().Level() >= config->MiniumLevelSkillPoint;
    return mayRaise && character.Grade() >= skill.Info()->Grade() && skill.CanLevelUp();
}

std::string UnlockCondition(const ZSkillInfo& skill, const ZCharacter& character) {
    // Names the grade at which the skill opens. Characters that are not heroes, and grades without
    // a row, get an empty text.
    const auto grade = CDataManager::Instance()->GetCharacterGradeInfo(skill.Grade());
    return grade && character.IsHero() ? LoadKey(grade->Name, grade->_Grade) : "";
}

std::string Describe(const ZSkill& skill, int level, const ZCharacter& character) {
    // Needs the skill's info, since the text is built from it. A missing and an empty description
    // both end as the "coming soon" text.
    const std::string text =
        HeroNumbers::DescribeSkill(*skill.Info(), level, character.Quality()).value_or("");
    return text.empty() ? LoadKey("txtComingSoon") : text;
}

}  // namespace

// A row of the template "HeroSkillLine". It says what the skill does; held down, what its next level does.
class CHeroInfoSkillBoard::CSkillDisplay : public UxPart {
public:
    using UxPart::UxPart;

    void Init(const ZCharacter& character, int index) const {
        const auto skill = character.GetSkillByIndex(index);
        // A hero's combination skill stays hidden until it has a level, whereas other skills of
        // level 0 are shown as locked.
        const bool isSecret = character.IsHero() && index == VORN::CombinationSlot && skill->Level() == 0;
        Show(skill->Info() && !isSecret);
        Need("//FXUpSkillPoint").Hide();
        ShowWhileHeld(Owner(), Need("//SkillDescription"));
        // Refresh dereferences the skill's info, so a slot without one stops here, already hidden.
        if (skill->Info()) Refresh(*skill, character);
    }

    void Refresh(const ZSkill& skill, const ZCharacter& character) const {
        const ZSkillInfo& info = *skill.Info();
        const int level = skill.Level();
        SetText("//txtSkillName", info.Name());
        SetText("//txtSkillLevel", LoadKey("_txt_skillherolevel") + engine::ToText(level));
        SetText("//txtUnLockCondition", UnlockCondition(info, character));
        SetText("//Price", engine::ToText(skill.LevelUpPrice()));
        SetText("//Summary", Describe(skill, level, character));
        // The held note looks one level ahead: at level 3 it is titled and described for level 4.
        SetText("//SkillDescription/Text",
                LoadKey("_ch_txtSkillAtLevel", level + 1, Describe(skill, level + 1, character)));

        const auto picture = Need<engine::Image>("//imgSkillAvatar");
        // Without an icon ID the row keeps the picture it has.
        if (!info.AvatarID().empty()) picture->SetSprite(CUxAssetManager::LoadSkillIcon(info.AvatarID()));
        picture->material = CUxAssetManager::GrayIf(level == 0);
        Need("//Enable").Show(IsOffered(skill, character));
        Need("//Disable").Show(!IsOffered(skill, character));
        // Level 0 means not yet unlocked: the picture is grey, and the condition takes the place
        // of level, price and button.
        SetSkillLock(level == 0);
    }

    void Sparkle() const {
        // Init hides the effect, so it has to be shown again before its state is played.
        Need("//FXUpSkillPoint").Show();
        Need<engine::Animator>("//FXUpSkillPoint")->Play("FXHeroInfoPanel_BoardSkill");
    }

private:
    void SetSkillLock(bool isLocked) const {
        Need("//txtUnLockCondition").Show(isLocked);
        for (const char* name : {"//txtSkillLevel", "//SkillPrice", "//SkillLevelUp"})
            Need(name).Show(!isLocked);
    }
};

CHeroInfoSkillBoard::CSkillDisplay CHeroInfoSkillBoard::Row(int index) const {
    // Builds a new view on each call. The view keeps no data of its own, so Init, Sparkle and
    // Refresh may each go through a separate one.
    return CSkillDisplay(Need(engine::Format("//SkillSlot/Skill_{0}", index)));
}

void CHeroInfoSkillBoard::OnInit() {
    for (int index = 0; index < ZCharacter::SkillCount; ++index) {
        // The index is captured by value, as the handler outlives the loop. It is tied to the slot
        // and not to a skill, so the same handlers serve whichever character is chosen later.
        OnTap(engine::Format("//Skill_{0}//Enable", index), [this, index] { OnSkillLvUpClick(index); });
    }
}

void CHeroInfoSkillBoard::OnEnter() {
    m_pTimer.SetCountDown(0);
    // Each entry starts a new count of raises.
    m_nCountSkillToFlush = BatchSize;
    for (int index = 0; index < ZCharacter::SkillCount; ++index) Row(index).Init(*GetChosenChar(), index);
    Need<engine::ScrollRect>("//Scrollbar")->SetVertical(1);
    RefreshSkillPoint();
    Lobby::TellTutorial(Screen(), "tabSkill");
    Lobby::SaveTutorialCheckPoint("skillUp", /*isFlushRightNow=*/false, /*isHideTut=*/false);
}

void CHeroInfoSkillBoard::OnUpdateUx(float seconds) {
    m_pTimer.Update(seconds);
    if (!m_pTimer.IsJustDone()) return;
    RefreshSkillPoint();
    // Set again after each refresh, so the counter is renewed at the timer's pace and not on every
    // frame.
    m_pTimer.SetCountDown(1);
}

void CHeroInfoSkillBoard::RefreshSkillPoint() {
    const auto vip = ZVIP::InfoOfPlayer();
    // Without VIP info there is no maximum to count against, so the text stays as it was.
    if (!vip) return;
    ZSkillPoint& points = Me().SkillPoint();
    const bool isFull = points.Quantity >= vip->MaxSkillPoint;
    // Must run before the text is built, since it adds the regained points to the quantity that is
    // shown. Below the maximum the text reads like "7/10 (time)", with the time until the next
    // point.
    const int secondsToNext = points.Regenerate(vip->MaxSkillPoint);
    const std::string countdown = isFull ? "" : " (" + CGameUtility::ConvertTime(secondsToNext, false) + ")";
    SetText("//Number", engine::Format("{0}/{1}{2}", points.Quantity, vip->MaxSkillPoint, countdown));
}

void CHeroInfoSkillBoard::OnSkillLvUpClick(int index) {
    if (Lobby::IsInTutorial()) CTutorialManager::Instance()->HideAll();
    if (!Lobby::Admit("Unlock_Skill")) return;
    // Checked before LevelUp, so that a player without points gets the exchange popup and not a
    // refusal.
    if (Me().SkillPoint().Quantity < 1) return OfferSkillPoints();

    const auto character = GetChosenChar();
    const auto skill = character->GetSkillByIndex(index);
    // A refused raise ends here with its reason: no sound, no effect, and no step towards the next
    // flush.
    if (std::string error; !skill->LevelUp(error)) return Dialogs::Refuse("_ch_titleSkillNotRaised", error);
    PlayUiSound("sfx_level_up");
    Row(index).Sparkle();
    Row(index).Refresh(*skill, *character);
    RefreshSkillPoint();
    FlushWhenDue();
}

void CHeroInfoSkillBoard::OfferSkillPoints() {
    if (const auto popup = CShopChangeCurrencyPopup::Open("exchangeSkillPoint")) popup->SetBuyOnebyOne(true);
}

void CHeroInfoSkillBoard::FlushWhenDue() {
    // The count drops on every raise, as it stands first in the condition. From 10, the tenth
    // raise brings it to 0 and flushes; if the points run out at the third, that one flushes.
    if (--m_nCountSkillToFlush > 0 && Me().SkillPoint().Quantity != 0) return;
    // The count is restored only when the answer arrives, whatever its value. Until then a count
    // of 0 or less makes each further raise flush at once.
    ZAccount::Instance()->FlushAction(Await<bool>([this](bool) { m_nCountSkillToFlush = BatchSize; }));
}
