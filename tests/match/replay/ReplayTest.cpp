/*
 * Checks the replay from both ends: what the recorder writes as text, message and binary file, and
 * what the reader and the ReplayStage make of it. The Replay fixture starts the recorder anew and
 * moves its clock by hand, and News() and Changes() hand out the commands added since the last
 * call. Stopping a recording finishes later through a completion, so tests wait for that before
 * they read the file. The last test records a whole battle and checks that its entity numbers can
 * be rebuilt from the order of creation.
 */
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "core/ZFileHelper.h"
#include "engine/device/Files.h"
#include "engine/scene/SceneObject.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/replay/ReplayStage.h"
#include "match/replay/BattleRecording.h"
#include "match/replay/CReplayViewerInfo.h"
#include "match/replay/RCommand.h"
#include "netstate/ZMessageBuffer.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/pools/CPoolerObjectParticle.h"
#include "support/Campaigner.h"
#include "support/GameTime.h"
#include "support/Skirmish.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

using testing::ElementsAre;
using testing::IsEmpty;
using Header = EReplayCommandHeader;
using Keyframe = CReplayViewerInfo::SReplayKeyframe;

namespace {

// engine::Object is a base because a Completion is made from an object and a callback, and Note()
// passes the fixture itself as that object.
class Replay : public testing::Test, public engine::Object {
protected:
    // The recorder is one instance for the whole process; Init() drops what an earlier test has
    // recorded. The reference is declared further down but is already bound when this body runs.
    Replay() { recorder.Init(); }

    void Step(int count) {
        for (int step = 0; step < count; ++step) recorder.UpdateReplayRecorder(0.025f);
    }

    // The commands since the last call, as the file has them.
    std::vector<std::string> News() {
        // mSeen moves on with each command, so a command is handed out once. Calling News() and
        // ignoring the result is the way to skip everything recorded so far.
        std::vector<std::string> news;
        for (; mSeen < recorder.GetReplayData().size(); ++mSeen)
            recorder.GetReplayData()[mSeen].WriteToJson(news.emplace_back());
        return news;
    }

    // The same without header and time.
    std::vector<std::string> Changes() {
        std::vector<std::string> changes;
        for (const std::string& command : News()) {
            // Cuts behind the first comma after the bracket and drops the closing two characters:
            // {"h":25,"d":[0,2]} becomes 2. The command needs at least one argument besides its
            // time, since otherwise there is no such comma to cut at.
            const size_t begin = command.find(',', command.find('[')) + 1;
            changes.push_back(command.substr(begin, command.size() - begin - 2));
        }
        return changes;
    }

    // Stores the key of each completion, so tests can check how often one came as well as with
    // which key.
    CReplayManager::Completion Note() {
        return {this, [this](const std::string& key) { completions.push_back(key); }};
    }

    void AwaitCompletion() {
        // Updates with a time of 0, which lets the recorder notice finished work without moving
        // the clock that stamps the commands.
        ASSERT_TRUE(AdvanceUntil([this] {
            recorder.UpdateReplayRecorder(0);
            return !completions.empty();
        }));
    }

    CReplayManager& recorder = *CReplayManager::Instance();
    std::vector<std::string> completions;

private:
    // Index of the first command not yet handed out. Nothing sets it back, so a test that calls
    // Init() again should not go on with News().
    size_t mSeen = 0;
};

TEST_F(Replay, CommandsAreStampedAndWrittenInAscii) {
    recorder.OnMatchStart();
    recorder.UpdateReplayRecorder(0.5f);
    recorder.OnShowStartingContent("\"é\"\n🐸\x7F");
    recorder.OnPlaySFX({0.1f, 2, -3}, "Audios/SoundFXs/Common/", "bang");
    // The colour loses its alpha and each channel is cut to a whole number: 0.5 * 255 = 127.5
    // gives 127. The V2 form moves the colour to the end and shortens the known font name to a3,
    // while the unknown "Other" stays as it is.
    recorder.OnSpawnText(7, "Crit", "12", {1, 0.5f, 0, 1}, 42, "Text_Default", "Text_Red");
    recorder.OnSpawnText_V2(7, "Crit", "12", {1, 0.5f, 0, 1}, 42, "Text_DamgeBasic", "Other");
    recorder.OnLineRendererUnspawn(3, "Laser");
    recorder.OnShowScore(2, 1, true);
    // An end without arguments is refused with -1 and leaves no trace: the seven commands below
    // are those of the seven calls above.
    EXPECT_EQ(recorder.AddCmd(Header::EndMatch, {}), -1);
    EXPECT_THAT(News(),
                ElementsAre(R"({"h":9,"d":[0]})", R"({"h":35,"d":[0.5,"\"\u00e9\"\n\ud83d\udc38\u007f",0]})",
                            R"({"h":26,"d":[0.5,0.1,2,-3,"au2","bang"]})",
                            R"({"h":8,"d":[0.5,7,"Crit","12","255.127.0",42,"Text_Default","Text_Red"]})",
                            R"({"h":32,"d":[0.5,7,"Crit","12",42,"a3","Other","255.127.0"]})",
                            R"({"h":7,"d":[0.5,"Laser",3]})", R"({"h":36,"d":[0.5,2,1,"1"]})"));
}

TEST_F(Replay, ACommandTravelsInAMessage) {
    ZNetworkLayer::ZMessageBuffer sent;
    CReplayManager::RCommand{.Header = Header::CharacterDie, .Args = {1.5f, uint16_t{7}}}.WriteToMessage(
        sent);
    // Header 25, then two arguments, each led by a byte for its type: 10 before the float 1.5,
    // whose bytes are 0, 0, C0, 3F, and 4 before the 16-bit 7. The lowest byte comes first.
    EXPECT_THAT(sent.Bytes(), ElementsAre(25, 2, 10, 0, 0, 0xC0, 0x3F, 4, 7, 0));

    CReplayManager::RCommand command;
    // The cut message promises two arguments but ends one byte into the float, so reading it has
    // to return false.
    ZNetworkLayer::ZMessageBuffer received(sent.Bytes()), cut({25, 2, 10, 0});
    ASSERT_TRUE(command.ReadFromMessage(received));
    EXPECT_EQ(command.Args, (std::vector<Value>{1.5f, uint16_t{7}}));
    EXPECT_FALSE(command.ReadFromMessage(cut));
}

TEST_F(Replay, TheBinaryFileHasNoTypes) {
    recorder.UpdateReplayRecorder(1.5f);
    recorder.OnLineRendererUnspawn(258, "L");
    ASSERT_TRUE(recorder.SerializeBinary(CReplayManager::FilePath()));
    // Header 7 is followed by the count of 3 arguments, the time being one of them. Then come the
    // four bytes of 1.5, the length and letter of "L", and 258 as 2 + 1 * 256. No type bytes stand
    // between them, so a reader must know the arguments of each header.
    EXPECT_THAT(engine::ReadFile(CReplayManager::FilePath()).value(),
                ElementsAre(1, 7, 3, 0, 0, '\xC0', 0x3F, 1, 'L', 2, 1));
}

TEST_F(Replay, TheReaderHandsOutWhatWasRecordedWhenItsTimeHasCome) {
    recorder.OnMatchInfo(EReplayGameType::Crusade, "20009", R"({"teamA":[]})");
    recorder.UpdateReplayRecorder(0.25f);
    recorder.OnCameraChange({1e-5f, 1e10f, 0.33333334f}, 2);
    ASSERT_TRUE(recorder.Stop(false, "kept", Note()));
    // Comes after Stop and must not be recorded: the reader is over after two keyframes, the match
    // info and the camera.
    recorder.OnMatchStart();
    AwaitCompletion();
    EXPECT_THAT(completions, ElementsAre("kept"));

    ASSERT_TRUE(CDataManager::Instance()->LoadReplayViewerInfo(CReplayManager::FilePath()));
    CReplayViewerInfo& reader = *CDataManager::Instance()->ReplayViewerInfo;
    EXPECT_EQ(reader.SceneID, "PlayScene02");
    EXPECT_EQ(reader.GameType, EReplayGameType::Crusade);
    EXPECT_TRUE(engine::Find(*reader.Extra, "teamA"));

    Keyframe keyframe;
    ASSERT_TRUE(reader.PopKeyFrame(0, keyframe));
    // The first command carries the table of short names, written as short~long and joined by
    // bars. It explains forms such as au2 and a3 in the other commands.
    EXPECT_THAT(keyframe.GetAsString(0),
                testing::MatchesRegex("au1~Audios/SoundFXs/Characters/\\|.*\\|f3~Text_Blue"));
    // Asking too early returns false and leaves the keyframe in the queue, so the same one is
    // handed out when 0.25 is reached.
    EXPECT_FALSE(reader.PopKeyFrame(0.2f, keyframe));
    ASSERT_TRUE(reader.PopKeyFrame(0.25f, keyframe));
    EXPECT_THAT((std::array{keyframe.GetAsFloat(0), keyframe.GetAsFloat(1), keyframe.GetAsFloat(2),
                            keyframe.GetAsFloat(4)}),
                ElementsAre(1e-5f, 1e10f, 0.33333334f, 0));
    EXPECT_EQ(keyframe.GetAsByte(3), 2);
    // 1e10 is too large for a byte and 0.33333334 is no whole number. Index 4 reads as 0 when
    // asked for as a float, yet is refused as a byte.
    for (const size_t noByte : {1u, 2u, 4u}) EXPECT_THROW(keyframe.GetAsByte(noByte), engine::ParseError);
    EXPECT_TRUE(reader.IsOver());
}

TEST_F(Replay, TheReaderRefusesWhatNoBattleHasWritten) {
    // Covers a wrong outer shape, a command without data or without a time, a header that is not
    // written as an integer, times that are no number or too large, a match info whose third
    // argument is "far", and a name that climbs out of its folder with "..".
    const std::string_view refused[] = {
        "[]",
        "{}",
        "[5]",
        R"([{"h":9}])",
        R"([{"h":9,"d":[]}])",
        R"([{"h":3.0,"d":[0]}])",
        R"([{"h":9,"d":["soon"]}])",
        R"([{"h":9,"d":[1e30]}])",
        R"([{"h":0,"d":[0,0,"far",""]}])",
        R"([{"h":1,"d":[0,1,"h1","1",0,"../../secret",0,""]}])",
    };
    for (const std::string_view json : refused) EXPECT_FALSE(CReplayViewerInfo().LoadText(json)) << json;

    CReplayViewerInfo reader;
    // The recorder writes this command with a further 0 at the end, and the reader accepts it
    // without. As no match info names a scene, ArenaScene01 is the default.
    EXPECT_TRUE(reader.LoadText(R"([{"h":35,"d":[0,"Wait..."]}])"));
    EXPECT_EQ(reader.SceneID, "ArenaScene01");
}

TEST_F(Replay, AnUploadThatCannotHappenCompletesOnceWithoutAKey) {
    ExpectError("Upload file name is null");
    // Without a file name Stop returns false and the recorder stays enabled, so a second attempt
    // can follow. Its completion is never called: the list checked at the end holds one entry,
    // from the attempt with a name.
    EXPECT_FALSE(recorder.Stop(true, "", Note()));
    EXPECT_TRUE(recorder.IsEnable());

    recorder.Stop(true, "match7", Note());
    AwaitCompletion();
    // Ten more steps give a second completion the chance to turn up; the single empty key shows
    // that none did.
    Step(10);
    EXPECT_THAT(completions, ElementsAre(""));
}

TEST_F(Replay, AnEarlierBattleDisturbsNeitherFileNorCompletionOfTheNext) {
    recorder.OnCharacterDie(1);
    recorder.Stop(false, "first", Note());
    // Starts the next recording without waiting for the first to finish. The completion of the
    // first must then stay silent, and the file may hold only the death of entity 2.
    recorder.Init();
    recorder.OnCharacterDie(2);
    recorder.Stop(false, "second", Note());
    AwaitCompletion();
    EXPECT_THAT(completions, ElementsAre("second"));
    EXPECT_EQ(ZCore::ZFileHelper::ReadCompressTextFromFile(CReplayManager::FilePath()),
              R"([{"h":25,"d":[0,2]}])");
}

TEST_F(Replay, PassesComeEveryFourthStepAndLeaveAFlightAlone) {
    engine::SceneObject* arrow = engine::SceneObject::Create("arrow");
    CEntity entity(VORN::EEntityType::Projectile, "arrow", arrow, true, false);
    recorder.OnCreateEntity(&entity, VORN::EEntityType::Projectile, "arrow", "", 0, "", false, "");
    News();
    // The arrow moves in every round, so there is always something to tell: three steps must stay
    // quiet and the fourth writes one command. A thousand rounds make 4000 steps or 100 seconds,
    // enough for a rhythm that drifted by rounding to show.
    for (int pass = 1; pass <= 1000; ++pass) {
        arrow->SetPosition({static_cast<float>(pass), 0, 0});
        Step(3);
        ASSERT_THAT(News(), IsEmpty()) << pass;
        Step(1);
        ASSERT_EQ(News().size(), 1u) << pass;
    }

    const std::string udid = std::to_string(entity.UDID());
    recorder.OnSpawnProjectile(&entity, {1, 2.5f, 3}, 9, 100, 0, 5, 600);
    arrow->SetPosition({4, 5, 6});
    // Two passes go by although the arrow has moved, and neither writes its position, because the
    // spawn command has already described the flight.
    Step(8);
    EXPECT_THAT(Changes(), ElementsAre(udid + R"(,"1|2.5|3",9,100,0,5,600)"));
    recorder.ForceUpdateEntityInfo(&entity);
    arrow->SetActive(false);
    Step(4);
    // ForceUpdateEntityInfo writes the position at once as code 2 with x, y and z. The pass after
    // it adds code 0 with 0, since the arrow has been switched off.
    EXPECT_THAT(Changes(), ElementsAre(udid + ",2,4,5,6", udid + ",0,0"));
}

TEST_F(Replay, ACharacterIsToldWholeOnceAndThenByItsChanges) {
    Skirmish fight({{"guard", {{"MovementSpeed", "120"}, {"FuryRegen", "0"}}, engine::Vector3{10, 0, 0}}},
                   {});
    EXPECT_THAT(Changes(),
                testing::Contains(
                    R"(1,"c1","1",1,"c1",0,"{\"s\":1,\"lv\":0,\"quality\":1,\"star\":1,\"grade\":1}")"));
    recorder.ForceUpdateEntityInfo(&fight["guard"]);
    // The first report holds everything: the UDID, then codes each followed by their values. Code
    // 0 with 1 means active, code 1 takes the two values x and z, and 21 carries the movement
    // speed of 120 given above.
    EXPECT_THAT(Changes(),
                ElementsAre(testing::MatchesRegex("1,0,1,1,10,0,3,[0-9]+,5,1000,6,0,7,2,9,1000,21,120,8,0")));
    // Even a forced report writes nothing when no value has changed since the last one.
    recorder.ForceUpdateEntityInfo(&fight["guard"]);
    EXPECT_THAT(Changes(), IsEmpty());

    fight["guard"].GetCharacterData()->SetHP(1200);
    // Only the height changes, and a character's height is not recorded: the position is told
    // again as 10 and 0, without the 50. The new health follows as code 9 with 1200.
    fight["guard"].SetPosition({10, 50, 0});
    recorder.ForceUpdateEntityInfo(&fight["guard"]);
    BattleRecording::RecordStatistics();
    EXPECT_THAT(Changes(),
                ElementsAre("1,1,10,0,7,1,9,1200", R"("{\"teamA\":[\"1|c1|1|1|1|0|0|0\"],\"teamB\":[]}")"));
}

// The battle tells each time that somebody lets go of an effect, and at last that it ends.
TEST(ReplayStage, ShowsAnEffectUntilTheLastOneLetsGo) {
    constexpr uint8_t OnEntity = 1;
    constexpr uint16_t Effect = 1;
    Skirmish fight({{"guard"}}, {});
    ReplayStage stage;
    const auto play = [&](Header header, std::vector<Value> arguments) {
        EXPECT_TRUE(stage.Play({0, header, std::move(arguments)}, 0));
    };
    play(Header::SpawnParticles, {OnEntity, fight["guard"].UDID(), Effect, uint16_t{0}, uint32_t{777}});
    // The stage keeps the effect in the pool under its UDID and the effect number as text, here
    // 777 and "1".
    const engine::SceneObject* shown = CPoolerManager::Instance()->FindParticleByUDID(777, "1");
    ASSERT_TRUE(shown);
    const auto isAlive = [shown] { return shown->Get<CPoolerObjectParticle>()->isAlive; };
    // A return by count is one holder letting go, and the effect must outlive it; the plain Return
    // ends it.
    play(Header::UnSpawnParticles, {static_cast<uint8_t>(EParticleReturn::ByCount), uint16_t{777}, Effect});
    EXPECT_TRUE(isAlive());
    play(Header::UnSpawnParticles, {static_cast<uint8_t>(EParticleReturn::Return), uint16_t{777}, Effect});
    EXPECT_FALSE(isAlive());
}

// He lay where he fell, and a potion has brought him back elsewhere.
TEST(ReplayStage, WhoeverAppearsDoesSoWhereHeIs) {
    Skirmish fight({{"guard"}}, {});
    ReplayStage stage;
    const CCharacter& guard = fight["guard"];
    // Puts the UDID in front, so callers give only the codes: 0 with the active flag, 1 with x and
    // z.
    const auto tell = [&](std::vector<Value> changes) {
        changes.insert(changes.begin(), guard.UDID());
        EXPECT_TRUE(stage.Play({0, Header::EntityInfo, std::move(changes)}, 0));
    };
    tell({0, 0, 1, 100.0f, 0.0f});
    // Switched on and moved in one command, the guard must stand at 500 at once. The next command
    // has no code 0, so 600 is a goal to walk to and his position stays at 500 for now.
    tell({0, 1, 1, 500.0f, 0.0f});
    EXPECT_EQ(guard.SceneObject()->Position().x, 500);
    tell({1, 600.0f, 0.0f});
    EXPECT_EQ(guard.SceneObject()->Position().x, 500) << "from now on he walks";
}

// The UDID of the entity that a command is about, or 0.
uint16_t SubjectOf(const Keyframe& command) {
    using enum EReplayCommandHeader;
    constexpr Header AboutAnEntity[] = {EntityInfo,       EntityAnimation,  SpawnLineRender,
                                        SpawnText_V2,     CharacterDie,     StatusIconAdd_V2,
                                        StatusIconRemove, PlaySfxTransform, SpawnProjectile};
    // Particles name an entity only when their first argument is 1, and then the UDID comes
    // second; the commands listed above have it first. 0 stands for no entity and passes the check
    // in the test below, as created is never less.
    if (command.Header == SpawnParticles && command.GetAsByte(0) == 1) return command.GetAsUShort(1);
    return std::ranges::count(AboutAnEntity, command.Header) ? command.GetAsUShort(0) : 0;
}

// A viewer numbers the entities as they are created, and must arrive at the battle's own numbers.
TEST(ReplayOfABattle, TellsOfEveryEntityBeforeItActs) {
    Campaigner player({.members = {"h2", "h1", "h18", "h3", "h13"}, .level = 20});
    player.EnterOffline(3, 20001, "five_against_five");
    CPlayPanel::Current()->SetAuto(true);
    player.FightToTheEnd();
    // The file is finished some time after the fight, so loading is tried again until it succeeds.
    ASSERT_TRUE(AdvanceUntil(
        [] { return CDataManager::Instance()->LoadReplayViewerInfo(CReplayManager::FilePath()); }));

    uint16_t created = 0;
    for (const Keyframe& command : CDataManager::Instance()->ReplayViewerInfo->KeyFrames) {
        // A command may only speak of entities created before it. The count goes up after this
        // check, so the first creation gets number 1, and the battle must know an entity of that
        // number with the recorded name. Fallen entities have to be found as well, since the fight
        // is over by now.
        ASSERT_LE(SubjectOf(command), created) << static_cast<int>(command.Header) << " at " << command.Time;
        if (command.Header != Header::EntityCreate) continue;
        const CEntity* entity = CEntityManager::Instance()->FindEntityByUDID(++created);
        ASSERT_TRUE(entity);
        EXPECT_EQ(entity->Name(), command.GetAsString(1));
    }
    EXPECT_GT(created, 11);
}

}  // namespace
