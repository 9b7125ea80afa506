#!/usr/bin/env python3
"""Checks the texts beside this file, one <language>.json each, against the list of tokens in ../inventory/texts.json.

Prints every fault and exits with 1, or prints the number of texts.
"""
import re
import sys
import unicodedata
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))
from making import bindings, fill, listed, load

HERE = Path(__file__).resolve().parent

# Plural forms that the game can ask for: French, Spanish, Portuguese and Japanese always get the first one.
FORMS = {"en": 2, "ru": 3, "fr": 1, "it": 2, "pt": 1, "de": 2, "es": 1, "ja": 1}

# Letters of each language beside A to Z; Russian and Japanese use A to Z only in the words of LATIN.
LETTERS = {
    "en": "",
    "ru": "А-Яа-яЁё",
    "fr": "ÀÂÇÈÉÊËÎÏÔŒÙÛàâçèéêëîïôœùû",
    "it": "ÀÈÉÌÒÙàèéìòù",
    "pt": "ÀÁÂÃÇÉÊÍÓÔÕÚàáâãçéêíóôõú",
    "de": "ÄÖÜäöüß",
    "es": "ÁÉÍÑÓÚÜáéíñóúü",
    "ja": "ぁ-ゖァ-ヺー一-鿿々",
}
MARKS = {"ru": "«»", "fr": "\u00a0", "es": "¡¿", "ja": "！？。、：…「」〜"}
LATIN = {"VIP", "T", "L"}  # the last two are shapes of matches

# Texts that may be the same as in English.
SAME = {
    "de": {"Level {0}", "Sand", "Fossil"},
    "fr": {"Boosters", "Dragon", "PROMO", "Points\u00a0:", "minute", "minutes"},
    "it": {"Gazebo"},
}
SAME_EVERYWHERE = {"MEGA", "Mirel", "{0} h"}
ENGLISH = re.compile(r"\b(the|and|your|you|with|friends?|get|level|levels|moves?|lives|coins?|buy|play|free|log)\b", re.I)
NOT_ENGLISH = {"de": {"level"}, "fr": {"coin"}}

# Units that stand after a number, which the text does not hold itself.
BARE = re.compile(r"duration_(hour|minute)s?(_rod|_vin)?$")

# Captions with little room; a longer English text that was given sets the limit.
BUTTON, TITLE, NAME = 13, 18, 24
BUTTONS = """action activate_btn alt_ok_btn ask_btn build_btn button_accept buy_15_seconds_text
    change_reward_wheel connect_btn continue_btn disconnect_btn fb_connect_btn force_update_button_ok free_text
    free_text1 free_twist_btn label_moves_left_2 mega_sale next_btn no_power_text offer_one_life play_btn power_1_text
    power_2_text power_3_text qw_btn RatingGameWindow_button_rate1-4 RatingGameWindow_button_rate5
    RatingGameWindow_button_request score_win_lvl_text seconds send_btn share_btn take_btn time_meter_text
    top_invite_frnd update_game_btn watch_video_btn""".split()
TITLES = """add_coins ask_life_title bomb_end_title buy_coin_title daily_bonus_1 email_title exit_text first_paid_text
    ind_effect_title invite_title lose_lvl_text lvl_witn_boss_text move_end_title new_booster_title notif_dialog
    open_qw_title RatingGameWindow_title1 starter_pack_offer tab_action tab_all tab_booster tab_storage
    take_gift_title take_ingedients_text time_end_title title_prize top_player_text update_game_title wheel_spin win
    win_boss_text win_lvl_title""".split()
NAMES = re.compile(r"(location_\d+|craftItem_\w+|booster_\w+)_name$|build\d+_text$")

# Go into the link of a mail as they are.
IN_LINK = {"game_name", "RatingGameWindow_textbox_mob"}


def tokens():
    """Every token in order, families written out, with its entry of the list."""
    return [(fill(entry["name"], values), entry) for entry in listed("texts") for values in bindings(entry["pattern"])]


def width(text):
    """Letters of the text as shown; an ideograph is as wide as two."""
    return sum(2 if unicodedata.east_asian_width(c) in "WF" else 1 for c in text)


def room(token, english, given):
    if token in BUTTONS or token in TITLES:
        limit = BUTTON if token in BUTTONS else TITLE
        return max(limit, len(english)) if given else limit
    return NAME if NAMES.match(token) else max(30, 1.7 * len(english))


def faults(code, token, entry, text, english):
    """What is wrong with one text."""
    given = entry["english"]
    if code == "en" and given is not None and text != given:
        yield "differs from the given text"
    if not text or (text != given and (text != text.strip() or "  " in text)) or re.search(r"[\n\r\t]", text):
        yield "empty, or blanks where none belong"

    places = set(re.findall(r"{(\d+)}", text))
    wanted = set() if BARE.match(token) else {str(n) for n in range(len(entry["args"]))}
    if places != wanted or re.search(r"[{}]", re.sub(r"{\d+}", "", text)):
        yield "places for arguments: %s, not %s" % (sorted(places), sorted(wanted))

    if entry["plural"]:
        forms = text.split(",")
        if len(forms) != FORMS[code] or not all(forms):
            yield "%d plural forms, not %d" % (len(forms), FORMS[code])

    plain = re.sub(r"{\d+}|\\n", " ", text)
    strange = re.sub(r"[A-Za-z0-9 .,:!?'()+\-%s%s]" % (LETTERS[code], MARKS.get(code, "")), "", plain)
    if strange:
        yield "letters of another language or unusual marks: " + strange
    if code in ("ru", "ja") and set(re.findall("[A-Za-z]+", plain)) - LATIN:
        yield "Latin letters"
    if code == "fr" and re.search("[^\u00a0][!?:;]", text):
        yield "a plain blank, or none, before ! ? : or ;"
    if code == "es" and (text.count("¡") != text.count("!") or text.count("¿") != text.count("?")):
        yield "a ! or ? that does not open, or does not close"
    if code != "en":
        if text == english and re.search("[A-Za-z]", plain) and text not in SAME_EVERYWHERE | SAME.get(code, set()):
            yield "the same as in English, and not in SAME"
        left = {w.lower() for w in ENGLISH.findall(plain)} - NOT_ENGLISH.get(code, set())
        if left:
            yield "English words that are not in NOT_ENGLISH: " + " ".join(sorted(left))

    if width(text) > room(token, english, given is not None):
        yield "%d letters wide, room for %d" % (width(text), room(token, english, given is not None))
    if token in IN_LINK and re.search("[&#%+]", text):
        yield "a mail link cannot hold & # % +"


def main():
    strangers = {file.stem for file in HERE.glob("*.json")} - (FORMS.keys() & LETTERS.keys())
    if strangers:
        sys.exit("FORMS and LETTERS need an entry for " + ", ".join(sorted(strangers)))
    wanted = tokens()
    order = [token for token, _ in wanted]
    texts, found = {}, []
    for code in FORMS:
        pairs = load(HERE / (code + ".json"), object_pairs_hook=list)
        texts[code] = dict(pairs)
        if [token for token, _ in pairs] != order:
            names = {token for token, _ in pairs}
            found.append("%s: tokens missing %s, unknown %s, or out of order" % (
                code, sorted(set(order) - names), sorted(names - set(order))))
    for code, table in texts.items():
        for token, entry in wanted:
            if token in table:
                for fault in faults(code, token, entry, table[token], texts["en"].get(token, "")):
                    found.append("%s %s: %s: %r" % (code, token, fault, table[token]))
    print("\n".join(found) or "%d texts in each of %d languages" % (len(order), len(texts)))
    sys.exit(bool(found))


if __name__ == "__main__":
    main()
