/*
 * Loads the input as game content in two ways and runs the engine on the result for one frame.
 * OneFile offers the same bytes under four paths, whose extensions differ, so the loaders are
 * reached without a valid archive around them. Input that begins like a zip file is also written
 * to a temporary file and opened through ArchiveSource. Either source ends in UseAll, which loads
 * each listed path and builds those that turn out to be templates.
 */
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/assets/Asset.h"
#include "engine/assets/AssetLoader.h"
#include "engine/device/Files.h"
#include "engine/drawing/Sprite.h"
#include "engine/templates/Template.h"
#include "engine/widgets/WidgetClasses.h"
#include "engine/world/WorldClasses.h"

#include <unistd.h>

namespace {

// The same bytes under every name.
class OneFile : public engine::AssetSource {
public:
    explicit OneFile(std::string_view content) : mContent(content) {}

    const std::vector<std::string>& Paths() const override { return mPaths; }
    bool Read(const std::string&, std::string& content) const override {
        content = mContent;
        return true;
    }

private:
    const std::string mContent;
    const std::vector<std::string> mPaths{"Picture.png", "Prefabs/Screen.json", "Sound.ogg", "Sound.wav"};
};

void UseAll(std::unique_ptr<engine::AssetSource> source) {
    // A source is null when the archive could not be opened, which is an accepted outcome for
    // random bytes.
    if (!source) return;
    engine::AssetStore store(std::move(source));
    for (const std::string& path : store.Paths()) {
        if (const auto* screen = dynamic_cast<engine::TemplateAsset*>(store.LoadFile(path))) screen->Build();
    }
    engine::Frame::Advance(0.1f);
    // The store is still alive here, so whatever the frame holds is let go before the assets are.
    engine::Frame::Reset();
}

}  // namespace

// Reads the input as a content package, and as each kind of asset that one may hold.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // The initializer runs on the first input only, so the loaders and classes are registered
    // once.
    static const std::filesystem::path archive = [] {
        engine::SetLogSink([](engine::LogLevel, std::string_view) {});
        engine::RegisterSprites();
        engine::RegisterAssetLoader(engine::AssetKind::Template, ".json", engine::LoadTemplate);
        engine::RegisterWidgets();
        engine::RegisterWorldClasses();
        return std::filesystem::temp_directory_path() / ("vorn-package-" + engine::ToText(getpid()));
    }();
    const std::string_view input(reinterpret_cast<const char*>(data), size);
    UseAll(std::make_unique<OneFile>(input));
    if (input.starts_with("PK") && engine::WriteFile(archive, input)) {
        UseAll(engine::ArchiveSource(archive.string(), ""));
        std::filesystem::remove(archive);
    }
    return 0;
}
