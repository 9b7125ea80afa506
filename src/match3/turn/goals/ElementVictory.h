#pragma once

#include "core/util/CryptInt.h"
#include "match3/play/VictoryCondition.h"

#include <optional>

namespace game {

/// A goal that wants elements: all of a colour, all frogs, only chests and the like. It knows which those are and what
/// each is worth; its two kinds keep the count.
class ElementVictory : public VictoryCondition {
public:
    bool isConditionForGradation(int type) const override;
    bool hasConditionInColor(int color) const override;
    int needID(int id) const override;
    int countID(int id) const override;

protected:
    ElementVictory(int type, int need) : _elementType(type), _need(need) {}

    virtual int ownCount() const = 0;
    bool accepts(int type, int scoreBonus) const;
    /// What `amount` pieces of that type add to this goal; none when they do not concern it.
    std::optional<int> worth(int type, int amount) const;

    int _elementType;
    CryptInt _need;

private:
    bool isOfMyColor(int type) const;
    bool isFamilyOf(int type) const;
};

} // namespace game
