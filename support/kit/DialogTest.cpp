#include "kit/DialogTest.h"

#include "core/util/Texts.h"
#include "kit/Gestures.h"
#include "kit/Packs.h"
#include "showroom/Inspection.h"

namespace kit {

using namespace game;

namespace {

class BlankDialog : public TesselBaseDialog {
public:
    BlankDialog() : TesselBaseDialog(Setup()) {}
    void load() override { onConstructComplete(); }
};

TesselBaseDialog& current() {
    if (!DialogManager::isDialogs())
        throw Error("No dialog is open");
    return *DialogManager::currentDialog();
}

} // namespace

DialogTest::DialogTest(Config config, bool open) : EngineTest(withPacks(config)) {
    if (open)
        openShowroom();
}

DialogTest::~DialogTest() {
    EXPECT_THAT(takeErrors(), testing::IsEmpty());
}

void DialogTest::openShowroom(const Value& configuration, std::string_view language) {
    Showroom::open(language, configuration);
}

TesselBaseDialog& DialogTest::show(const DialogRequest& request) {
    TesselBaseDialog* dialog = Showroom::show(request);
    if (!dialog)
        throw Error(concat(request, " does not open ", takeErrors()));
    return *dialog;
}

void DialogTest::settle() {
    if (!Showroom::settle())
        throw Error(concat(openDialog(), " never comes to rest"));
}

void DialogTest::replaceByBlank(DialogId id) {
    DialogManager::addRows({{id, [] { return make<BlankDialog>(); }}});
}

void DialogTest::click(std::string_view path) {
    if (!Showroom::tap(nodeAt(path)))
        throw Error(concat("No touch reaches ", path));
}

void DialogTest::pressBack() {
    DialogManager::hideCurrentDialogs();
}

DialogData& DialogTest::dataOfOpenDialog() {
    if (!current().request().data)
        throw Error(concat(openDialog(), " was opened without data"));
    return *current().request().data;
}

DisplayObject& DialogTest::nodeAt(std::string_view path) {
    return node(replaceAll(path, ".", "/"), DialogManager::currentDialog());
}

std::string DialogTest::text(std::string_view path) {
    return dynamic_cast<TextField&>(nodeAt(path)).text();
}

bool DialogTest::isSeen(std::string_view path) {
    return Inspection::isSeen(nodeAt(path));
}

bool DialogTest::canTouch(std::string_view path) {
    return Inspection::touchPlace(nodeAt(path)).has_value();
}

std::vector<std::string> DialogTest::texts() {
    return Inspection::textsOf(current());
}

} // namespace kit
