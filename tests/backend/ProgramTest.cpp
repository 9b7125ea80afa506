#include "engine/formats/Json.h"
#include "engine/net/HttpRequest.h"
#include "kit/EngineTest.h"
#include "kit/Folders.h"
#include "kit/ServerProcess.h"

#include <cstdio>
#include <filesystem>
#include <fstream>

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
    std::string ask(const std::string& url, const std::string& form = {}) const {
        setenv("no_proxy", "*", 1);
        std::string answer;
        run({.backend = Backend::Null, .simulated = false, .storageDir = folder.path() + "/storage"}, [&] {
            const auto request = make<HttpRequest>(url);
            request->method = form.empty() ? "GET" : "POST";
            request->body = form;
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

TEST_F(MirelServer, IsStartedByPlayAndEndsWithTheGameHoweverThatEnds) {
    namespace fs = std::filesystem;
    const fs::path root = folder.path();
    const auto script = [&](const char* file, const std::string& commands) {
        fs::create_directories((root / file).parent_path());
        std::ofstream(root / file) << "#!/bin/sh\n" << commands << "\n";
        fs::permissions(root / file, fs::perms::owner_all);
    };
    // The output ends only when the server has ended too: it holds the same pipe.
    const auto play = [&](const std::string& arguments) {
        std::FILE* pipe =
            popen(("DISPLAY=:0 no_proxy=home " + (root / "play").string() + " " + arguments + " 2>&1").c_str(), "r");
        std::string output;
        for (int letter; (letter = std::fgetc(pipe)) != EOF;)
            output += static_cast<char>(letter);
        pclose(pipe);
        return output;
    };
    fs::copy_file(kit::sourceFolder() + "/play", root / "play");
    fs::create_directory_symlink(kit::sourceFolder() + "/src", root / "src");
    script("tools/prepare.sh", "");
    script("build/release/bin/mirel-server", "echo \"server: $*\" >&2; exec '" + kit::buildFolder() +
                                                 "/bin/mirel-server' \"$@\" --data=" + smallData() +
                                                 " --keep=" + folder.path() + "/kept");
    script("build/release/bin/mirels-potions", R"(echo "game: $*"; echo "no proxy: $no_proxy"; kill -KILL $$)");

    EXPECT_THAT(
        play("--level 7"),
        testing::AllOf(testing::HasSubstr("server: --end-with-parent --throwaway\n"),
                       testing::ContainsRegex(
                           "game: --asset-host=http://127.0.0.1:[0-9]+ --level 7\nno proxy: 127.0.0.1,home\n")));
    script("build/release/bin/mirel-server", "exit 1");
    EXPECT_THAT(play("--asset-host=http://other"), testing::HasSubstr("game: --asset-host=http://other\n"));
    EXPECT_THAT(play("--version"), testing::StartsWith("game: --version\n"));
    EXPECT_THAT(play(""), testing::HasSubstr("The server did not start"));
}

} // namespace
