#pragma once

class ZUserProfile;

// The checkpoints of a profile's progress, by what the player has just done. 0 is no tutorial at all; the
// numbers between two checkpoints are for the steps of a screen, and stay on the device.
namespace TutorialSteps {

constexpr int NewAccount = 1;
constexpr int NameChanged = 10000;
constexpr int SecondHero = 20000;
constexpr int FirstNodeWon = 30000;
constexpr int ItemEquipped = 40000;
constexpr int SecondNodeWon = 50000;
constexpr int ThirdNodeWon = 60000;
constexpr int TaskClaimed = 70000;
constexpr int PetSummoned = 80000;
constexpr int ChoosingPet = 80001, InParty = 80002, AmongPets = 80003, PetChosen = 80004;
constexpr int GuildUnlocked = 90000, GuildPassedOver = 90001, GuildJoined = 100000;
constexpr int Attended = 110000, AttendanceRewarded = 120000;
constexpr int FifthNodeWon = 130000;
constexpr int ThirdHero = 140000;
constexpr int PotionUsed = 150000;
constexpr int SkillsUnlocked = 160000, SkillUpgraded = 170000;
constexpr int MineUnlocked = 180000, MineOpened = 190000;
constexpr int AssaultUnlocked = 200000, AssaultStarted = 210000, AssaultDone = 230000;
constexpr int AssaultScreen = 220000, AssaultScreenSeen = 220001, AssaultBoardsSeen = 220002;
constexpr int ShopUnlocked = 240000, ShopOpened = 250000;
constexpr int EliteUnlocked = 260000, EliteOpened = 270000;
constexpr int RobberyUnlocked = 280000, VictimSeen = 280001, RobberyDone = 290000;
constexpr int CheerUnlocked = 300000, CheerOpened = 310000;
constexpr int TrainingUnlocked = 320000, TrainingOpened = 330000;
constexpr int CrusadeUnlocked = 340000, CrusadeOpened = 350000;
constexpr int BossUnlocked = 360000, BossOpened = 370000;
constexpr int ArtisanUnlocked = 380000, ArtisanOpened = 390000;
constexpr int GuildWarUnlocked = 400000;
constexpr int Finished = 410000;

// A part of the way, both ends included.
struct Stretch {
    int first, last;

    constexpr bool Holds(int progress) const { return first <= progress && progress <= last; }
};

constexpr Stretch At(int progress) { return {progress, progress}; }
constexpr Stretch UpTo(int progress) { return {0, progress}; }
constexpr Stretch Before(int progress) { return {0, progress - 1}; }
constexpr Stretch Between(int first, int end) { return {first, end - 1}; }

// Before the intro and the choice of the first hero.
bool IsBrandNew(const ZUserProfile& player);
// The node of the last battle in the campaign.
int NodeJustFought(const ZUserProfile& player);

}  // namespace TutorialSteps
