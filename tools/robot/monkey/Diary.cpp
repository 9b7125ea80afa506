#include "robot/monkey/Diary.h"

#include "engine/time/Clock.h"

namespace game {

void Diary::write(const std::string& line) {
    _lines.push_back(concat(step, "\t", nowMs(), " ms\t", line, "\n"));
    if (_lines.size() > _length)
        _lines.pop_front();
}

std::string Diary::lastLines() const {
    std::string text;
    for (const std::string& line : _lines)
        text += line;
    return text;
}

} // namespace game
