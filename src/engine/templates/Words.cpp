#include "engine/templates/Words.h"

#include "engine/Text.h"
#include "engine/drawing/Palette.h"
#include "engine/templates/Kinds.h"

#include <numeric>
#include <optional>

namespace engine {

namespace {

constexpr float LargestSide = 16384;

struct FlowWord {
    std::string_view word;
    Flow flow;
};
constexpr FlowWord FlowWords[] = {{"row", Flow::Row}, {"column", Flow::Column}, {"grid", Flow::Grid}};

struct FlagWord {
    std::string_view word;
    uint16_t flag;
};
constexpr FlagWord FlagWords[] = {
    {"top", Words::Top},     {"bottom", Words::Bottom}, {"left", Words::Left},     {"right", Words::Right},
    {"cover", Words::Cover}, {"hidden", Words::Hidden}, {"tight", Words::Tight},   {"inset", Words::Inset},
    {"lit", Words::Lit},     {"frame", Words::Frame},   {"strike", Words::Strike}, {"world", Words::World},
    {"shown", Words::Shown},
};

template <class Entry, size_t N>
const Entry* FindWord(const Entry (&table)[N], std::string_view word) {
    const auto found = std::find_if(table, table + N, [&](const Entry& one) { return one.word == word; });
    return found == table + N ? nullptr : found;
}

// "352x352", or "860x" for the width alone.
bool ReadSize(std::string_view word, Words& words) {
    const size_t cross = word.find('x');
    if (cross == word.npos) return false;
    const std::optional<float> width = ParseNumber<float>(word.substr(0, cross));
    const std::string_view rest = word.substr(cross + 1);
    const std::optional<float> height = rest.empty() ? 0.0f : ParseNumber<float>(rest);
    if (!width || !height || *width <= 0 || *height < 0) return false;
    if (std::max(*width, *height) > LargestSide) return false;
    words.width = *width;
    words.height = *height;
    return true;
}

bool ReadWord(std::string_view word, Words& words) {
    if (const auto kind = std::ranges::find(KindRows(), word, &KindRow::word); kind != KindRows().end()) {
        words.kind = kind->kind;
    } else if (const FlowWord* flow = FindWord(FlowWords, word)) {
        words.flow = flow->flow;
    } else if (const FlagWord* flag = FindWord(FlagWords, word)) {
        words.flags |= flag->flag;
    } else if (const std::optional<Color> color = Palette::Named(word)) {
        words.color = *color;
        words.colored = true;
        if (word == "dark") words.flags |= Words::Dark;
    } else {
        return ReadSize(word, words);
    }
    return true;
}

std::string Unknown(std::string_view word) {
    Suggestion suggestion(word);
    for (const KindRow& one : KindRows()) suggestion.Consider(one.word);
    for (const FlowWord& one : FlowWords) suggestion.Consider(one.word);
    for (const FlagWord& one : FlagWords) suggestion.Consider(one.word);
    for (const Palette::ColorWord& one : Palette::Words()) suggestion.Consider(one.word);
    return "unknown word '" + std::string(word) + "'" + suggestion.Text();
}

// Letters to add, drop or change until one word is the other; two swapped neighbours count once.
size_t WordDistance(std::string_view a, std::string_view b) {
    std::vector<size_t> before, row(b.size() + 1), next(b.size() + 1);
    std::iota(row.begin(), row.end(), 0u);
    for (size_t i = 1; i <= a.size(); ++i) {
        next[0] = i;
        for (size_t j = 1; j <= b.size(); ++j) {
            next[j] = std::min({row[j] + 1, next[j - 1] + 1, row[j - 1] + (a[i - 1] != b[j - 1])});
            if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1]) {
                next[j] = std::min(next[j], before[j - 2] + 1);
            }
        }
        before = std::exchange(row, next);
    }
    return row.back();
}

}  // namespace

void Words::Add(const Words& more) {
    if (more.kind != Kind::Plain) kind = more.kind;
    if (more.flow != Flow::Lines) flow = more.flow;
    if (more.Is(Edges)) flags &= static_cast<uint16_t>(~Edges);
    if (more.Is(Shown)) flags &= static_cast<uint16_t>(~Hidden);
    flags |= more.flags;
    if (more.width > 0) {
        if (kind == Kind::Cell) markedFor = std::max(width, markedFor);
        width = more.width;
        height = more.height;
    }
    if (more.colored) color = more.color;
    colored |= more.colored;
    for (std::string Words::*text : {&Words::icon, &Words::caption, &Words::rows}) {
        if (!(more.*text).empty()) this->*text = more.*text;
    }
}

Words ReadWords(std::string_view line, std::vector<std::string>& mistakes) {
    Words words;
    const size_t caption = line.starts_with("= ") ? 0 : line.find(" = ");
    if (caption != line.npos) {
        words.caption = Trim(line.substr(line.find('=', caption) + 1));
        line = line.substr(0, caption);
    }
    const std::vector<std::string_view> all = Split(line, ' ');
    for (size_t i = 0; i < all.size(); ++i) {
        const std::string_view word = all[i];
        if (word.empty()) continue;
        if (word == "of" && i > 0 && all[i - 1] == "list" && i + 1 < all.size()) {
            words.rows = all[++i];
        } else if (word.front() == '@') {
            words.icon = word.substr(1);
        } else if (std::isupper(static_cast<unsigned char>(word.front()))) {
            words.base = word;
        } else if (!ReadWord(word, words)) {
            mistakes.push_back(Unknown(word));
        }
    }
    return words;
}

void Suggestion::Consider(std::string_view name) {
    const size_t distance = WordDistance(mWrong, name);
    // A short word is not meant by one that shares hardly a letter.
    if (distance >= mDistance || distance * 2 >= std::max(mWrong.size(), name.size())) return;
    mDistance = distance;
    mBest = name;
}

std::string Suggestion::Text() const { return mBest.empty() ? "" : ", did you mean '" + mBest + "'?"; }

}  // namespace engine
