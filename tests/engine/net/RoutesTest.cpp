#include "engine/graphics/ImageCodec.h"
#include "engine/net/Http.h"
#include "engine/net/PictureRequest.h"
#include "engine/net/Transcript.h"
#include "kit/EngineTest.h"

using namespace eng;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

class Routes : public kit::EngineTest {
protected:
    Ref<HttpRequest> send(const std::string& url) {
        const Ref<HttpRequest> request = make<HttpRequest>(url);
        request->maxBytes = 4;
        transcribe(*request, heard);
        request->send();
        return request;
    }

    std::string heard;
};

TEST_F(Routes, EveryRequestHasExactlyOneEnd) {
    http().route("http://a/", {.status = 404, .body = toBytes("no")});
    http().route("http://a/ok", {.body = toBytes("yes")});
    http().route("http://a/ok/empty", {.status = 204});
    http().route("http://a/large", {.body = toBytes("12345")});
    http().route("http://a/broken", {.body = toBytes("ha"), .error = HttpError::BROKEN_OFF});
    http().route("http://a/down", {.error = HttpError::NO_CONNECTION});
    const std::pair<const char*, const char*> cases[] = {
        {"http://a/other", "open, status 404, progress 2/2, ioError 4 no"},
        {"http://a/ok?x", "open, status 200, progress 3/3, complete yes"},
        {"http://a/ok/empty", "open, status 204, complete"},
        {"http://a/large", "open, status 200, ioError 6"},
        {"http://a/broken", "open, status 200, progress 2/2, ioError 5 ha"},
        {"http://a/down", "open, ioError 2"},
        {"https://nowhere", "open, ioError 2"},
        {"", "ioError 3"},
        {"http://", "ioError 3"},
        {"packs/a.zip", "ioError 3"},
        {"file:///etc/passwd", "securityError"},
    };
    for (const auto& [url, events] : cases) {
        const Weak<HttpRequest> request = send(url);
        EXPECT_EQ(heard, "");
        step(0);
        EXPECT_EQ(std::exchange(heard, ""), events) << url;
        EXPECT_FALSE(request);
    }
}

TEST_F(Routes, ClosingSilencesItInEveryState) {
    http().route("http://a", {.afterMs = 10, .status = 404, .body = toBytes("no")});
    send("http://a")->close();
    for (const auto& [type, events] : {std::pair(HttpEvent::OPEN, "open"), {HttpEvent::STATUS, "open, status 404"}}) {
        HttpRequest* request = send("http://a");
        request->on(type, request, &HttpRequest::close);
        step(60000);
        EXPECT_EQ(std::exchange(heard, ""), events);
    }
}

TEST_F(Routes, SilenceEndsInATimeoutAndAHandlerMaySendAgain) {
    http().route("http://a",
                 [](const HttpCall&) { return HttpReply{.afterMs = 50, .never = http().log().size() == 1}; });
    HttpRequest* request = send("http://a");
    request->on(HttpEvent::IO_ERROR, request, &HttpRequest::send);
    step(29999);
    EXPECT_EQ(heard, "open");
    step(51);
    EXPECT_EQ(heard, "open, ioError 1, open, status 200, complete");
}

TEST_F(Routes, SixteenGoOutAtOnceAndTheRestInOrder) {
    http().route("http://a", {.afterMs = 100});
    std::vector<Ref<HttpRequest>> requests;
    for (int number = 0; number < 20; ++number)
        requests.push_back(send("http://a/" + std::to_string(number)));
    requests[16]->dispose();
    step(10);
    EXPECT_EQ(http().log().size(), 16u);
    requests[3]->close();
    step(10);
    EXPECT_EQ(http().log().back().url, "http://a/17");
    step(80);
    EXPECT_EQ(http().log().size(), 19u);
}

TEST_F(Routes, AFormIsTheQueryOfAGetAndTheBodyOfAPost) {
    const Ref<HttpRequest> request = make<HttpRequest>("http://a/?v=1#top");
    request->form = Value::object({{"name", "a b&é"}, {"gone", {}}, {"n", 2}});
    for (const char* method : {"get", "post"}) {
        request->method = method;
        request->send();
        step(0);
    }
    ASSERT_EQ(http().log().size(), 2u);
    EXPECT_EQ(http().log()[0].url, "http://a/?v=1&name=a%20b%26%C3%A9&n=2#top");
    EXPECT_EQ(http().log()[1].method, "POST");
    EXPECT_EQ(http().log()[1].body, "name=a%20b%26%C3%A9&n=2");
    EXPECT_EQ(http().log()[1].headers.at("content-type"), "application/x-www-form-urlencoded");
    EXPECT_EQ(http().log()[1].field("name"), "a b&é");
}

TEST_F(Routes, AProbeIsContentWithAnyStatus) {
    http().route("http://up", {.status = 503});
    http().route("http://mute", {.never = true});
    std::vector<bool> answers;
    const auto note = [&](bool reached) { answers.push_back(reached); };
    for (const char* url : {"http://up", "http://down", "ftp://up", "http://mute"})
        probe(url, 500, note);
    probe("http://up", 500, note, make<Object>());
    step(500);
    EXPECT_THAT(answers, ElementsAre(true, false, false, false));
}

TEST_F(Routes, APictureRequestCompletesWithTheBitmapOrWithNone) {
    http().route("http://a/picture", {.body = encodePng(Bitmap(3, 2, 0xFF102030))});
    http().route("http://a/page", {.body = toBytes("<html>")});
    http().route("http://a/film", {.body = Bytes(9 << 20)});
    std::vector<int> widths;
    const auto fetch = [&](const char* url) {
        const Ref<PictureRequest> request = make<PictureRequest>(url);
        request->on(HttpEvent::COMPLETE, nullptr,
                    [&](HttpEvent& e) { widths.push_back(e.bitmap ? e.bitmap->width() : -1); });
        request->on(HttpEvent::IO_ERROR, nullptr, [&](HttpEvent& e) { widths.push_back(-e.id); });
        request->send();
        return request.get();
    };
    fetch("http://a/picture");
    fetch("http://a/page");
    fetch("http://a/film");
    PictureRequest* closed = fetch("http://a/picture");
    ASSERT_TRUE(stepUntil([] { return http().log().size() == 4; }, 0));
    ASSERT_TRUE(closed->running()); // it is being decoded
    closed->close();
    step(100);
    EXPECT_THAT(widths, UnorderedElementsAre(3, -1, -HttpError::TOO_LARGE));
}

} // namespace
