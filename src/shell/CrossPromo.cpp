#include "shell/CrossPromo.h"

#include "engine/base/RunState.h"

namespace game {
namespace {

struct InstalledPromo {
    Ref<CrossPromo> promo = make<CrossPromo>();
};

} // namespace

CrossPromo& CrossPromo::instance() {
    return *runState<InstalledPromo>().promo;
}

void CrossPromo::install(Ref<CrossPromo> promo) {
    runState<InstalledPromo>().promo = std::move(promo);
}

} // namespace game
