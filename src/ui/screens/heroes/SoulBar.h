#pragma once

#include "engine/scene/Bound.h"

#include <string>

class ZCharacter;

// What a star or a quality costs in soul stones, and what the player can put towards it.
struct SoulPrice {
    // Without the row that tells the price, nothing is needed and nothing is enough.
    static SoulPrice OfStar(const ZCharacter& character, bool useAlmighty);
    static SoulPrice OfQuality(const ZCharacter& character, bool useAlmighty);

    bool IsMet() const { return needed > 0 && own + almighty >= needed; }

    int needed = 0;
    int own = 0;
    int almighty = 0;  // that would fill the gap
    bool useAlmighty = false;
};

// Shows such a price on the template "SoulBar": own stones, the almighty ones behind them, and the check box
// that allows those.
class SoulBar {
public:
    SoulBar() = default;
    explicit SoulBar(engine::SceneObject* root) : mRoot(root) {}

    void Show(const SoulPrice& price) const;
    // A full bar with these words.
    void ShowFull(std::string words, bool useAlmighty) const;

private:
    void Draw(float own, float withAlmighty, std::string text, bool useAlmighty) const;

    engine::Bound<> mRoot;
};
