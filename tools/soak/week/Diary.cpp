/*
 * Keeps a table with a line for each subject and an entry for each day. EndDay turns the day's
 * tally and the running totals of the purses into entries, Write files them, and Print sets them
 * out in the order in which the lines first appeared.
 */
#include "Diary.h"

#include "engine/Text.h"
#include "model/profile/ZUserProfile.h"

#include <fmt/format.h>

void Diary::EndDay(const Newcomer::Tally& tally, double minutes, const Purses& purses) {
    std::vector<std::string> done;
    for (const auto& [deed, times] : tally.deeds) {
        done.push_back(fmt::format("{} {}", deed, times));
        // Summed over all days, while the list above holds this day's deeds only.
        mDeeds[deed] += times;
    }
    Write("minutes", fmt::format("{:.0f}", minutes));
    Write("level", fmt::format("{}", ZUserProfile::Instance()->Level()));
    Write("node", fmt::format("{}", Newcomer::LastNodeWon()));
    // Searched with find, because operator[] would add the deed with a count of 0, and Tells would
    // then report it.
    const auto elites = mDeeds.find("elite won");
    Write("elites won", fmt::format("{}", elites == mDeeds.end() ? 0 : elites->second));
    Write("longest node", fmt::format("{:.0f} min", tally.longestNodeSeconds / 60));
    Write("power", fmt::format("{}", Newcomer::PartyPower()));
    for (const auto& [currency, purse] : purses.All()) {
        // Purses hold totals, so a day is the difference: 800 earned after 500 the day before
        // gives +300.
        const Purses::Purse& before = mPurses[currency];
        Write(currency, fmt::format("+{} -{}", purse.earned - before.earned, purse.spent - before.spent));
    }
    // Only after the loop, which still needs the day before.
    mPurses = purses.All();
    // The day's number is the count of level entries, so the level must be written first.
    fmt::print("Day {}, level {}: {}\n", mEntries["level"].size(), mEntries["level"].back(),
               engine::Join(done, ", "));
    std::fflush(stdout);
}

// Compares beginnings: "elite" also finds "elite won".
bool Diary::Tells(std::string_view deed) const {
    return std::ranges::any_of(mDeeds, [&](const auto& done) { return done.first.starts_with(deed); });
}

void Diary::Print() const {
    for (const std::string& line : mLines) {
        const std::vector<std::string>& entries = mEntries.at(line);
        // Leaves out a currency that never moved. The text has to match what EndDay writes.
        if (std::ranges::count(entries, "+0 -0") == std::ssize(entries)) continue;
        fmt::print("{:<15}", line);
        for (const std::string& entry : entries) fmt::print("{:>16}", entry);
        // Only currencies have a purse; their lines end with what it held at the last EndDay.
        const auto purse = mPurses.find(line);
        if (purse != mPurses.end()) fmt::print("   = {}", purse->second.holds);
        fmt::print("\n");
    }
    std::fflush(stdout);
}

void Diary::Write(const std::string& line, const std::string& entry) {
    std::vector<std::string>& entries = mEntries[line];
    if (entries.empty()) mLines.push_back(line);
    entries.push_back(entry);
}
