#include "Newcomer.h"

#include "engine/Text.h"
#include "engine/scene/SceneObject.h"
#include "support/Pupil.h"
#include "support/Sight.h"
#include "ui/framework/cells/CUxButtonCharacter.h"

using engine::Format;

namespace {

constexpr int NodesOfChapter = 8;
constexpr int HighestLevel = 30;
constexpr int MostStars = 3;
constexpr int RaidsOfVisit = 2;
constexpr int HeroPlaces = 3, PetPlaces = 2;
constexpr float LongestBattle = 300;
constexpr float GlanceSeconds = 0.5f;
constexpr float SecondsBetweenPictures = 20;

}  // namespace

// Odd and even nodes in turn, as each has half of the equipment.
void Newcomer::Train(int lastWon, int level) {
    while (mLevel < std::min(level, HighestLevel) && !testing::Test::HasFailure()) {
        SpendSpoils();
        mTrainsOnOdd = !mTrainsOnOdd;
        if (const int mastered = LastNodeWith(MostStars, lastWon); mastered > 0 && mHasTickets) {
            OpenNode(mastered);
            Raid();
        } else {
            const int node = std::max(LastNodeWith(1, lastWon), 1);
            ++mTally.repeats;
            OpenNode(node);
            if (!Fight(node)) lastWon = node - 1;
        }
    }
}

int Newcomer::LastNodeWith(int stars, int last) {
    int node = last;
    while (node > 0 && ((node % 2 == 1) != mTrainsOnOdd || mStars[node] < stars)) --node;
    return node;
}

void Newcomer::OpenNode(int node) {
    const int chapter = (node - 1) / NodesOfChapter + 1;
    Press("Campaign");
    for (int shown = Number("Info/Title"); shown != chapter; shown += shown < chapter ? 1 : -1)
        Press(shown < chapter ? "Next" : "Previous").Wait(GlanceSeconds);
    Press(Format("Chap_{0}/Node_{1}", chapter, (node - 1) % NodesOfChapter)).Wait(ReadingSeconds);
    if (std::exchange(mHasNewFaces, false)) PickParty();
    mHasTickets = Number("Raid/Amount") > 0;
}

void Newcomer::ExpectEnergy() {
    EXPECT_GE(Number("Consumables/Energy"), Number("Campaign/Energy/Amount")) << "He has to wait for energy.";
}

void Newcomer::PickParty() {
    Press("Setup").PickStrongest(HeroPlaces);
    Press("Pet").PickStrongest(PetPlaces);
    Press("Go");
}

// The list begins with the strongest. First he makes room.
void Newcomer::PickStrongest(int places) {
    std::vector<CUxButtonCharacter*> rows = Find("Characters")->GetAllBelow<CUxButtonCharacter>();
    std::erase_if(rows, [](const CUxButtonCharacter* row) { return !row->IsActiveNow(); });
    for (int place = std::ssize(rows) - 1; place >= 0; --place) {
        const CUxButtonCharacter& row = *rows[static_cast<size_t>(place)];
        if (row.IsSelected() != (place < places)) Press(Format("Characters/{0}/Avatar", row.Owner()->Name()));
    }
}

bool Newcomer::Fight(int node) {
    ExpectEnergy();
    Press("Go");
    Pupil pupil(*this);
    const auto isWon = [this] { return Sees("PopupCampaignVictory"); };
    const auto isOver = [&] { return isWon() || Sees("PopupCampaignDefeat"); };
    double nextPicture = clock.seconds + SecondsBetweenPictures;
    for (float seconds = 0; seconds < LongestBattle && !isOver(); seconds += GlanceSeconds) {
        pupil.FollowTheHand();
        CastUltimates();
        Wait(GlanceSeconds);
        if (clock.seconds < nextPicture) continue;
        Picture(Format("Node{0}", node));
        nextPicture += SecondsBetweenPictures;
    }
    const bool hasWon = isWon();
    Wait(ReadingSeconds).Picture(Format("Result{0}", node));
    const int stars = static_cast<int>(Sight::Find("FX_Stars/Light").size());
    mStars[node] = std::max(mStars[node], stars);
    if (Sees("Onward")) Press("Onward");
    Press("Quit");
    GoHome();
    mHasSpoils = hasWon;
    return hasWon;
}

void Newcomer::CastUltimates() {
    for (int place = 1; place <= HeroPlaces; ++place) {
        const std::string portrait = Format("SkillV2_{0}", place);
        if (CanTap(portrait + "/READY")) Tap(portrait);
    }
}

void Newcomer::Raid() {
    for (int raid = 0; raid < RaidsOfVisit && mHasTickets; ++raid) {
        ExpectEnergy();
        ++mTally.raids;
        Press("Raid/Raid").Wait(ReadingSeconds);
        if (Sees("Onward")) Press("Onward");
        mHasTickets = Press("Exit").Number("Raid/Amount") > 0;
    }
    GoHome();
    mHasSpoils = true;
}
