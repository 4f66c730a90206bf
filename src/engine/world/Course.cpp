/*
 * Parses the words of an effect's moves into a list of keys, once, and blends between neighbouring
 * keys for the second that is asked. The constructor fills the list through ReadKeys and notes
 * where a repetition starts; At changes nothing. Keys must be written in rising order of time,
 * since At does a binary search and nothing here sorts them.
 */
#include "engine/world/Course.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/art/ArtBook.h"

namespace engine {

namespace {

constexpr std::pair<std::string_view, float Course::Key::*> Measures[] = {
    {"x", &Course::Key::x},       {"up", &Course::Key::up},     {"ahead", &Course::Key::ahead},
    {"size", &Course::Key::size}, {"turn", &Course::Key::turn}, {"shown", &Course::Key::shown}};

constexpr std::pair<std::string_view, bool Course::Key::*> Manners[] = {
    {"fast", &Course::Key::fast}, {"soft", &Course::Key::soft}, {"again", &Course::Key::again}};

// "up=300"
void Set(Course::Key& key, std::string_view word) {
    const size_t sign = word.find('=');
    for (const auto& [name, measure] : Measures) {
        // A measure without its sign, such as a bare "up", is passed over here and ends as an
        // unknown word.
        if (name != word.substr(0, sign) || sign == word.npos) continue;
        key.*measure = ArtBook::Number(word.substr(sign + 1));
        return;
    }
    for (const auto& [name, manner] : Manners) {
        if (name != word) continue;
        key.*manner = true;
        return;
    }
    throw ParseError{Format("unknown word '{0}'", word)};
}

std::vector<Course::Key> ReadKeys(std::string_view text) {
    std::vector<Course::Key> keys;
    for (const std::string_view part : Split(text, ';')) {
        const std::vector<std::string_view> words = ArtBook::Words(part);
        if (words.empty()) continue;
        Course::Key key;
        for (const std::string_view word : std::span(words).subspan(1)) {
            if (word == "and" && !keys.empty()) {
                // The copy replaces the whole key, so words before "and" are lost. The manners are
                // cleared because they tell how one key is reached, and the copied second is
                // overwritten below.
                key = keys.back();
                for (const auto& [name, manner] : Manners) key.*manner = false;
            } else {
                Set(key, word);
            }
        }
        key.second = ArtBook::Number(words.front());
        keys.push_back(key);
    }
    return keys;
}

float Eased(float passed, const Course::Key& next) {
    if (next.fast) return passed * passed;
    if (next.soft) return passed * (2 - passed);
    return passed * passed * (3 - 2 * passed);
}

}  // namespace

Course::Course(std::string_view words) {
    try {
        mKeys = ReadKeys(words);
        const auto again = std::ranges::find(mKeys, true, &Key::again);
        // On the last key "again" has no effect: a round of no length would leave At with a
        // remainder by zero.
        if (again != mKeys.end() && again->second < mKeys.back().second) mRound = again->second;
    } catch (const ParseError& error) {
        LogError(Format("The moves '{0}': {1}", words, error.text));
    }
}

Course::Key Course::At(float seconds) const {
    if (mKeys.empty()) return {};
    const float end = mKeys.back().second;
    // With a last key at 1 and a round from .2, second 1.3 becomes .2 + .3 = .5.
    if (mRound >= 0 && seconds > end) seconds = mRound + std::fmod(seconds - end, end - mRound);
    const auto next = std::ranges::upper_bound(mKeys, seconds, {}, &Key::second);
    if (next == mKeys.begin()) return mKeys.front();
    if (next == mKeys.end()) return mKeys.back();
    // The search gives from.second <= seconds < to.second, so the divisor is above zero even where
    // two keys share a second.
    const Key &from = *(next - 1), &to = *next;
    const float share = Eased((seconds - from.second) / (to.second - from.second), to);
    Key key;
    for (const auto& [name, measure] : Measures) key.*measure = Lerp(from.*measure, to.*measure, share);
    return key;
}

}  // namespace engine
