/*
 * Answers the social calls from a script: the methods pass a call name and arguments to
 * ServiceScript, which looks up the prepared answer. start and event expect none, supported is
 * answered at once, and the others return promises whose results are read from the answer's "ok"
 * value. Where the script knows no answer, those promises fail with UNSUPPORTED.
 */
#include "engine/services/detail/ScriptedSocial.h"

#include "engine/formats/Json.h"
#include "engine/services/detail/ServiceScript.h"

namespace eng {

namespace {

constexpr const char* UNSUPPORTED = ServiceScript::UNSUPPORTED;

Social::GraphReply graphReplyOf(const Value& ok) {
    // Each half stands in for the other. An answer with only the text {"id":1} keeps that text and
    // gets its object by parsing it; text that is not JSON leaves a default Value and does not
    // fail the call.
    const std::string text = ok["text"].orElse(ok["object"]).toText();
    return {ok.has("object") ? ok["object"] : tryParseJson(text).value_or(Value()), text};
}

Social::SentRequest sentRequestOf(const Value& ok) {
    Social::SentRequest sent = {.request = ok["request"].toText()};
    for (const Value& id : ok["to"].items())
        sent.to.push_back(id.toText());
    return sent;
}

} // namespace

bool ScriptedSocial::supported() {
    return _script.askNow("social.supported");
}

void ScriptedSocial::start(const std::string& appId) {
    _script.tell("social.start", {appId});
}

void ScriptedSocial::event(const std::string& name, const Value& params) {
    _script.tell("social.event", {name, params});
}

Promise<Social::Session> ScriptedSocial::login(const std::vector<std::string>& permissions) {
    // The permissions travel as one argument, so the log holds a list within the list of
    // arguments.
    return _script.ask("social.login", {Value::listOf(permissions)}, UNSUPPORTED,
                       [](const Value& ok) { return Session{ok["token"].toText()}; });
}

Promise<> ScriptedSocial::logout() {
    // No reader is given, so the content of "ok" is ignored.
    return _script.ask("social.logout", {}, UNSUPPORTED);
}

Promise<Social::GraphReply> ScriptedSocial::graph(const std::string& path, const std::string& method,
                                                  const Value& params, const std::string& permission) {
    return _script.ask("social.graph", {path, method, params, permission}, UNSUPPORTED, graphReplyOf);
}

Promise<Social::SentRequest> ScriptedSocial::request(const std::string& message, const std::string& title,
                                                     const std::vector<std::string>& ids) {
    return _script.ask("social.request", {message, title, Value::listOf(ids)}, UNSUPPORTED, sentRequestOf);
}

Promise<Social::Post> ScriptedSocial::share(const std::string& action, const std::string& object,
                                            const std::string& title, const std::string& description,
                                            const std::string& link) {
    return _script.ask("social.share", {action, object, title, description, link}, UNSUPPORTED,
                       [](const Value& ok) { return Post{ok["postId"].toText()}; });
}

} // namespace eng
