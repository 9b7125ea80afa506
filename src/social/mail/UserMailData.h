#pragma once

#include "engine/base/Object.h"
#include "engine/text/TextField.h"
#include "engine/time/Timer.h"
#include "social/mail/MailRecord.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

/// One row of the mail: the request of its first sender, those of the later ones, and the time until it runs out.
/// Then it deletes itself. One that is made with no time left stays.
class UserMailData : public Object, public MailRecord {
public:
    explicit UserMailData(MailRecord record, std::vector<MailRecord> users = {});
    static Ref<UserMailData> create(int kind, std::string message, std::string userId);

    /// The later senders of the same kind.
    const std::vector<MailRecord>& users() const { return _users; }
    std::string toString() const;

    // The countdown.
    int64_t timeleft() const { return _timeleft; }
    std::string timerText() const;
    /// None unless it runs.
    Timer* timer() const { return _timer.get(); }
    /// The field into which every second writes `timerText()`; none for none.
    TextField* timeTf() const { return _timeTf.get(); }
    void setTimeTf(TextField* field) { _timeTf = field; }
    /// Stops it for good.
    void clear();

protected:
    void made() override;

private:
    void onSecond();

    std::vector<MailRecord> _users;
    int64_t _timeleft = 0; ///< seconds
    Ref<Timer> _timer;
    Weak<TextField> _timeTf;
};

} // namespace game
