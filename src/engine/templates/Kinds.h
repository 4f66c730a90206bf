#pragma once

#include "engine/drawing/Look.h"
#include "engine/templates/Words.h"

#include <optional>

namespace engine {

class SceneObject;

// The measures and looks of a kind of object; content/README.md lists them for authors.
struct KindMeasures {
    // Between its edges and what lies in it.
    float top = 0;
    float side = 0;
    float bottom = 0;
    float width = 0;  // at least, unless a template says otherwise
    float height = 0;
    float gap = 24;
};

// All that makes a kind: one row of the table in Kinds.cpp.
struct KindRow {
    enum Trait : uint16_t {
        OnlyText = 1,
        Widget = 2,    // icon, caption and children stand in a row in it
        OnTop = 4,     // lies over its parent and takes no room there
        GivesWay = 8,  // can be narrower than it would like
        GrowsWide = 16,
        GrowsHigh = 32,
        Stretches = 64,  // a column gives it its full width
        OwnLine = 128,
        Clicks = 256  // it is a button
    };

    Kind kind;
    std::string_view word;  // as templates write it
    int traits;
    KindMeasures measures;
    BoxLook (*look)();
    TextStyle (*text)();
    void (*dress)(SceneObject& object, const Words& words) = nullptr;  // adds its components
    std::string_view icon;                                             // unless the template names one

    bool Is(Trait trait) const { return traits & trait; }
};
std::span<const KindRow> KindRows();
const KindRow& RowOf(Kind kind);

KindMeasures MeasuresOf(const Words& words);

// What is drawn behind its content, and how its own text looks.
std::optional<BoxLook> LookOf(const Words& words);
TextStyle TextStyleOf(const Words& words);

inline bool IsText(Kind kind) { return RowOf(kind).Is(KindRow::OnlyText); }
inline bool IsButton(Kind kind) { return RowOf(kind).Is(KindRow::Clicks); }
inline bool IsWidget(Kind kind) { return RowOf(kind).Is(KindRow::Widget); }
// It is its caption or its picture, and has no box behind that.
inline bool DrawsItself(Kind kind) { return IsText(kind) || kind == Kind::Icon || kind == Kind::Image; }
inline bool LiesOnTop(const Words& words) {
    return RowOf(words.kind).Is(KindRow::OnTop) || words.Is(Words::Cover);
}

// What the rows of the kinds add to their objects.
namespace Dress {
void AsText(SceneObject& object, const Words& words);
void AsValues(SceneObject& object, const Words& words);
// A card, a note, or a text on a ribbon, a sign or a medal.
void AsTrimmed(SceneObject& object, const Words& words);
void AsIcon(SceneObject& object, const Words& words);
void AsImage(SceneObject& object, const Words& words);
void AsCanvas(SceneObject& object, const Words& words);
void AsTab(SceneObject& object, const Words& words);
void AsInput(SceneObject& object, const Words& words);
void AsList(SceneObject& object, const Words& words);
void AsBar(SceneObject& object, const Words& words);
void AsFill(SceneObject& object, const Words& words);
}  // namespace Dress

}  // namespace engine
