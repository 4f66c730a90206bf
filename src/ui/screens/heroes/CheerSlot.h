#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

class ZCharacter;
class ZCharacterInfo;
struct ZCheerSlotInfo;

// One of a hero's places for somebody who cheers, as it stands now.
struct CheerSlot {
    enum class Status { NotAvailable, EnoughLv, NotEnoughLv, Equiped };
    // A stat that the cheering raises, in the player's words: "Evasion", "0.4", "%".
    struct Bonus {
        std::string label, value, unit;
    };
    static constexpr int Count = 4;

    // Numbers begin at 1. None when the hero has no such slot.
    static std::optional<CheerSlot> Of(std::shared_ptr<ZCharacter> hero, int number);

    // Of the one who cheers; 1 while the player does not have him.
    int Star() const;
    std::vector<Bonus> BonusesAt(int star) const;
    // A line each, beginning with `sign`.
    std::string BonusLines(int star, std::string_view sign) const;

    std::shared_ptr<ZCharacter> character;                // who is cheered
    std::shared_ptr<const ZCharacterInfo> characterInfo;  // who cheers
    std::shared_ptr<ZCharacter> cheerHero;                // the same, if the player has him
    std::shared_ptr<const ZCheerSlotInfo> cheerSlotInfo;
    Status CheerStatus = Status::NotAvailable;
};
