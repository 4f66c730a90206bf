/*
 * Loads pictures by URL from a local server and follows them through two caches, one in memory and
 * one on the device. Answers arrive through a callback, in a later frame when the server has to be
 * asked and within the call itself when a cache has the picture.
 */
#include "data/CGameUtility.Images.h"
#include "data/CUxAssetManager.Cache.h"
#include "engine/Frame.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/drawing/Sprite.h"
#include "support/GameTime.h"
#include "support/servers/WebServer.h"

namespace {

using namespace engine;

// Global because Remember is a plain function and has no other place to put its answers.
std::vector<CGameUtility::TextureDownloadData> answers;

void Remember(const CGameUtility::TextureDownloadData& data) { answers.push_back(data); }

TEST(ImageCache, FetchesEachPictureOnce) {
    RegisterSprites();
    answers.clear();
    WebServer server([picture = EncodePng(Bitmap(5, 3))](const WebQuestion& question) -> WebAnswer {
        if (question.path == "/banner") return {.body = picture};
        if (question.path == "/page") return {.body = "<html>"};
        return {.status = 404};
    });
    // Two places of a screen show it.
    for (int i = 0; i < 2; ++i) CGameUtility::LoadImageFromURL(server.Url("/banner"), Remember);
    EXPECT_TRUE(answers.empty());
    ASSERT_TRUE(AdvanceUntil([] { return answers.size() == 2; }));
    for (const CGameUtility::TextureDownloadData& answer : answers) {
        ASSERT_TRUE(answer.Succeed && answer.Texture);
        EXPECT_EQ(answer.Texture->Size(), Vector2(5, 3));
    }
    CGameUtility::LoadImageFromURL(server.Url("/banner"), Remember);
    // No frame has passed since the call, so the memory answered.
    EXPECT_EQ(answers.size(), 3u);

    // The next screen scene begins; the device still has the picture.
    CUxAssetManager::ClearCaches();
    // Clearing destroys the textures even while answers refer to them; such references then read
    // as null.
    EXPECT_EQ(answers[0].Texture, nullptr);
    CGameUtility::LoadImageFromURL(server.Url("/banner"), Remember);
    ASSERT_EQ(answers.size(), 4u);
    EXPECT_EQ(answers[3].Texture->Size(), Vector2(5, 3));
    // Four loads, two questions: the two that were answered at once did not need the server.
    EXPECT_EQ(server.Questions().size(), 2u);

    // One address answers with something that is no picture, the other with 404. Both must still
    // call back, and leave no file to load.
    for (const char* path : {"/page", "/missing"}) {
        answers.clear();
        CGameUtility::LoadImageFromURL(server.Url(path), Remember);
        ASSERT_TRUE(AdvanceUntil([] { return answers.size() == 1; }));
        EXPECT_FALSE(answers[0].Succeed) << path;
        EXPECT_EQ(CGameUtility::LoadTextureToFile(server.Url(path)), nullptr) << path;
    }
    // A load without a callback must be accepted, also when it fails.
    CGameUtility::LoadImageFromURL(server.Url("/missing"), nullptr);
    Frame::Reset();
}

}  // namespace
