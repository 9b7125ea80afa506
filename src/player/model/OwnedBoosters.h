#pragma once

#include "engine/formats/Value.h"
#include "engine/time/Timer.h"
#include "player/model/UserBooster.h"

#include <vector>

namespace game {

/// The collection behind UserBoosters. It writes every change of a record into the save, announces it, and ends timed
/// records when they run out. Ids are those of the records: packs are unpacked already.
class OwnedBoosters : public Dispatcher {
public:
    /// The newest first. A copy, as any change may reach listeners that make more.
    std::vector<Ref<UserBooster>> records() const { return {_records.rbegin(), _records.rend()}; }
    UserBooster* find(int id) const;

    void add(int id, int count, int expiresSec, bool isAddTime);
    void emptyAll();

    // The form of saves.
    void merge(const Value& entries);
    /// Without a word to the records, the save or the listeners.
    void forgetAll();
    Value toArray() const;
    bool needUpdate() const { return _needUpdate; }

protected:
    void made() override;

private:
    void create(int id, const Supply& supply);
    void commit();
    void writeSave();
    void announce();
    void countDown();

    std::vector<Ref<UserBooster>> _records; ///< in the order of their making
    Ref<Timer> _timer;                      ///< runs while there are timed records: one that has ended may come back
    bool _needUpdate = false;
    bool _isFilled = false; ///< from a save or a reply
};

} // namespace game
