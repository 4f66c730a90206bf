/*
 * Turns a line of the book's figures into a FigureLook, word by word, and keeps each result by
 * name and finery. ReadLook feeds the words to a LookReader, which writes most parts straight into
 * the look but gathers skull, hair and hats aside. Finish joins these and adds the finery, so it
 * must come after the last word.
 */
#include "engine/figures/FigureLook.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/art/ArtBook.h"

namespace engine {

namespace {

constexpr std::string_view WeaponManners[] = {"swung", "thrust", "raised", "aimed", "thrown"};
constexpr std::string_view CreatureManners[] = {"beast", "flier", "rooted"};
// From this finery on, all metal is gold.
constexpr int Gilded = 2;

// A map, because Named hands out references: its nodes stay where they are when others are added.
struct Looks : Singleton<Looks> {
    std::map<std::pair<std::string, int>, FigureLook> known;
};

// The shapes that place the drawing of that name; "" when there is none.
template <class... Values>
std::string Placed(std::string_view pattern, const Values&... values) {
    const std::string name = Format(pattern, values...);
    return ArtBook::Find(ArtBook::Section::Drawings, name) ? "@" + name + ";" : "";
}

// A word of a look is the name of a drawing, and what stands before that name tells which part it is.
class LookReader {
public:
    explicit LookReader(FigureLook& look) : mLook(look) {}

    // The first reader that knows the word takes it, so this order decides when drawings of
    // several kinds share a name: "body.x" goes before "head.x". A word that nobody knows ends the
    // reading of the line.
    void Read(std::string_view word) {
        if (mLook.inking.Take(word) || ReadMeasure(word) || ReadBody(word) || ReadCreature(word)) return;
        if (ReadWeapon(word) || ReadWorn(word)) return;
        if (Choose(mSkull, "head", word) || Choose(mLook.shield, "shield", word)) return;
        if (!Choose(mLook.back, "back", word)) throw ParseError{Format("unknown word '{0}'", word)};
    }

    void Finish(int finery) {
        // Waits for Finish, so that whatever the words did to the inks is already in place.
        if (finery >= Gilded) mLook.inking.Ink('M') = mLook.inking.Ink('G');
        if (!mLook.isPerson) {
            mLook.body += Placed("finery.creature.{0}", finery);
            return;
        }
        // From back to front, as later shapes lie over earlier ones.
        mLook.head = mBehindHead + mSkull + mWorn + Placed("finery.head.{0}", finery);
        mLook.body += Placed("finery.body.{0}", finery);
        mLook.arm += Placed("finery.arm.{0}", finery);
        // Only a person gets this far, so a creature never gains a cape. One whose line names a
        // back keeps that.
        if (finery > 0 && mLook.back.empty()) mLook.back = Placed("back.cape");
    }

private:
    // Where there is no such drawing the part keeps what it had, so defaults and earlier words
    // survive a failed try.
    static bool Choose(std::string& part, std::string_view kind, std::string_view word) {
        const std::string shapes = Placed("{0}.{1}", kind, word);
        if (!shapes.empty()) part = shapes;
        return !shapes.empty();
    }

    // "size=1.2", "height=90", and "bust=20,-50,100" for the middle and the width of its portrait.
    bool ReadMeasure(std::string_view word) {
        const std::string_view value = word.substr(word.find('=') + 1);
        if (word.starts_with("size=")) {
            mLook.size = ArtBook::Number(value);
        } else if (word.starts_with("height=")) {
            mLook.height = ArtBook::Number(value);
        } else if (word.starts_with("bust=")) {
            // "bust=20,-50,100" has the side 100 and its corner at 20 - 50 = -30 and -50 - 50 =
            // -100. Missing numbers reach ArtBook::Number as empty text, and those beyond the
            // third are dropped.
            std::vector<std::string_view> numbers = Split(value, ',');
            numbers.resize(3);
            const float side = ArtBook::Number(numbers[2]);
            mLook.bust = {ArtBook::Number(numbers[0]) - side / 2, ArtBook::Number(numbers[1]) - side / 2,
                          side, side};
        } else {
            return false;
        }
        return true;
    }

    // Arms and legs follow the name of the body where such drawings exist, and are the plain ones
    // otherwise.
    bool ReadBody(std::string_view word) {
        if (!Choose(mLook.body, "body", word)) return false;
        if (!Choose(mLook.arm, "arm", word)) mLook.arm = Placed("arm");
        if (!Choose(mLook.leg, "leg", word)) mLook.leg = Placed("leg");
        return true;
    }

    // Legs and wings are optional here: no plain ones step in as they do for a person.
    bool ReadCreature(std::string_view word) {
        for (const std::string_view manner : CreatureManners) {
            if (!Choose(mLook.body, manner, word)) continue;
            mLook.manner = manner;
            mLook.isPerson = false;
            Choose(mLook.leg, "leg", word);
            Choose(mLook.back, "wing", word);
            return true;
        }
        return false;
    }

    bool ReadWeapon(std::string_view word) {
        for (const std::string_view manner : WeaponManners) {
            if (!Choose(mLook.weapon, manner, word)) continue;
            mLook.manner = manner;
            return true;
        }
        return false;
    }

    // Hair, hats and beards lie over each other in the order of their words.
    bool ReadWorn(std::string_view word) {
        const std::string shapes = Placed("worn.{0}", word);
        mWorn += shapes;
        mBehindHead += Placed("worn.{0}.back", word);
        return !shapes.empty();
    }

    FigureLook& mLook;
    std::string mSkull = Placed("head");
    std::string mBehindHead;
    std::string mWorn;
};

FigureLook ReadLook(std::string_view name, int finery) {
    FigureLook look;
    LookReader reader(look);
    try {
        for (const std::string_view word : ArtBook::Words(ArtBook::Entry(ArtBook::Section::Figures, name))) {
            reader.Read(word);
        }
    } catch (const ParseError& error) {
        // What was read before the faulty word stays in the look, and the words behind it are
        // lost.
        LogError(Format("The figure '{0}': {1}", name, error.text));
    }
    reader.Finish(finery);
    return look;
}

}  // namespace

const FigureLook& FigureLook::Named(std::string_view name, int finery) {
    const auto [entry, isNew] = Looks::Instance()->known.try_emplace({std::string(name), finery});
    if (isNew) entry->second = ReadLook(name, finery);
    return entry->second;
}

// The manner stays, so somebody unarmed still moves as the weapon asked.
FigureLook FigureLook::Unarmed() const {
    FigureLook unarmed = *this;
    unarmed.weapon = unarmed.shield = "";
    return unarmed;
}

}  // namespace engine
