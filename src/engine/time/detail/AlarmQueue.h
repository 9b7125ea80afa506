#pragma once

#include "engine/time/Alarm.h"

#include <vector>

namespace eng {

/// The alarms that are set, by due time and then by the order of setting. It is a heap whose entries know their place,
/// so that one can be taken out without a search.
class AlarmQueue {
public:
    ~AlarmQueue();

    void add(Alarm& alarm, double dueMs);
    void remove(Alarm& alarm);
    /// Infinity when none is set.
    double nextDueMs() const;

    /// The alarms that are set from now on wait for the next call of this.
    void beginTurn() { _firstOfTurn = _nextOrder; }
    /// Rings the first alarm that is due by then; false when there is none.
    bool ringNext(double nowMs);

private:
    static bool earlier(const Alarm* a, const Alarm* b);
    void put(Alarm* alarm, std::size_t place);
    void settle(Alarm* alarm, std::size_t place);

    std::vector<Alarm*> _heap;
    std::uint64_t _nextOrder = 0;
    std::uint64_t _firstOfTurn = 0;
};

} // namespace eng
