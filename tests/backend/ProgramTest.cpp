#include "engine/formats/Json.h"
#include "engine/net/HttpRequest.h"
#include "kit/EngineTest.h"
#include "kit/Folders.h"
#include "kit/ServerProcess.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sys/wait.h>
#include <unistd.h>

using namespace eng;

namespace {

class MirelServer : public testing::Test {
protected:
    std::string smallData() const {
        std::filesystem::create_directories(folder.path() + "/data/application");
        std::ofstream(folder.path() + "/data/application/config.json") << R"({"VERSION": 4})";
        return folder.path() + "/data";
    }

    /// The body of the answer, or its status when that tells of an error.
    std::string ask(const std::string& url, const std::string& form = {}, const HttpHeaders& headers = {}) const {
        setenv("no_proxy", "*", 1);
        std::string answer;
        run({.backend = Backend::Null, .simulated = false, .storageDir = folder.path() + "/storage"}, [&] {
            const auto request = make<HttpRequest>(url);
            request->method = form.empty() ? "GET" : "POST";
            request->body = form;
            request->headers = headers;
            for (const std::string_view end : {HttpEvent::COMPLETE, HttpEvent::IO_ERROR}) {
                request->on(end, nullptr, [&](HttpEvent& event) {
                    answer = event.id ? std::to_string(event.code) : event.text();
                    app().exit();
                });
            }
            request->send();
        });
        return answer;
    }

    const kit::TemporaryFolder folder;
    const kit::ServerProcess server{smallData()};
};

TEST_F(MirelServer, KeepsALargeSaveOverRealHttpAndListensOnLoopbackOnly) {
    const std::string mobile =
        parseJson(ask(server.address() + "/mob_assets/assets_4/config.json?v=1"))["mobile"].toText();
    const std::string update = "method=update&kelto_id=k&save=", notes(100'000, 'x');
    ask(mobile, update + R"({"user":{"mirel_level":1009},"notes":")" + notes + "\"}");
    EXPECT_TRUE(parseJson(ask(mobile, update + R"({"user":{}})"))["save"]["notes"] == notes);

    EXPECT_EQ(ask(mobile, "method=unknown"), "400");
    EXPECT_EQ(ask(server.address() + "/mob_assets/assets_4/config/..%2Fapplication%2Fconfig.json"), "404");
    EXPECT_EQ(ask(server.address() + "/ping"), "ok");
    EXPECT_EQ(ask("http://127.0.0.2" + server.address().substr(server.address().rfind(':')) + "/ping"), "0");
}

TEST_F(MirelServer, AnswersOnlyWhoHasTheKeyAndComesFromNoWebPage) {
    const std::string host = server.address().substr(server.address().find('@') + 1);
    EXPECT_EQ(ask("http://" + host + "/ping"), "403");
    EXPECT_EQ(ask("http://game:guess@" + host + "/ping"), "403");
    EXPECT_EQ(ask("http://" + host + "/mobile", "method=update&kelto_id=k&save={}"), "403");
    EXPECT_EQ(ask(server.address() + "/ping", {}, {{"Origin", "http://" + host}}), "403");
    EXPECT_EQ(ask(server.address() + "/ping", {}, {{"Host", "page.example"}}), "403");
}

/// The pipe ends only when the server has ended too: it holds the same one.
TEST_F(MirelServer, EndsWithWhoeverStartedItHoweverThatEnds) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t starter = fork();
    if (starter == 0) {
        const Companion another({kit::buildFolder() + "/bin/mirel-server", "--end-with-parent", "--throwaway",
                                 "--data=" + folder.path() + "/data"});
        write(ends[1], another.firstLine().data(), another.firstLine().size());
        raise(SIGKILL);
    }
    close(ends[1]);
    waitpid(starter, nullptr, 0);
    std::string address(100, '\0');
    address.resize(read(ends[0], address.data(), address.size()));
    EXPECT_THAT(address, testing::StartsWith("http://"));
    EXPECT_EQ(read(ends[0], address.data(), 1), 0);
    close(ends[0]);
}

} // namespace
