/*
 * Writes real files in the temporary folder and reads them back through ZFileHelper, then checks
 * the hashing, Base64 and AES helpers against known results. The file tests cover plain text,
 * compressed text and Base64 transfer, and they demand that a refused or interrupted write leaves
 * the former content whole. The folder settings are global, so a test that changes them puts them
 * back.
 */
#include "core/ZFileHelper.h"
#include "core/crypto/CryptLib.h"
#include "core/crypto/ZCrypto.h"
#include "engine/device/Files.h"

#include <sys/wait.h>
#include <unistd.h>
#include <zlib.h>

#include <csignal>

namespace {

using namespace ZCore;

std::string Path(const char* name) { return (engine::GameFolders().temporary / name).string(); }

TEST(ZFileHelper, ReadsBackWhatItWrote) {
    const engine::Folders folders = engine::GameFolders();
    // Relative names such as "cache.txt" are now looked up in a separate folder, where the first
    // read finds nothing.
    engine::SetGameFolders({folders.content, folders.temporary / "saved", folders.temporary});
    std::string text = "old";
    EXPECT_FALSE(ZFileHelper::ReadFileToString("cache.txt", text));
    // A failed read empties the output string, so the old text does not survive it.
    EXPECT_EQ(text, "");
    EXPECT_TRUE(ZFileHelper::WriteStringToFile("cache.txt", "\xEF\xBB\xBFĐấu"));
    EXPECT_TRUE(ZFileHelper::ReadFileToString("cache.txt", text));
    // The byte order mark at the start of the written text does not come back.
    EXPECT_EQ(text, "Đấu");
    engine::SetGameFolders(folders);

    const std::string replay = Path("replay");
    EXPECT_TRUE(ZFileHelper::WriteCompressTextToFile(replay, "Đấu 小雨"));
    const std::string base64 = ZFileHelper::ReadFileAsBase64(replay).value_or("");
    EXPECT_TRUE(ZFileHelper::WriteFileFromBase64(Path("download"), base64));
    // The Base64 text carries the compressed bytes unchanged, so the copy unpacks to the same
    // text.
    EXPECT_EQ(ZFileHelper::ReadCompressTextFromFile(Path("download")), "Đấu 小雨");
    EXPECT_EQ(ZFileHelper::ReadFileAsBase64(Path("missing")), std::nullopt);
}

TEST(ZFileHelper, RefusesDamagedFilesAndKeepsTheOldOnes) {
    const std::string path = Path("kept");
    ASSERT_TRUE(ZFileHelper::WriteCompressTextToFile(path, "kept"));
    // Padding must be present, stand only at the end and leave at least two characters in its
    // group. "Y===" carries 6 bits, less than one byte, and "YWI=YWI=" goes on after its padding.
    for (const char* bad : {"no Base64!", "YWI", "YW=I", "Y===", "YWI-", "====", "YWI=YWI="}) {
        EXPECT_FALSE(ZFileHelper::WriteFileFromBase64(path, bad)) << bad;
    }
    EXPECT_EQ(ZFileHelper::ReadCompressTextFromFile(path), "kept");

    const std::string whole = *engine::ReadFile(path);
    engine::WriteFile(path, whole.substr(0, whole.size() - 1));
    // A stream that lacks its last byte gives no text at all, not the part that could still be
    // unpacked.
    EXPECT_EQ(ZFileHelper::ReadCompressTextFromFile(path), std::nullopt);
    engine::WriteFile(path, "not a zlib stream");
    EXPECT_EQ(ZFileHelper::ReadCompressTextFromFile(path), std::nullopt);
    // A small file that would fill the memory.
    const std::string blanks(33 << 20, ' ');
    // The blanks take 33 MiB. compressBound gives the room needed in the worst case, and compress2
    // then sets `size` to the bytes really used, which is why only that part is written.
    uLongf size = compressBound(blanks.size());
    std::string bomb(size, '\0');
    compress2(reinterpret_cast<Bytef*>(bomb.data()), &size, reinterpret_cast<const Bytef*>(blanks.data()),
              blanks.size(), Z_BEST_SPEED);
    engine::WriteFile(path, std::string_view(bomb).substr(0, size));
    EXPECT_EQ(ZFileHelper::ReadCompressTextFromFile(path), std::nullopt);
}

TEST(ZFileHelper, HoldsTheOldOrTheNewFileWhenTheGameIsKilled) {
    const std::string path = Path("killed-replay");
    // Both lengths are multiples of four, so these are valid Base64 and come back unchanged.
    // Different letters and lengths make a mixed or shortened file equal to neither.
    const std::string replays[] = {std::string(4'000'000, 'a'), std::string(2'000'000, 'b')};
    ASSERT_TRUE(ZFileHelper::WriteFileFromBase64(path, replays[0]));
    for (int i = 0; i < 8; ++i) {
        const pid_t game = fork();
        if (game == 0) {
            // The child never leaves this loop and ends only by the signal. Round 1 writes the
            // text that the file did not hold at the start.
            for (int round = 1;; ++round) ZFileHelper::WriteFileFromBase64(path, replays[round % 2]);
        }
        // The waits grow from 3 ms to 19.1 ms, so the kill lands at different points of the
        // writing.
        usleep(3'000 + 2'300 * static_cast<useconds_t>(i));
        kill(game, SIGKILL);
        // Waiting for the child makes sure that nothing writes any more when the file is read.
        waitpid(game, nullptr, 0);
        const std::optional<std::string> left = ZFileHelper::ReadFileAsBase64(path);
        EXPECT_TRUE(left == replays[0] || left == replays[1]) << "killed " << i;
    }
}

TEST(ZCrypto, HashesAndEncodes) {
    EXPECT_EQ(ZCrypto::CalculateMD5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(CryptLib::CryptLib::getHashSha256("abc", 10), "ba7816bf8f");
    // A character outside ASCII is hashed as a single question mark.
    EXPECT_EQ(CryptLib::CryptLib::MD5Hash("Đ"), ZCrypto::CalculateMD5("?"));
    EXPECT_EQ(ZCrypto::Base64("any carnal pleas"), "YW55IGNhcm5hbCBwbGVhcw==");
    // Each character outside ASCII is lost on the way. The last one becomes two marks, as it takes
    // two units in UTF-16.
    EXPECT_EQ(ZCrypto::Base64Decode(ZCrypto::Base64("Đấu \U0001F525")), "??u ??");
    EXPECT_EQ(ZCrypto::Base64Decode("YW55\r\nIGNh"), "any ca");
    EXPECT_EQ(ZCrypto::Base64Decode(""), "");
}

TEST(CryptLib, ReadsOnlyWithTheSameKey) {
    using namespace CryptLib::CryptLib;
    // AES-256 in CBC mode of one block of zeros and its padding, under a key and a vector of zeros.
    EXPECT_EQ(encrypt(std::string(16, '\0'), "", "").value_or("").substr(0, 20), "3JXAeKJAiYmtSKIUkoQg");
    const std::string iv = GenerateRandomIV(16);
    EXPECT_EQ(iv.size(), 16u);
    const std::optional<std::string> secret = ZCrypto::AESEncode("Đấu trường", "key", iv);
    ASSERT_TRUE(secret);
    EXPECT_EQ(decrypt(*secret, "key", iv), "Đấu trường");
    // A wrong key may fail at the padding or, by chance, give garbage, so the test only demands a
    // different result.
    EXPECT_NE(decrypt(*secret, "kez", iv), "Đấu trường");
    // "AAAA" decodes to three bytes, which is no whole AES block.
    EXPECT_EQ(decrypt("AAAA", "key", iv), std::nullopt);
}

}  // namespace
