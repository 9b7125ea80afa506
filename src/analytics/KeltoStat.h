#pragma once

namespace game {

/// The words of our own statistics service. Some of them are not used here.
struct KeltoStat {
    // Where coins were paid.
    static constexpr const char* PAY_FROM_GAME = "pay_from_game";
    static constexpr const char* PAY_FROM_SHOP = "pay_from_shop";
    static constexpr const char* PAY_FROM_WHEEL = "pay_from_wheel";
    static constexpr const char* PAY_FROM_CRAFT = "pay_from_craft";
    static constexpr const char* PAY_FROM_ACTION = "pay_from_action";

    // The dialogs from which something was bought or asked for.
    static constexpr const char* POPUP_LEVEL_START = "popup_level_start";
    static constexpr const char* POPUP_LEVEL_WIN = "popup_level_win";
    static constexpr const char* POPUP_LEVEL_FAIL = "popup_level_fail";
    static constexpr const char* POPUP_PREFAIL_GAME = "popup_prefail_game";
    static constexpr const char* POPUP_BOSS_START = "popup_boss_start";
    static constexpr const char* POPUP_BOSS_WIN = "popup_boss_win";
    static constexpr const char* POPUP_BOSS_FAIL = "popup_boss_fail";
    static constexpr const char* POPUP_BUY_COINS_MAP = "popup_buy_coins_map";
    static constexpr const char* POPUP_BUY_COINS_GAME = "popup_buy_coins_game";
    static constexpr const char* POPUP_RECORD_BROKEN = "popup_record_broken";

    // Types of custom events, each followed by its actions.
    static constexpr const char* BUY_FROM_SHOP = "buy_from_shop";
    static constexpr const char* OPEN_POPUP_BUY_FROM_SHOP = "open_popup_buy_from_shop";

    static constexpr const char* BUY_STARTERPACK = "buy_starterpack";
    static constexpr const char* OPEN_POPUP_STARTERPACK = "open_popup_starterpack";
    static constexpr const char* SHOW_POPUP_STARTERPACK = "show_popup_starterpack";

    static constexpr const char* FIRST_PAY_PROMO = "first_pay_promo";
    static constexpr const char* OPEN_POPUP_FP_PROMO = "open_popup_fp_promo "; ///< the service knows it with the blank
    static constexpr const char* SHOW_POPUP_FP_PROMO = "show_popup_fp_promo";

    static constexpr const char* BUY_HARD_CURRENCY = "buy_hard_currency";
    static constexpr const char* OPEN_POPUP_BUY_HARD_CURRENCY = "open_popup_buy_hard_currency";

    static constexpr const char* UNI = "uni";
    static constexpr const char* RESOURCE_ADD = "res_add";
    static constexpr const char* RESOURCE_SPEND = "res_spend";

    // The steps of any purchase.
    static constexpr const char* BUTT_CLICK = "butt_click";
    static constexpr const char* ORDER_COMPLETE = "order_complete";
    static constexpr const char* ORDER_CANCEL = "order_cancel";
    static constexpr const char* ORDER_ERROR = "order_error";
};

} // namespace game
