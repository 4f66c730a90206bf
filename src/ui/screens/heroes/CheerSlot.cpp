/*
 * Works out how one of a hero's cheering places stands and what the one who cheers gives. Of joins
 * the table rows with the player's own characters; BonusesAt then reads the stats at a star, and
 * BonusLines turns them into text. CheerStatus is set once, so a slot has to be made anew after
 * the hero's level or team changes.
 */
#include "ui/screens/heroes/CheerSlot.h"

#include "core/ZTextHelper.h"
#include "model/heroes/CheerRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/skills/CAbility.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"

using VORN::EEntityDataFields;

std::optional<CheerSlot> CheerSlot::Of(std::shared_ptr<ZCharacter> hero, int number) {
    CDataManager* tables = CDataManager::Instance();
    const std::vector<std::string> team = tables->GetListCheerTeamID(hero->_ID());
    // A number of 0 gives -1, which becomes the largest size_t and fails the range check below
    // like any number past the team.
    const auto index = static_cast<size_t>(number - 1);
    if (index >= team.size()) return std::nullopt;
    CheerSlot slot{hero, tables->GetCharacterInfo(team[index]), Me().GetCharacter(team[index]),
                   tables->GetCheerSlotInfo(number)};
    if (!slot.characterInfo || !slot.cheerSlotInfo) return std::nullopt;

    // A filled place counts as Equiped whatever the level. Otherwise the hero's level matters only
    // if the player has the one who cheers; without him the status stays NotAvailable.
    if (index < hero->ListCheerTeam().size() && hero->ListCheerTeam()[index]) {
        slot.CheerStatus = Status::Equiped;
    } else if (slot.cheerHero) {
        slot.CheerStatus =
            hero->Level() >= slot.cheerSlotInfo->Level ? Status::EnoughLv : Status::NotEnoughLv;
    }
    return slot;
}

int CheerSlot::Star() const { return cheerHero ? cheerHero->Star() : 1; }

std::vector<CheerSlot::Bonus> CheerSlot::BonusesAt(int star) const {
    CDataManager* tables = CDataManager::Instance();
    std::vector<Bonus> bonuses;
    for (const EEntityDataFields field : tables->GetBonusAttribute(characterInfo->_ID())) {
        if (field == EEntityDataFields::None) continue;
        const std::string name = engine::EnumName(field);
        // With a scale of 100, a table amount of 0.004 is shown as 0.4.
        const float value =
            static_cast<float>(tables->GetAttributeScale(name)) * tables->GetAttribute(field, star);
        const bool isChance = ZCore::ZTextHelper::Contains(name, "Chance");
        bonuses.push_back({CAbility::GetFieldLocalize(field), engine::ToText(value), isChance ? "%" : ""});
    }
    return bonuses;
}

std::string CheerSlot::BonusLines(int star, std::string_view sign) const {
    std::vector<std::string> lines;
    for (const Bonus& bonus : BonusesAt(star)) {
        lines.push_back(engine::Format("{0}{1}{2} {3}", sign, bonus.value, bonus.unit, bonus.label));
    }
    return engine::Join(lines, "\n");
}
