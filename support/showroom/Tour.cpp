#include "showroom/Tour.h"

#include "core/screen/DimensionManager.h"
#include "engine/base/Error.h"
#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/time/Run.h"
#include "showroom/LogWatch.h"
#include "showroom/Sample.h"
#include "ui/dialogs/DialogContainer.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/root/Root3d.h"

#include <algorithm>
#include <filesystem>

namespace game {
namespace {

using Inspection::Faults;
using Objects = std::vector<Ref<DisplayObject>>;

/// Stars fly in and rays fade up before a dialog looks as it will stay.
constexpr double ENTRANCE_MS = 2000;
/// For the timers that still hold a closed dialog.
constexpr double AFTERMATH_MS = 1000;
constexpr int MOST_FOLLOW_UPS = 10;

class FreshRun {
public:
    explicit FreshRun(const Tour& tour) : _run(emptied(tour.config)) { Showroom::open(tour.language); }

private:
    static const Config& emptied(const Config& config) {
        std::filesystem::remove_all(config.storageDir);
        return config;
    }

    Run _run;
};

/// All that lies directly in one of the layers that anybody may add to.
Objects overlays() {
    Objects all;
    for (const Sprite* layer : std::initializer_list<Sprite*>{&stage(), stage().overlay(), &Root3d::loaderLayer(),
                                                              &Root3d::instance().gameContainer()})
        all.insert(all.end(), layer->children().begin(), layer->children().end());
    return all;
}

/// With the dialogs that its disposal asks for.
void closeDialogs() {
    for (int closed = 0; DialogManager::isDialogs() && closed < MOST_FOLLOW_UPS; ++closed) {
        DialogManager::clearQueue();
        DialogManager::hideDialog(DialogManager::currentDialog(), true);
    }
    Showroom::settle();
}

Faults leftovers(const Objects& before, const DisplayObject* view) {
    Faults faults;
    for (const DisplayObject* object : overlays())
        if (object->visible() && std::ranges::count(before, object, &Ref<DisplayObject>::get) == 0)
            faults.push_back(concat("left on the stage: ", object, " ", object->name()));
    if (DialogManager::isDialogs() || DialogManager::container().isSheetShown())
        faults.push_back("a dialog or its sheet stays");
    if (!Root3d::instance().touchable() || DimensionManager::stackWaitConstructComplete() != 0)
        faults.push_back("a lock stays");
    if (view)
        faults.push_back("something still holds it after it was closed");
    return faults;
}

Faults present(const Sample& sample, const Tour& tour) {
    if (sample.before)
        sample.before();
    const Objects before = overlays();
    const Weak<DisplayObject> view = sample.request ? Showroom::show(sample.request) : sample.open();
    if (view && sample.then)
        sample.then(*view);
    step(ENTRANCE_MS);
    if (!view || !view->onStage())
        return {"it does not open, or does not stay"};

    Faults faults = Inspection::faultsOf(*view);
    if (tour.onShown)
        tour.onShown(sample.name());
    if (!sample.request && !sample.close)
        return faults;
    sample.close ? sample.close() : closeDialogs();
    input().hover(0, 0); // a resting pointer holds what was last under it
    step(AFTERMATH_MS);
    std::ranges::move(leftovers(before, view), std::back_inserter(faults));
    return faults;
}

Faults visit(size_t index, const Tour& tour) {
    Faults faults;
    const FreshRun run(tour);
    const auto log = make<LogWatch>();
    addUncaughtHandler([&](Uncaught& error) { faults.push_back("uncaught: " + error.message); }, log);
    guarded([&] { std::ranges::move(present(allSamples()[index], tour), std::back_inserter(faults)); });
    std::ranges::move(log->takeFaults(), std::back_inserter(faults));
    return faults;
}

} // namespace

Faults Tour::walk() const {
    Faults faults;
    std::vector<std::string> names;
    {
        const FreshRun run(*this);
        const Samples samples = allSamples();
        std::ranges::transform(samples, std::back_inserter(names), &Sample::name);
        for (const DialogId row : DialogManager::rows())
            if (std::ranges::none_of(samples, [row](const Sample& sample) { return sample.request.id == row; }))
                faults.push_back(concat(row, ": it has no sample"));
    }
    for (size_t index = 0; index < names.size(); ++index)
        if (!chosen || chosen(names[index]))
            for (const std::string& fault : visit(index, *this))
                faults.push_back(concat(names[index], ": ", fault));
    return faults;
}

} // namespace game
