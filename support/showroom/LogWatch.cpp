#include "showroom/LogWatch.h"

#include "core/log/Log.h"
#include "core/util/Texts.h"

#include <algorithm>

namespace game {
namespace {

using Level = Log::Level;
constexpr Level LEVELS[] = {Level::Plain, Level::Info, Level::Debug, Level::Warning, Level::Error};

} // namespace

void LogWatch::made() {
    for (const Level level : LEVELS)
        Log::setHook(level, [this, level](Printables arguments) {
            const std::string& line = _lines.emplace_back(joined(arguments));
            if (level == Level::Error || (level == Level::Warning && line.starts_with("[GUIHelper]")))
                _faults.push_back("logged: " + line);
        });
}

LogWatch::~LogWatch() {
    for (const Level level : LEVELS)
        Log::setHook(level, {});
}

bool LogWatch::logged(std::string_view text) const {
    return std::ranges::any_of(_lines, [text](const std::string& line) { return containsText(line, text); });
}

} // namespace game
