#pragma once

#include "engine/widgets/Markup.h"
#include "engine/widgets/Widget.h"

#include <string>

namespace engine {

class Font;
class Material;

enum class Align { Left, Middle, Right };
// How much of the spare room lies to the left of something.
float RoomLeftOf(Align align, float spare);

// A text. Colour markup changes the letters between its tags: "<color=#F2B84B>gold</color>", with two more
// digits for the opacity; "<<" is a "<". Text that players or servers wrote goes through Plain() first.
class Label : public Widget {
public:
    // A line through it, for old prices.
    bool strike = false;
    Ref<Material> material;

    Label();

    const std::string& Text() const { return mText; }
    void SetText(std::string text);
    Color GetColor() const { return mStyle.color; }
    void SetColor(Color color) { mStyle.color = color; }
    const TextStyle& Style() const { return mStyle; }
    void SetStyle(const TextStyle& style);
    // Size and colour stay. None is the usual font.
    void SetFont(const Font* font);
    void SetSize(float size);
    void SetAlignment(Align align) { mAlign = align; }
    // Lines that are too long break at blanks and between Chinese characters.
    bool Wraps() const { return mWraps; }
    void SetWraps(bool wraps);

    void Paint(Painter& painter, const Rect& place) override;
    float WantedWidth() const override;
    float HeightAt(float width) const override;

    static void Describe(ClassTable<Label>& table);

protected:
    // Its text without the markup.
    const std::string& Letters() const;
    // Some of these, in the colours of the markup; `place` is the left end of their baseline.
    void PaintLetters(Painter& painter, size_t begin, size_t end, Vector2 place, const TextStyle& usual,
                      Color tint = {}) const;

private:
    void Measure() const;
    const std::vector<TextLine>& LinesAt(float width) const;

    std::string mText;
    TextStyle mStyle;
    Align mAlign = Align::Middle;
    bool mWraps = false;

    // Read and measured when somebody asks, and kept until the text changes.
    mutable bool mMeasured = false;
    mutable MarkedText mMarked;
    mutable float mWantedWidth = 0;
    mutable std::vector<TextLine> mLines;
    mutable float mLinesWidth = -1;
};

}  // namespace engine
