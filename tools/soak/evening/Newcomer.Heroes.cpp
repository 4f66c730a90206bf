/*
 * Spends what the player has on his heroes and pets. TendCompany summons on both tabs, then takes
 * the first rows of each through potions, equipment, promotion, stars, skills and cheer. What is
 * done goes into the tally as a deed, and comparing the deeds before and after tells whether the
 * company grew.
 */
#include "Newcomer.h"

#include "engine/Text.h"
#include "engine/scene/SceneObject.h"
#include "support/Sight.h"

using engine::Format;

namespace {

constexpr int SkillSlots = 5;
// At a visit, so that the points last for all.
constexpr int StepsOfSkill = 2;

struct Kind {
    const char* tab;
    size_t places;
};
constexpr Kind Kinds[] = {{"TabHero", 3}, {"TabPet", 2}};

// Their points come by themselves, whatever he has won.
Newcomer::Deeds WithoutSkills(Newcomer::Deeds deeds) {
    deeds.erase("skill");
    return deeds;
}

}  // namespace

bool Newcomer::TendCompany() {
    // A copy, because the steps below go on counting in mTally. One more potion is enough to make
    // the maps differ; a raised skill is not.
    const Deeds before = WithoutSkills(mTally.deeds);
    Press("Dock/Heroes");
    for (const Kind& kind : Kinds) Press(kind.tab).Summon();
    // The strongest stand at the top once a list is filled again.
    for (const auto& [tab, places] : Kinds) {
        Press(tab);
        // Names are kept instead of scene objects, since tending leaves the list and each one is
        // opened again by name.
        std::vector<std::string> names = NamesWith("Icon");
        // The minimum matters: with one pet and two places, a plain resize would add an empty
        // name.
        names.resize(std::min(names.size(), places));
        for (const std::string& name : names) Tend(name);
    }
    GoHome();
    return WithoutSkills(mTally.deeds) != before;
}

std::vector<std::string> Newcomer::NamesWith(std::string_view part) {
    std::vector<std::string> names;
    for (const engine::SceneObject* shown : Sight::Find(Format("Characters/{0}", part)))
        names.push_back(Sight::TextOf(*shown->Parent()->FindChild("Name")));
    return names;
}

void Newcomer::Summon() {
    constexpr int MostAtOnce = 20;
    // The limit ends the visit even if the frame that marks a summon never goes away.
    for (int hero = 0; hero < MostAtOnce; ++hero) {
        // Each fills the list again, and may bring another one into view.
        const std::vector<std::string> names = NamesWith("FX_MaskBorder");
        if (names.empty()) return;
        Press("Characters/" + names.front()).Press("Yes").Note("summon");
        mHasNewFaces = true;
    }
}

void Newcomer::Open(const std::string& name) {
    Press("Characters/" + name);
    if (!Sees("Board_Equip")) Press("EQUIP");
}

// Begins at the list and has to end there, or the next name could not be pressed.
void Newcomer::Tend(const std::string& name) {
    Open(name);
    // mLevel was read in the village, so potions raise nobody above the player's own level as last
    // seen there.
    GivePotions(name, mLevel);
    EquipAndPromote();
    AddStars();
    if (!Sees("SKILL/Locked")) RaiseSkills();
    if (Sees("CHEER/Notification")) FindCheer();
    Press("HUDBack");
}

void Newcomer::GivePotions(const std::string& name, int level) {
    if (Number("LEVEL") >= level) return;
    Press("ExpBar/Add");
    if (!Sees("Scroll/" + name)) Press("PETS");
    // The row is found through the name it shows, two levels above the label; its own name then
    // leads to the level and takes the taps.
    const std::string row = "Scroll/" + Find("Scroll/" + name)->Parent()->Parent()->Name();
    for (const std::string potion : {"GridExp/pot_001_01", "GridExp/pot_001_02"}) {
        const auto isThirsty = [&] { return Number(row + "/Lv") < level; };
        const auto hasSome = [&] { return Sees(potion) && Number(potion + "/Text") > 0; };
        // One press picks the potion, then each tap on the row gives one. Level and stock are read
        // again before every tap, so the second kind is touched only if the first was not enough.
        if (isThirsty() && hasSome()) Press(potion);
        while (isThirsty() && hasSome() && !testing::Test::HasFailure()) {
            Tap(row);
            Note("potion");
        }
    }
    Press("Exit");
}

// "Equip all" also crafts what it can.
void Newcomer::EquipAndPromote() {
    const auto equip = [this] {
        if (Sees("EquipAll")) Press("EquipAll").Press("Yes").Note("equip");
    };
    equip();
    if (!Sees("EvolveGrade/Due")) return;
    Press("FXEvolveGrade").Press("Confirm").Note("grade");
    // Once more, as the button may show again after the promotion.
    equip();
}

void Newcomer::AddStars() {
    if (Sees("EvolveQuality/Due"))
        Press("FXEvolveQuality").Press("Board/EvolveQuality").Press("Confirm").Note("quality");
    if (Sees("EvolveStar/Due")) Press("FXEvolveStar").Press("Confirm").Note("star");
}

void Newcomer::RaiseSkills() {
    Press("SKILL");
    for (int slot = 0; slot < SkillSlots; ++slot) {
        const std::string row = Format("Skill_{0}", slot);
        const auto canRaise = [&] {
            return Sees(row + "/Enable") && Number("Remain") > 0 && Number("Coin") >= Number(row + "/Price");
        };
        // Two steps for each slot before the next one's turn: if coins allow, five points give the
        // first two slots two each and the third slot one.
        for (int step = 0; step < StepsOfSkill && canRaise(); ++step) {
            Tap(row + "/Enable");
            Note("skill");
        }
    }
}

void Newcomer::FindCheer() {
    Press("CHEER");
    if (!Sees("HeroCheer/EnoughLv")) return;
    Press("HeroCheer/EnoughLv");
    // When the coins fall short he closes the offer and notes nothing.
    if (Number("Coin") < Number("Price/Value")) {
        Press("CancelBtn");
    } else {
        Press("EquipBtn").Note("cheer");
    }
}
