#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/formats/Value.h"

#include <functional>
#include <string>

namespace game {

/// One stay in the web view, for a sign-in or a post. The game takes no touches meanwhile, so a page that cannot be
/// loaded ends it. Disposing it gives it up without a word.
class WebVisit : public Object {
public:
    struct Plan {
        std::string address;
        std::string guard; ///< see WebBrowser::checkURL
        std::function<void(const std::string& location)> onLocation;
        std::function<void()> onLost; ///< a page has failed, or somebody else has closed the view
    };

    /// Opens the view, in place of one that is open.
    explicit WebVisit(Plan plan) : _plan(std::move(plan)) {}
    /// Closes it.
    void dispose() override;

    /// The pairs "name=value&…" of a location, after its beginning and the "?" or "#"; broken ones are left out.
    static Value pairsAfter(std::string_view beginning, std::string_view location);

protected:
    void made() override;

private:
    void lose();

    Plan _plan;
    Weak<Object> _view;
};

} // namespace game
