/*
 * Keeps the set alarms in a binary heap of pointers that it does not own, the earliest in front.
 * Each alarm stores its index in _place, which put() keeps in step with the heap, so remove() goes
 * straight to it.
 */
#include "engine/time/detail/AlarmQueue.h"

#include <limits>

namespace eng {

AlarmQueue::~AlarmQueue() {
    // The alarms may outlive the queue, so they are marked as being in none.
    for (Alarm* alarm : _heap)
        alarm->_place = Alarm::NOWHERE;
}

void AlarmQueue::add(Alarm& alarm, double dueMs) {
    alarm._dueMs = dueMs;
    alarm._order = _nextOrder++;
    _heap.push_back(&alarm);
    settle(&alarm, _heap.size() - 1);
}

void AlarmQueue::remove(Alarm& alarm) {
    // The last entry fills the hole. Coming from another branch, it may belong above or below that
    // place, which is why settle() tries both ways.
    Alarm* last = _heap.back();
    _heap.pop_back();
    if (last != &alarm)
        settle(last, alarm._place);
    alarm._place = Alarm::NOWHERE;
}

double AlarmQueue::nextDueMs() const {
    return _heap.empty() ? std::numeric_limits<double>::infinity() : _heap.front()->_dueMs;
}

bool AlarmQueue::ringNext(double nowMs) {
    if (_heap.empty())
        return false;
    Alarm& first = *_heap.front();
    // Alarms set since beginTurn() have an order of at least _firstOfTurn, so a callback that sets
    // a 0 ms alarm does not prolong the turn.
    if (first._dueMs > nowMs || first._order >= _firstOfTurn)
        return false;
    // Taken out before it rings, because ring() may set the alarm again or destroy it.
    remove(first);
    first.ring();
    return true;
}

bool AlarmQueue::earlier(const Alarm* a, const Alarm* b) {
    return a->_dueMs != b->_dueMs ? a->_dueMs < b->_dueMs : a->_order < b->_order;
}

void AlarmQueue::put(Alarm* alarm, std::size_t place) {
    _heap[place] = alarm;
    alarm->_place = place;
}

/// Fills the hole at `place` with the alarm, moving the hole up or down to where the alarm belongs.
void AlarmQueue::settle(Alarm* alarm, std::size_t place) {
    // Place 5 has its parent at (5 - 1) / 2 = 2 and its children at 11 and 12.
    while (place > 0 && earlier(alarm, _heap[(place - 1) / 2])) {
        put(_heap[(place - 1) / 2], place);
        place = (place - 1) / 2;
    }
    for (std::size_t child; (child = 2 * place + 1) < _heap.size(); place = child) {
        if (child + 1 < _heap.size() && earlier(_heap[child + 1], _heap[child]))
            ++child;
        if (!earlier(_heap[child], alarm))
            break;
        put(_heap[child], place);
    }
    put(alarm, place);
}

} // namespace eng
