/*
 * Finds the pose of a move at a share of its length. PoseAt gets the keys of the move from
 * MoveNamed, which reads them from the book at the first request and keeps them, and blends the
 * two keys around the share. Keys start from the rest pose of the manner, so reading a move calls
 * PoseAt again for "rest"; reading "rest" itself makes no such call, which ends the recursion.
 */
#include "engine/figures/Pose.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Math.h"
#include "engine/Singleton.h"
#include "engine/art/ArtBook.h"

namespace engine {

namespace {

constexpr std::string_view Rest = "rest";

// Set and Lerp both go through this table: a number of Pose that is missing here could not be
// read, and would jump in the middle of a blend.
constexpr std::pair<std::string_view, float Pose::*> Measures[] = {
    {"x", &Pose::x},       {"up", &Pose::up},     {"lean", &Pose::lean},         {"head", &Pose::head},
    {"arm", &Pose::arm},   {"off", &Pose::off},   {"shoulder", &Pose::shoulder}, {"weapon", &Pose::weapon},
    {"legs", &Pose::legs}, {"cape", &Pose::cape}, {"trail", &Pose::trail},       {"aura", &Pose::aura},
    {"ring", &Pose::ring}, {"dash", &Pose::dash}};
constexpr std::pair<std::string_view, std::string_view Pose::*> Names[] = {
    {"face", &Pose::face}, {"over", &Pose::over}, {"circling", &Pose::circling}};

// The book must list keys by rising share: nothing sorts them, and PoseAt searches them by halves.
struct Key {
    float share;
    Pose pose;
};
using Move = std::vector<Key>;

// Those that were read, by their name and manner. Their poses refer to the book, which is older.
struct Moves : Singleton<Moves> {
    Moves() { ArtBook::Find(ArtBook::Section::Moves, Rest); }

    std::unordered_map<std::string, Move> known;
};

// "arm=120"
void Set(Pose& pose, std::string_view word) {
    const size_t sign = word.find('=');
    const std::string_view name = word.substr(0, sign), value = word.substr(sign + 1);
    for (const auto& [known, measure] : Measures) {
        if (known != name) continue;
        pose.*measure = ArtBook::Number(value);
        return;
    }
    for (const auto& [known, drawing] : Names) {
        if (known != name) continue;
        pose.*drawing = value;
        return;
    }
    throw ParseError{Format("unknown word '{0}'", word)};
}

// A key is its share and what differs from the rest pose; behind "and", from the key before it.
Move ReadKeys(std::string_view text, const Pose& rest) {
    Move keys;
    for (const std::string_view key : Split(text, ';')) {
        const std::vector<std::string_view> words = ArtBook::Words(key);
        if (words.empty()) continue;
        Pose pose = rest;
        for (const std::string_view word : std::span(words).subspan(1)) {
            // This replaces the whole pose, so "and" must stand before the words that change it.
            // After "0 arm=10", the key "0.5 and lean=5" has both, while a key "1" is the rest
            // pose again. In the first key "and" is an unknown word.
            if (word == "and" && !keys.empty()) {
                pose = keys.back().pose;
            } else {
                Set(pose, word);
            }
        }
        keys.push_back({ArtBook::Number(words.front()), pose});
    }
    return keys;
}

Move ReadMove(std::string_view name, std::string_view manner) {
    constexpr auto Section = ArtBook::Section::Moves;
    const std::optional<std::string_view> own = ArtBook::Find(Section, Format("{0}.{1}", name, manner));
    const std::optional<std::string_view> common = ArtBook::Find(Section, name);
    if (name == Rest) {
        // The rest of a manner states only how it differs from the first key of the common rest.
        const Move plain = ReadKeys(common.value_or("0"), {});
        return own ? ReadKeys(*own, plain.at(0).pose) : plain;
    }
    // The line for this manner goes before the common one, and a move in neither becomes "rest". A
    // text without a space names another move, which is looked up for the same manner.
    const std::string_view text = own.value_or(common.value_or(Rest));
    const bool isAnotherMove = text.find(' ') == text.npos;
    return isAnotherMove ? ReadMove(text, manner) : ReadKeys(text, PoseAt(Rest, manner, 0));
}

Move ReadOrNone(std::string_view name, std::string_view manner) {
    try {
        return ReadMove(name, manner);
    } catch (const ParseError& error) {
        LogError(Format("The move '{0}.{1}': {2}", name, manner, error.text));
        return {};
    }
}

const Move& MoveNamed(std::string_view name, std::string_view manner) {
    // Every figure asks several times a frame: the key keeps its memory.
    static std::string key;
    key.assign(name).append(".").append(manner);
    std::unordered_map<std::string, Move>& known = Moves::Instance()->known;
    if (const auto found = known.find(key); found != known.end()) return found->second;
    // Reading it may ask for others.
    Move move = ReadOrNone(name, manner);
    // The static key may hold another name by now, since reading a move also asks for the rest
    // pose. A faulty move is kept as an empty one, so it is logged once.
    return known[Format("{0}.{1}", name, manner)] = std::move(move);
}

}  // namespace

// Names cannot be blended, so they change over at half the way.
Pose Lerp(const Pose& from, const Pose& to, float share) {
    Pose pose = share < 0.5f ? from : to;
    for (const auto& [name, measure] : Measures) pose.*measure = Lerp(from.*measure, to.*measure, share);
    return pose;
}

Pose PoseAt(std::string_view move, std::string_view manner, float share) {
    const Move& keys = MoveNamed(move, manner);
    if (keys.empty()) return {};
    // The first key beyond the share. With keys in order it lies truly behind the one before it,
    // so the division below does not meet zero, even where two keys have the same share.
    const auto next = std::ranges::upper_bound(keys, share, {}, &Key::share);
    if (next == keys.begin()) return keys.front().pose;
    if (next == keys.end()) return keys.back().pose;
    const Key& last = *(next - 1);
    const float passed = (share - last.share) / (next->share - last.share);
    // Starts and ends softly: a quarter of the way between two keys counts as 0.25 * 0.25 * 2.5 =
    // 0.156.
    return Lerp(last.pose, next->pose, passed * passed * (3 - 2 * passed));
}

bool Dashes(std::string_view move, std::string_view manner) {
    return std::ranges::any_of(MoveNamed(move, manner), [](const Key& key) { return key.pose.dash != 0; });
}

}  // namespace engine
