#pragma once

#include "engine/Math.h"

#include <string>
#include <string_view>
#include <vector>

// One line of words, as templates and the picture table write it: "button left @sword = _fight".
namespace engine {

// What a template's object is. A plain one is a container.
enum class Kind : uint8_t {
    Plain,
    Canvas,
    Panel,
    Popup,
    Hud,
    Card,
    List,
    Cell,
    Bubble,
    Value,
    Note,
    Button,
    Primary,
    Tab,
    Close,
    Prev,
    Next,
    Input,
    Box,
    Badge,
    Pill,
    Bar,
    Fill,
    Dim,
    Icon,
    Image,
    Title,
    Big,
    Head,
    Text,
    Small,
    Para,
    Values,
    Rank,
    Ribbon,
    Sign,
    Count  // each kind before it has its row in Kinds.cpp
};

// How an object's children lie.
enum class Flow : uint8_t { Lines, Row, Column, Grid };

struct Words {
    enum Flag : uint16_t {
        Top = 1,
        Bottom = 2,
        Left = 4,
        Right = 8,  // at that edge; two of them make a corner
        Cover = 16,
        Hidden = 32,
        Tight = 64,
        Inset = 128,
        Dark = 256,
        Lit = 512,
        Frame = 1024,
        Strike = 2048,     // how a cover is painted
        World = 4096,      // no interface object
        Shown = 8192,      // not hidden, as the template that it is made of says
        FromLeft = 16384,  // a paragraph whose lines begin at the left
        Ribboned = 32768   // a card with a ribbon on its upper edge
    };
    static constexpr uint16_t Edges = Top | Bottom | Left | Right;

    Kind kind = Kind::Plain;
    Flow flow = Flow::Lines;
    uint16_t flags = 0;
    float width = 0;  // 0: as its content asks
    float height = 0;
    float markedFor = 0;  // a cell's width in the template that says what lies on it
    bool colored = false;
    Color color;
    std::string icon;
    std::string caption;           // a language key
    std::string rows;              // the template of a list's rows
    std::string base;              // another template that this one is
    Kind captionOf = Kind::Plain;  // for the text that a button or another widget shows

    bool Is(uint16_t any) const { return flags & any; }
    // What is said later counts.
    void Add(const Words& more);
};

// Adds a mistake for every word that it does not know.
Words ReadWords(std::string_view line, std::vector<std::string>& mistakes);

// ", did you mean 'close'?" when one of the names is nearly the same; else nothing.
class Suggestion {
public:
    explicit Suggestion(std::string_view wrong) : mWrong(wrong) {}
    void Consider(std::string_view name);
    std::string Text() const;

private:
    std::string_view mWrong;
    std::string mBest;
    size_t mDistance = 3;
};

}  // namespace engine
