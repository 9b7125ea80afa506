#include "engine/formats/Json.h"
#include "tools/server/Handlers.h"
#include "tools/server/Signature.h"

namespace backend {

std::string practiceSignatureOf(std::string_view receipt) {
    return digestOf(std::string("practice:").append(receipt));
}

Reply verifyPurchase(const Visit& visit) {
    const Value form = visit.request.form();
    const std::string method = required(form, "method"), receipt = required(form, "receipt");
    if (method != "purchase" && method != "check_buy")
        throw Refusal(Status::MALFORMED, "There is no such method");
    const Value terms = eng::tryParseJson(receipt).value_or(Value());
    const std::string order = terms["order"].asText(), product = terms["product"].asText();
    const Reply invalid = Reply::json(Value::object({{"status", "invalid"}}));
    if (required(form, "signature") != practiceSignatureOf(receipt) || order.empty() || product.empty())
        return invalid;

    Value record = visit.shelf.record("purchases", order);
    // An order stands for one receipt, and only one that was verified can be finished.
    if (record.has("receipt") ? record["receipt"] != receipt : method == "check_buy")
        return invalid;
    const bool finished = record["finished"].truthy() || method == "check_buy";
    visit.shelf.keep("purchases", order, record.set("receipt", receipt).set("finished", finished));
    return Reply::json(Value::object({{"status", "ok"}, {"product", product}, {"test", true}, {"finished", finished}}));
}

} // namespace backend
