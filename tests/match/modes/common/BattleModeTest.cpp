/*
 * Fights small battles without a human and checks what the shared battle code makes of them:
 * loading, the replay text, hero bonuses, the fighting zone, the camera and fate abilities.
 * DuelMode supplies a loading plan and the rule for each playing step; StartDuel registers and
 * creates it, and FightDuel advances frames until a result stands and the match is ending, then
 * reads the replay file. The other tests set up a fight or a loader and call one helper directly.
 * Setup and checks meet in singletons such as CDataManager and CReplayManager, so the order of
 * calls inside a test matters.
 */
#include "app/Registration.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/BattleLayers.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "battle/skills/CSkillComponentData.h"
#include "core/CGameUtility.Random.h"
#include "core/ZFileHelper.h"
#include "engine/Frame.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Collider.h"
#include "match/BattleCameras.h"
#include "match/CGameplayConfig.h"
#include "match/CMatchManager.h"
#include "match/CVORN.h"
#include "match/ModeTable.h"
#include "match/NodeLayouts.h"
#include "match/modes/common/BattleMode.h"
#include "match/modes/common/Fighters.h"
#include "match/replay/BattleRecording.h"
#include "match/replay/CReplayViewerInfo.h"
#include "match/replay/RCommand.h"
#include "model/campaign/CFateInfoConfig.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "support/Campaigner.h"
#include "support/GameTime.h"
#include "support/Skirmish.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

using engine::Vector3;
using VORN::EMatchState;

namespace {

// The least that a mode has to write: the two teams of the intro fight it out.
class DuelMode final : public BattleMode {
public:
    explicit DuelMode(std::string layout) : mLayout(std::move(layout)) {}

    using BattleMode::mResult;
    // Set by _ClickButtonQuit alone, so a test can tell that the quit button reached the mode.
    bool hasQuit = false;

private:
    // Each entry pairs a loading stage with a function that returns true once that stage is
    // finished. Begin comes first because the seed and the recorder must be in place before any
    // fighter is created, and Play comes last because it sets the battle going.
    std::vector<LoadingStep> LoadingPlan() override {
        using enum VORN::EMatchLoading;
        return {{Beginning, [] { return Begin(); }},
                {Config, [this] { return mLoader.LoadConfig(mLayout); }},
                {Map, [] { return BattleLoader::LoadPaths("ArenaScene01"); }},
                {CharTeamA, [this] { return LoadTeam(Layout().MyCharacters, VORN::ETeam::TeamA); }},
                {CharTeamB, [this] { return LoadTeam(Layout().EnemyCharacters, VORN::ETeam::TeamB); }},
                {Skill, [this] { return mLoader.LoadSkill(); }},
                {NativeSkill, [this] { return mLoader.LoadNativeSkill(); }},
                {Projectile, BattleLoader::LoadProjectile},
                {Particle, [this] { return mLoader.LoadParticle(); }},
                {Text, [this] { return mLoader.LoadText(); }},
                {LineRenderer, [this] { return mLoader.LoadLineRenderer(); }},
                {FSM, [this] { return mLoader.LoadFSM(); }},
                {Audio, [this] { return mLoader.LoadAudio(""); }},
                {UserInput, [] { return BattleLoader::LoadUserInput() != nullptr; }},
                {Ending, [this] { return Play(); }}};
    }

    // Read inside the team lambdas and not while the plan is being built, so the pointer is
    // followed only when a team stage runs, after the Config stage.
    static const CHookNodeConfig& Layout() { return *CDataManager::Instance()->HookNodeConfig; }

    static bool Begin() {
        // The fixed seed is what lets two fights be compared word for word; with a seed that
        // varied, the replays could differ.
        CGameUtility::SetRandomSeed(7);
        BattleRecording::LoadReplayManager(EReplayGameType::Campaign, 20001, {});
        return true;
    }

    // Enlists one unit per call and returns false until the last slot is done, so a team of five
    // takes five calls of its stage. An empty line-up is finished on the first call.
    bool LoadTeam(const LineUp& units, VORN::ETeam team) {
        return mLoader.OneByOne(units.size(), [&](size_t slot) {
            Fighters::Enlist(*Fighters::LoadCharacter(units[slot], {.team = team}));
        });
    }

    bool Play() {
        CReplayManager::Instance()->OnMatchStart();
        State = EMatchState::Playing;
        return true;
    }

    // Works in two phases told apart by mResult. While it is empty, each call advances the
    // simulation and looks for a side that is wholly dead. Afterwards the simulation is no longer
    // advanced here and the calls only poll: UploadReplay is not asked before WaitForLastSnapshot
    // has returned true, and the match ends when both have.
    void _UpdatePlaying(float dt) override {
        const CEntityManager* entities = CEntityManager::Instance();
        if (mResult.empty()) {
            CVORN::Instance()->FixedUpdate(dt);
            // If the last fighters of both sides fall in the same step, won is already true and
            // the duel counts as a victory. all_of is also true for an empty list, so a battle
            // without enemies is won after its first step.
            const bool won = std::ranges::all_of(entities->EnemyCharacters, &CCharacter::IsDead);
            if (won || std::ranges::all_of(entities->OwnerCharacters, &CCharacter::IsDead)) Decide(won);
        } else if (WaitForLastSnapshot(dt) && UploadReplay("")) {
            OnEndMatch(entities->EnemyCharacters);
            State = EMatchState::Ending;
        }
    }

    void _ClickButtonQuit() override { hasQuit = true; }

    const std::string mLayout;
};

DuelMode& StartDuel(const char* layout) {
    // The factory below captures nothing and may run after this function has returned, so the
    // layout is kept in a static. A later StartDuel changes the layout for every mode made from
    // then on.
    static const char* chosen = nullptr;
    chosen = layout;
    RegisterMatchMode(
        {.order = VORN::EModeRow::Skirmish,
         .isPrepared = [] { return true; },
         .name = [] { return std::string("Duel"); },
         .make = []() -> std::shared_ptr<IMatchMode> { return std::make_shared<DuelMode>(chosen); }});
    ZAutoQualitySetting::GetInstance()->NotifyGameState(ZAutoQualitySetting::EGameState::Gameplay);
    // Called for its effect, the value being dropped: the manager has to exist before the next
    // line asks it for its mode and dereferences the answer.
    CMatchManager::Instance();
    return *CMatchManager::Mode<DuelMode>();
}

// The text of its replay.
std::string FightDuel() {
    RegisterGame();
    const DuelMode& duel = StartDuel("hook_01");
    // The bound of 10,000 steps keeps a battle that nobody wins from hanging the test; in that
    // case the wait for the ending below reports the failure.
    for (int step = 0; step < 10'000 && duel.mResult.empty(); ++step)
        engine::Frame::Advance(Skirmish::StepSeconds);
    EXPECT_TRUE(AdvanceUntil(CMatchManager::IsEnding));
    // The scene is emptied so that a second fight in the same test does not meet the objects of
    // the first. The duel reference must not be used after this.
    engine::Scene::Clear();
    return ZCore::ZFileHelper::ReadCompressTextFromFile(CReplayManager::FilePath()).value_or("");
}

TEST(BattleMode, ABattleIsLoadedFoughtAndRecordedTheSameEachTime) {
    AllowErrors("Audios/Musics/");
    const std::string replay = FightDuel();
    CReplayViewerInfo reader;
    ASSERT_TRUE(reader.LoadText(replay));
    const auto count = [&](EReplayCommandHeader header) {
        return std::ranges::count(reader.KeyFrames, header, &CReplayViewerInfo::SReplayKeyframe::Header);
    };
    // Creations and deaths are lower bounds, since their number depends on how the fight goes,
    // while the statistics and the end have to be written exactly once.
    EXPECT_GE(count(EReplayCommandHeader::EntityCreate), 11);
    EXPECT_GE(count(EReplayCommandHeader::CharacterDie), 5);
    EXPECT_EQ(count(EReplayCommandHeader::Statistics_V2), 1);
    EXPECT_EQ(count(EReplayCommandHeader::EndMatch), 1);

    // Compared inside EXPECT_TRUE because EXPECT_EQ would print both replays in full on a
    // mismatch.
    EXPECT_TRUE(FightDuel() == replay);
}

TEST(BattleMode, ABattleWithoutItsLayoutSaysSoAndIsLeft) {
    ExpectError("Could not find file Configs/Nodes/nowhere.");
    Player player("MainMenuScene");
    // The layout does not exist, so the plan stops at its Config stage. Play, the last stage, is
    // never reached, which is why the state is still Loading after the button has been tapped.
    const DuelMode& duel = StartDuel("nowhere");
    player.WaitFor("This battle could not be loaded.").Tap("Button_1");
    EXPECT_TRUE(duel.hasQuit);
    EXPECT_EQ(duel.State, EMatchState::Loading);
}

TEST(BattleLoader, TakesOneStepForEachAndOneForNobody) {
    BattleLoader loader;
    std::string calls;
    // A comma marks a call that returned false and a dot one that returned true. Three items give
    // "0,1,2.", none gives "." without the callback being run, and one gives "0.", which also
    // shows that the same loader counts from 0 again after a finished round.
    for (const size_t count : {3u, 0u, 1u}) {
        while (!loader.OneByOne(count, [&](size_t index) { calls += std::to_string(index); })) calls += ',';
        calls += '.';
    }
    EXPECT_EQ(calls, "0,1,2..0.");
}

TEST(Fighters, AnOwnedHeroBringsWhatItsOwnerGaveItAndTheReplayLearnsOfBoth) {
    // This h2 of level 5 has no owner and no bonuses; its health is the base to which the 120 HP
    // of the owned hero are added in the check further down.
    Skirmish fight({{.name = "h2", .level = 5}}, {});
    // The ability id comes from the loaded table and is spliced into the JSON as a key, so the
    // test holds whatever ids the table has.
    const uint32_t ability = CDataManager::Instance()->ListSkillComponentData().at(0)->SkillID;
    const engine::SharedJson document =
        engine::ParseShared(R"({"Name": "s1:Ada", "_id": "u7", "Level": 9, "ListHero": [
        {"_ID": "h2", "Level": 5, "Star": 1, "BonusAttribute": {"HP": 120},
         "GemTablet": {"_v": 1, "Ability": {")" +
                            std::to_string(ability) + R"(": 4}}}]})");
    CDataManager::Instance()->LoadCampaignMatchInfo("m1", 1, 20001, {}, document.get());
    const ZUserProfile& owner = *CDataManager::Instance()->FakeProfileA;
    // The owner has no h9, so only h2 may appear in the recorded team. The replay manager must be
    // loaded before RecordPlayers, whose commands are read by index at the end.
    BattleRecording::LoadReplayManager(EReplayGameType::Campaign, 20001,
                                       std::vector<std::string>{"h9", "h2"});
    BattleRecording::RecordPlayers();

    const ZCharacter& owned = *owner.GetCharacter("h2");
    CCharacter& hero = *Fighters::LoadCharacter(Fighters::UnitOf(owned, 2, {}), {});
    Fighters::ApplyBonuses(hero, owned);
    Fighters::LoadTabletSkills(hero, owner);
    EXPECT_EQ(hero.GetHealth(), fight.Health("h2") + 120);
    EXPECT_EQ(hero.SkillComponentDataList.at(0)->GetSkillLevel(), 4);

    const auto commands = CReplayManager::Instance()->GetReplayData();
    EXPECT_EQ(commands[0].Args.back().Text(), R"({"teamA":["h2|5|1|1|1"]})");
    EXPECT_THAT(commands[2].Args.back().Text(),
                testing::StartsWith(R"({"A":{"Name":"Ada","Level":9,"_id":"u7",)"));
}

TEST(FightingZone, LiesAroundTheGroundInViewAndBindsTheLiving) {
    Skirmish fight({{"guard"}}, {{"fallen"}});
    fight["fallen"].SetHealth(0);
    // The ratio of the window picks the entry. 32:18 is the same ratio as 16:9, and its different
    // corners would show if it were picked instead.
    CDataManager::Instance()->GameplayConfig()->APBehaviourBoundary = {{"16:10", "0_0_0|1_0_1|0_0_0"},
                                                                       {"16:9", "-100_5_-50|100_5_50|0_0_0"},
                                                                       {"32:18", "0_0_0|2_0_2|0_0_0"}};
    engine::SceneObject* field = engine::SceneObject::Create("piece");
    field->SetPosition({900, 30, 20});

    FightingZone zone;
    zone.UpdateBehaviourBoundary(field);
    // The corner is moved by the field's x and z only: 900 - 100 = 800 and 20 - 50 = -30, while
    // the height 5 is taken from the table as it stands and the field's 30 is ignored.
    EXPECT_EQ(zone.LeftBot->Position(), (Vector3{800, 5, -30}));
    EXPECT_FALSE(fight["guard"].CharController()->IsInFightingZone());
    EXPECT_TRUE(fight["fallen"].CharController()->RadaComponent()->BoundaryList.empty());

    // Now the field is walkable ground with a collider, and the camera looks elsewhere. The centre
    // follows the ground in view near x = 1000, giving a right edge of 1000 + 100 = 1100; the
    // field's own x of 900 would give 1000.
    field->SetLayer(BattleLayers::WalkableMap);
    field->SetPosition({900, 0, 20});
    field->Add<engine::Collider>()->size = {1000, 0.01f, 1000};
    CMatchManager::Cameras()->Move({1000, 0, 0}, 1);
    zone.UpdateBehaviourBoundary(field);
    EXPECT_NEAR(zone.RightTop->Position().x, 1100, 0.1);

    // A square window fits none of the three ratios. Had the zone been laid round the field at the
    // origin with the 16:9 entry, its right edge would be 100; 1100 means that it stayed where it
    // was.
    engine::Input::FeedScreen({1000, 1000}, 96);
    field->SetPosition({});
    zone.UpdateBehaviourBoundary(field);
    EXPECT_NEAR(zone.RightTop->Position().x, 1100, 0.1);
}

TEST(FightingZone, IsThereInAWindowOfAnyShape) {
    // With a height of 1152 these are the ratios 1, 16:9, about 1.89 and about 3.47, so the lookup
    // is tried on common and uncommon shapes alike.
    for (const float width : {1152.0f, 2048.0f, 2177.0f, 4000.0f}) {
        engine::Input::FeedScreen({width, 1152}, 96);
        EXPECT_TRUE(FightingZone::GetBehaviourBoundary()) << width;
    }
}

TEST(BattleCameras, AWindowThatIsMadeNarrowShowsTheWholeField) {
    Campaigner player;
    player.Enter();
    const engine::Camera& camera = *CMatchManager::MainCamera();
    // The width stays at 2048 while the window grows taller: 16:9, then 4:3, then higher than
    // wide. Each time a point 410 to the left of the camera must remain inside the left border by
    // more than two percent of the width.
    for (const float height : {1152.0f, 1536.0f, 3000.0f}) {
        engine::Input::FeedScreen({2048, height}, 96);
        player.Wait(0.1f);
        const float edge = camera.Owner()->Position().x - 410;
        EXPECT_GT(camera.ToViewport({edge, 0, -100}).x, 0.02f) << height;
    }
}

TEST(FateBuffs, TheLivingMembersOfBothSidesGainEachAbilityOnce) {
    Skirmish fight({{.name = "ally", .like = "h2"}, {.name = "fallen", .like = "h3"}},
                   {{.name = "foe", .like = "c3"}});
    fight["fallen"].SetHealth(0);
    const auto& skills = CDataManager::Instance()->ListSkillComponentData();
    const uint32_t first = skills.at(0)->SkillID, second = skills.at(1)->SkillID;
    CFateInfoConfig table;
    // The three lists are read in parallel, one row per index, and name fighters by their .like
    // id. Row 0 joins h2 and c3, row 1 needs h2 alone, and row 2 needs h3, who is dead, so it
    // gives c3 nothing.
    table.FateTeamAList = {{"h2"}, {"h2"}, {"h3"}};
    table.FateTeamBList = {{"c3"}, {}, {"c3"}};
    table.FateAbilityList = {{first, 999}, {first, second}, {second}};

    FateBuffs fates;
    // Called twice on purpose: the second pass must not add a slot that the first has already
    // given.
    fates.UpdateFateBuff(table, CEntityManager::Instance()->EnemyCharacters);
    fates.UpdateFateBuff(table, CEntityManager::Instance()->EnemyCharacters);
    const auto slots = [&](std::string_view name) {
        std::vector<uint32_t> ids;
        for (const auto& slot : fight[name].SkillComponentDataList) ids.push_back(slot->SkillID);
        return ids;
    };
    // Row 0 gives first, while 999 leaves no slot; row 1 offers first again, which is not
    // repeated, and adds second.
    EXPECT_THAT(slots("ally"), testing::ElementsAre(first, second));
    EXPECT_THAT(slots("foe"), testing::ElementsAre(first));
    EXPECT_THAT(slots("fallen"), testing::IsEmpty());
}

}  // namespace
