/*
 * Takes the player from the village to a node, through a battle or a raid, and home again.
 * OpenNode comes first: it leads to the screen on which HasEnergy, Fight and Raid read their
 * numbers, and it refreshes mHasTickets. Victories and raids set mHasSpoils, which SpendSpoils
 * uses up later.
 */
#include "Newcomer.h"

#include "engine/Text.h"
#include "engine/scene/SceneObject.h"
#include "model/campaign/ZCampaign.h"
#include "model/profile/ZUserProfile.h"
#include "support/Pupil.h"
#include "support/Road.h"
#include "ui/framework/cells/CUxButtonCharacter.h"

using engine::Format;

namespace {

constexpr float LongestBattle = 300;
constexpr float SecondsBetweenPictures = 20;

}  // namespace

// Odd and even nodes in turn, as each has half of the equipment.
bool Newcomer::Train(int lastWon) {
    // Turned before the two searches below, because LastNodeWith reads it.
    mTrainsOnOdd = !mTrainsOnOdd;
    const int mastered = LastNodeWith(MostStars, lastWon);
    // The tickets are those seen at the last node visited. OpenNode reads them anew, and Raid
    // checks them again before it spends any.
    const bool canRaid = mastered > 0 && mHasTickets;
    // Without a won node of the right parity he takes node 1, whatever the turn. With lastWon 1 on
    // an even turn, the search gives 0 and the maximum 1.
    OpenNode(canRaid ? mastered : std::max(LastNodeWith(1, lastWon), 1));
    if (!HasEnergy()) {
        GoHome();
        return false;
    }
    if (canRaid) {
        Raid();
    } else {
        ++mTally.repeats;
        Fight();
    }
    return !testing::Test::HasFailure();
}

bool Newcomer::IsOpen(int nodeID) { return ZUserProfile::Instance()->Campaign().GetNode(nodeID) != nullptr; }

int Newcomer::StarsAt(int nodeID) {
    return IsOpen(nodeID) ? ZUserProfile::Instance()->Campaign().GetNode(nodeID)->Star : 0;
}

// Walks down until parity and stars both fit. From 6 on an odd turn it skips 6 and returns 5 if
// that has enough stars, else tries 3 and 1, then gives 0.
int Newcomer::LastNodeWith(int stars, int last) {
    int node = last;
    while (node > 0 && ((node % 2 == 1) != mTrainsOnOdd || StarsAt(MainRoad + node) < stars)) --node;
    return node;
}

void Newcomer::OpenNode(int node) {
    const int chapter = Road::ChapterOf(MainRoad + node);
    Press("Campaign");
    // The title is read once and then counted along: from chapter 2 to 4 he presses "Next" twice.
    for (int shown = Number("Info/Title"); shown != chapter; shown += shown < chapter ? 1 : -1)
        Press(shown < chapter ? "Next" : "Previous").Wait(GlanceSeconds);
    Press(Road::PlaceOf(MainRoad + node)).Wait(ReadingSeconds);
    // The party is chosen only after somebody has joined; the flag starts as true, so the first
    // node opened always asks for it.
    if (std::exchange(mHasNewFaces, false)) PickParty();
    mHasTickets = Number("Raid/Amount") > 0;
}

bool Newcomer::HasEnergy(int battles) {
    return Number("Consumables/Energy") >= battles * Number("Campaign/Energy/Amount");
}

void Newcomer::PickParty() {
    Press("Setup").PickStrongest(HeroPlaces);
    Press("Pet").PickStrongest(PetPlaces);
    Press("Go");
}

// First he makes room.
void Newcomer::PickStrongest(int places) {
    const std::vector<CUxButtonCharacter*> offers = Offers();
    // From the weakest up, tapping only rows whose state is wrong. With five offers and three
    // places, rows 4 and 3 are cleared before 2, 1 and 0 are chosen, so a full team never blocks a
    // stronger member.
    for (int place = std::ssize(offers) - 1; place >= 0; --place) {
        if (offers[static_cast<size_t>(place)]->IsSelected() != (place < places))
            Press(*offers[static_cast<size_t>(place)]->Owner());
    }
}

std::vector<CUxButtonCharacter*> Newcomer::Offers() const {
    const engine::SceneObject* list = Find("Characters");
    if (!list) return {};
    std::vector<CUxButtonCharacter*> rows = list->GetAllBelow<CUxButtonCharacter>();
    std::erase_if(rows, [](const CUxButtonCharacter* row) { return !row->IsActiveNow(); });
    return rows;
}

bool Newcomer::Fight() {
    const bool hasWon = FightOut();
    GoHome();
    return hasWon;
}

bool Newcomer::FightOut() {
    EXPECT_TRUE(HasEnergy()) << "He has to wait for energy.";
    Press("Go");
    Pupil pupil(*this);
    const auto isWon = [this] { return Sees("PopupCampaignVictory"); };
    const auto isOver = [&] { return isWon() || Sees("PopupCampaignDefeat"); };
    double nextPicture = clock.seconds + SecondsBetweenPictures;
    // At most 600 looks, 300 seconds at half a second each. A battle still undecided then counts
    // as not won.
    for (float seconds = 0; seconds < LongestBattle && !isOver(); seconds += GlanceSeconds) {
        pupil.FollowTheHand();
        CastUltimates();
        Wait(GlanceSeconds);
        if (clock.seconds < nextPicture) continue;
        Picture("Battle");
        nextPicture += SecondsBetweenPictures;
    }
    // Asked before the taps below, which leave the result behind.
    const bool hasWon = isWon();
    Wait(ReadingSeconds).Picture("Result");
    if (Sees("Onward")) Press("Onward");
    Press("Quit");
    mHasSpoils = mHasSpoils || hasWon;
    return hasWon;
}

void Newcomer::CastUltimates() {
    for (int place = 1; place <= HeroPlaces; ++place) {
        const std::string portrait = Format("SkillV2_{0}", place);
        if (CanTap(portrait + "/READY")) Tap(portrait);
    }
}

void Newcomer::Raid() {
    constexpr int Many = 10;
    // A batch counts as ten raids, so one batch ends the loop. Single raids go on while tickets
    // and energy last, and both are read from the screen again after each.
    for (int raids = 0; raids < Many && mHasTickets && HasEnergy();) {
        const bool canAll = CanTap("Raid_N") && HasEnergy(Many);
        for (int more = canAll ? Many : 1; more > 0; --more, ++raids) Note("raid");
        Press(canAll ? "Raid/Raid_N" : "Raid/Raid").Wait(ReadingSeconds);
        if (Sees("Onward")) Press("Onward");
        mHasTickets = Press("Exit").Number("Raid/Amount") > 0;
        mHasSpoils = true;
    }
    GoHome();
}
