#include "ui/view/GUIConstructor.h"

#include "core/log/TraceLog.h"
#include "core/util/Texts.h"
#include "engine/base/RunState.h"
#include "engine/skeleton/SkeletonFactory.h"
#include "ui/view/GUIUtil.h"
#include "ui/view/GUIView.h"
#include "ui/view/LayoutBuilder.h"

#include <algorithm>

namespace game {
namespace {

constexpr const char* LOG = GUIConstructor::LOG;

struct Settings {
    bool isInitialized = false;
    Point stageSize;
    Point appScale{1, 1};
    double qualityCoeff = 1;
    Ref<Atlas> commonTextureAtlas;
};

Settings& settings() {
    return runState<Settings>();
}

Value childNode(const Value& parent, std::string_view name) {
    for (const Value& child : parent["c"].items())
        if (child["name"].asText() == name)
            return child;
    return {};
}

Value nodeAt(Value node, std::string_view path) {
    if (!path.empty())
        for (const std::string_view step : split(path, '.'))
            node = childNode(node, step);
    return node;
}

Ref<SkeletonData> skeletonOf(const GUIView& view, const AssetStores& assets) {
    const Value document = assets.getObject("skeleton");
    if (!view.mode().isCreateBySkeleton || document.isNone())
        return nullptr;
    return parseSkeleton(view.mode().isConvertSkeletonData ? GUIUtil::convertSkeletonData(document.copy()) : document);
}

Ref<Armature> buildArmature(const std::string& name, SkeletonData* skeleton, const AssetStores& assets) {
    Atlas* atlas = assets.getTextureAtlas(name);
    if (!atlas) {
        TraceLog::error2(LOG, "(constructFromSkeleton) no texture atlas for view", name);
        return nullptr;
    }
    SkeletonFactory factory;
    factory.addData(name, skeleton);
    factory.addAtlas(name, atlas);
    const Ref<Armature> armature = factory.build(name, "", name, name);
    if (armature)
        armature->display()->setName(name);
    return armature;
}

/// A bone that is named like a group of the layout shows that group in place of its picture.
void putGroupsOnBones(Armature& armature, const Value& layout, const LayoutBuilder& builder) {
    for (const Value& node : layout["c"].items()) {
        Bone* bone = node["c"].empty() ? nullptr : armature.bone(node["name"].asText());
        if (!bone)
            continue;
        const auto group = make<Sprite>();
        builder.fill(*group, node, armature.name());
        if (const Ref<DisplayObject> old = bone->setDisplay(group))
            old->dispose();
        group->setPosition(builder.placeOf(node, layout));
    }
}

double finalScale(const GUIView& view) {
    const auto shrink = [&](double room, double size) {
        return view.mode().isScaleDownToScreen && size != 0 ? std::min(1.0, room / size) : 1.0;
    };
    const Settings& screen = settings();
    return std::min({screen.appScale.x, screen.appScale.y, shrink(screen.stageSize.x, view.width()),
                     shrink(screen.stageSize.y, view.height())});
}

} // namespace

void GUIConstructor::initialize(int stageWidth, int stageHeight, double appScaleX, double appScaleY,
                                double qualityCoeff) {
    settings().isInitialized = true;
    settings().stageSize = {static_cast<double>(stageWidth), static_cast<double>(stageHeight)};
    settings().appScale = {appScaleX, appScaleY};
    settings().qualityCoeff = qualityCoeff;
}

bool GUIConstructor::isInitialized() {
    return settings().isInitialized;
}

void GUIConstructor::dispose() {
    settings().isInitialized = false;
}

void GUIConstructor::setCommonTextureAtlas(Ref<Atlas> atlas) {
    settings().commonTextureAtlas = std::move(atlas);
}

GUIConstructor::Result GUIConstructor::construct(GUIView* target, AssetStores* assetManager, std::string_view path) {
    if (!target || !assetManager) {
        TraceLog::error2(LOG, "(construct) null arguments! target,assetManager:", target, assetManager);
        return {};
    }
    if (!isInitialized())
        TraceLog::error2(LOG, "(construct) is not initialized!");
    target->setScale(1);

    const GUIView::Mode& mode = target->mode();
    const std::string name = target->viewClassName();
    const Value document = assetManager->getObject(name);
    const Value layout = nodeAt(document, path);
    const Ref<SkeletonData> skeleton = skeletonOf(*target, *assetManager);
    if (layout.isNone() && (mode.isConvertSkeletonData || !skeleton)) {
        TraceLog::error2(LOG, "(construct) no layout for view", name, path);
        return {};
    }
    if (mode.isCreateBySkeleton && !skeleton)
        TraceLog::warn2(LOG, "(construct) no skeleton data for view", name);

    const LayoutBuilder builder(*assetManager, settings().commonTextureAtlas,
                                document["uniqueScale"].orElse(settings().qualityCoeff).toNumber());
    Result result{.built = true};
    if (skeleton) {
        result.armature = buildArmature(name, skeleton, *assetManager);
        if (result.armature && mode.isConvertSkeletonData)
            putGroupsOnBones(*result.armature, layout, builder);
    } else {
        builder.fill(*target, layout, name, mode.isFluidScaleMode ? std::optional(settings().appScale) : std::nullopt);
    }
    if (!mode.isFluidScaleMode && mode.isScale)
        target->setScale(finalScale(*target));
    return result;
}

} // namespace game
