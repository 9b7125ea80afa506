/*
 * Names the kinds of notice the interface can send and gives them an event class of their own. The
 * struct adds no state: its constructors are inherited, so an event is built with the arguments
 * its base takes, and one of the strings below serves as its type. The constants are static, so an
 * event does not grow with their number.
 */
#pragma once

#include "core/events/DataEvent.h"

namespace game {

/// Notices for the whole interface. They travel on the display's dispatcher.
struct GuiEvent : DataEvent<GuiEvent> {
    /// Who may be sent a request has changed: the rows of friends look again.
    static constexpr const char* UI_UPDATE_FRIENDS = "UI_UPDATE_FRIENDS";
    /// A level's tutorial was played to its end.
    static constexpr const char* TUTORIAL_COMPLETE = "tutorial_complete";

    // Never dispatched.
    static constexpr const char* MAIN_SCREEN = "main_screen";
    // These are plain character pointers, so == between two of them compares addresses; compare
    // the contents, for example through std::string_view.
    static constexpr const char* UPDATE_MOVES = "UPDATE_MOVES";
    static constexpr const char* UPDATE_TIME = "UPDATE_TIME";
    static constexpr const char* UPDATE_SCORE = "UPDATE_SCORE";
    static constexpr const char* UI_UPDATE_USER = "UI_UPDATE_USER";
    static constexpr const char* UI_UPDATE_DIALOG = "UI_UPDATE_DIALOG";
    static constexpr const char* UI_SHOW_BTN_CLOSE = "UI_SHOW_BTN_CLOSE";
    static constexpr const char* UI_UPDATE_BOOST_BTN = "UI_UPDATE_BOOST_BTN";
    static constexpr const char* UI_UPDATE_HINT = "UI_UPDATE_HINT";
    static constexpr const char* UI_BLOCK_MAIL_DIALOG = "UI_BLOCK_MAIL_DIALOG";
    static constexpr const char* MAIN_SCREEN_SALES = "MAIN_SCREEN_SALES";
    // The text is not the constant's name in another case, so code that needs this type must go
    // through the constant and not spell it out.
    static constexpr const char* KELTO_TRACK = "keltoTreck";
    static constexpr const char* END_GAME = "end_game";
    static constexpr const char* BOOSTER_CHOOSE = "booster_choose";
    static constexpr const char* BOOSTER_USE = "booster_use";
    static constexpr const char* INSCRIPTIONS_SHOW_COMPLETE = "inscriptions_show_complete";
    static constexpr const char* DELETE_HOLDER = "DELETE_HOLDER";
    static constexpr const char* PAGE_RIGHT = "PAGE_RIGHT";
    static constexpr const char* PAGE_LEFT = "PAGE_LEFT";
    static constexpr const char* PAGE_DOWN = "PAGE_DOWN";
    static constexpr const char* PAGE_UP = "PAGE_UP";
    static constexpr const char* PAGE_FLIP = "PAGE_FLIP";
    static constexpr const char* RES_POST_LOAD_COMPLETE = "RES_POST_LOAD_COMPLETE";
    static constexpr const char* ADD_POPUP_TO_STAGE = "add_popup_to_stage";
    static constexpr const char* REMOVE_POPUP_FROM_STAGE = "remove_popup_from_stage";
    static constexpr const char* OPEN_MINE_LOCATION = "open_mine_location";
    // The texts follow no single style: upper case, lower case with underscores and camel case all
    // occur, and a comparison of contents has to match the case exactly.
    static constexpr const char* MAIL_ACCEPT_ALL = "mailAcceptAll";

    using DataEvent::DataEvent;
    // The view points at a string literal, so it stays valid after the event itself is gone.
    std::string_view className() const override { return "GuiEvent"; }
};

} // namespace game
