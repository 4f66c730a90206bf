/*
 * Fills the board from the chosen hero's display row, whose columns are lists joined by '|': the
 * same position in each list feeds the same cell. OnEnter walks the positions and hands each entry
 * to ShowTeam and ShowEnemy, which hide a cell when its picture is empty. A team's name leads on
 * to its configured members and abilities, which fill the popup that is shown while the cell is
 * held. While the feature is locked, the pictures of teams and enemies are grey.
 */
#include "ui/screens/heroes/boards/CHeroInfoFateBoard.h"

#include "data/CLanguageManager.h"
#include "engine/drawing/Material.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/campaign/CFateInfoConfig.h"
#include "model/heroes/DisplayRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/common/HeldNote.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/heroes/HeroNumbers.h"

using CLanguageManager::LoadKey;

namespace {

// The cells of both grids are found by name, "0" to "3", so entries beyond the fourth are not
// shown.
constexpr int CellCount = 4;
constexpr std::string_view Unlock = "Unlock_Fate";

// "" beyond the end of a list that is joined by '|'.
std::string_view EntryOf(std::string_view list, int position) {
    // The result is a view into the list, so the list's owner must outlive it. For "a|b", position
    // 1 gives "b" and position 2 gives "". A list that is the word "null" counts as empty.
    const std::vector<std::string_view> entries = engine::Split(list, '|');
    return position < std::ssize(entries) && list != "null" ? entries[static_cast<size_t>(position)] : "";
}

// With no table or an unknown name, a default FateTeam comes back, so callers can read its lists
// without a check.
CFateInfoConfig::FateTeam TeamNamed(std::string_view name) {
    const auto fates = CDataManager::Instance()->FateInfoConfig();
    const auto team = fates ? fates->GetFateTeamByTeamName(name) : std::nullopt;
    return team.value_or(CFateInfoConfig::FateTeam());
}

void SetBWImage(engine::SceneObject* object, engine::Sprite* picture, bool inColor) {
    const auto image = engine::Need<engine::Image>(object, "");
    image->SetSprite(picture);
    image->material = CUxAssetManager::GrayIf(!inColor);
}

// Those whom the player lacks are grey.
void ShowMembers(const engine::SceneObject& grid, std::vector<std::string> members) {
    // Fits the list to the grid: surplus members are cut, and missing ones become empty names.
    // With 3 members and 5 cells, the last two look up "" and are hidden when no character is
    // found for it.
    members.resize(grid.Children().size());
    for (size_t index = 0; index < members.size(); ++index) {
        engine::SceneObject* cell = grid.Children()[index];
        const auto info = CDataManager::Instance()->GetCharacterInfo(members[index]);
        cell->SetActive(info != nullptr);
        if (info) SetBWImage(cell, info->Avatar(), Me().GetCharacter(info->_ID()) != nullptr);
    }
}

}  // namespace

void CHeroInfoFateBoard::OnEnter() {
    const auto row = CDataManager::Instance()->GetFateDisplayByCharID(GetChosenChar()->_ID());
    // A copy, which lives through the loop because the entries passed on are views into its
    // strings.
    const ZFateDisplay fate = row ? *row : ZFateDisplay();
    for (int position = 0; position < CellCount; ++position) {
        ShowTeam(position, EntryOf(fate.TeamName, position), EntryOf(fate.TeamAvatar, position));
        ShowEnemy(position, EntryOf(fate.EnemyAvatar, position));
    }
    Need("//Enemies").Show(row != nullptr);
    Need("//NoFate").Show(row == nullptr);
}

void CHeroInfoFateBoard::ShowTeam(int position, std::string_view name, std::string_view picture) {
    const engine::Bound<> cell = Need("//GridTeam/" + engine::ToText(position));
    cell.Show(!picture.empty());
    if (picture.empty()) return;
    // Read once, so that the grey picture and the press handler below agree.
    const bool isLocked = Lobby::IsLocked(Unlock);
    SetBWImage(engine::Need(cell, "Picture"), CUxAssetManager::LoadAvatar(picture), !isLocked);
    for (const char* title : {"TitleName", "PopupFate/TitleName"}) SetText(*cell, title, LoadKey(name));
    engine::Need<engine::Label>(cell, "//Ability")->SetText(GetAttributeTeam(name));
    ShowMembers(*engine::Need(cell, "//PopupFate/Grid"), TeamNamed(name).TeamA);
    ShowWhileHeld(cell, engine::Need(cell, "//PopupFate"));
    // Only a locked cell gets a press handler, which hands the lock's name to Lobby::Admit.
    if (!isLocked) return;
    engine::Need<engine::Button>(cell, "")->onPress.Set(
        this, [](const engine::PointerEvent*) { Lobby::Admit(Unlock); });
}

void CHeroInfoFateBoard::ShowEnemy(int position, std::string_view picture) const {
    const engine::Bound<> cell = Need("//GridEnemy/" + engine::ToText(position));
    cell.Show(!picture.empty());
    SetBWImage(cell, CUxAssetManager::LoadAvatar(picture), !Lobby::IsLocked(Unlock));
    // The enemies share one popup of the board, while each team cell has its own.
    ShowWhileHeld(cell, Need("//PopupEnemy"));
}

std::string CHeroInfoFateBoard::GetAttributeTeam(std::string_view teamName) {
    std::vector<std::string> lines;
    for (const uint32_t id : TeamNamed(teamName).Ability) {
        const auto ability = CDataManager::Instance()->GetSkillInfo(engine::ToText(id));
        const auto description = ability ? HeroNumbers::DescribeSkill(*ability, 1, 1) : std::nullopt;
        // One ability without a description empties the whole text, so that a partial list of
        // gains is never shown.
        if (!description) return "";
        lines.push_back(*description);
    }
    return engine::Join(lines, "\n");
}
