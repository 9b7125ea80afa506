/*
 * Keeps the fonts of the run by checking what is handed in and passing it to the font set, which
 * text fields read through set().
 */
#include "engine/text/Fonts.h"

#include "engine/base/Log.h"
#include "engine/base/RunState.h"
#include "engine/formats/Xml.h"
#include "engine/text/detail/FontSet.h"

namespace eng {

Fonts::Fonts() : _set(std::make_unique<FontSet>()) {}

Fonts::~Fonts() = default;

bool Fonts::add(std::string name, Bytes file) {
    // The file is given away here, but the name is moved only after success, since the warning
    // needs it.
    std::unique_ptr<VectorFont> font = VectorFont::open(std::move(file));
    if (!font) {
        logWarning("The file of the font \"" + name + "\" cannot be read");
        return false;
    }
    _set->add(std::move(name), std::move(font));
    return true;
}

void Fonts::addBitmap(std::string name, Ref<Texture> texture, const XmlNode& description) {
    // Checked before the description is looked at, so that is not read without a texture.
    if (!texture)
        return logWarning("The bitmap font \"" + name + "\" has no texture");
    _set->add(std::move(name), std::make_unique<BitmapFont>(std::move(texture), description));
}

void Fonts::addBitmap(std::string name, Ref<Texture> texture, std::string_view xml) {
    // The XML is parsed first, so a malformed one throws even when the texture is missing.
    addBitmap(std::move(name), std::move(texture), parseXml(xml));
}

bool Fonts::has(std::string_view name) const {
    return _set->named(name);
}

void Fonts::setFallbacks(std::vector<std::string> names) {
    _set->setFallbacks(std::move(names));
}

Fonts& fonts() {
    return runState<Fonts>();
}

} // namespace eng
