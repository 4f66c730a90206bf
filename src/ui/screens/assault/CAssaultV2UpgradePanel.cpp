/*
 * Lists five parts of the assault and lets the player raise each by one level for gold and AGold.
 * One table describes the parts, so drawing, checking and sending run through the same code for
 * each of them. A tap checks the cost against the profile, sends the part's name and, on success,
 * reports the spending, redraws the rows and lights the glow. Opening the panel or sending another
 * upgrade first puts out the earlier glows.
 */
#include "ui/screens/assault/CAssaultV2UpgradePanel.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Label.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Color;
using engine::Label;
using Upgrade = ZAssaultV2Info::Upgrade;

struct AssaultPart {
    std::string_view row;   // its object in the list
    std::string_view name;  // as the server calls it
    std::string_view titleKey, descriptionKey;
    // Pointers to members let one routine read the level and the limit of whichever part it is
    // given.
    int ZAssaultV2::*level;
    std::shared_ptr<Upgrade> (*step)(const ZAssaultV2&);  // what the next level takes
    int ZAssaultV2Info::MainInfo::*limit;
    int requiredWithoutStep = 1;  // the account level for a step that has no row
};

namespace {

constexpr Color White{1, 0.9607843f, 0.9019608f, 1}, Yellow{1, 0.9019608f, 0.4509804f, 1},
    Red{1, 0.11764706f, 0, 1};
constexpr int HighestLevel = 4090, NotEnoughMoney = 4093;
// Nobody has this account level.
constexpr int Never = 100;

// Turns a member function, fixed at compile time, into a plain function, so that the table can
// hold one pointer type for each part. What the method returns must convert to a shared_ptr to
// Upgrade.
template <auto Row>
std::shared_ptr<Upgrade> StepOf(const ZAssaultV2& assault) {
    return (assault.*Row)();
}

using Main = ZAssaultV2Info::MainInfo;
// The buttons' handlers keep references to these entries, which works because the table lives as
// long as the program. An entry that leaves out its last value gets requiredWithoutStep 1.
constexpr AssaultPart Parts[] = {
    {"Base", "base", "_as_txtBase", "_as_desBase", &ZAssaultV2::BaseLevel, StepOf<&ZAssaultV2::BaseInfo>,
     &Main::LimitBaseLv, Never},
    {"Tower", "tower", "_as_txtTower", "_as_desTower", &ZAssaultV2::TowerLevel,
     StepOf<&ZAssaultV2::TowerInfo>, &Main::LimitTowerLv},
    {"Health", "hp", "_as_txtHealthPotion", "_as_desHealthPotion", &ZAssaultV2::HPLevel,
     StepOf<&ZAssaultV2::HPInfo>, &Main::LimitHPLv},
    {"Fury", "fp", "_as_txtFuryPotion", "_as_desFuryPotion", &ZAssaultV2::FPLevel,
     StepOf<&ZAssaultV2::FPInfo>, &Main::LimitFPLv},
    {"Revival", "rp", "_as_txtRevivalPotion", "_as_desRevivalPotion", &ZAssaultV2::RPLevel,
     StepOf<&ZAssaultV2::RPInfo>, &Main::LimitRPLv},
};

std::string PathOf(const AssaultPart& part) { return "Scroll/Grid/" + std::string(part.row); }

// Gives a copy, so callers need no null check. For a missing row just the required account level
// is set here: 100 for the base, 1 for the others.
Upgrade NextStep(const AssaultPart& part) {
    const auto row = part.step(Me().AssaultV2());
    if (row) return *row;
    Upgrade missing;
    missing.RequiredAccLv = part.requiredWithoutStep;
    return missing;
}

// Exact amounts are enough: 500 gold pays for a step of 500.
bool CanAfford(const Upgrade& step) {
    return Me().Level() >= step.RequiredAccLv && Me().Gold() >= step.Gold && Me().AGold() >= step.AGold;
}

}  // namespace

CAssaultV2UpgradePanel::CAssaultV2UpgradePanel(engine::SceneObject* root, CUxBase& screen)
    : UxPart(root), mScreen(screen) {
    for (const AssaultPart& part : Parts)
        OnTap(PathOf(part) + "/Upgrade", [this, &part] { OnClickUpgrade(part); });
    Hide();
}

void CAssaultV2UpgradePanel::SetActive(bool active) {
    Show(active);
    if (!active) return;
    HideEffects();
    _Refresh();
}

void CAssaultV2UpgradePanel::HideEffects() const {
    for (const AssaultPart& part : Parts) Need(PathOf(part) + "/BG/Glow").Hide();
}

void CAssaultV2UpgradePanel::_Refresh() {
    for (const AssaultPart& part : Parts) ShowPart(part);
}

void CAssaultV2UpgradePanel::ShowPart(const AssaultPart& part) {
    const std::string row = PathOf(part);
    const int level = Me().AssaultV2().*part.level;
    const auto info = ZAssaultV2::Info();
    // Without Info there is no known limit, so the part does not count as highest. With a limit of
    // 10, level 10 does.
    const bool isHighest = info && level >= info->Main.*part.limit;
    const Upgrade step = NextStep(part);

    const std::string mark = isHighest ? " (" + LoadKey("_main_txtMaximum") + ")" : "";
    SetText(row + "/Title", LoadKey(part.titleKey));
    SetText(row + "/Description", LoadKey(part.descriptionKey));
    SetText(row + "/Level", engine::Format("{0} {1}{2}", LoadKey("_main_txtLevel"), level, mark));
    const auto requirement = Need<Label>(row + "//Requirement");
    requirement->SetText(LoadKey("_main_txtRequiredAccLv", step.RequiredAccLv));
    requirement->SetColor(Me().Level() < step.RequiredAccLv ? Red : Yellow);
    // At the top there is nothing to pay for.
    requirement.Show(!isHighest);
    ShowPrice(row + "//Gold", step.Gold, Me().Gold());
    ShowPrice(row + "//AGold", step.AGold, Me().AGold());
    Need<CUxButton>(row + "/Upgrade")->SetUsable(!isHighest && CanAfford(step));
}

void CAssaultV2UpgradePanel::ShowPrice(std::string_view path, int price, int balance) const {
    const auto label = Need<Label>(path);
    label->SetText(engine::ToText(price));
    label->SetColor(balance < price ? Red : White);
}

void CAssaultV2UpgradePanel::OnClickUpgrade(const AssaultPart& part) {
    const Upgrade step = NextStep(part);
    // The profile may have changed since the row was drawn, so the cost is checked again; if the
    // player falls short, nothing is sent and the rows are redrawn.
    if (!CanAfford(step)) return _Refresh();
    HideEffects();
    // Level and price are taken before sending, because the report needs those of the step that
    // was bought, not of the next one.
    const int level = Me().AssaultV2().*part.level;
    Send(
        EOnlineAction::AssaultV2Upgrade, {{"part", part.name}},
        [this, &part, level, gold = step.Gold] { OnUpgraded(part, level, gold); },
        &CAssaultV2UpgradePanel::Refuse);
}

void CAssaultV2UpgradePanel::OnUpgraded(const AssaultPart& part, int oldLevel, int gold) {
    CAnalyticTrackingMethod::SendCoinOutUpgradeAnalyticReport(part.name, oldLevel, gold);
    _Refresh();
    // The next level is dearer.
    mScreen.Rest();
    Need(PathOf(part) + "/BG/Glow").Show();
    PlayUiSound("sfx_level_up");
}

// The numbers have these meanings for this request; StormTeamSelection reads 4090 differently.
// Other errors show nothing here.
void CAssaultV2UpgradePanel::Refuse(const Answer& answer) {
    if (answer.Error == HighestLevel)
        Dialogs::Refuse("_as_titleUpgradeMax", LoadKey("_as_contentUpgradeMax"));
    if (answer.Error == NotEnoughMoney) Dialogs::TellNotEnoughMoney();
}
