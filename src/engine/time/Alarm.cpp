#include "engine/time/Alarm.h"

#include "engine/base/RunState.h"
#include "engine/time/detail/AlarmQueue.h"
#include "engine/time/detail/TimeSource.h"

namespace eng {

void Alarm::setAlarm(double delayMs) {
    clearAlarm();
    runState<AlarmQueue>().add(*this, runState<TimeSource>().after(delayMs));
}

void Alarm::clearAlarm() {
    if (alarmSet())
        runState<AlarmQueue>().remove(*this);
}

} // namespace eng
