#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Object.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

class FontSet;
class Texture;
class XmlNode;

/// The fonts of the run, by name. A name is looked up among the bitmap fonts, then among the vector fonts; an unknown
/// one is logged once and gives the built-in font, which has Latin and Cyrillic letters. Bold text takes the font
/// "<name> Bold" where there is one. Text fields that exist already follow every change.
class Fonts {
public:
    Fonts();
    ~Fonts();

    // Adding. A later font replaces one of the same name and kind.
    /// A TrueType or OpenType file. False, and logged, when it is neither.
    bool add(std::string name, Bytes file);
    /// Both throw when the description is malformed.
    void addBitmap(std::string name, Ref<Texture> texture, const XmlNode& description);
    void addBitmap(std::string name, Ref<Texture> texture, std::string_view xml);
    bool has(std::string_view name) const;

    /// The fonts that are searched, in this order, for characters that the chosen one lacks. The built-in font comes
    /// after them; what that lacks too shows as an empty box.
    void setFallbacks(std::vector<std::string> names);

    /// For text fields.
    FontSet& set() { return *_set; }

private:
    std::unique_ptr<FontSet> _set;
};

Fonts& fonts();

} // namespace eng
