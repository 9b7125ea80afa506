/*
 * Holds what the filters share: a resolution, a revision number and an optional cache of computed
 * pictures. The resolution, whether set by name or by its setter, passes through change(), which
 * goes on to changed() only when the value differs and is accepted. That raises the revision and
 * empties the cache.
 */
#include "engine/display/Filter.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/display/Shadow.h"
#include "engine/display/detail/FilterCache.h"
#include "engine/display/detail/Properties.h"

namespace eng {

Filter::Filter(Kind kind) : _kind(kind) {}

Filter::~Filter() = default;

void Filter::dispose() {
    uncache();
    Object::dispose();
}

bool Filter::setProp(std::string_view name, const Value& value) {
    if (name == "resolution") {
        setResolution(value.toNumber());
        return true;
    }
    // Layouts name these three; they have no effect here.
    return name == "quality" || name == "inner" || name == "knockout" || Object::setProp(name, value);
}

Value Filter::getProp(std::string_view name) const {
    return name == "resolution" ? Value(_resolution) : Object::getProp(name);
}

void Filter::setResolution(double resolution) {
    // NaN gets past this test, since any comparison with it is false, and is left to
    // acceptNumber() in change().
    if (resolution <= 0)
        return logWarning("A filter's resolution must be above 0");
    change(_resolution, resolution);
}

void Filter::cache() {
    _cache = std::make_unique<FilterCache>();
}

void Filter::uncache() {
    _cache.reset();
}

void Filter::change(double& number, double value) {
    if (value == number || !acceptNumber(value))
        return;
    number = value;
    changed();
}

void Filter::changed() {
    ++_revision;
    // Only the contents go. The cache object stays, so cached() still answers true after a change.
    if (_cache)
        _cache->clear();
}

Ref<Filter> makeFilter(std::string_view kind) {
    if (kind == "glow")
        return make<Glow>();
    if (kind == "shadow")
        return make<Shadow>();
    if (kind == "blur")
        return make<Blur>();
    throw Error("Unknown kind of filter: " + std::string(kind));
}

} // namespace eng
