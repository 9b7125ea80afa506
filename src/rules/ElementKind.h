#pragma once

#include "core/Prelude.h"
#include "rules/Slot.h"

#include <span>
#include <string_view>

namespace game {

/// The elements whose number a level controls.
enum class Counted { No, Butterfly, Spirit, Voodoo, Chest };

/// The ways in which a kind differs from a plain piece.
enum Trait : unsigned {
    NO_FALL = 1 << 0,
    NO_SWAP = 1 << 1,
    NO_MATCH = 1 << 2,
    NO_FLIGHT = 1 << 3,      ///< the removal does not fly it to its goal
    NO_BURN = 1 << 4,        ///< its removal does not hit its neighbours
    NO_ICE_HIT = 1 << 5,     ///< its removal spares the ice under it, although it is a piece
    NOT_A_PIECE = 1 << 6,    ///< no idling, no hints, no domino count
    STATIC = 1 << 7,         ///< ignores the player's finger, and is not nudged by a swap next to it
    SPLASHED = 1 << 8,       ///< hears of neighbours that a booster removed
    STOPS_WAVES = 1 << 9,    ///< lines, rays and shots end at it
    COLLECTABLE = 1 << 10,   ///< enters through a generator of its own, as runes do
    SEE_THROUGH = 1 << 11,   ///< pieces fall past it
    SPECIAL = 1 << 12,       ///< the winner bonus sets it off, and it counts its turns on the board
    LINGERS = 1 << 13,       ///< its picture outlives its removal
    OWN_COLLECT = 1 << 14,   ///< flies to its goal with an animation of its own
    IRREPLACEABLE = 1 << 15, ///< neither a new bee nor a witch gun's bullet takes its place
    TAKES_FOG = 1 << 16,
    TAKES_MAPLE = 1 << 17,
};

/// One row of the table of all that can stand in a cell. docs/architecture.md tells how a new kind is added.
struct ElementKind {
    struct Codes {
        int first = 0, last = 0;
    };

    Codes codes;              ///< those that make it
    int type = 0;             ///< the type that all of them report; 0: each keeps its code
    std::string_view label;   ///< in logs
    std::string_view icon;    ///< main image; "*" stands for the colour's word
    std::string_view overlay; ///< second image, named in the same way
    std::string_view pack;    ///< of its art, unless every level loads that
    unsigned traits = 0;
    unsigned boosters = ~0u;                       ///< those that may aim at it
    bool (*burnedBy)(int initiatorType) = nullptr; ///< none: by every explosion
    Counted counted = Counted::No;
    std::span<const GridPoint> covers; ///< the further cells of an element that is larger than one

    bool has(Trait trait) const { return (traits & trait) != 0; }
    bool yieldsTo(int boosterId) const;

    static std::span<const ElementKind> all();
    /// None for the codes of effects, goals and whatever else makes no element.
    static const ElementKind* madeBy(int code);
    /// The kind of an element that reports this type; a row without any trait when there is none.
    static const ElementKind& of(int type);
};

} // namespace game
