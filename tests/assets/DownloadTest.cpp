#include "assets/AssetManagerZip.h"
#include "assets/download/FileLoader.h"
#include "assets/download/ZipURLLoader.h"
#include "assets/loading/PackLimits.h"
#include "core/log/Log.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/ZipWriter.h"
#include "engine/io/Files.h"
#include "engine/net/Http.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"
#include "kit/SmallArt.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class PackDownload : public kit::EngineTest, public PackUpdater {
protected:
    void checkNetwork() override { ++networkChecks; }
    Ref<ZipURLLoader> download(const std::string& path, HttpReply reply) {
        const std::string digest = md5(reply.body.empty() ? pack : reply.body);
        http().route("http://cdn/", std::move(reply));
        auto loader = make<ZipURLLoader>(*this, "http://cdn/pack", path, digest,
                                         [this](double bytes, ZipURLLoader&) { storedSizes.push_back(bytes); });
        loader->load();
        step(20'000);
        return loader;
    }

    const Bytes pack = kit::zipFile({{"A/A.json", toBytes(R"({"sound": true})")}});
    int networkChecks = 0;
    std::vector<double> storedSizes;
};

TEST_F(PackDownload, IsStoredUnchangedInItsFolderAlsoAtTheSecondAttempt) {
    const auto loader = download("art/AND_HD/A.zip", {.status = 503});
    EXPECT_FALSE(loader->isLoading());

    http().route("http://cdn/", HttpReply{.body = pack});
    loader->load();
    step(100);
    EXPECT_EQ(files().read("art/A.zip"), pack);
    EXPECT_THAT(storedSizes, ElementsAre(pack.size()));
    EXPECT_TRUE(loader->isLoading());
    EXPECT_EQ(networkChecks, 1);
    EXPECT_EQ(zipUnpackInProcess, 0);
}

TEST_F(PackDownload, ThatFailsTellsTheUpdaterOnceAndLeavesTheOldPack) {
    Bytes damaged = pack;
    damaged[asText(damaged).find("sound")] = 'S';
    const std::pair<const char*, HttpReply> cases[] = {
        {"art/A.zip", {.never = true}},
        {"art/A.zip", {.status = 302, .body = pack}},
        {"art/A.zip", {.body = toBytes("<html>")}},
        {"art/A.zip", {.body = damaged}},
        {"stores/A.zip", {.body = pack}},
        {"../A.zip", {.body = pack}},
        {"art/..", {.body = pack}},
        {"art", {.body = pack}},
    };
    kit::putFile("art/A.zip", "old");
    for (const auto& [path, reply] : cases) {
        networkChecks = 0;
        EXPECT_FALSE(download(path, reply)->isLoading()) << path;
        EXPECT_EQ(networkChecks, 1) << path;
    }
    files().setFreeBytes(1);
    EXPECT_FALSE(download("art/A.zip", {.body = pack})->isLoading());

    EXPECT_EQ(files().readText("art/A.zip"), "old");
    EXPECT_FALSE(files().exists("stores/A.zip"));
    EXPECT_THAT(storedSizes, IsEmpty());
    EXPECT_EQ(zipUnpackInProcess, 0);
}

TEST_F(PackDownload, MayBeSlowButNotDripWithoutEnd) {
    const Bytes large = kit::zipFile({{"A/noise.bin", Bytes(90'000)}});
    const auto slow = download("art/A.zip", {.body = large, .pieceBytes = 2000, .pieceMs = 2000});
    const auto dripping = download("art/B.zip", {.body = large, .pieceBytes = 1, .pieceMs = 2000});
    step(ZipURLLoader::PACE_SPAN_MS);
    EXPECT_FALSE(dripping->isLoading());
    step(100'000);
    EXPECT_EQ(files().read("art/A.zip"), large);
    EXPECT_EQ(networkChecks, 1);
}

TEST_F(PackDownload, ThatUnpacksToTooMuchIsNeitherStoredNorLoaded) {
    const auto packOf = [](size_t count, const char* extension, const Bytes& content) {
        ZipWriter zip;
        for (size_t index = 0; index < count; ++index)
            zip.add("A/" + std::to_string(index) + extension, content);
        return zip.finish();
    };
    const Bytes documents = packOf(3, ".json", toBytes("[]" + std::string(PackLimits::DOCUMENT_BYTES / 3, ' ')));
    for (const Bytes& bomb :
         {documents, packOf(9, ".mp3", Bytes(PackLimits::BYTES / 8)), packOf(PackLimits::ENTRIES + 1, ".txt", {}),
          packOf(17, ".png", kit::pngFile(2048, 2048))}) {
        EXPECT_FALSE(download("art/A.zip", {.body = bomb})->isLoading());
        EXPECT_FALSE(files().exists("art/A.zip"));
    }

    kit::putFile("art/A.zip", documents);
    const auto assets = make<AssetManagerZip>();
    assets->enqueue("art/A.zip");
    assets->loadQueue([](double) {});
    step(100);
    EXPECT_TRUE(assets->getObject("0").isNone());
}

TEST_F(PackDownload, ThatIsGivenUpWhileItIsStoredNoLongerKeepsTheUpdaterWaiting) {
    http().route("http://cdn/", HttpReply{.body = pack});
    for (const bool dispose : {true, false}) {
        auto loader = make<ZipURLLoader>(*this, "http://cdn/pack", "art/A.zip", md5(pack), nullptr);
        // Between the end of the download and the end of the storing.
        Log::setAddLog([&](Printables line) {
            if (line[0].text().starts_with("[SaveZip]::onFileLoaded"))
                dispose ? loader->dispose() : loader.reset();
        });
        loader->load();
        step(100);
        EXPECT_EQ(zipUnpackInProcess, 0) << dispose;
    }
    Log::setAddLog({});
}

TEST_F(PackDownload, TheVersionListIsReadByALoaderThatNobodyHolds) {
    kit::putFile("version.xml", "<list/>");
    std::vector<std::string> texts;
    for (const char* path : {"version.xml", "missing.xml"}) {
        const auto loader = make<FileLoader>(path);
        loader->on(FileLoader::COMPLETE, nullptr,
                   [&texts, source = loader.get()] { texts.push_back(source->content()); });
        loader->load();
    }
    step(10);
    EXPECT_THAT(texts, ElementsAre("<list/>", ""));
}

} // namespace
} // namespace game
