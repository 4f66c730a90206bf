#pragma once

#include <string>
#include <vector>

#include "engine/Painter.h"
#include "engine/Widget.h"

namespace engine {

class Material;

enum class Align { Left, Middle, Right };

// A text. Colour markup changes the letters between its tags: "<color=#F2B84B>gold</color>", with two more digits for
// the opacity; "<<" is a "<". Text that players or servers wrote goes through Plain() first.
class Label : public Widget {
public:
    // A line through all of it, for old prices.
    bool strike = false;
    Ref<Material> material;

    Label() { hitTest = false; }

    const std::string& Text() const { return mText; }
    void SetText(std::string text);
    Color GetColor() const { return mStyle.color; }
    void SetColor(Color color) { mStyle.color = color; }
    const TextStyle& Style() const { return mStyle; }
    void SetStyle(const TextStyle& style);
    Align Alignment() const { return mAlign; }
    void SetAlignment(Align align) { mAlign = align; }
    // Whether lines that are too long break at blanks and between Chinese characters.
    bool Wraps() const { return mWraps; }
    void SetWraps(bool wraps);

    void Paint(Painter& painter, const Rect& place) override;
    float WantedWidth() const override;
    float HeightAt(float width) const override;

    // What is drawn, without its markup.
    std::string VisibleText() const;

    static void Describe(ClassTable<Label>& table);

private:
    // Letters of one colour that stand side by side.
    struct Run {
        std::string text;
        Color color;
        bool colored = false;
        float width = 0;
    };
    struct Line {
        std::vector<Run> runs;
        float width = 0;
    };

    void Read() const;
    // The lines at that width, kept until the text or the width changes.
    const std::vector<Line>& LinesAt(float width) const;

    std::string mText;
    TextStyle mStyle;
    Align mAlign = Align::Middle;
    bool mWraps = false;

    mutable std::vector<Line> mRead;     // as written, unbroken
    mutable std::vector<Line> mBroken;   // at mBrokenWidth
    mutable float mWantedWidth = 0;
    mutable float mBrokenWidth = -1;
    mutable bool mIsRead = false;
};

}  // namespace engine
