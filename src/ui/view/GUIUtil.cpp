#include "ui/view/GUIUtil.h"

#include "core/util/Texts.h"
#include "engine/display/Sprite.h"

namespace game {

DisplayObject* GUIUtil::getChildByPath(std::string_view path, DisplayObject* root) {
    DisplayObject* current = root;
    for (const std::string_view name : split(path, '.'))
        current = current && current->asSprite() ? current->asSprite()->find(name) : nullptr;
    return current;
}

std::vector<Ref<Filter>> GUIUtil::constructFilters(const Value& filters, double coefficient) {
    std::vector<Ref<Filter>> made;
    for (const Value& description : filters.items()) {
        made.push_back(makeFilter(description["cn"].asText()));
        for (const auto& [key, value] : description.entries()) {
            const bool scales = key == "blurX" || key == "blurY" || key == "strength";
            if (key != "cn")
                made.back()->setProp(key, scales ? Value(value.toNumber() * coefficient) : value);
        }
    }
    return made;
}

Value GUIUtil::convertSkeletonData(const Value& skeleton) {
    for (Value armature : skeleton["armatures"].items()) {
        const std::string name = armature["name"].toText();
        armature.set("name", split(name, '/').back());
        for (const Value& slot : armature["slots"].items())
            for (Value picture : slot["pictures"].items())
                picture.set("texture", slot["name"]);
    }
    return skeleton;
}

} // namespace game
