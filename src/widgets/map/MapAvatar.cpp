#include "widgets/map/MapAvatar.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "engine/display/Image.h"
#include "engine/display/Quad.h"
#include "engine/input/TouchEvent.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "state/SocApiUser.h"
#include "ui/hint/HintMarker.h"
#include "ui/images/ImageLoader.h"

namespace game {
namespace {

constexpr double HINT_SIDE = 33;
constexpr double HINT_FONT_SIZE = 20;

} // namespace

MapAvatar::MapAvatar(std::string frameName, AssetStores* assets) : _frameName(std::move(frameName)), _assets(assets) {}

MapAvatar::~MapAvatar() = default;

void MapAvatar::made() {
    if (Ref<Texture> texture = _assets ? _assets->getTexture(_frameName) : nullptr) {
        _frame = make<Image>(std::move(texture));
        return add(_frame);
    }
    if (_assets)
        Log::w("[MapAvatar] no", _frameName, "in assets");
    Log::e("[MapAvatar]", "Error Map Avatar Texture Not Found", _frameName);
}

void MapAvatar::dispose() {
    _frame = _web = nullptr;
    Sprite::dispose();
}

void MapAvatar::addAva(SocApiUser* person, double width, double height, double x, double y, int cornerRadius) {
    _person = person;
    const auto area = make<Sprite>();
    area->add(make<Quad>(width, height, 0, 0));
    area->setPosition(x, y);
    addAt(area, 0);
    try {
        make<ImageLoader>(area, 1, cornerRadius)->load(person ? person->photo : "");
    } catch (const std::exception& error) {
        Log::e("[MapAvatar]::addAva - Error ImageLoader crashed!", error);
    }
}

void MapAvatar::addHint(std::string text) {
    const auto marker = make<HintMarker>(HINT_SIDE, HINT_SIDE, WHITE, 0);
    marker->setHint(std::move(text));
    marker->setHintSize(HINT_FONT_SIZE);
    add(marker);
}

void MapAvatar::addVip(double scale) {
    const Ref<DisplayObject> sticker = TesselAssets::instance().getImage("Vip");
    sticker->setName("Vip");
    sticker->setScale(scale);
    sticker->setTouchable(false); // the name is beneath
    add(sticker);
}

void MapAvatar::addCallback(std::function<void(TouchEvent&)> callback) {
    off(std::exchange(_touches, 0));
    if (callback)
        _touches = on(TouchEvent::TOUCH, this, std::move(callback));
}

void MapAvatar::checkJammed(bool jammed) {
    if (!jammed || !_frame || _web)
        return;
    _web = make<Image>(_assets ? _assets->getTexture("Web") : nullptr);
    _web->centerPivot();
    _web->setPosition(_frame->bounds().center());
    add(_web);
    _frame->setVisible(false);
    GLOBAL_DISPATCHER().on(NetworkEvent::UNJAMMED_FRIEND, this, &MapAvatar::onUnjammed);
}

void MapAvatar::onUnjammed() {
    GLOBAL_DISPATCHER().off(NetworkEvent::UNJAMMED_FRIEND, this, &MapAvatar::onUnjammed);
    discard(_web);
    _frame->setVisible(true);
}

DisplayObject* MapAvatar::bg() const {
    if (_frame)
        return _frame;
    return count() > 0 ? at(0) : nullptr;
}

} // namespace game
