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
constexpr int GuildUnlocked = 90000, GuildJoined = 100000;
constexpr int Attended = 110000, AttendanceRewarded = 120000;
constexpr int FifthNodeWon = 130000;
constexpr int ThirdHero = 140000;
constexpr int PotionUsed = 150000;
constexpr int SkillsUnlocked = 160000, SkillUpgraded = 170000;
constexpr int MineUnlocked = 180000, MineOpened = 190000;
constexpr int AssaultUnlocked = 200000, AssaultStarted = 210000, AssaultScreen = 220000, AssaultDone = 230000;
constexpr int ShopUnlocked = 240000, ShopOpened = 250000;
constexpr int EliteUnlocked = 260000, EliteOpened = 270000;
constexpr int RobberyUnlocked = 280000, RobberyDone = 290000;
constexpr int CheerUnlocked = 300000, CheerOpened = 310000;
constexpr int TrainingUnlocked = 320000, TrainingOpened = 330000;
constexpr int CrusadeUnlocked = 340000, CrusadeOpened = 350000;
constexpr int BossUnlocked = 360000, BossOpened = 370000;
constexpr int ArtisanUnlocked = 380000, ArtisanOpened = 390000;
constexpr int GuildWarUnlocked = 400000;
constexpr int Finished = 410000;

// Before the intro and the choice of the first hero.
bool IsBrandNew(const ZUserProfile& player);

}  // namespace TutorialSteps
