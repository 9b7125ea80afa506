#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string_view>

namespace game {

/// The scrambled local stores: each is one object of fields that outlasts the run. Every read decodes the whole store
/// and every write puts it on the disk at once, so what is touched often goes through CachedSharedManager. A field is
/// always reached through the same one of the two. Nothing here throws.
class SharedManager {
public:
    static constexpr const char* LOG_CH = "[SharedManager]";

    SharedManager() = delete;

    // The stores.
    static constexpr const char* KEY_COOKIES = "pradovel"; ///< the general settings
    static constexpr const char* KEY_UINFO = "as/uinfo";
    static constexpr const char* KEY_LAST_SN_CONNECT = "me/last_sn_connect";
    static constexpr const char* TIME_DIFF = "timeDiff";
    static constexpr const char* KEY_STAT = "stat";
    static constexpr const char* KEY_STAT_INSTALL = "stat_install";
    static constexpr const char* KEY_STAT_POSTBACK = "stat_postback";
    static constexpr const char* KEY_STAT_TRACKS = "StatTracks";

    // Fields of KEY_UINFO.
    static constexpr const char* UID = "uid";
    static constexpr const char* NID = "nid";                 ///< the install id of the device
    static constexpr const char* INSTALL_TIME = "install_at"; ///< seconds

    // Fields of KEY_LAST_SN_CONNECT.
    static constexpr const char* SOCIAL_NETWORK = "sn";

    // Fields of KEY_COOKIES.
    static constexpr const char* LANG = "lang";
    static constexpr const char* NOTIFICATIONS = "notifications"; ///< + the notification's id; nothing here uses it
    static constexpr const char* PUSH_SETTINGS = "push_settings";
    static constexpr const char* TRANSACTIONS_LIST = "transactionsList";         ///< not yet credited, by token
    static constexpr const char* TRANSACTIONS_RESOLVED = "transactionsResolved"; ///< the ids of those credited
    // Nothing here uses these two: the store keeps with a sale for whom and on what terms it was made.
    static constexpr const char* TRANSACTION_LAST_TARGET = "transactionLastTarget";
    static constexpr const char* TRANSACTION_ITEM_STAT = "transactionItemStat";
    static constexpr const char* LAST_WHEEL_TURN = "lastWheelTurn";
    static constexpr const char* KEY_MAP = "Map";
    static constexpr const char* KEY_MAP_SCALE = "KEY_MAP_SCALE";
    static constexpr const char* KEY_VISIT_MIRELWORLD = "keyVisitMirelworld";       ///< + the network's code
    static constexpr const char* KEY_CROSSPROMO_PURCHASE = "keyCrosspromoPurchase"; ///< server seconds

    /// Once at the start: from then on all open stores are flushed at BodyEvent::SAVE_PROGRESS.
    static void init();

    // Reading. A store that is empty or cannot be opened has no fields. One that cannot be decoded is set aside, and
    // gives those that it had before its last write.
    /// Undefined when the store lacks the field.
    static Value getSetting(std::string_view store, std::string_view field);
    static bool hasData(std::string_view store, std::string_view field);
    /// A missing field is stored as the default first; without a default it reads as null.
    static Value getOrSetSettingByDefaultVal(std::string_view store, std::string_view field,
                                             const Value& defaultValue = nullptr);
    /// All fields, in an object of the caller's own.
    static Value getSharedObjectData(std::string_view store);

    // Writing. An undefined value removes its field.
    static void setSetting(std::string_view store, std::string_view field, const Value& value);
    /// False when they did not reach the disk.
    static bool setSettings(std::string_view store, const Value& fields);
    /// Tries again to write what the disk has refused. False while the store is not wholly on it.
    [[nodiscard]] static bool flush(std::string_view store);
    /// "all", in any case, stands for every store that this run has opened.
    static void clear(std::string_view store = "all");
    /// The fields change their store, and replace what is there. Neither a kill nor a full disk loses them.
    static void move(std::string_view from, std::string_view to);
};

} // namespace game
