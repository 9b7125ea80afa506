// The pictures, sequences, skeletons and layouts of the built packs against what the inventory asks for.

#include "assets/TesselAssets.h"
#include "content/Inventory.h"
#include "content/Packs.h"
#include "core/text/LangManager.h"
#include "engine/formats/Unicode.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/skeleton/SkeletonData.h"
#include "kit/EngineTest.h"

#include <iostream>
#include <sstream>

namespace content {
namespace {

using eng::Value;

Value named(const Value& list, const std::string& name) {
    for (const Value& item : list.items())
        if (item["name"].asText() == name)
            return item;
    return {};
}

bool holds(const Value& list, const std::string& text) {
    return list.indexOf(text) >= 0;
}

/// The tree of a view in its pack, or undefined.
Value treeOf(const Value& view, const Packs& packs) {
    Value node = packs[view["pack"].toText()].document(view["document"].toText());
    std::istringstream path(view["path"].toText());
    for (std::string step; std::getline(path, step, '.');)
        node = named(node["c"], step);
    return node;
}

/// The textures that the game has at hand when it builds a view. Only dialogs out of a shared pack get PopupElements.
std::multiset<std::string> texturesFor(const Value& view, const Packs& packs) {
    const std::string pack = view["pack"].toText();
    std::multiset<std::string> names = packs[pack].textures();
    if (pack == "CommonElements") {
        names.merge(packs["Crystalls"].textures());
        names.merge(packs["Ingridients"].textures());
    } else if ((pack.starts_with("Popup") || pack == "BannerPromoPV") && view["path"].truthy()) {
        names.merge(packs["PopupElements"].textures());
    }
    return names;
}

/// The names of the pictures that the inventory wants in a view: a button needs one unless a child is its face.
std::set<std::string> picturesOf(const Value& view) {
    std::map<std::string, Value> nodes;
    std::set<std::string> withFace, names;
    for (const Value& family : view["nodes"].items())
        for (const Value& node : familyOf(family))
            if (node["only"].toText() != "H")
                nodes[node["path"].toText()] = node;
    for (const auto& [path, node] : nodes)
        if (eng::lower(path).ends_with("bg"))
            withFace.insert(path.substr(0, path.rfind('.')));
    for (const auto& [path, node] : nodes) {
        const std::string kind = node["kind"].toText();
        const bool drawn =
            kind == "picture" || kind == "progress" || (kind.ends_with("button") && !withFace.contains(path));
        if (drawn && !node["use"].asText().starts_with("hidden"))
            names.insert(path.substr(path.rfind('.') + 1));
    }
    return names;
}

void collectPictures(const Value& node, std::set<std::string>& names) {
    if (node["cn"].asText() == "layout::Picture")
        names.insert(node["name"].toText());
    for (const Value& child : node["c"].items())
        collectPictures(child, names);
}

class PackedArt : public kit::EngineTest {
protected:
    /// Each missing picture or view, with a place where it should be.
    std::map<std::string, std::string> missing() const {
        std::map<std::string, std::string> homes;
        for (const Value& texture : inventory("textures")) {
            if (neverShown(texture))
                continue;
            const std::string name = texture["name"].toText();
            for (const Value& atlas : texture["atlases"].items())
                if (!packs.regions(atlas.toText()).contains(name))
                    homes[name] = "the atlas " + atlas.toText();
            for (const Value& pack : texture["packs"].items())
                if (!packs[pack.toText()].files.contains(name + ".png"))
                    homes[name] = "the pack " + pack.toText();
        }
        for (const Value& view : inventory("layouts")) {
            if (view["priority"].toInt() == 3)
                continue;
            if (treeOf(view, packs).isUndefined())
                homes[view["name"].toText()] = "the document " + view["document"].toText();
            const auto textures = texturesFor(view, packs);
            for (const std::string& name : picturesOf(view))
                if (!textures.contains(name))
                    homes[name] = "the packs of the view " + view["name"].toText();
        }
        return homes;
    }

    /// A texture may lie in two of these packs only where the inventory gives it several homes.
    void expectNoCollisions(const std::set<std::string>& together) const {
        std::map<std::string, std::string> owners;
        for (const std::string& pack : together) {
            std::multiset<std::string> names = packs[pack].textures();
            for (const auto& [file, bytes] : packs[pack].files)
                names.insert("the file " + file);
            for (const std::string& name : names) {
                const auto [owner, first] = owners.emplace(name, pack);
                EXPECT_TRUE(first || _copied.contains(name)) << name << " is in " << owner->second << " and " << pack;
            }
        }
    }

    const Packs packs;

private:
    static std::set<std::string> withSeveralHomes() {
        std::set<std::string> seen, names;
        for (const Value& texture : inventory("textures"))
            if (!seen.insert(texture["name"].toText()).second || texture["atlases"].size() > 1)
                names.insert(texture["name"].toText());
        return names;
    }

    const std::set<std::string> _copied = withSeveralHomes();
};

TEST_F(PackedArt, LacksOnlyTheKnownGaps) {
    std::set<std::string> gaps = knownGaps();
    for (const auto& [name, home] : missing()) {
        if (gaps.erase(name))
            std::cout << "known gap: " << name << " in " << home << '\n';
        else
            ADD_FAILURE() << name << " is missing in " << home;
    }
    EXPECT_THAT(gaps, testing::IsEmpty()) << "missing.md lists these, but they are not missing";
}

TEST_F(PackedArt, PicturesCanBeLoadedAndHoldTheirRegions) {
    for (const auto& [name, pack] : packs.all()) {
        SCOPED_TRACE(name);
        for (const auto& [file, bytes] : pack.files)
            if (file.ends_with(".png"))
                EXPECT_NO_THROW(eng::decodeImage(bytes, eng::Decoding::WhenRead)) << file;
        for (const auto& [atlas, xml] : pack.atlases) {
            const eng::Bitmap image = eng::decodeImage(pack.files.at(xml.attr("imagePath")), eng::Decoding::WhenRead);
            for (const eng::XmlNode& region : xml.children()) {
                EXPECT_LE(region.numberAttr("x") + region.numberAttr("w"), image.width()) << region.attr("name");
                EXPECT_LE(region.numberAttr("y") + region.numberAttr("h"), image.height()) << region.attr("name");
            }
        }
    }
}

TEST_F(PackedArt, TexturesHaveTheSizesThatTheGameCountsOn) {
    for (const Value& texture : inventory("textures")) {
        if (texture["size"].isNone())
            continue;
        for (const Value& atlas : texture["atlases"].items()) {
            const auto regions = packs.regions(atlas.toText());
            const auto found = regions.find(texture["name"].toText());
            if (found == regions.end())
                continue;
            const eng::XmlNode& region = found->second;
            const Value size = Value::list({region.numberAttr("fullW", region.numberAttr("w")),
                                            region.numberAttr("fullH", region.numberAttr("h"))});
            EXPECT_EQ(size, texture["size"]) << found->first;
        }
    }
}

// The game takes every picture of the atlas whose name begins like the sequence.
TEST_F(PackedArt, SequencesHaveTheirFramesAndNoStrangers) {
    for (const Value& sequence : inventory("sequences")) {
        const std::string prefix = sequence["name"].toText();
        int frames = 0;
        for (const auto& region : packs.regions(sequence["atlas"].toText())) {
            const std::string& name = region.first;
            const auto others = sequence["overlaps"].items();
            const auto begins = [&](const Value& other) { return name.starts_with(other.asText()); };
            if (!name.starts_with(prefix) || std::any_of(others.begin(), others.end(), begins))
                continue;
            EXPECT_EQ(name, prefix + std::to_string(10000 + ++frames).substr(1));
        }
        if (frames > 0 || !neverShown(sequence))
            EXPECT_GE(frames, std::max(1, sequence["min_frames"].toInt())) << prefix;
    }
}

TEST_F(PackedArt, SkeletonsParseAndFindTheirPictures) {
    for (const Value& skeleton : inventory("skeletons")) {
        SCOPED_TRACE(skeleton["name"].toText());
        const Value document = packs[skeleton["pack"].toText()].document(skeleton["name"].toText());
        EXPECT_NO_THROW(eng::parseSkeleton(document));
        EXPECT_THAT(takeLog(), testing::IsEmpty());
        const auto regions = packs.regions(skeleton["atlas"].toText());
        for (const Value& armature : document["armatures"].items())
            for (const Value& slot : armature["slots"].items())
                for (const Value& picture : slot["pictures"].items())
                    EXPECT_TRUE(regions.contains(picture["texture"].toText())) << picture["texture"].toText();
    }
}

// A turn waits for the movements that should end.
TEST_F(PackedArt, MovementsExistAndEndOrLoopAsTheGameExpects) {
    for (const Value& skeleton : inventory("skeletons")) {
        const Value document = packs[skeleton["pack"].toText()].document(skeleton["name"].toText());
        for (const Value& wanted : skeleton["armatures"].items()) {
            SCOPED_TRACE(skeleton["name"].toText() + ", " + wanted["name"].toText());
            const Value armature = named(document["armatures"], wanted["name"].toText());
            if (armature.isUndefined() && wanted["use"].asText().find("may be left out") != std::string::npos)
                continue;
            for (const Value& slot : wanted["slots"].items())
                EXPECT_TRUE(named(armature["slots"], slot.toText()).isObject()) << slot.toText();
            for (const Value& asked : wanted["movements"].items()) {
                const Value all = armature["movements"];
                const Value movement =
                    asked["free_name"].truthy() ? all[size_t{0}] : named(all, asked["name"].toText());
                EXPECT_GT(movement["frames"].toInt(), 0) << asked["name"].toText();
                EXPECT_EQ(movement["loop"].truthy(), asked["loop"].truthy()) << asked["name"].toText();
            }
        }
    }
}

TEST_F(PackedArt, LayoutsFindTheirPictures) {
    for (const Value& view : inventory("layouts")) {
        std::set<std::string> pictures;
        collectPictures(treeOf(view, packs), pictures);
        const auto textures = texturesFor(view, packs);
        for (const std::string& name : pictures)
            EXPECT_TRUE(textures.contains(name)) << view["name"].toText() << " shows " << name;
    }
}

TEST_F(PackedArt, TheBannersHaveACaptionInEveryLanguage) {
    const auto captions = packs.regions("Locales");
    for (const std::string_view language : game::LangManager::VALID_LANGS) {
        game::LangManager::addLangXML(eng::parseXml("<text/>"), language);
        game::LangManager::switchCurrentLang(language);
        for (const char* caption : {"/win", "/mirel_mix"})
            EXPECT_TRUE(captions.contains(game::TesselAssets::getLocaleAtlasName("Locale") + caption)) << language;
    }
}

TEST_F(PackedArt, NamesDoNotCollideAmongPacksThatAreLoadedTogether) {
    const std::vector<std::vector<std::string>> scenes = {{"start", "level", "level_end"}, {"map_mirel"}, {"map_main"}};
    for (const auto& moments : scenes) {
        std::set<std::string> together;
        for (const Value& pack : inventory("packs"))
            for (const std::string& moment : moments)
                if (holds(pack["load"], moment))
                    together.insert(pack["name"].toText());
        expectNoCollisions(together);
    }
    for (const Value& view : inventory("layouts"))
        if (view["pack"].asText().starts_with("Popup") && view["path"].truthy())
            expectNoCollisions({view["pack"].toText(), "PopupElements"});
}

} // namespace
} // namespace content
