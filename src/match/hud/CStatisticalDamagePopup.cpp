/*
 * Turns the damage of two teams into bars that count up from zero. Either SetData builds lists of
 * Fighter, from characters or from the rows of a replay, and hands them to Show, which finds the
 * highest damage and loads the bars on that scale. OnUpdateUx then moves the bars on, frame by
 * frame. OnInit has to run before SetData, since Show fills just the bars that OnInit has bound.
 */
#include "match/hud/CStatisticalDamagePopup.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "core/CGameUtility.Text.h"
#include "core/Fraction.h"
#include "engine/Json.h"
#include "engine/widgets/Slider.h"
#include "model/heroes/HeroTypes.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "platform/CClipshareManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/cells/CUxButtonCharacter.h"

using engine::Json;

struct CStatisticalDamagePopup::Fighter {
    Fighter() = default;
    explicit Fighter(const CCharacter& character);
    // Eight numbers and texts with '|' between them. Anything else is a fighter whom nobody knows.
    explicit Fighter(const std::string& row);

    std::string avatarID;
    VORN::EElemental element{};
    bool isPet = false;
    int quality = 0, star = 0, grade = 0, level = 0;
    int damage = 0;

private:
    void SetFace(const CCharacterData* definition);
};

// Copies all that a bar shows, so the popup keeps no pointer to the character. NodeCharacterInfo
// must be set.
CStatisticalDamagePopup::Fighter::Fighter(const CCharacter& character) {
    const CNodeCharacterInfo::BaseInfo& unit = character.NodeCharacterInfo->Base;
    SetFace(character.GetCharacterData());
    isPet = IsPetID(unit.ID);
    quality = unit.Quality;
    star = unit.Star;
    grade = unit.Grade;
    level = unit.Level;
    damage = character.StatisticalComponent()->TotalDamage;
}

CStatisticalDamagePopup::Fighter::Fighter(const std::string& row) {
    // The first and the last cell are not read. "x|101|3|5|2|40|9000|y" gives the ID 101, quality
    // 3, star 5, grade 2, level 40 and damage 9000. A number that cannot be parsed becomes 0.
    constexpr size_t Cells = 8;
    const std::vector<std::string_view> cells = engine::Split(row, '|');
    if (cells.size() != Cells) return;
    SetFace(CDataManager::Instance()->GetCharacterData(cells[1], false).get());
    isPet = IsPetID(cells[1]);
    int* const numbers[] = {&quality, &star, &grade, &level, &damage};
    for (size_t i = 0; i < std::size(numbers); ++i)
        *numbers[i] = engine::ParseNumber<int>(cells[i + 2]).value_or(0);
}

// Without a definition avatarID stays empty, and ShowFace takes that as the sign of an unknown
// fighter.
void CStatisticalDamagePopup::Fighter::SetFace(const CCharacterData* definition) {
    if (!definition) return;
    avatarID = definition->GetAvatarID();
    element = definition->GetElemental();
}

class CStatisticalDamagePopup::Bar : public UxPart {
public:
    using UxPart::UxPart;

    void LoadData(const Fighter& fighter, int most) {
        mValueTarget = fighter.damage;
        // The length is a share of the highest damage: 500 of 1000 fills half the bar.
        mAmountTarget = Fraction(fighter.damage, most);
        // Starts the count afresh, also when the popup is given new data while it is open.
        Draw(0, 0);
        ShowFace(fighter);
    }

    // The longest bar of all takes fifty frames.
    void UpdateValue() {
        constexpr int Frames = 50;
        if (mValue >= mValueTarget) return;
        const int value = mValue + mValueTarget / Frames;
        const float amount = mAmount + 1.0f / Frames;
        // Whichever reaches its target first ends the count, and both then snap to their targets.
        // With 500 of 1000 the number grows by 10 and the bar by 0.02 a frame, so the bar is done
        // after about 25 frames and the number leaps from some 250 to 500. It also ends the count
        // for damage below 50, where the whole-number step is 0.
        const bool isThere = value >= mValueTarget || amount >= mAmountTarget;
        isThere ? Draw(mValueTarget, mAmountTarget) : Draw(value, amount);
    }

private:
    void Draw(int value, float amount) {
        mValue = value;
        mAmount = amount;
        SetText("//Value", CGameUtility::ConvertNumber(value));
        Need<engine::Slider>("//Fill")->SetValue(amount);
    }

    void ShowFace(const Fighter& fighter) const {
        const auto portrait = CUxButtonCharacter::FindOrTake(Need("//Avatar"));
        portrait->SetEnable(false);
        portrait->SetData(nullptr);
        // An unknown fighter keeps the portrait as SetData(nullptr) left it, but his bar is still
        // shown.
        if (fighter.avatarID.empty()) return;
        portrait->SetAvatar(fighter.avatarID);
        portrait->SetElement(fighter.element);
        portrait->SetQuality(fighter.quality);
        portrait->SetStar(fighter.star);
        if (!fighter.isPet) portrait->SetGrade(fighter.grade);
        portrait->SetLevel(fighter.level);
        portrait->SetPet(fighter.isPet);
    }

    int mValueTarget = 0, mValue = 0;
    float mAmountTarget = 0, mAmount = 0;
};

// Both are defined here because the header merely declares Bar, and the vectors of unique_ptr need
// the whole type to destroy it.
CStatisticalDamagePopup::CStatisticalDamagePopup() = default;
CStatisticalDamagePopup::~CStatisticalDamagePopup() = default;

void CStatisticalDamagePopup::OnInit() {
    mListTeamA = BindBars("Panel/ListCharacterA");
    mListTeamB = BindBars("Panel/ListCharacterB");
    OnTap("Panel/Quit", &CStatisticalDamagePopup::OnClickQuit);
    OnTap("Panel/Share", [] { CClipshareManager::Instance()->ShowSharingModal(); });
}

// The scene decides how many bars there are: one for each child of the list, in the order of the
// children.
CStatisticalDamagePopup::Bars CStatisticalDamagePopup::BindBars(std::string_view list) const {
    Bars bars;
    for (engine::SceneObject* bar : Need(list)->Children()) bars.push_back(std::make_unique<Bar>(bar));
    return bars;
}

void CStatisticalDamagePopup::SetData(std::span<CCharacter* const> teamA,
                                      std::span<CCharacter* const> teamB) {
    const auto read = [](std::span<CCharacter* const> team) {
        Fighters fighters;
        for (const CCharacter* character : team) fighters.emplace_back(*character);
        return fighters;
    };
    Show(read(teamA), read(teamB));
}

void CStatisticalDamagePopup::SetData(const Json& statistics) {
    const auto read = [&](std::string_view team) {
        Fighters fighters;
        const Json* rows = engine::Find(statistics, team);
        // A team that the statistics lack counts as empty, so all its bars are hidden.
        if (!rows) return fighters;
        for (const Json& row : engine::Items(*rows)) fighters.emplace_back(engine::Text(row));
        return fighters;
    };
    Show(read("teamA"), read("teamB"));
}

void CStatisticalDamagePopup::Show(const Fighters& teamA, const Fighters& teamB) const {
    // Both teams share one scale, so that their bars can be compared. A fighter without a bar
    // still counts towards it.
    int most = 0;
    for (const Fighters* team : {&teamA, &teamB})
        for (const Fighter& fighter : *team) most = std::max(most, fighter.damage);

    const auto fill = [most](const Bars& bars, const Fighters& team) {
        for (size_t i = 0; i < bars.size(); ++i) {
            bars[i]->Show(i < team.size());
            if (i < team.size()) bars[i]->LoadData(team[i], most);
        }
    };
    fill(mListTeamA, teamA);
    fill(mListTeamB, teamB);
}

// The time is ignored: the count goes by frames, not by seconds.
void CStatisticalDamagePopup::OnUpdateUx(float) {
    for (const Bars* bars : {&mListTeamA, &mListTeamB})
        for (const std::unique_ptr<Bar>& bar : *bars) bar->UpdateValue();
}

void CStatisticalDamagePopup::OnClickQuit() {
    mAction();
    Close();
}
