#include "ui/view/GUIView.h"

#include "assets/TesselAssets.h"
#include "core/util/ObjectUtil.h"
#include "engine/base/Error.h"
#include "engine/skeleton/Armature.h"
#include "engine/skeleton/SkeletalClock.h"
#include "ui/view/GUIConstructor.h"
#include "ui/view/GUIHelper.h"
#include "ui/view/GUIUtil.h"

namespace game {
namespace {

template <class T>
T& required(GUIView& view, std::string_view path, std::string_view kind) {
    T* node = dynamic_cast<T*>(view.findNode(path));
    if (!node)
        throw Error(concat("The view ", view.name(), " has no ", kind, " ", path));
    return *node;
}

} // namespace

Ref<GUIView> GUIView::createAndConstructGUIView(AssetManagerZip* assetManager, std::string viewName) {
    return createAndConstructGUIView(assetManager, std::move(viewName), Mode());
}

Ref<GUIView> GUIView::createAndConstructGUIView(AssetManagerZip* assetManager, std::string viewName, Mode mode) {
    const auto view = make<GUIView>(assetManager, std::move(viewName));
    view->_mode = mode;
    return view->construct() ? view : nullptr;
}

GUIView::GUIView(AssetManagerZip* assetManager, std::string viewClassName)
    : _assetManager(assetManager), _viewClassName(std::move(viewClassName)) {}

void GUIView::dispose() {
    if (_armature)
        _armature->dispose();
    _armature = nullptr;
    _assetManager = nullptr;
    Sprite::dispose();
}

const std::string& GUIView::viewClassName() const {
    if (_viewClassName.empty())
        _viewClassName = ObjectUtil::treatClassName(typeid(*this));
    return _viewClassName;
}

bool GUIView::construct(std::string_view path) {
    const GUIConstructor::Result result = GUIConstructor::construct(this, _assetManager, path);
    if (!result.built)
        return false;
    if (result.armature) {
        _armature = result.armature;
        add(_armature->display());
        skeletalClock().add(_armature);
    }
    onConstructComplete();
    return true;
}

// Nodes

DisplayObject& GUIView::node(std::string_view path) {
    return required<DisplayObject>(*this, path, "node");
}

Sprite& GUIView::sprite(std::string_view path) {
    return required<Sprite>(*this, path, "sprite");
}

TextField& GUIView::field(std::string_view path) {
    return required<TextField>(*this, path, "text field");
}

DisplayObject* GUIView::findNode(std::string_view path) {
    return GUIHelper::getChildByPath(path, this, false);
}

DisplayObject* GUIView::getChildByPath(std::string_view path) {
    return GUIUtil::getChildByPath(path, this);
}

// Filling

TextField* GUIView::setText(std::string_view path, std::string text) {
    return dynamic_cast<TextField*>(GUIHelper::setText(std::move(text), path, this));
}

void GUIView::showNode(std::string_view path, bool visible) {
    GUIHelper::toggleChildByPath(visible, path, this);
}

void GUIView::hideNodes(std::initializer_list<std::string_view> paths) {
    for (const std::string_view path : paths)
        showNode(path, false);
}

void GUIView::putPicture(std::string_view path, Ref<DisplayObject> picture) {
    GUIHelper::fitAndAddToContainer(std::move(picture), GUIHelper::getChildByPath(path, this));
}

Ref<DisplayObject> GUIView::picture(std::string_view name) const {
    if (Ref<Texture> texture = _assetManager ? _assetManager->getTexture(name) : nullptr)
        return make<Image>(std::move(texture));
    return TesselAssets::instance().getImage(name);
}

} // namespace game
