#pragma once

#include "engine/services/Services.h"
#include "engine/time/Promise.h"

#include <functional>
#include <map>
#include <type_traits>

namespace eng {

/// The answers that the script holds for each call, and the log of the calls.
class ServiceScript {
public:
    static constexpr const char* UNSUPPORTED = "Unsupported";

    void setAnswers(const std::string& call, const Value& answers);
    const std::vector<ServiceCall>& log() const { return _log; }

    // The kinds of calls. Each is logged with its arguments.
    /// One without an answer.
    void tell(const std::string& call, std::initializer_list<Value> arguments = {});
    /// One that is answered at once: false without a script.
    bool askNow(const std::string& call, std::initializer_list<Value> arguments = {});
    /// One that is answered later. `read` makes the result of the script's "ok"; without a script it fails with
    /// `refusal`.
    template <class Read>
    auto ask(const std::string& call, std::initializer_list<Value> arguments, const char* refusal, Read read) {
        using Result = std::invoke_result_t<Read&, const Value&>;
        const Deferred<Result> deferred;
        const auto succeed = [deferred, read](const Value& ok) {
            if constexpr (std::is_void_v<Result>)
                read(ok), deferred.resolve();
            else
                deferred.resolve(read(ok));
        };
        tell(call, arguments);
        answer(call, refusal, succeed, [deferred](const std::string& text) { deferred.reject(text); });
        return deferred.promise();
    }
    Promise<> ask(const std::string& call, std::initializer_list<Value> arguments, const char* refusal);

private:
    struct Answers {
        Value list;
        size_t next = 0;
    };

    /// Undefined when the script does not know the call.
    Value takeAnswer(const std::string& call);
    void answer(const std::string& call, const char* refusal, std::function<void(const Value&)> succeed,
                std::function<void(const std::string&)> fail);

    std::map<std::string, Answers> _answers;
    std::vector<ServiceCall> _log;
};

} // namespace eng
