#pragma once

#include "engine/services/Billing.h"
#include "widgets/dialog/MessageCard.h"

namespace game {

/// A store that sells all that the catalogs price in money, and takes none. It asks the player, however long that
/// takes, and gives test purchases that the server verifies. What was sold lies in a file until it is consumed.
class PracticeStore : public Billing {
public:
    static constexpr const char* FILE = "practice/purchases.json";
    // Reasons of failure, beside "Cancel".
    static constexpr const char* BUSY = "Busy";
    static constexpr const char* UNKNOWN_PRODUCT = "Item Unavailable";
    static constexpr const char* ALREADY_OWNED = "Item Already Owned";
    static constexpr const char* CANNOT_WRITE = "Store Error";

    bool available() override { return true; }
    Promise<std::vector<Product>> details(const std::vector<std::string>& ids) override;
    Promise<Purchase> purchase(const std::string& id, const std::string& payload) override;
    Promise<> consume(const std::string& token) override;
    Promise<std::vector<Purchase>> owned() override;

private:
    Weak<MessageCard> _question; ///< the last one
};

} // namespace game
