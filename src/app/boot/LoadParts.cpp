#include "app/boot/LoadParts.h"

#include "app/boot/Preloader.h"
#include "core/log/BugReporter.h"
#include "core/util/Printable.h"
#include "engine/formats/Numbers.h"

#include <algorithm>

namespace game {

void LoadParts::add(const Map& parts) {
    for (const auto& [name, info] : parts) {
        PreloaderItemInfo& part = _parts.try_emplace(name, info).first->second;
        part.preloaderViewPercent = info.preloaderViewPercent;
        part.text = info.text;
    }
}

void LoadParts::setProgress(const std::string& name, double fraction, const std::string& text) {
    if (std::isnan(fraction))
        BugReporter::errorReport(
            concat(Preloader::LOG_CH, "::setLoadPartProgress::Section [", name, "] - set NaN percent"));
    const auto part = _parts.find(name);
    if (part == _parts.end())
        BugReporter::errorReport(
            concat(Preloader::LOG_CH, "::setLoadPartProgress::section [", name, "] - update error"));
    part->second.readyPercent = fraction;
    part->second.text = text;
}

int LoadParts::total() const {
    double sum = 0;
    for (const auto& [name, part] : _parts)
        sum += part.percent();
    const auto download = _parts.find(PreloaderItemType::LOAD_ASSETS_ZIP);
    if (download != _parts.end() && download->second.percent() != 0)
        sum = download->second.percent();
    return std::min(toInt32(sum), 100);
}

} // namespace game
