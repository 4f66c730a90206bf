#include "engine/Text.h"
#include "engine/templates/TemplateEntry.h"

namespace engine {

namespace {

struct StateAction {
    std::string_view word;
    AnimatorAction::Kind kind;
};
constexpr StateAction StateActions[] = {{"show", AnimatorAction::Kind::Show},
                                        {"hide", AnimatorAction::Kind::Hide},
                                        {"fadein", AnimatorAction::Kind::FadeIn},
                                        {"fadeout", AnimatorAction::Kind::FadeOut}};

constexpr std::string_view OtherStateWords[] = {"loop", "then", "when", "at"};

const StateAction* FindStateAction(std::string_view word) {
    const auto found = std::ranges::find(StateActions, word, &StateAction::word);
    return found == std::end(StateActions) ? nullptr : found;
}

// Goes through the words of one line.
class StateLine {
public:
    explicit StateLine(std::string_view line) {
        for (const std::string_view word : Split(line, ' ')) {
            if (!word.empty()) mWords.push_back(word);
        }
    }

    bool Ends() const { return mNext == mWords.size(); }
    std::string_view Word() { return Ends() ? std::string_view() : mWords[mNext++]; }
    std::optional<float> Number() {
        const std::optional<float> number = Ends() ? std::nullopt : ParseNumber<float>(mWords[mNext]);
        if (number) ++mNext;
        return number;
    }
    // Everything before the next word that means something here: names may hold blanks.
    std::string Name() {
        std::string name;
        while (!Ends() && !IsKeyword(mWords[mNext])) name += (name.empty() ? "" : " ") + std::string(Word());
        return name;
    }

private:
    static bool IsKeyword(std::string_view word) {
        return FindStateAction(word) || std::ranges::find(OtherStateWords, word) != std::end(OtherStateWords);
    }

    std::vector<std::string_view> mWords;
    size_t mNext = 0;
};

bool ReadEvent(StateLine& line, AnimatorState& state) {
    const std::optional<float> second = line.Number();
    const std::string_view operation = line.Word();
    if (!second || operation.empty()) return false;
    state.events.push_back({*second, std::string(operation), line.Name()});
    return true;
}

bool ReadRule(StateLine& line, AnimatorState& state) {
    const std::string rule = line.Name();
    const size_t equals = rule.find('=');
    if (equals == rule.npos) {
        state.rules.push_back({rule, 1});
        return !rule.empty();
    }
    const std::optional<float> value = ParseNumber<float>(std::string_view(rule).substr(equals + 1));
    state.rules.push_back({std::string(Trim(std::string_view(rule).substr(0, equals))), value.value_or(0)});
    return value.has_value();
}

}  // namespace

AnimatorState ReadAnimatorState(std::string_view name, std::string_view text,
                                std::vector<std::string>& mistakes) {
    AnimatorState state{.name = std::string(name)};
    StateLine line(text);
    const std::optional<float> seconds = line.Number();
    if (!seconds) mistakes.push_back("a state begins with its seconds: '" + std::string(text) + "'");
    state.seconds = seconds.value_or(0);
    while (!line.Ends()) {
        const std::string_view word = line.Word();
        bool good = true;
        if (const StateAction* action = FindStateAction(word)) {
            state.actions.push_back({action->kind, line.Name()});
        } else if (word == "loop") {
            state.loops = true;
        } else if (word == "then") {
            state.next = line.Name();
            good = !state.next.empty();
        } else if (word == "at") {
            good = ReadEvent(line, state);
        } else if (word == "when") {
            good = ReadRule(line, state);
        } else {
            Suggestion suggestion(word);
            for (const std::string_view one : OtherStateWords) suggestion.Consider(one);
            for (const StateAction& one : StateActions) suggestion.Consider(one.word);
            mistakes.push_back("unknown word '" + std::string(word) + "'" + suggestion.Text());
            line.Name();  // what belonged to it
        }
        if (!good)
            mistakes.push_back("'" + std::string(word) + "' lacks something: '" + std::string(text) + "'");
    }
    constexpr float ShortestLoop = 0.01f;
    if (state.loops && state.seconds > 0 && state.seconds < ShortestLoop) {
        mistakes.push_back("too short to loop: '" + std::string(text) + "'");
        state.loops = false;
    }
    return state;
}

}  // namespace engine
