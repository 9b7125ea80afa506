#include "showroom/Inspection.h"

#include "engine/display/Image.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/input/TouchEvent.h"
#include "ui/view/GUIView.h"

#include <algorithm>
#include <regex>

namespace game::Inspection {
namespace {

constexpr double TOLERANCE = 1; ///< pixels

void forSeen(DisplayObject& node, const std::function<void(DisplayObject&)>& visit) {
    if (!node.visible() || node.alpha() == 0)
        return;
    visit(node);
    if (const Sprite* sprite = node.asSprite())
        for (DisplayObject* child : sprite->children())
            forSeen(*child, visit);
}

std::string pathOf(const DisplayObject& node, const DisplayObject& view) {
    if (&node == &view || !node.parent())
        return node.name();
    return pathOf(*node.parent(), view) + (node.name().empty() ? "" : "." + node.name());
}

Rect overlap(const Rect& a, const Rect& b) {
    const Point corner{std::max(a.x, b.x), std::max(a.y, b.y)};
    return {corner.x, corner.y, std::min(a.right(), b.right()) - corner.x, std::min(a.bottom(), b.bottom()) - corner.y};
}

/// What the screen and the clips above the node leave of it.
Rect areaOnScreen(const DisplayObject& node) {
    Rect area = overlap(node.boundsIn(nullptr), {0, 0, stage().width(), stage().height()});
    for (const DisplayObject* above = node.parent(); above; above = above->parent())
        if (above->clip())
            area = overlap(area, above->boundsIn(nullptr));
    return area;
}

// Pictures

Value layoutNamed(const Value& node, const std::string& name) {
    if (node["name"].asText() == name)
        return node;
    for (const Value& child : node["c"].items())
        if (const Value found = layoutNamed(child, name); !found.isNone())
            return found;
    return {};
}

/// The builder leaves a picture that its packs lack out, and says nothing.
void findMissingPictures(const Value& layout, const AssetStores& assets, Faults& faults) {
    if (layout["cn"].asText() == "layout::Picture" && !assets.getTexture(layout["name"].asText()))
        faults.push_back(concat("the picture ", layout["name"], " is in none of its packs"));
    for (const Value& child : layout["c"].items())
        findMissingPictures(child, assets, faults);
}

Faults pictureFaults(const DisplayObject& node) {
    Faults faults;
    if (const auto* view = dynamic_cast<const GUIView*>(&node); view && view->assetManager()) {
        const AssetStores& assets = *view->assetManager();
        findMissingPictures(layoutNamed(assets.getObject(view->viewClassName()), view->name()), assets, faults);
    }
    if (const auto* image = dynamic_cast<const Image*>(&node);
        image && image->texture() && image->texture()->disposed())
        faults.push_back("its picture was disposed");
    return faults;
}

// Texts

Faults textFaults(const TextField& field) {
    Faults faults;
    const std::string quoted = concat('"', field.text(), '"');
    if (std::regex_search(field.text(), std::regex(R"(\{\w+\})")))
        faults.push_back("a token shows in " + quoted);
    if (field.shownSize() < SMALLEST_TEXT * field.fontSize())
        faults.push_back(concat(quoted, " is shrunk from ", field.fontSize(), " to ", field.shownSize()));
    const Rect box = field.boundsIn(&field);
    const Rect lines = field.textBounds();
    if (lines.width > box.width + TOLERANCE || lines.height > box.height + TOLERANCE)
        faults.push_back(quoted + " is cut off");
    return faults;
}

// Buttons

bool listens(const DisplayObject& node) {
    return node.has(TouchEvent::TOUCH);
}

bool anyListensBelow(const DisplayObject& node) {
    const auto below = [](const DisplayObject* child) { return anyListensBelow(*child); };
    return listens(node) || (node.asSprite() && std::ranges::any_of(node.asSprite()->children(), below));
}

/// A node that is named like a button, and is neither one, nor part of one, nor a group of some.
bool isDeadButton(const DisplayObject& node, const DisplayObject& view) {
    if (!std::regex_search(node.name(), std::regex("^([Bb]tn|Button)")) || anyListensBelow(node))
        return false;
    for (const DisplayObject* above = &node; above != &view; above = above->parent())
        if (listens(*above) || !above->touchable())
            return false;
    if (DisplayObject* area = node.parent()->find(node.name() + "Area"); area && listens(*area))
        return false;
    // The layouts also have frames and plants that are named after the button they adorn.
    return !std::regex_search(node.name(), std::regex("[Bb]g$"));
}

bool isSwitchedOff(const DisplayObject& node, const DisplayObject& view) {
    return &node != &view && (!node.touchable() || isSwitchedOff(*node.parent(), view));
}

/// As the other pages of a list are, or the far parts of a map.
bool isClippedAway(const DisplayObject& node) {
    return areaOnScreen(node).empty();
}

Faults buttonFaults(DisplayObject& node, const DisplayObject& view) {
    if (&node == &view || isClippedAway(node))
        return {};
    if (listens(node) && !isSwitchedOff(node, view) && !touchPlace(node))
        return {"no touch reaches it"};
    if (isDeadButton(node, view))
        return {"it looks like a button and does nothing"};
    return {};
}

} // namespace

Faults faultsOf(DisplayObject& view) {
    Faults all;
    forSeen(view, [&](DisplayObject& node) {
        const auto* field = dynamic_cast<const TextField*>(&node);
        for (const Faults& faults : {pictureFaults(node), field ? textFaults(*field) : buttonFaults(node, view)})
            for (const std::string& fault : faults)
                all.push_back(pathOf(node, view) + ": " + fault);
    });
    return all;
}

bool isSeen(const DisplayObject& node) {
    return node.onStage() && node.visible() && (!node.parent() || isSeen(*node.parent()));
}

std::vector<std::string> textsOf(DisplayObject& view) {
    std::vector<std::string> texts;
    forSeen(view, [&](DisplayObject& node) {
        if (const auto* field = dynamic_cast<const TextField*>(&node); field && !field->text().empty())
            texts.push_back(field->text());
    });
    return texts;
}

std::optional<Point> touchPlace(DisplayObject& node) {
    constexpr double SHARES[] = {0.5, 0.3, 0.7, 0.1, 0.9};
    const Rect area = areaOnScreen(node);
    for (const double down : SHARES) {
        for (const double across : SHARES) {
            const Point place{area.x + across * area.width, area.y + down * area.height};
            const DisplayObject* target = stage().targetAt(place);
            if (target == &node || (node.asSprite() && node.asSprite()->contains(target)))
                return place;
        }
    }
    return std::nullopt;
}

} // namespace game::Inspection
