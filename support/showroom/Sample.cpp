#include "showroom/Sample.h"

#include "core/util/Texts.h"
#include "engine/base/Error.h"
#include "ui/view/GUIHelper.h"

#include <algorithm>

namespace game {

std::string Sample::name() const {
    const std::string shown = request ? request.toString() : screen;
    return replaceAll(state.empty() ? shown : shown + " " + state, " ", "-");
}

std::function<void(DisplayObject&)> tapping(std::string path) {
    return [path](DisplayObject& view) {
        DisplayObject* node = GUIHelper::getChildByPath(path, &view);
        if (!node || !Showroom::tap(*node))
            throw Error("No touch reaches " + path);
    };
}

Samples allSamples() {
    Samples all;
    for (const auto theme :
         {levelSamples, resultSamples, mapSamples, shopSamples, rewardSamples, friendSamples, homeSamples,
          mineVisitSamples, offerSamples, noticeSamples, screenSamples, levelScreenSamples, lossSamples, lessonSamples})
        std::ranges::move(theme(), std::back_inserter(all));
    return all;
}

} // namespace game
