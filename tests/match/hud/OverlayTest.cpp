/*
 * Opens a battle scene and checks what the overlay above it shows. Each test enters the battle
 * through Begin, which confines the fighters, so that health, fury and damage stay as the test
 * sets them. It then changes a fighter, the play panel or the user's settings directly, lets game
 * time pass and reads the widgets. Many of them slide or fade towards a new value, so the length
 * of a wait is part of what is checked.
 */
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "engine/Frame.h"
#include "engine/device/Input.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/world/Camera.h"
#include "match/hud/CPlayPanel.h"
#include "match/hud/CStatisticalDamagePopup.h"
#include "match/hud/CUxButtonBasicWithSlider.h"
#include "match/replay/BattleRecording.h"
#include "match/replay/RCommand.h"
#include "presentation/pools/CPoolerManager.h"
#include "support/Campaigner.h"
#include "support/Documents.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/BattleResult.h"

namespace {

// A battle in which nobody fights, so that only the test changes anything.
class Overlay : public testing::Test {
protected:
    void Begin(int level = 1) {
        player = std::make_unique<Campaigner>(Party{.level = level, .node = 20009});
        // Handed over before the battle is entered, so a test that wants a reward has to fill the
        // field before it calls Begin. Otherwise it is null.
        CDataManager::Instance()->CampaignPreReward = reward;
        player->EnterOffline(1);
        // Reaches the characters present at this moment; any that joined later would be free to
        // act.
        for (CCharacter* character : CEntityManager::Instance()->Characters) character->AddConfineCount();
    }

    template <class T>
    static T& Widget(std::string_view path) {
        return *engine::Need<T>(engine::Scene::Find("Canvas/Play"), path);
    }

    engine::SharedJson reward;
    std::unique_ptr<Campaigner> player;
};

TEST_F(Overlay, SpeedAndAutoWaitForTheirLevels) {
    Begin(4);
    EXPECT_EQ(player->Tap("XSpeed").Reads("XSpeed"), "X2");
    EXPECT_EQ(CUserCache::GetCampaignXSpeed(), 2);
    // The second tap is refused at level 4: the text stays at X2 and a notice appears. The third
    // still goes round to X1, so a refusal does not leave the player stuck at the higher speed.
    EXPECT_EQ(player->Tap("XSpeed").Reads("XSpeed"), "X2");
    EXPECT_TRUE(player->Picture("refused").Sees("Notification/Content"));
    EXPECT_EQ(player->Tap("XSpeed").Reads("XSpeed"), "X1");
    EXPECT_EQ(engine::Frame::TimeScale(), 1);
    EXPECT_FALSE(player->Wait(3).Sees("Notification/Content"));

    EXPECT_FALSE(player->Fighter("h2").GetAutoPlaySkill());
    player->Tap("Auto");
    EXPECT_TRUE(player->Fighter("h2").GetAutoPlaySkill());
    EXPECT_TRUE(CUserCache::GetActiveAuto());
    // Auto play is on when the level drops to 3, so a tap that took effect would switch it off. It
    // has to stay on.
    Receive(R"({"Level": 3})");
    player->Tap("Auto");
    EXPECT_TRUE(player->Fighter("h2").GetAutoPlaySkill());
}

TEST_F(Overlay, AHerosButtonFollowsHisHealthFuryAndFall) {
    Begin();
    CCharacter& hero = player->Fighter("h2");
    auto& button = Widget<CUxButtonBasicWithSlider>("SkillV2_1");
    const auto bar = [](const std::string& name) {
        return Widget<engine::Slider>("SkillV2_1/" + name).Value();
    };
    button.SetButtonEntity(&hero);

    hero.SetHealth(hero.GetCharacterData()->GetHP() / 4);
    player->Wait(0.25f);
    EXPECT_NEAR(bar("Heath"), 0.25f, 0.01f);
    // Two bars show health: the first has arrived at a quarter after 0.25 seconds, while the clone
    // still stands at full and follows within 1.25 seconds of the wound.
    EXPECT_EQ(bar("HeathClone"), 1);
    hero.SetFury(hero.GetCharacterData()->GetFury());
    EXPECT_TRUE(player->Wait(0.4f).Picture("ready").Sees("SkillV2_1/READY"));
    player->Wait(0.6f);
    EXPECT_NEAR(bar("HeathClone"), 0.25f, 0.01f);

    // Fury stays full throughout, so the sign goes and returns with the lock alone, and without
    // any wait.
    hero.OnLockActiveSkill.Raise();
    EXPECT_FALSE(player->Sees("SkillV2_1/READY"));
    hero.OnUnlockActiveSkill.Raise();
    EXPECT_TRUE(player->Sees("SkillV2_1/READY"));
    hero.SetFury(0);
    EXPECT_FALSE(player->Wait(0.5f).Sees("SkillV2_1/READY"));
    // The fury bar slides down as well: half a second after the loss it still shows more than a
    // tenth, and it is nearly empty after 1.1 seconds.
    EXPECT_GT(bar("Fury"), 0.1f);
    player->Wait(0.6f);
    EXPECT_LT(bar("Fury"), 0.05f);

    hero.SetHealth(0);
    player->Wait(1).Picture("fallen");
    EXPECT_FALSE(button.interactable);
}

TEST_F(Overlay, HailAndSteamEndWithTheBattle) {
    Begin();
    CPoolerManager* effects = CPoolerManager::Instance();
    effects->UseParticle(engine::Vector3(), "205", 1, nullptr);
    const engine::Ref<engine::SceneObject> steam =
        effects->UseLineRenderer(player->Fighter("h2").SceneObject(), engine::Vector3(), "LaserSweep", 0);
    player->Wait(5);
    // Both effects outlast five seconds by themselves, so their absence after the next five is
    // owed to the end of the battle. The reference to the steam turns false once its object is
    // gone.
    EXPECT_TRUE(effects->FindParticle("205") && steam);
    BattleResult::HideBattleOverlay();
    player->Wait(5);
    EXPECT_FALSE(effects->FindParticle("205") || steam);
}

TEST_F(Overlay, TheBossBarChangesItsColourWithEachBlock) {
    Begin();
    CCharacter& boss = player->Fighter("h3");
    const float full = static_cast<float>(boss.GetHealth());
    const auto& fill = Widget<engine::Image>("Boss//Fill");
    // The bar stands for blocks of 100 health, counted down from full health. A loss of 40 leaves
    // 0.6 of the first block; a loss of 110 uses it up and takes 10 from the second, so the bar
    // reads 0.9 in the next colour. Going back to a loss of 95 brings back the first colour with
    // 0.05 left.
    CPlayPanel::Current()->SetBoss(&boss, 100);
    const std::tuple<float, float, std::string> steps[] = {{40, 0.6f, "BossHealth_2"},
                                                           {80, 0.2f, "BossHealth_2"},
                                                           {110, 0.9f, "BossHealth_3"},
                                                           {95, 0.05f, "BossHealth_2"}};
    for (const auto& [lost, filled, colour] : steps) {
        boss.SetHealth(full - lost);
        player->Step();
        EXPECT_NEAR(fill.FillAmount(), filled, 0.011f) << lost;
        EXPECT_TRUE(fill.GetSprite()->Name().ends_with(colour)) << lost;
    }
    EXPECT_TRUE(player->Picture("boss").Sees("Boss/Fill"));
    boss.SetHealth(0);
    EXPECT_FALSE(player->Wait(0.1f).Sees("Boss/Fill"));
}

TEST_F(Overlay, AWarningIsNotProlongedButComesAgain) {
    Begin();
    CPlayPanel* overlay = CPlayPanel::Current();
    for (int round = 0; round < 2; ++round) {
        // The last spot does not exist, and naming it must not disturb the others.
        for (const char* spot : {"left", "top", "bot", "right", "nowhere"}) overlay->SetWarningV2(spot, 1);
        EXPECT_TRUE(player->Wait(0.9f).Picture("warned").Sees("left/Sign"));
        // Comes 0.9 seconds into a warning of one second. If it prolonged the warning, the sign
        // would still be there 0.2 seconds later; it is gone, and the second round shows that it
        // can appear again.
        overlay->SetWarningV2("left", 1);
        EXPECT_FALSE(player->Wait(0.2f).Sees("left/Sign"));
    }
}

TEST_F(Overlay, ADuelShowsBothPlayersAndTheScore) {
    Begin();
    CPlayPanel* overlay = CPlayPanel::Current();
    overlay->SetActiveUI({.pooler = true, .time = true, .score = true});
    overlay->SetReplayPlayersInfo(
        *JsonOf(R"({"A": {"Name": "Lan", "Avatar": 0, "Frame": 0}, "B": {"Name": "<Mai"}})"));
    overlay->SetTime("01:30");
    overlay->SetScore(2, 1, true);
    player->Wait(0.2f).Picture("duel");
    EXPECT_EQ(player->Reads("ReplayInfo/Time"), "01:30");
    EXPECT_EQ(player->Reads("TeamA"), "Lan 2");
    EXPECT_EQ(player->Reads("TeamB"), "1 <Mai");
    EXPECT_EQ(player->Reads("CastleStartScene"), "2 1");
    overlay->SetScore(2, 1, false);
    EXPECT_FALSE(player->Sees("CastleStartScene"));

    CDataManager::Instance()->FakeProfileB = OpponentWith(R"({"Name": "s1:Hoa"})");
    overlay->SetPlayersInfo();
    // The part of the name up to the colon is not shown, and the score set earlier stays beside
    // the new name.
    EXPECT_EQ(player->Reads("TeamB"), "1 Hoa");
}

TEST_F(Overlay, ThePausePopupSwitchesMusicAndSoundsAndTheBackKeyGoesOn) {
    Begin();
    player->Tap("Pause").Tap("Music").Picture("muted");
    EXPECT_EQ(CUserCache::GetMuteMusic(), 1);
    EXPECT_TRUE(player->Sees("Music_Button/Disable"));
    // Music comes back while sounds go silent, which shows that the two settings are kept apart.
    player->Tap("Music").Tap("Sounds");
    EXPECT_EQ(CUserCache::GetMuteMusic(), 0);
    EXPECT_EQ(CUserCache::GetMuteSound(), 1);
    // Back closes the popup and also lets the battle run on at normal speed.
    EXPECT_EQ(player->PressBack().Screen(), "PlayPanel");
    EXPECT_EQ(engine::Frame::TimeScale(), 1);
}

TEST_F(Overlay, TheDamageCountsUpToTheSameFromTheFieldAndFromItsReplay) {
    Begin();
    const CEntityManager& field = *CEntityManager::Instance();
    field.OwnerCharacters[0]->StatisticalComponent()->TotalDamage = 5000;
    field.EnemyCharacters[0]->StatisticalComponent()->TotalDamage = 2500;
    field.EnemyCharacters[1]->StatisticalComponent()->TotalDamage = 30;
    CReplayManager::Instance()->Init();
    BattleRecording::RecordStatistics();
    const auto replay =
        engine::ParseShared(CReplayManager::Instance()->GetReplayData().back().Args[1].Text());

    std::vector<std::string> seen;
    // The first round reads the living field, the second the recorded text, and only the second
    // may be shared.
    for (const bool isReplay : {false, true}) {
        const auto popup = ShowPopupOnTop<CStatisticalDamagePopup>("StatisticalDamagePopup");
        isReplay ? popup->SetData(*replay) : popup->SetData(field.OwnerCharacters, field.EnemyCharacters);
        popup->SetShareable(isReplay);
        EXPECT_EQ(player->Settle().Sees("Share"), isReplay);
        // Leaves the numbers time to finish counting up, or the two rounds could be read at
        // different stages.
        player->Wait(1.5f).Picture("damage");
        seen.push_back(player->Reads("ListCharacterA") + player->Reads("ListCharacterB"));
        EXPECT_EQ(player->Reads("ListCharacterA/Value"), "5,000");
        EXPECT_EQ(player->Reads("ListCharacterB/Fighter_1/Value"), "30");
        player->PressBack().Settle();
    }
    EXPECT_EQ(seen[0], seen[1]);
}

TEST_F(Overlay, ATappedTreasureGivesItsItemsOneAfterTheOther) {
    // Enough of them for every enemy to carry some.
    const std::vector<std::string> items(200, "itm_11");
    // The first literal ends just after the opening quote of the item list; the joined items
    // follow, and the last piece closes the quote and the object.
    reward = JsonOf(R"({"Gold": 10, "ListItemID": ")" + engine::Join(items, "|") + "\"}");
    Begin();
    CCharacter& enemy = player->Fighter(11);
    enemy.SetHealth(0);
    player->Wait(2).Picture("dropped");
    ASSERT_TRUE(engine::Scene::Find("Treasure_" + engine::ToText(enemy.UDID())));
    EXPECT_EQ(player->Reads("ItemDropUI"), "0");

    // The treasure lies in the world and not among the widgets, so the tap is fed as a press and a
    // release at the point of the screen where the enemy fell.
    const engine::Vector3 place = engine::Camera::Main()->ToScreen(enemy.GetPosition());
    engine::Input::FeedPointer({place.x, place.y}, true);
    player->Wait(0.1f);
    engine::Input::FeedPointer({place.x, place.y}, false);
    EXPECT_EQ(player->Wait(0.5f).Picture("tapped").Reads("ItemDropUI"), "1");
    // The counter goes up with each item that arrives, not by the whole treasure at once.
    EXPECT_EQ(player->Wait(2).Reads("ItemDropUI"), "2");
}

}  // namespace
