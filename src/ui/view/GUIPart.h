#pragma once

#include "ui/view/GUIView.h"

#include <functional>
#include <string>

namespace game {

/// A view of one node of a larger layout: a list row, a tooltip, a panel.
///
/// From a given registry, or from the common layout, it is built when `make` returns: after the constructors, so
/// onConstructComplete() may use all members. Otherwise it first loads the pack named like the layout.
class GUIPart : public GUIView {
public:
    /// `constructComplete` comes in a later turn; never when the node is missing or the part was disposed.
    GUIPart(std::string atlasName, std::string path, AssetManagerZip* useAssets = nullptr,
            std::function<void()> constructComplete = {});
    void dispose() override;

    bool isBuilt() const { return _isBuilt; }

protected:
    void made() override;

private:
    void build();

    std::string _path;
    std::function<void()> _constructComplete;
    bool _ownsAssets = false;
    bool _isBuilt = false;
};

} // namespace game
