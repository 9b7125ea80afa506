#include "engine/formats/Base64.h"
#include "engine/formats/ZipWriter.h"
#include "engine/net/Transcript.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "engine/time/Run.h"
#include "kit/TemporaryFolder.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <gmock/gmock.h>
#include <httplib.h>
#undef STATUS // it brings the macros of <arpa/nameser.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace eng;

namespace {

/// A server on 127.0.0.1 that gives its connections the replies of a list, one each, whatever they ask. In a reply
/// "~" is a pause of 50 ms, and a "…" at its end keeps the line open until the client hangs up.
class Server {
public:
    explicit Server(std::vector<std::string> replies) {
        sockaddr_in place = {.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof place;
        EXPECT_EQ(bind(_socket, reinterpret_cast<sockaddr*>(&place), size), 0);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&place), &size);
        _url = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port)) + "/";
        if (!replies.empty())
            listen(_socket, 4);
        _thread = std::thread([this, replies] {
            for (const std::string& reply : replies)
                serve(accept(_socket, nullptr, nullptr), reply);
        });
    }

    const std::string& url() const { return _url; }

    /// Ends the server and gives all that it was sent.
    std::string finish() {
        shutdown(_socket, SHUT_RDWR);
        _thread.join();
        close(_socket);
        return _received;
    }

private:
    void serve(int client, std::string_view reply) {
        const size_t start = _received.size();
        while (_received.find("\r\n\r\n", start) == _received.npos && receive(client)) {
        }
        const bool keepsOpen = reply.ends_with("…");
        for (reply = reply.substr(0, reply.find("…")); !reply.empty();) {
            const size_t pause = std::min(reply.find('~'), reply.size());
            ::send(client, reply.data(), pause, MSG_NOSIGNAL);
            reply.remove_prefix(std::min(pause + 1, reply.size()));
            if (!reply.empty())
                usleep(50000);
        }
        if (!keepsOpen)
            shutdown(client, SHUT_WR);
        while (receive(client)) {
        }
        close(client);
    }

    bool receive(int client) {
        char buffer[4096];
        const ssize_t count = recv(client, buffer, sizeof buffer, 0);
        _received.append(buffer, static_cast<size_t>(std::max<ssize_t>(count, 0)));
        return count > 0;
    }

    int _socket = socket(AF_INET, SOCK_STREAM, 0);
    std::string _url;
    std::string _received;
    std::thread _thread;
};

std::string reply(const std::string& status, const std::string& headers, const std::string& body = "") {
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\n" + headers + (headers.empty() ? "" : "\r\n") + "\r\n" +
           body;
}

/// Sends one request in real time and gives its transcript.
std::string exchangeWith(const Server& server, const std::function<void(HttpRequest&)>& prepare) {
    setenv("no_proxy", "127.0.0.1", 1);
    const kit::TemporaryFolder storage;
    std::string heard;
    run({.backend = Backend::Null, .simulated = false, .storageDir = storage.path()}, [&] {
        const Ref<HttpRequest> request = make<HttpRequest>(server.url());
        transcribe(*request, heard);
        for (const std::string_view end : {HttpEvent::COMPLETE, HttpEvent::IO_ERROR, HttpEvent::SECURITY_ERROR})
            request->on(end, nullptr, [] { app().exit(); });
        prepare(*request);
        request->send();
    });
    return heard;
}

TEST(Loopback, RepliesEndAsTheyDoWithRoutes) {
    const std::string redirect = reply("302 Found", "Location: /next\r\nContent-Length: 0");
    const std::string yes = reply("200 OK", "Content-Length: 3", "yes");
    std::string endlessHeads;
    while (endlessHeads.size() < 1 << 20)
        endlessHeads += "HTTP/1.1 103 Early Hints\r\n\r\n";
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{yes}, "open, status 200, progress 3/3, complete yes"},
        {{reply("204 No Content", "")}, "open, status 204, complete"},
        {{reply("200 OK", "", "ab")}, "open, status 200, progress 2/0, complete ab"},
        {{reply("404 Not Found", "Content-Length: 2", "no")}, "open, status 404, progress 2/2, ioError 4 no"},
        {{reply("200 OK", "Content-Length: 9", "half")}, "open, status 200, progress 4/9, ioError 5 half"},
        {{reply("200 OK", "Content-Length: 11", "…")}, "open, status 200, ioError 6"},
        {{reply("200 OK", "", "12345678901")}, "open, status 200, ioError 6"},
        {{redirect, redirect, redirect, redirect, redirect, yes}, "open, status 200, progress 3/3, complete yes"},
        {{redirect, redirect, redirect, redirect, redirect, redirect}, "open, status 302, ioError 4"},
        {{reply("302 Found", "Location: file:///etc/passwd")}, "open, securityError"},
        {{"not HTTP at all\r\n\r\n"}, "open, ioError 5"},
        {{endlessHeads + "…"}, "open, ioError 6"},
        {{}, "open, ioError 2"},
    };
    for (const auto& [replies, events] : cases) {
        Server server(replies);
        EXPECT_EQ(exchangeWith(server, [](HttpRequest& request) { request.maxBytes = 10; }), events);
        server.finish();
    }
}

TEST(Loopback, APostCarriesItsFormAndHeadersAndBringsBackThoseOfTheReply) {
    Server server({reply("200 OK", "X-Pack: 7\r\nContent-Length: 0")});
    HttpHeaders headers;
    exchangeWith(server, [&](HttpRequest& request) {
        request.method = "post";
        request.form = Value::object({{"a", "1 2"}});
        request.headers["X-Player"] = "Mirel";
        request.on(HttpEvent::COMPLETE, nullptr, [&](HttpEvent& event) { headers = event.headers; });
    });
    EXPECT_THAT(server.finish(),
                testing::AllOf(testing::StartsWith("POST / "), testing::HasSubstr("X-Player: Mirel\r\n"),
                               testing::EndsWith("\r\n\r\na=1%202")));
    EXPECT_EQ(headers["x-pack"], "7");
}

TEST(Loopback, OtherMethodsGoOutAsTheyAreAndAHeadHasNoBody) {
    const std::string answer = reply("200 OK", "Content-Length: 9");
    Server server({answer, reply("200 OK", "", "done")});
    EXPECT_EQ(exchangeWith(server, [](HttpRequest& request) { request.method = "head"; }),
              "open, status 200, complete");
    const auto replace = [](HttpRequest& request) { request.method = "put", request.body = "new"; };
    EXPECT_EQ(exchangeWith(server, replace), "open, status 200, progress 4/0, complete done");
    EXPECT_THAT(server.finish(), testing::AllOf(testing::StartsWith("HEAD / "), testing::HasSubstr("PUT / "),
                                                testing::EndsWith("\r\n\r\nnew")));
}

TEST(Loopback, OnlySilenceTimesOut) {
    std::string drops;
    for (int drop = 0; drop < 30; ++drop)
        drops += "x~";
    Server server({reply("200 OK", "", drops + "…")});
    const std::string heard = exchangeWith(server, [](HttpRequest& request) { request.idleTimeoutMs = 1000; });
    EXPECT_THAT(heard, testing::EndsWith("progress 30/0, ioError 1 " + std::string(30, 'x')));
    server.finish();
}

TEST(Loopback, ACompressedReplyIsAskedForAndUnpackedUpToTheLimit) {
    const std::string packed = textOf(fromBase64("H4sIAAAAAAACA0tMHAUjDQAAEUGSBfQBAAA=")); // "a" 500 times
    const std::string answer =
        reply("200 OK", "Content-Encoding: gzip\r\nContent-Length: " + std::to_string(packed.size()), packed);
    Server server({answer, answer});
    EXPECT_EQ(exchangeWith(server, [](HttpRequest&) {}),
              "open, status 200, progress 500/0, complete " + std::string(500, 'a'));
    EXPECT_EQ(exchangeWith(server, [](HttpRequest& request) { request.maxBytes = 100; }),
              "open, status 200, ioError 6");
    EXPECT_THAT(server.finish(), testing::HasSubstr("Accept-Encoding: gzip"));
}

TEST(Loopback, ASmallReplyDoesNotUnpackToAHugeOne) {
    ZipWriter zip;
    zip.add("a", std::string(20 << 20, ' '));
    const Bytes archive = zip.finish();
    const size_t head = 30 + archive[26] + archive[28], size = archive[18] | archive[19] << 8 | archive[20] << 16;
    const std::string packed = textOf(archive).substr(head, size);
    Server server({reply("200 OK", "Content-Encoding: deflate\r\nContent-Length: " + std::to_string(size), packed),
                   reply("200 OK", "", std::string(7 << 20, 'a'))});
    EXPECT_TRUE(exchangeWith(server, [](HttpRequest&) {}).find("ioError 6") != std::string::npos);
    EXPECT_TRUE(exchangeWith(server, [](HttpRequest&) {}).ends_with("aaaa")) << "one that was sent as it is";
    server.finish();
}

/// A certificate for 127.0.0.1 that vouches for itself, and that requests trust while it lives.
struct Certificate {
    Certificate() {
        X509_NAME* name = X509_get_subject_name(body);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, ByteView("127.0.0.1").data(), -1, -1, 0);
        X509_set_issuer_name(body, name);
        X509_gmtime_adj(X509_getm_notBefore(body), -3600);
        X509_gmtime_adj(X509_getm_notAfter(body), 3600);
        X509_set_pubkey(body, key);
        X509_sign(body, key, EVP_sha256());
        std::FILE* file = std::fopen(path.c_str(), "w");
        PEM_write_X509(file, body);
        PEM_write_PrivateKey(file, key, nullptr, nullptr, 0, nullptr, nullptr);
        std::fclose(file);
        setenv("SSL_CERT_FILE", path.c_str(), 1);
    }
    ~Certificate() {
        unsetenv("SSL_CERT_FILE");
        X509_free(body);
        EVP_PKEY_free(key);
    }

    kit::TemporaryFolder folder;
    const std::string path = folder.path() + "/trusted.pem"; ///< with its key
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* body = X509_new();
};

TEST(Loopback, ARedirectNeverLeadsFromHttpsToHttp) {
    if (std::string_view(curl_version()).find("OpenSSL") == std::string_view::npos)
        GTEST_SKIP() << "This libcurl does not take the certificate from the environment: " << curl_version();
    const Certificate certificate;
    httplib::SSLServer secure(certificate.path.c_str(), certificate.path.c_str());
    const std::string safe = "https://127.0.0.1:" + std::to_string(secure.bind_to_any_port("127.0.0.1"));
    Server plain({reply("307 Moved", "Location: " + safe + "/within"), reply("307 Moved", "Location: " + safe + "/out"),
                  reply("200 OK", "", "overheard")});
    secure.Get("/within", [](auto&, auto& answer) { answer.set_redirect("/end", 307); });
    secure.Get("/end", [](auto&, auto& answer) { answer.body = "yes"; });
    secure.Get("/out", [&](auto&, auto& answer) { answer.set_redirect("HTTP" + plain.url().substr(4) + "leak", 307); });
    std::thread listening([&] { secure.listen_after_bind(); });

    EXPECT_THAT(exchangeWith(plain, [](HttpRequest&) {}), testing::EndsWith("complete yes"));
    EXPECT_EQ(exchangeWith(plain, [](HttpRequest&) {}), "open, securityError");
    EXPECT_EQ(exchangeWith(plain, [&](HttpRequest& request) { request.url = safe + "/out"; }), "open, securityError");
    EXPECT_THAT(plain.finish(), testing::Not(testing::HasSubstr("leak")));
    secure.stop();
    listening.join();
}

TEST(Loopback, AHeaderCannotAddLinesOfItsOwn) {
    Server server({reply("200 OK", "")});
    EXPECT_EQ(exchangeWith(server, [](HttpRequest& request) { request.headers["A"] = "1\r\nB: 2"; }),
              "open, ioError 3");
    EXPECT_EQ(server.finish(), "");
}

} // namespace
