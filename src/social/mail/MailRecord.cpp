#include "social/mail/MailRecord.h"

namespace game {

MailRecord MailRecord::from(const Value& record) {
    const Value expiry = record["exp_time"];
    return {.user_id = record["user_id"].toText(),
            .request_id = record["request_id"].toInt(),
            .value = record["value"].toText(),
            .count = record["count"].toInt(),
            .message = record["message"].toText(),
            .soc_request_id = record["soc_request_id"].toText(),
            .last_days_visit = record["last_days_visit"].toInt(),
            .exp_time = expiry.isNone() ? std::nullopt : std::optional(expiry.toInt64())};
}

} // namespace game
