#pragma once

#include "engine/base/Object.h"

#include <cstdint>
#include <memory>
#include <string_view>

namespace eng {

class FilterCache;

/// An effect on the picture of a display object with its children. One filter may serve many objects at once.
/// All its numbers can be set by name, so tweens and layouts reach them.
class Filter : public Object {
public:
    enum class Kind : std::uint8_t { Glow, Blur, ColorMatrix };

    ~Filter() override;
    /// Frees what the filter keeps; its targets show unfiltered from then on.
    void dispose() override;
    bool setProp(std::string_view name, const Value& value) override;
    Value getProp(std::string_view name) const override;

    /// Pixels of the computed picture for each unit: 0.5 computes at half size.
    double resolution() const { return _resolution; }
    void setResolution(double resolution);

    /// A cached filter is computed once for each target and kept while that moves, turns or fades. A changed value of
    /// the filter computes it again; changed content does not, but another call of cache() does.
    void cache();
    void uncache();
    bool cached() const { return _cache != nullptr; }

    // For the renderer.
    Kind kind() const { return _kind; }
    /// Grows with every change.
    std::uint32_t revision() const { return _revision; }
    /// None unless it is cached.
    FilterCache* keptPictures() const { return _cache.get(); }

protected:
    explicit Filter(Kind kind);
    /// Writes one of the filter's numbers.
    void change(double& number, double value);
    void changed();

private:
    Kind _kind;
    std::uint32_t _revision = 0;
    std::unique_ptr<FilterCache> _cache;
    double _resolution = 1;
};

/// For filters described in layouts: "glow", "shadow" or "blur". Throws on any other kind.
Ref<Filter> makeFilter(std::string_view kind);

} // namespace eng
