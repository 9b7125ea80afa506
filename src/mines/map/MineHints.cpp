#include "mines/map/MineHints.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/util/Texts.h"
#include "engine/formats/Unicode.h"
#include "ui/controls/ProgressBar.h"

namespace game {
namespace {

constexpr double BAR_WIDTH_HD = 180;
constexpr double BAR_WIDTH_SD = 150;

} // namespace

MineHintBase::MineHintBase(std::string path, AssetManagerZip& assets) : GUIPart(PACK, std::move(path), &assets) {
    _mode.isScale = false;
    setTouchable(false);
}

void MineHintBase::showResource(const std::string& name) {
    DisplayObject* box = findNode("ContainerImage");
    if (!box || !box->asSprite())
        return;
    discard(_resource);
    if (name.empty())
        return Log::i("[MineHint]", "The resource has no picture");
    const Rect room = box->boundsIn(box);
    _resource = TesselAssets::instance().getImage(name);
    _resource->setName(name);
    _resource->setWidth(room.width);
    _resource->setHeight(room.height);
    box->asSprite()->add(_resource);
}

MineHint::MineHint(AssetManagerZip& assets) : MineHintBase("HintMineLevel", assets) {}

void MineHint::setLevelsToUnlock(int levels) {
    setToken("txt", "need_to_pass1");
    setText("tfLevel", LangManager::joined(LangManager::get("need_to_pass2"), std::to_string(levels)));
}

MineHintLocked::MineHintLocked(AssetManagerZip& assets) : MineHintBase("HintMineLocked", assets) {}

void MineHintLocked::setResource(const std::string& name, int count) {
    showResource(name);
    setText("tfCountResours", std::to_string(count));
}

MineHintWheel::MineHintWheel(AssetManagerZip& assets) : MineHintBase("HintMineWheel", assets) {
    setTouchable(true);
    setHandCursor(true);
}

MineHintProgress::MineHintProgress(AssetManagerZip& assets) : MineHintBase("HintMineProgress", assets) {}

MineHintProgress::~MineHintProgress() = default;

void MineHintProgress::onConstructComplete() {
    // The groove is as long as what fills it.
    const double width = DimensionManager::HD() ? BAR_WIDTH_HD : BAR_WIDTH_SD;
    for (const char* name : {"BgProgress", "Progress"}) {
        DisplayObject& part = node(name);
        part.setX(part.x() + (part.width() - width) / 2);
        part.setWidth(width);
    }
    _progressBar = make<ProgressBar>(this);
    _progressBar->setMinMax(0, 1);
}

void MineHintProgress::setResource(const std::string& name, int count) {
    showResource(name);
    setText("tfCountResours", std::to_string(count));
}

void MineHintProgress::setMine(const std::string& name, int level) {
    setToken("txt", lower(name) + "_text");
    setText("MineLevel.txt", std::to_string(level));
}

void MineHintProgress::setProgress(double share) {
    if (_progressBar)
        _progressBar->setProgress(share);
}

} // namespace game
