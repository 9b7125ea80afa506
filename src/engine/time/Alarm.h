#pragma once

#include <cstddef>
#include <cstdint>

namespace eng {

/// An entry of the loop's timer queue: what `after` and Timer are made of. Setting it again allocates nothing.
class Alarm {
public:
    Alarm() = default;
    Alarm(const Alarm&) = delete;
    Alarm& operator=(const Alarm&) = delete;

    /// Replaces an earlier setting. 0, negative and NaN mean the next turn.
    void setAlarm(double delayMs);
    void clearAlarm();
    bool alarmSet() const { return _place != NOWHERE; }

protected:
    ~Alarm() { clearAlarm(); }
    /// It is no longer set when this is called.
    virtual void ring() = 0;

private:
    friend class AlarmQueue;
    static constexpr std::size_t NOWHERE = SIZE_MAX;

    double _dueMs = 0;
    std::uint64_t _order = 0;     ///< of setting
    std::size_t _place = NOWHERE; ///< in the queue
};

} // namespace eng
