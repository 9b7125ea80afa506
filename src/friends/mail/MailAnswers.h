#pragma once

#include "social/mail/UserMailData.h"

namespace game {

/// The two ways to answer a letter. An answer is carried through whatever becomes of its row: the rows are made anew
/// with every reply, and the dialog may be closed before that comes.
struct MailAnswers {
    /// On the bus, when an answer has begun or has come to nothing.
    static constexpr const char* CHANGED = "mailAnswersChanged";

    /// What it gives is credited from the server's reply; only the help on a level is noted here.
    static void accept(UserMailData& entry);
    /// For a friend who asks for one. Their request counts as accepted once the life has gone out.
    static void sendLife(UserMailData& entry);

    /// Also for the entry that stands for the same letter after a reply has replaced the mail.
    static bool isUnderWay(const MailRecord& letter);
    /// How many lives were accepted and have not arrived yet.
    static int livesUnderWay();
    static bool bringsLife(int kind);
};

} // namespace game
