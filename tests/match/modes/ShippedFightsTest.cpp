// What shipped skills do only within a node: the pairs' button, and what line-ups give the bosses.
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/skills/CSkill.h"
#include "engine/Frame.h"
#include "engine/world/Camera.h"
#include "engine/world/SkyBox.h"
#include "match/CMatchManager.h"
#include "presentation/pools/CPoolerSkill.h"
#include "support/Campaigner.h"

namespace {

using VORN::EEntityDataFields;

// Looks through the pooled skill objects now in use, whoever cast them, so a skill counts from the
// moment its object is taken until it is given back.
bool IsBeingCast(uint32_t skillID) {
    return std::ranges::any_of(CPoolerSkill::GetInstance()->Pooler().UsingCollection(),
                               [skillID](const auto& cast) { return cast->GetSkillID() == skillID; });
}

// Enters the battle itself, so a test must not enter before. Both heroes need their fury before
// the button is awaited, and the call returns right after the tap: the skill may not have begun
// yet.
void Combine(Campaigner& player, const char* alpha, const char* beta) {
    player.EnterOffline(1).Wait(3);
    for (const char* hero : {alpha, beta}) player.Fighter(hero).SetFury(1000);
    player.WaitFor("Skill_Combination").Tap("Skill_Combination");
}

TEST(ShippedPairs, ZindleAndHobrunStunAndStrike) {
    Campaigner player({.members = {"h8", "h7"}, .level = 8, .node = 20008});
    Combine(player, "h8", "h7");
    // Stun and skill must be seen in the same check, within four seconds.
    player.WaitUntil([&] { return player.Fighter(13).IsStun() && IsBeingCast(10812); }, 4).Picture("Bolts");
}

TEST(ShippedPairs, RimsaAndSoothaBecomeOldKettleAndComeBack) {
    Campaigner player({.members = {"h26", "h1"}, .level = 8, .node = 20008});
    Combine(player, "h26", "h1");
    // A hero who has left for the fusion can still be looked up; being confined is what tells that
    // he is away.
    const auto isOnField = [&](const char* hero) { return !player.Fighter(hero).IsConfine(); };
    player.WaitUntil([] { return IsBeingCast(12804); }, 4).Wait(1.5f).Picture("Steam");
    EXPECT_TRUE(isOnField("h28") && !isOnField("h26") && !isOnField("h1"));
    player.WaitUntil([&] { return !isOnField("h28") && isOnField("h26") && isOnField("h1"); }, 9);
    const auto fights = [&](const char* hero) {
        return player.Fighter(hero).CharController()->GetAnimState() == VORN::EAnimState::NormalAttack_1;
    };
    // Waits for one after the other, so the two need not strike at the same moment.
    for (const char* hero : {"h26", "h1"}) player.WaitUntil([&] { return fights(hero); }, 10);
}

// With the last enemy of a wave the pair has nobody left to strike.
TEST(ShippedPairs, ACutSceneEndsWithItsWaveAndItsBattle) {
    Campaigner player({.members = {"h8", "h7"}, .level = 8, .node = 20008});
    Combine(player, "h8", "h7");
    // While the pair's scene plays, the main camera is off. Clearing the piece in the middle of it
    // must bring the camera back.
    EXPECT_FALSE(CMatchManager::MainCamera()->IsEnabled());
    player.ClearPiece().WaitForPiece(2);
    EXPECT_TRUE(CMatchManager::MainCamera()->IsEnabled());
    EXPECT_TRUE(player.Fighter("h8").IsFuryFull()) << "the order was dropped";
    EXPECT_EQ(engine::Frame::TimeScale(), 1);

    // No fury is given again here: the button has to come back from what the dropped order left
    // them.
    player.SkipToPiece(3).WaitFor("Skill_Combination").Tap("Skill_Combination");
    player.ClearPiece().FightToTheEnd();
    EXPECT_TRUE(CMatchManager::MainCamera()->IsEnabled() && !engine::SkyBox());
}

TEST(ShippedPairs, InTheCrusadeTheirFallBringsNoCounters) {
    Campaigner player({.members = {"h8", "h7"}, .level = 8, .gameMode = VORN::EGameMode::Crusade});
    player.EnterOffline(1).Fighter("h8").SetHealth(0);
    EXPECT_FALSE(player.Wait(1).Sees("CoinDropUI"));
}

TEST(ShippedBosses, TheMillerRollsHisStoneOnlyInHisOwnPiece) {
    Campaigner player({.level = 30, .node = 20016});
    player.EnterOffline(1).SkipToPiece(3);
    // Keeps c14 from falling during the eleven seconds below and the up to six that follow.
    player.Fighter("c14").AddImmortal();
    player.Wait(11);
    // Eleven seconds into the piece the stone is still not rolling; it must come before the
    // seventeenth.
    EXPECT_FALSE(IsBeingCast(31401));
    player.WaitUntil([] { return IsBeingCast(31401); }, 6).Wait(0.8f).Picture("Millstone");
}

TEST(ShippedBosses, TheSnufferHurriesAtHalfHealth) {
    Campaigner player({.level = 30, .node = 20024});
    CCharacter& snuffer = player.EnterOffline(1).SkipToPiece(3).Fighter("h20");
    EXPECT_EQ(snuffer.GetStat(EEntityDataFields::AttackSpeed), 1);
    // Exactly half, not a point below, must already be enough to raise the attack speed above 1.
    snuffer.SetHealth(snuffer.GetStat(EEntityDataFields::HP) / 2);
    player.WaitUntil([&] { return snuffer.GetStat(EEntityDataFields::AttackSpeed) > 1; }, 1);
}

}  // namespace
