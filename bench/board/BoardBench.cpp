// What the searches of one turn cost on the sample level, without art. Run it from a release build.
#include "core/log/Log.h"
#include "engine/time/Run.h"
#include "match3/board/FruitField.h"
#include "match3/search/FallSuggest.h"
#include "match3/search/FieldMath.h"
#include "match3/search/FillSuggest.h"
#include "match3/search/Suggest.h"
#include "match3/turn/start/BoardBuilder.h"

#include <chrono>
#include <cstdio>

using namespace game;

namespace {

template <class Work>
void measure(const char* what, int times, Work work) {
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < times; ++i)
        work();
    const std::chrono::duration<double, std::micro> spent = std::chrono::steady_clock::now() - start;
    std::printf("%-44s %8.1f µs\n", what, spent.count() / times);
}

Ref<FruitField> filledBoard() {
    const auto field = make<FruitField>(LevelParams::getTestLevel());
    field->init();
    field->rebaseWhiteCells();
    BoardBuilder::populate(*field);
    FillSuggest(*field).fill();
    return field;
}

void measureAll() {
    Log::setEnabled(false);
    measure("read, build, fill and dispose a board", 300, [] { filledBoard()->dispose(), step(0); });

    const Ref<FruitField> field = filledBoard();
    measure("search for matches", 20'000, [&] { FieldMath::getAllCombinations(*field); });
    measure("search for a hint", 20'000, [&] { Suggest::searchPotentialComboFruits(*field); });
    measure("list all moves", 20'000, [&] { Suggest::allMoves(*field); });
    measure("plan the fall of a full board", 20'000, [&] { FallSuggest::calc(*field); });
    measure("remove a column of three and plan the fall", 2'000, [&] {
        for (int y = 5; y < 8; ++y)
            field->delFruit(field->getFruitAt(Slot(4, y)));
        FallSuggest::calc(*field);
    });
    field->dispose();
}

} // namespace

int main() {
    return run({.backend = Backend::Null}, measureAll);
}
