#include "engine/fuzz/Formats.h"

#include "engine/display/Glow.h"
#include "engine/display/Image.h"
#include "engine/display/Stage.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "engine/formats/Xml.h"
#include "engine/formats/Zip.h"
#include "engine/fuzz/PlayerFormats.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/skeleton/SkeletalClock.h"
#include "engine/skeleton/SkeletonFactory.h"
#include "engine/sound/Sound.h"
#include "engine/sound/detail/SoundDecoder.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextField.h"
#include "engine/text/detail/VectorFont.h"
#include "engine/time/Run.h"
#include "kit/Outside.h"

#include <array>
#include <stdexcept>

namespace fuzz {

using namespace eng;

namespace {

/// No `eng::Error`, so that it does not pass for a refusal.
void require(bool holds, const char* rule) {
    if (!holds)
        throw std::logic_error(rule);
}

Ref<Texture> whitePage() {
    return make<Texture>(Bitmap(128, 128, 0xFFFFFFFF));
}

void show(const Ref<DisplayObject>& object) {
    stage().add(object);
    object->bounds();
    stepFrames(1);
    stage().capture();
    object->removeFromParent();
}

/// Drawing after a change of fonts makes a new glyph page, which takes a hundred times as long as all the rest. So
/// every file is laid out, and one in sixteen drawn.
void writeWith(ByteView file) {
    const Ref<TextField> field = make<TextField>(60, 40, "17 AV\nÄя宝", "fuzzed", 20, 0xFFFFFF);
    field->setAutoScale(true);
    field->setFilters({make<Glow>(0, 1, 3, 3, 20)});
    field->textBounds();
    if (crc32(file) % 16 == 0)
        show(field);
}

bool readZip(ByteView bytes) {
    const Zip zip(toBytes(bytes));
    for (size_t index = 0; index < zip.count(); ++index) {
        zip.bytes(index);
        zip.text(zip.name(index));
    }
    return true;
}

bool readPicture(ByteView bytes) {
    decodeImage(bytes, Decoding::WhenRead).pixel(0, 0);
    return !decodeImage(bytes, Decoding::Now).empty();
}

bool readFont(ByteView bytes) {
    if (!fonts().add("fuzzed", toBytes(bytes)))
        return false;
    const std::unique_ptr<VectorFont> font = VectorFont::open(toBytes(bytes));
    for (const char32_t character : U"17AVя")
        font->shape(font->find(character).value_or(Font::Glyph()).index, 40, 0.25);
    writeWith(bytes);
    return true;
}

bool readBitmapFont(ByteView bytes) {
    fonts().addBitmap("fuzzed", whitePage(), asText(bytes));
    writeWith(bytes);
    return true;
}

bool readAtlas(ByteView bytes) {
    const Ref<Atlas> atlas = make<Atlas>(whitePage(), asText(bytes));
    const Ref<Sprite> sheet = make<Sprite>();
    for (const Ref<Texture>& texture : atlas->textures())
        sheet->add(make<Image>(texture));
    show(sheet);
    return true;
}

bool readJson(ByteView bytes) {
    const std::string written = writeJson(parseJson(asText(bytes)).copy());
    const std::optional<Value> again = tryParseJson(written);
    require(again && writeJson(*again) == written, "What is written reads back the same");
    return true;
}

bool readXml(ByteView bytes) {
    return !parseXml(asText(bytes)).name().empty();
}

void play(Armature& armature, const Value& description) {
    skeletalClock().add(&armature);
    for (const Value& movement : description["movements"].items()) {
        armature.playMovement(movement["name"].toText());
        skeletalClock().advance(0.3);
        for (const Value& bone : description["bones"].items())
            if (Bone* found = armature.bone(bone["name"].toText()))
                found->position();
        show(armature.display());
    }
    armature.dispose();
}

bool readSkeleton(ByteView bytes) {
    const Value document = parseJson(asText(bytes));
    skeletons().addData("fuzzed", parseSkeleton(document));
    skeletons().addAtlas("fuzzed",
                         make<Atlas>(whitePage(), R"(<TextureAtlas><region name="whole" x="0" y="0" w="30" h="30"/>
        <region name="cracked" x="30" y="0" w="20" h="20"/></TextureAtlas>)"));
    const std::string lender = document["armatures"][0]["name"].toText();
    for (const Value& description : document["armatures"].items())
        for (const std::string& movements : {std::string(), lender})
            if (const Ref<Armature> built =
                    skeletons().build(description["name"].toText(), movements, "fuzzed", "fuzzed"))
                play(*built, description);
    return true;
}

bool readStore(ByteView bytes) {
    const std::string path = ".stores/root/fuzzed.json";
    files().remove(".stores");
    kit::putFile(path, bytes);
    const Ref<Store> store = Store::open("fuzzed");
    require(store && store->path() == path && store->data().isObject(), "A store always opens");
    const bool accepted = files().exists(path);
    require(accepted || files().read(path + ".damaged1") == toBytes(bytes), "A damaged file is kept");
    store->data().set("touched", true);
    require(store->flush(), "What was read can be written");
    return accepted;
}

bool readSound(ByteView bytes) {
    const Ref<Sound> sound = make<Sound>(toBytes(bytes));
    sound->play(10, 1)->stop();
    // What the audio thread does with it.
    SoundDecoder decoder(bytes);
    std::array<int16_t, 4096> samples;
    for (const double startMs : {0.0, sound->lengthMs() / 2})
        for (int piece = 0; piece < 16 && (piece > 0 || decoder.seek(startMs)); ++piece)
            decoder.read(samples);
    return true;
}

constexpr Format FORMATS[] = {
    {"zip", readZip},
    {"picture", readPicture},
    {"font", readFont, Backend::Offscreen},
    {"bitmap_font", readBitmapFont, Backend::Offscreen},
    {"atlas", readAtlas, Backend::Offscreen},
    {"json", readJson},
    {"xml", readXml},
    {"skeleton", readSkeleton, Backend::Offscreen},
    {"store", readStore, Backend::Null, 1},
    {"sound", readSound},
    {"save", readSave, Backend::Null, 1},
    {"reply", readReply, Backend::Null, 1},
};

} // namespace

std::span<const Format> allFormats() {
    return FORMATS;
}

} // namespace fuzz
