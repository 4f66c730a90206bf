/*
 * Checks and masks forbidden phrases in player texts, and puts together random names. Both word
 * lists are read from their files on first use and then kept. Checking only searches a lowered
 * copy, whereas masking searches a normalised copy and maps each hit back to the original
 * sentence, so the text around it keeps its capitals and blanks.
 */
#include "tables/CDataManager.h"

#include "core/ZTextHelper.h"
#include "engine/Random.h"
#include "engine/Utf8.h"
#include "model/Reading.h"
#include "tables/ConfigFile.h"

using engine::Length16;

namespace {

// What is left beside a forbidden word is only searched when it is longer.
constexpr int LongestHarmlessRest = 3;

// A sentence in small letters and with single blanks, and where in the sentence each of its bytes stands.
struct SearchText {
    explicit SearchText(std::string_view sentence) {
        for (size_t place = 0; place < sentence.size();) {
            const std::string_view letter =
                sentence.substr(place, engine::FirstCharacter(sentence.substr(place)).bytes);
            if (letter != " " || !text.ends_with(' ')) text += engine::ToLower(letter);
            // New bytes get the place of the letter they came from, even if lowering changed their
            // number; a skipped blank adds none. "Ab  c" gives the text "ab c" with places 0, 1,
            // 2, 4.
            places.resize(text.size(), place);
            place += letter.size();
        }
        // One place more than the text has bytes, so a phrase that ends the sentence still has an
        // end to look up.
        places.push_back(sentence.size());
    }

    std::string text;
    std::vector<size_t> places;
};

// A star for each letter; blanks stay.
std::string MaskOf(std::string_view phrase) {
    std::vector<std::string> words;
    for (const std::string_view word : engine::Split(phrase, ' ')) words.emplace_back(Length16(word), '*');
    return engine::Join(words, " ");
}

// Masks the first listed phrase that occurs, then treats the text on either side the same way.
// With "bad" forbidden, "so bad, very BAD" becomes "so ***, very ***"; "so " is short enough to
// skip the search.
std::string Masked(std::string_view sentence, const std::vector<std::string>& forbidden) {
    const auto maskedRest = [&forbidden](std::string_view rest) {
        return Length16(rest) > LongestHarmlessRest ? Masked(rest, forbidden) : std::string(rest);
    };
    const SearchText search(sentence);
    for (const std::string& phrase : forbidden) {
        // Phrases are compared as they stand with lowered text, so the list has to be in small
        // letters.
        const size_t found = search.text.find(phrase);
        if (found == std::string::npos) continue;
        // The mask is built from the phrase, so a run of blanks inside the hit shrinks to one.
        return maskedRest(sentence.substr(0, search.places[found])) + MaskOf(phrase) +
               maskedRest(sentence.substr(search.places[found + phrase.size()]));
    }
    return std::string(sentence);
}

}  // namespace

void CDataManager::LoadForbidenName() {
    if (mForbiddenTexts) return;
    const engine::SharedJson list = ConfigFile::Read("Configs/Database/ForbiddenName");
    // The list stays unset after a failure, so the next call reads the file again.
    if (!list || !engine::IsList(*list)) return;
    mForbiddenTexts = Reading::TextsOfList(*list);
    // An empty entry would be found in every text.
    std::ranges::replace(*mForbiddenTexts, std::string(), std::string("fuck"));
}

bool CDataManager::CheckForbiddenText(std::string_view sentence) {
    // A name made only of blanks is refused before the list is needed. An empty sentence does not
    // start with a blank and goes on to the search.
    if (sentence.starts_with(' ') && engine::Trim(sentence).empty()) return true;
    LoadForbidenName();
    const std::string lowered = engine::ToLower(sentence);
    const auto isInIt = [&lowered](const std::string& phrase) {
        return ZCore::ZTextHelper::Contains(lowered, phrase);
    };
    // Without a list nothing is forbidden.
    return mForbiddenTexts && std::ranges::any_of(*mForbiddenTexts, isInIt);
}

std::string CDataManager::ConvertForbiddenText(std::string_view sentence) {
    LoadForbidenName();
    return mForbiddenTexts ? Masked(sentence, *mForbiddenTexts) : std::string(sentence);
}

void CDataManager::LoadRandomNameDB() {
    if (mRandomNameDB) return;
    // Set before the file is read, because GetRandomName dereferences it unchecked. A missing file
    // therefore gives an empty name and is not tried again.
    mRandomNameDB.emplace();
    const engine::SharedJson parts = ConfigFile::Read("Configs/Database/RandomNamePool");
    if (!parts) return;
    for (const auto& [name, pieces] : engine::Members(*parts))
        mRandomNameDB->push_back(Reading::TextsOfList(pieces));
}

std::string CDataManager::GetRandomName() {
    LoadRandomNameDB();
    std::string name;
    for (const std::vector<std::string>& pieces : *mRandomNameDB) {
        if (pieces.empty()) continue;
        name += pieces[static_cast<size_t>(engine::Random(0, static_cast<int>(pieces.size())))];
        // Lists are compared by address, since two of them may hold equal texts. The last one gets
        // no blank after it.
        if (&pieces != &mRandomNameDB->back()) name += ' ';
    }
    return name;
}
