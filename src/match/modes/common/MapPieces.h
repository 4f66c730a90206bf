#pragma once

#include "engine/scene/Bound.h"

#include <vector>

// The scenery of a map: up to three pieces in a row, and the links between them. Pieces count from 1, and
// link 1 leads from piece 1 to piece 2. What the scene lacks is none.
class MapPieces {
public:
    // Finds them in the scene, and hides all but the first piece.
    MapPieces();

    engine::Bound<> Piece(int index) const { return At(mListPiece, index); }
    engine::Bound<> Link(int index) const { return At(mListLink, index); }
    // Lets its animation play.
    void OpenLink(int index) const;
    void HideAll() const;

    // Takes away what the chosen quality cannot afford: in the whole scene, and of one piece.
    static void _LoadGeneralEnviromentQuality();
    void _LoadEnviromentForPiece(int index) const;

private:
    using Objects = std::vector<engine::Bound<>>;
    static engine::Bound<> At(const Objects& objects, int index);

    Objects mListPiece, mListLink;
};
