#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/formats/Value.h"
#include "engine/graphics/Texture.h"

#include <optional>
#include <string>

namespace game {

/// One item of the shop's catalog: what it is, when it unlocks, how long it lasts and what it costs now.
class Booster : public Object {
public:
    // Values of `type()`.
    static constexpr const char* TYPE_BOOSTER = "booster"; ///< a shop pack of a board booster
    static constexpr const char* TYPE_LEVEL = "level";     ///< used in a level
    static constexpr const char* TYPE_AMULET = "amulet";
    static constexpr const char* TYPE_PURCHASE = "purchase"; ///< for real money; not in the shop's list

    static constexpr int AMULET_MAX_LIFE = 101;
    static constexpr int VIP = 110;
    static constexpr int VIP_3_DAYS = 114;

    /// The terms of the first purchase.
    struct FirstBuy {
        double price = 0;
        double price_real = 0;
        int expires = 0;
    };

    /// From an entry of "boosters". The clocks of its sale and its first-purchase terms start now.
    explicit Booster(const Value& entry);

    // What it is.
    int id() const { return _id; }
    /// Its text is the token "booster_" + name + "_name".
    const std::string& name() const { return _name; }
    const std::string& title() const { return _title; }
    const std::string& type() const { return _type; }
    bool isAmulet() const { return _type == TYPE_AMULET; }
    /// The size of its effect: extra damage, moves, seconds.
    int value() const { return _value; }
    std::string toString() const;

    // In the shop.
    bool showInShop() const { return _showInShop; }
    int priority() const { return _priority; }
    /// The level of Mirel's world, from 1000, at which it unlocks.
    int need() const { return _need; }
    bool unlocked() const;
    const std::string& image() const { return _image; }
    const std::string& atlasName() const { return _atlasName; }
    /// A small red square when the registry lacks the picture.
    Ref<Texture> iconTexture() const;

    // What one purchase gives.
    int getCount() const { return _count; }
    /// Counts by item id, and under "coins"; undefined for all but packs.
    const Value& boosters_pack() const { return _pack; }
    /// Another item that is credited in its place, or 0.
    int replaceOnID() const { return _replaceOnId; }

    // How long it lasts.
    bool isTime() const { return _expires != 0; }
    /// Buying it again adds to the time left.
    bool isAddTime() const { return _isAddTime; }
    /// 0 for a permanent item.
    int expiresSec() const;
    /// The same in minutes, hours or days, and the word for that unit.
    int expires() const;
    std::string expires_dimensions() const;
    int expires_by_days() const;

    // Prices, in coins.
    /// What a purchase takes now. Labels, tests of the player's coins and the purchase itself all use this.
    int chargedPrice() const;
    /// The same without the first-purchase window.
    int getPrice() const;
    /// Before any sale.
    double price() const;
    double getOldPrice() const { return _oldPrice; }
    /// In real money; -1 when it has none.
    double priceReal() const;

    // The first purchase.
    const std::optional<FirstBuy>& firstBuy() const { return _firstBuy; } ///< nothing here calls it
    /// Its window is still open.
    bool useFirst() const;
    /// The end of that, in milliseconds since 1970; 0 without one.
    double endFirstBuy() const { return _endFirstBuy; } ///< nothing here calls it

    // A sale, from the catalog or from ActionsBoosters.
    bool isSale() const;
    bool isAction() const { return actionPrice() > 0; }
    int actionPrice() const { return _actionPrice.value_or(0); }
    /// Its end, in seconds since the application started.
    double actionTime() const { return _saleEnd; } ///< nothing here calls it
    /// Percent off.
    int sale() const { return _sale; }
    /// Purchases allowed at the sale price; 0 for any number.
    int actionLimitBuy() const { return _actionLimitBuy; }
    /// Those that the player has made. The save counts them, so a restart gives none back.
    int buyCount() const;
    void setBuyCount(int count);
    /// Takes over this item's visible action, and follows it until it is gone.
    void setAction();

    bool wasFirstBuy = false;
    bool alreadyOpen = false; ///< its unlocking was announced in this run

private:
    void readSale(const Value& entry);

    int _id;
    std::string _name;
    std::string _title;
    std::string _type;
    std::string _image;
    std::string _atlasName;
    int _value;
    int _need;
    int _priority;
    bool _showInShop;

    int _count;
    Value _pack;
    int _replaceOnId;
    int _expires;
    bool _isAddTime;

    double _price;
    double _oldPrice;
    double _priceReal;
    bool _isFirstBuy;
    bool _isForReal;
    std::optional<FirstBuy> _firstBuy;
    double _endFirstBuy = 0;

    std::optional<int> _actionPrice;
    int _sale = 0;
    std::string _saleName; ///< under which its purchases are counted
    int _actionLimitBuy = 0;
    int _buyCount = 0;     ///< until the player's first one
    double _saleStart = 0; ///< seconds since the application started
    double _saleEnd = 0;

    mutable Ref<Texture> _icon;
};

} // namespace game
