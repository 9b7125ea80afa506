#include "engine/graphics/Atlas.h"

#include "engine/base/Log.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/Unicode.h"
#include "engine/formats/Xml.h"

#include <algorithm>
#include <cmath>

namespace eng {

namespace {

/// Without a fallback the attribute must be there.
double numberOf(const XmlNode& region, std::string_view attribute, double fallback = NAN) {
    const double number = region.hasAttr(attribute) ? region.numberAttr(attribute, NAN) : fallback;
    if (std::isnan(number))
        throw FormatError("Atlas: region \"" + region.attr("name") + "\" has no number " + std::string(attribute));
    return number;
}

} // namespace

Atlas::Atlas(Ref<Texture> texture, const XmlNode& description) : _texture(std::move(texture)) {
    if (!_texture)
        throw FormatError("Atlas: there is no texture");
    if (description.name() != "TextureAtlas")
        throw FormatError("Atlas: the root is <" + description.name() + ">, not <TextureAtlas>");
    for (const XmlNode& node : description.children())
        if (node.name() == "region")
            addRegion(node);
}

Atlas::Atlas(Ref<Texture> texture, std::string_view xml) : Atlas(std::move(texture), parseXml(xml)) {}

void Atlas::addRegion(const XmlNode& node) {
    if (!node.hasAttr("name"))
        throw FormatError("Atlas: a region has no name");
    const Rect part{numberOf(node, "x"), numberOf(node, "y"), numberOf(node, "w"), numberOf(node, "h")};
    const Rect frame{numberOf(node, "dx", 0), numberOf(node, "dy", 0), numberOf(node, "fullW", part.width),
                     numberOf(node, "fullH", part.height)};
    if (std::min({part.width, part.height, frame.width, frame.height}) < 0)
        throw FormatError("Atlas: region \"" + node.attr("name") + "\" has a negative size");
    if (part.x < 0 || part.y < 0 || part.right() > _texture->width() || part.bottom() > _texture->height())
        return logWarning("Atlas: region \"" + node.attr("name") + "\" lies outside the image");
    _regions[node.attr("name")] = {part, frame};
}

void Atlas::dispose() {
    _texture->dispose();
    Object::dispose();
}

bool Atlas::has(std::string_view name) const {
    return _regions.contains(name);
}

Ref<Texture> Atlas::get(std::string_view name) const {
    const auto found = _regions.find(name);
    return found == _regions.end() ? nullptr : _texture->region(found->second.part, found->second.frame);
}

std::vector<std::string> Atlas::names(std::string_view prefix) const {
    std::vector<std::string> names;
    for (auto it = _regions.lower_bound(prefix); it != _regions.end() && it->first.starts_with(prefix); ++it)
        names.push_back(it->first);
    std::stable_sort(names.begin(), names.end(),
                     [](const std::string& a, const std::string& b) { return compareNoCase(a, b) < 0; });
    return names;
}

std::vector<Ref<Texture>> Atlas::textures(std::string_view prefix) const {
    std::vector<Ref<Texture>> views;
    for (const std::string& name : names(prefix))
        views.push_back(get(name));
    return views;
}

} // namespace eng
