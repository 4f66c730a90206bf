/*
 * Cuts a text into lines that fit a width and returns them as byte ranges into that text.
 * BreakLines splits at line feeds and hands each written line to a LineBreaker, which adds one
 * unbreakable piece after another and ends the line before a piece that no longer fits. A piece
 * wider than a whole line is broken between its characters. Blanks at a line's end count neither
 * in its range nor in its width.
 */
#include "engine/Utf8.h"
#include "engine/widgets/Markup.h"

namespace engine {

namespace {

bool IsBlank(char letter) { return letter == ' ' || letter == '\t'; }

// Characters that stand for themselves, without blanks between words.
bool IsIdeograph(char32_t code) {
    // Korean syllables, from 0xAC00 on, are in none of these ranges, so Korean breaks only at
    // blanks.
    return (code >= 0x2E80 && code <= 0x9FFF) || (code >= 0xF900 && code <= 0xFAFF) ||
           (code >= 0xFF00 && code <= 0xFFEF) || code >= 0x20000;
}

// No line begins with them.
bool ClosesPhrase(char32_t code) {
    constexpr std::u32string_view Closing = U"!%),.:;?]’”—…、。〉》」』】〕！％），．：；？］｝";
    return Closing.find(code) != Closing.npos;
}

// No line ends with them.
bool OpensPhrase(char32_t code) {
    constexpr std::u32string_view Opening = U"([‘“〈《「『【〔（［｛";
    return Opening.find(code) != Opening.npos;
}

// Alone in the last line it would look lost.
bool IsLastCharacter(std::string_view rest) {
    size_t end = FirstCharacter(rest).bytes;
    // Closing marks do not count as company: "字。" is still a single last character.
    while (end < rest.size() && ClosesPhrase(FirstCharacter(rest.substr(end)).code))
        end += FirstCharacter(rest.substr(end)).bytes;
    return end == rest.size();
}

// How much of the text's beginning stays together, with the blanks behind it.
size_t PieceLength(std::string_view text) {
    // 0 means no character yet; it is neither an ideograph nor an opening mark.
    char32_t last = 0;
    for (size_t next = 0; next < text.size();) {
        const Utf8Character letter = FirstCharacter(text.substr(next));
        // `next > 0` gives each piece at least one character, without which Add would never
        // advance. "中文abc def" comes apart as "中", "文", "abc " and "def".
        const bool nextToIdeograph = next > 0 && (IsIdeograph(last) || IsIdeograph(letter.code));
        const bool keepsTogether = OpensPhrase(last) || ClosesPhrase(letter.code) || IsBlank(text[next]) ||
                                   IsLastCharacter(text.substr(next));
        if (nextToIdeograph && !keepsTogether) return next;
        last = letter.code;
        next += letter.bytes;
        if (IsBlank(text[next - 1])) {
            while (next < text.size() && IsBlank(text[next])) ++next;
            return next;
        }
    }
    return text.size();
}

std::string_view WithoutBlanks(std::string_view text) {
    while (!text.empty() && IsBlank(text.back())) text.remove_suffix(1);
    return text;
}

class LineBreaker {
public:
    LineBreaker(std::string_view text, const TextStyle& style, float width)
        : mText(text), mStyle(style), mWidth(width) {}

    // One line as it is written.
    void Add(size_t begin, size_t end) {
        mBegin = begin;
        mUsed = 0;
        size_t at = begin;
        while (at < end) {
            const size_t next = at + PieceLength(mText.substr(at, end - at));
            // Measured without the blanks behind it, which may hang over the edge.
            const float needed = Measure(at, next);
            // The blanks do count once another piece follows: a word of 60 with a blank of 8
            // leaves no room for 35 in 100. An unused line is not ended, or an empty one would
            // come first.
            if (mUsed > 0 && mUsed + needed > mWidth) EndLine(at);
            if (needed > mWidth) {
                AddLongPiece(at, next);
            } else {
                mUsed += TextWidth(mText.substr(at, next - at), mStyle);
            }
            at = next;
        }
        // Runs even when nothing was added, so an empty written line keeps its place.
        EndLine(end);
    }

    std::vector<TextLine> lines;

private:
    float Measure(size_t begin, size_t end) const {
        return TextWidth(WithoutBlanks(mText.substr(begin, end - begin)), mStyle);
    }
    void EndLine(size_t end) {
        const size_t length = WithoutBlanks(mText.substr(mBegin, end - mBegin)).size();
        lines.push_back({mBegin, mBegin + length, Measure(mBegin, end)});
        // The next line starts behind the blanks that were cut off, so they belong to neither
        // line.
        mBegin = end;
        mUsed = 0;
    }
    void AddLongPiece(size_t at, size_t end) {
        while (at < end) {
            const size_t next = at + FirstCharacter(mText.substr(at)).bytes;
            const float letter = TextWidth(mText.substr(at, next - at), mStyle);
            // Takes at least one letter per line, however narrow: letters of 10 in a width of 25
            // go two by two. Blanks never start a line here.
            if (mUsed > 0 && mUsed + letter > mWidth && !IsBlank(mText[at])) EndLine(at);
            mUsed += letter;
            at = next;
        }
    }

    std::string_view mText;
    const TextStyle& mStyle;
    float mWidth;
    size_t mBegin = 0;
    float mUsed = 0;
};

}  // namespace

std::vector<TextLine> BreakLines(std::string_view text, const TextStyle& style, float width) {
    // Sums of widths must not break a line that was measured as a whole.
    LineBreaker breaker(text, style, width + 0.5f);
    // `<=` gives an empty text one line, and "a\n" a second, empty one.
    for (size_t begin = 0; begin <= text.size();) {
        const size_t end = std::min(text.find('\n', begin), text.size());
        breaker.Add(begin, end);
        begin = end + 1;
    }
    return std::move(breaker.lines);
}

}  // namespace engine
