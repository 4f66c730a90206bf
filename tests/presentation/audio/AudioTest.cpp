/*
 * Checks how sounds, voices and music start, fade, end and give their sources back. Silent clips
 * of known length are played through Hub, time goes by with Pass, and the tests then look at which
 * sources are left, with which clip and volume. The waiting times are chosen against the clip
 * lengths, so a change to one calls for a change to the other.
 */
#include "data/CUserCache.h"
#include "engine/world/AudioClip.h"
#include "engine/world/AudioSource.h"
#include "presentation/PresentationFixture.h"
#include "presentation/audio/CAudioManager.h"
#include "support/OwnContent.h"

namespace {

using engine::AudioSource;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

class Audio : public PresentationFixture {
protected:
    // The constructor runs before SetUp, so the files are in place when the game is registered.
    Audio() {
        mContent.Borrow("Prefabs/AudioSourcePooler.json");
        mContent.ShipSilence("Sounds/short.wav", 0.5f);
        mContent.ShipSilence("Sounds/long.wav", 3);
        mContent.ShipSilence("Sounds/other.wav", 3);
    }
    // The mute setting is static and could outlast the test that turned it on.
    void TearDown() override { CUserCache::SetMuteSound(0); }

    static CAudioManager& Hub() { return *CAudioManager::Instance(); }

    // The music that can be heard, which a delayed start cannot.
    static std::vector<AudioSource*> Music() {
        std::vector<AudioSource*> sources = Hub().Owner()->GetAllBelow<AudioSource>();
        std::erase_if(sources, [](auto* source) { return source->group != "Music" || source->Time() == 0; });
        return sources;
    }
    // Volumes are matched within 0.1, because a fade moves on with the steps and is rarely caught
    // at a round number.
    static auto Plays(std::string name, float volume) {
        return testing::Truly([=](const AudioSource* source) {
            return source->clip->Name() == name && std::abs(source->Volume() - volume) < 0.1f;
        });
    }

    OwnContent mContent;
};

TEST_F(Audio, EverySoundHasASourceOfItsOwnUntilItEnds) {
    std::set<AudioSource*> sources;
    for (int count = 0; count < 11; ++count) sources.insert(Hub().PlaySFX2D("Sounds/", "short", false));
    EXPECT_EQ(sources.size(), 11u);

    Hub().PauseAllSFX2D();
    // Longer than the half-second clip, so sounds that ran on in spite of the pause would have
    // freed their sources by now. After the resume another second does free them, and one of the
    // eleven is used again.
    Pass(1);
    EXPECT_FALSE(sources.contains(Hub().PlaySFX2D("Sounds", "short", false)));
    Hub().ResumeAllSFX2D();
    Pass(1);
    EXPECT_TRUE(sources.contains(Hub().PlaySFX2D("Sounds", "short", false)));
}

TEST_F(Audio, TheLongFrameBeforeAPieceDoesNotCutItsIntroduction) {
    Hub().PlayMusic2D("Sounds", "short", "Sounds", "long");
    engine::Frame::Advance(0.3f);
    // With the long frame 0.75 seconds have gone, more than the introduction lasts. It must still
    // be heard, so that frame may not be counted against it in full.
    Pass(0.45f);
    ASSERT_EQ(Music().size(), 1u);
    EXPECT_EQ(Music().front()->clip->Name(), "short");
}

TEST_F(Audio, NothingSoundsWithoutAClip) {
    ExpectError("Sounds/missing is not found");
    EXPECT_FALSE(Hub().PlaySFX2D("Sounds", "missing", false));
    // An empty name is no error: only the missing file has one announced above.
    EXPECT_FALSE(Hub().PlaySFX2D("Sounds", "", false));
}

TEST_F(Audio, AMutedDeviceStillRecordsItsSounds) {
    CUserCache::SetMuteSound(1);
    CReplayManager::Instance()->Init();
    EXPECT_FALSE(Hub().PlaySFX3D("Sounds", "short", Vector3(), false));
    EXPECT_FALSE(Hub().PlayVoice3D("Sounds", "long", Vector3(), false, 0));
    // Muting leaves no sound object behind, yet both calls must reach the recording, which may be
    // watched with the sound on.
    EXPECT_FALSE(Hub().FindSfxObjectByName("short"));
    EXPECT_EQ(Recorded(EReplayCommandHeader::PlaySfx), 1);
    EXPECT_EQ(Recorded(EReplayCommandHeader::PlayVoice), 1);
}

TEST_F(Audio, ASoundInTheWorldFollowsItsObjectAndGoesBackWhenItEnds) {
    engine::SceneObject* walker = engine::SceneObject::Create("Walker");
    const Handle sound = Hub().PlaySFX3D("Sounds", "short", walker, false)->Owner();
    walker->SetPosition({5, 0, 0});
    Pass(0.25f);
    EXPECT_EQ(sound->Position(), walker->Position());
    // 0.75 seconds in, the clip is over, and the handle no longer holds once its object has gone
    // back.
    Pass(0.5f);
    EXPECT_FALSE(sound);
}

TEST_F(Audio, AnImportantVoiceSpeaksAlone) {
    const AudioSource* noise = Hub().PlaySFX3D("Sounds", "long", Vector3(), true);
    const AudioSource* ending = Hub().PlaySFX3D("Sounds", "short", Vector3(), false);
    const AudioSource* voice = Hub().PlayVoice3D("Sounds", "long", Vector3(), false, 1);
    // The last argument ranks the voices: while one of rank 1 speaks, one of rank 0 is refused.
    EXPECT_FALSE(Hub().PlayVoice3D("Sounds", "short", Vector3(), false, 0));
    Pass(0.6f);
    // The short sound ended at 0.5 seconds, so its source is used again. The fade that silences
    // the looping noise must not follow the source into this new sound.
    ASSERT_EQ(Hub().PlaySFX3D("Sounds", "other", Vector3(), false), ending);
    Pass(0.6f);
    EXPECT_EQ(noise->Volume(), 0);
    EXPECT_EQ(voice->Volume(), 1);
    EXPECT_EQ(ending->Volume(), 1) << "its next sound does not fade";
    // 3.2 seconds in all, just past the end of the three-second voice, so the lesser one may
    // speak.
    Pass(2);
    EXPECT_TRUE(Hub().PlayVoice3D("Sounds", "short", Vector3(), false, 0));
}

TEST_F(Audio, LeavingABattleSilencesAndForgetsItsSounds) {
    const engine::Ref<AudioSource> flat = Hub().PlaySFX2D("Sounds", "long", true);
    const engine::Ref<AudioSource> placed = Hub().PlayVoice3D("Sounds", "other", Vector3(), true, 0);
    Hub().OnActionpharseEnd();
    EXPECT_FALSE(flat || placed);
    // By its name alone the clip is no longer known. With its folder, as below, it plays again.
    EXPECT_FALSE(Hub().PlaySFX2D("long", false));
    EXPECT_TRUE(Hub().PlaySFX2D("Sounds", "long", false)->IsPlaying());
}

TEST_F(Audio, MusicFadesInLoopsBehindItsIntroductionAndFadesOutForTheNext) {
    Hub().PlayMusic2D("Sounds", "short", "Sounds", "long");
    Pass(0.4f);
    // The fade in takes two seconds and goes on across the change of clip: 0.2 after 0.4 seconds,
    // 0.5 after one.
    EXPECT_THAT(Music(), ElementsAre(Plays("short", 0.2f)));
    Pass(0.6f);
    EXPECT_THAT(Music(), ElementsAre(Plays("long", 0.5f)));

    Hub().PlayMusic2D("Sounds", "", "Sounds", "long");
    // Three times the length of the clip, so it is heard only if it loops.
    Pass(9);
    EXPECT_THAT(Music(), ElementsAre(Plays("long", 1)));

    Hub().PlayMusic2D("Sounds", "other", "Sounds", "");
    Pass(0.5f);
    // The old piece fades out within one second, and the next is not heard before that.
    EXPECT_THAT(Music(), ElementsAre(Plays("long", 0.5f)));
    Pass(3);
    EXPECT_THAT(Music(), ElementsAre(Plays("other", 1)));
    Pass(2);
    EXPECT_THAT(Music(), IsEmpty());
}

TEST_F(Audio, OfSeveralPiecesTheLastOnePlays) {
    Hub().PlayMusic2D("Sounds", "", "Sounds", "long");
    Pass(3);
    Hub().PlayMusic2D("Sounds", "", "Sounds", "short");
    Hub().PlayMusic2D("Sounds", "", "Sounds", "other");
    Pass(3.5f);
    EXPECT_THAT(Music(), ElementsAre(Plays("other", 1)));

    // Into a battle, and back before its music has begun.
    Hub().PlayMusic2D("Sounds", "", "Sounds", "long");
    // Within the second that the old piece takes to fade, so the new one has not begun when the
    // old is wished for again.
    Pass(0.5f);
    Hub().PlayMusic2D("Sounds", "", "Sounds", "other");
    Pass(3);
    EXPECT_THAT(Music(), ElementsAre(Plays("other", 1)));
}

TEST_F(Audio, MusicThatEndsOnlyGrowsQuieter) {
    Hub().PlayMusic2D("Sounds", "", "Sounds", "long");
    Pass(0.5f);
    // The wishes come while the first fade is still running. Were each to begin a new one-second
    // fade, the last would end at 1.6 seconds, but silence is expected at 1.1.
    for (int wish = 0; wish < 3; ++wish) {
        Hub().StopMusic2D(true);
        Pass(0.3f);
        EXPECT_THAT(Music(), testing::Each(testing::Property(&AudioSource::Volume, testing::Lt(0.3f))));
    }
    Pass(0.2f);
    EXPECT_THAT(Music(), IsEmpty());
}

TEST_F(Audio, MusicInTheWorldIsOnePieceAtATime) {
    Hub().LoadMusicClip("Sounds", "long");
    Hub().LoadMusicClip("Sounds", "other");
    // Of four wishes one source remains: the repeated and the replaced piece hold none, nor does
    // the name that was never loaded.
    for (const char* name : {"long", "long", "other", "unloaded"}) Hub().PlayMusic3D(name, nullptr, {}, true);
    Pass(0.1f);
    EXPECT_EQ(HandedOut("AudioSourcePooler"), 1u);
    Hub().StopMusic3D();
    Pass(0.1f);
    EXPECT_EQ(HandedOut("AudioSourcePooler"), 0u);
}

}  // namespace
