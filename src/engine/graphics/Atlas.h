#pragma once

#include "engine/graphics/Texture.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

class XmlNode;

/// Many named pictures in one texture, which the atlas owns and frees when it is disposed.
class Atlas : public Object {
public:
    /// Both throw when the description is malformed.
    Atlas(Ref<Texture> texture, const XmlNode& description);
    Atlas(Ref<Texture> texture, std::string_view xml);
    void dispose() override;

    Texture* texture() const { return _texture.get(); }
    bool has(std::string_view name) const;
    /// A new view at every call, or none.
    Ref<Texture> get(std::string_view name) const;

    // All whose names begin with `prefix`, sorted without regard to case; "x10" comes before "x2".
    std::vector<std::string> names(std::string_view prefix = "") const;
    std::vector<Ref<Texture>> textures(std::string_view prefix = "") const;

private:
    struct Region {
        Rect part;
        Rect frame;
    };

    void addRegion(const XmlNode& node);

    Ref<Texture> _texture;
    std::map<std::string, Region, std::less<>> _regions;
};

} // namespace eng
