#include "app/practice/Practice.h"

#include "app/practice/PracticeSocial.h"
#include "app/practice/PracticeStore.h"
#include "app/practice/PracticeVideo.h"
#include "engine/services/Services.h"

namespace game {

void installPracticeServices() {
    services().install(std::make_unique<PracticeStore>());
    services().install(make<PracticeVideo>());
    services().install(std::make_unique<PracticeSocial>());
}

} // namespace game
