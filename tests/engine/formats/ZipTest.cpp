#include "engine/formats/Zip.h"

#include "engine/formats/FormatError.h"
#include "engine/formats/ZipWriter.h"

#include <gmock/gmock.h>

using namespace eng;

TEST(Zip, ReadsWhatWasWritten) {
    const Bytes zeros(1 << 20);
    ZipWriter writer;
    writer.add("z/zeros", zeros);
    writer.add("empty", "");
    writer.add("зелье.txt", "\xEF\xBB\xBFpotion", ZipWriter::Packing::Stored);
    const Bytes archive = writer.finish();
    EXPECT_LT(archive.size(), 2000u);

    const Zip zip(archive);
    ASSERT_EQ(zip.count(), 3u);
    EXPECT_EQ(zip.name(2), "зелье.txt");
    EXPECT_EQ(zip.bytes(0), zeros);
    EXPECT_EQ(zip.bytes("empty"), Bytes());
    EXPECT_EQ(zip.text("зелье.txt"), "potion");
    EXPECT_FALSE(zip.text("zeros"));
    EXPECT_THROW(zip.bytes(3), FormatError);
    EXPECT_EQ(Zip(writer.finish()).count(), 0u);
}

TEST(Zip, RefusesArchivesAndEntriesThatAreNotSound) {
    ZipWriter writer;
    writer.add("a", "some content", ZipWriter::Packing::Stored);
    const Bytes sound = writer.finish();
    for (const size_t kept : {size_t{0}, size_t{10}, sound.size() - 1})
        EXPECT_THROW(Zip(toBytes(ByteView(sound).first(kept))), FormatError) << kept;

    const size_t listing = asText(sound).find("PK\1\2");
    const std::tuple<size_t, uint8_t, const char*> faults[] = {
        {asText(sound).find("content"), 'C', "is damaged"},
        {listing + 8, 1, "is encrypted"},
        {listing + 24, 5, "is damaged"},
        {listing + 27, 0x0F, "is damaged"},
        {listing + 27, 0x11, "is too large"},
    };
    for (const auto& [place, byte, message] : faults) {
        Bytes archive = sound;
        archive[place] = byte;
        const Zip zip(archive);
        EXPECT_THAT([&] { zip.bytes("a"); }, testing::ThrowsMessage<FormatError>(testing::HasSubstr(message)));
    }
}
