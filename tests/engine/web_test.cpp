/*
 * Tests web requests against a loopback server within the test: methods and bodies, kinds of
 * errors, the proxy, saving to files, local files and many requests at once. The server's handler
 * keeps the request's text in received and answers with response, both under lock. A test usually
 * sets response, lets Finish send the request and run frames until it is done, and then looks at
 * received and at the request's result.
 */
#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "engine/web/web_request.h"
#include "environment.h"
#include "full_disk.h"
#include "game_test.h"
#include "loopback_server.h"
#include "step_until.h"
#include "temporary_folder.h"
#include <mutex>

namespace web_tests {
namespace {
class WebTest : public GameTest {
protected:
    // A failed ASSERT_TRUE returns from Finish only, so the calling test still goes on to its own
    // checks.
    static void Finish(Ref<WebRequest> request) {
        request->Send();
        ASSERT_TRUE(RunFramesUntil([&] { return request->Done(); }, 0.1f));
    }

    // The handler of server uses lock, received and response. Members are destroyed in reverse
    // order, so these have to stay declared before server to outlive it.
    std::mutex lock;
    std::string received, response = LoopbackServer::Ok("fine", "X-MessageId: -17\r\n");
    LoopbackServer server{[this](std::string request) {
        std::lock_guard l(lock);
        received = request;
        return response;
    }};
};

struct Reader : Component {
    // The routine pauses at the YIELD and copies the response when the request lets it go on.
    Routine Read(Ref<WebRequest> request) {
        YIELD(request);
        text = request->response;
    }

    std::string text;
};
}

TEST_F(WebTest, SendsEachMethodWithItsBody) {
    auto url = server.Url("/Image?key=1");
    // The explicit length keeps the zero byte and the b after it; without it the string would end
    // after the a.
    auto put = WebRequest::Put(url, std::string("a\0b", 3), "image/png");
    // The value contains a line break, which would begin a header of its own if it were sent as it
    // is. Only the 12 before the break may arrive.
    put->headers["X-MessageId"] = "12\r\nCookie: smuggled";

    // Each part has to occur somewhere in the request's text. The body of the PUT is looked for
    // together with the blank line before it: four characters of line ends and three of body make
    // the length 7.
    struct {
        Ref<WebRequest> request;
        Texts parts;
    } cases[] = {
        {WebRequest::Get(url), {"GET /Image?key=1 HTTP/1.1\r\n"}},
        {put, {"PUT /Image?key=1 ", "Content-Type: image/png\r\n", "X-MessageId: 12\r\n",
                  std::string("\r\n\r\na\0b", 7)}},
        {WebRequest::Post(url, ""), {"POST /Image?key=1 ", "Content-Length: 0\r\n"}},
        {WebRequest::Delete(url), {"DELETE /Image?key=1 "}},
        {WebRequest::PostForm(url, {{"token", "t1", "", ""}, {"file", "PNG", "me.png", "image/png"}}),
            {"POST ", "multipart/form-data", "name=\"token\"\r\n\r\nt1\r\n",
                "filename=\"me.png\"\r\nContent-Type: image/png"}},
    };
    for (auto& c : cases) {
        Finish(c.request);
        for (auto& part : c.parts) EXPECT_NE(received.find(part), std::string::npos) << received;
        EXPECT_EQ(received.find("smuggled"), std::string::npos);
        EXPECT_FALSE(c.request->Failed()) << c.request->error;
        EXPECT_EQ(c.request->response, "fine");
        // The server writes the name as X-MessageId, so this also shows that upper and lower case
        // don't matter in the lookup.
        EXPECT_EQ(c.request->Header("x-messageid"), "-17");
        EXPECT_EQ(c.request->Progress(), 1);
    }
}

TEST_F(WebTest, DistinguishesNetworkAndHttpErrors) {
    // Each case expects exactly one of the two kinds of error. A complete answer with status 404
    // is an HTTP error, whereas a body that breaks off is a network error although its status is
    // 200.
    struct {
        const char* what;
        std::string response;
        bool network, http;
        int status;
    } cases[] = {
        {"not there", "HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno", false, true, 404},
        {"broken off", "HTTP/1.1 200 OK\r\nContent-Length: 200\r\n\r\nhalf", true, false, 200},
        {"too large", LoopbackServer::Ok(std::string(2000, 'x')), true, false, 200},
        {"no HTTP", "garbage\r\n\r\n", true, false, 0},
        {"redirected to a local file", "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\n\r\n", true, false,
            302},
        {"no response in time", "", true, false, 0},
    };
    for (auto& c : cases) {
        response = c.response;
        auto request = WebRequest::Get(server.Url());
        // Lies below the 2000 bytes of the case that is too large and above the bodies of the
        // others.
        request->largestResponse = 1000;
        // Only the case that waits in vain gets a short limit, so that it ends soon.
        request->timeout = c.response.empty() ? 0.05f : 0;
        Finish(request);
        EXPECT_EQ(request->NetworkError(), c.network) << c.what;
        EXPECT_EQ(request->HttpError(), c.http) << c.what;
        EXPECT_EQ(request->status, c.status) << c.what;
        EXPECT_NE(request->error, "") << c.what;
    }
}

TEST_F(WebTest, RequestsToThisMachineBypassTheProxy) {
    // The test server also plays the proxy, so a request that takes the proxy arrives here too,
    // but with the whole URL in its first line instead of the path alone. The third host is listed
    // in no_proxy and has to fail: through the proxy, the server would have received it.
    EnvironmentVariable proxy("http_proxy", server.Url()), exceptions("no_proxy", "127.0.0.2");
    struct {
        std::string url, firstLine; // of the request that the server receives; empty: it receives none
    } cases[] = {
        {server.Url("/town"), "GET /town HTTP"},
        {"http://elsewhere.example/town", "GET http://elsewhere.example/town HTTP"},
        {"http://127.0.0.2:9/town", ""}, // no server listens there
    };
    for (auto& c : cases) {
        received = "";
        auto request = WebRequest::Get(c.url);
        Finish(request);
        EXPECT_EQ(request->Failed(), c.firstLine.empty()) << c.url;
        EXPECT_TRUE(received.starts_with(c.firstLine)) << received;
        // Every text starts with an empty one, so for the case that expects no request only this
        // check tells whether one came.
        EXPECT_EQ(received.empty(), c.firstLine.empty()) << c.url;
    }
}

TEST_F(WebTest, ASavedFileChangesOnlyIfTheResponseIsComplete) {
    TemporaryFolder folder;
    std::string large(100000, 'x');

    // The cases depend on their order, because they all save to the same path. After a failed
    // request the file has to hold what the last complete one saved, which is "first" until the
    // large body replaces it.
    struct {
        std::string response, saved;
        // The large body has 100000 bytes, so a limit of 50000 makes it fail partway through
        // writing.
        rlim_t disk;
    } cases[] = {
        {LoopbackServer::Ok("first"), "first", RLIM_INFINITY},
        {"HTTP/1.1 200 OK\r\nContent-Length: 200\r\n\r\nhalf", "first", RLIM_INFINITY},
        {"HTTP/1.1 500 Oops\r\nContent-Length: 4\r\n\r\noops", "first", RLIM_INFINITY},
        {LoopbackServer::Ok(large), "first", 50000},
        {LoopbackServer::Ok(large), large, RLIM_INFINITY},
        {LoopbackServer::Ok(""), "", RLIM_INFINITY},
    };
    for (auto& c : cases) {
        response = c.response;
        auto request = WebRequest::Get(server.Url());
        request->saveTo = folder / "bundles/town";
        FullDisk disk(c.disk);
        Finish(request);
        EXPECT_EQ(folder.Read("bundles/town"), c.saved);
        // A request may succeed only if the file now holds its own body. The response that breaks
        // off ends with "half" and not with "first", so it must have failed; the empty body
        // matches the empty file, so it must not.
        EXPECT_EQ(request->Failed(), !c.response.ends_with("\r\n\r\n" + c.saved)) << request->error;
        EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder / "bundles"), {}), 1)
            << "no partial file may be left";
    }
    folder.Write("picture", "old");
    // A 304 has no body, so saving it like other content would leave the picture empty.
    response = "HTTP/1.1 304 Not Modified\r\n\r\n";
    auto request = WebRequest::Get(server.Url());
    request->saveTo = folder / "picture";
    Finish(request);
    EXPECT_EQ(folder.Read("picture"), "old");
}

TEST_F(WebTest, LocalFilesAreReadOnlyIfTheCallerAllowsIt) {
    TemporaryFolder folder;
    folder.Write("notes", "private");
    // The scheme is in capitals, so a check that knows only the lower-case spelling would let this
    // through.
    auto request = WebRequest::Get("FILE://" + (folder / "notes"));
    Finish(request);
    EXPECT_TRUE(request->NetworkError());
    EXPECT_EQ(request->response, "");
}

TEST_F(WebTest, ManyRequestsRunInParallelAndDroppedOnesAreCancelled) {
    int finished = 0;
    // Only a response of "fine" adds 1, so a single failed request keeps finished below 50 and the
    // wait further down fails.
    for (int i = 0; i < 50; ++i)
        WebRequest::Get(server.Url())->Send([&](auto r) { finished += r->response == "fine"; });
    auto reader = SceneObject::Create("reader")->Add<Reader>();
    TemporaryFolder folder;
    folder.Write("my notes", "local");
    auto local = WebRequest::Get("file://" + (folder / "my notes"));
    local->mayBeLocalFile = true;
    reader->StartRoutine(reader->Read(local));
    auto dropped = WebRequest::Get(server.Url());
    dropped->Send();
    RunFrames(1);
    // Gives up the test's reference after the request has had a frame to get going.
    dropped = nullptr;
    ASSERT_TRUE(RunFramesUntil([&] { return finished == 50; }, 0.1f));
    EXPECT_EQ(reader->text, "local");

    // The dropped request may still reach the handler, which reads response on its own. Holding
    // the lock until the end of the test also keeps the handler from answering the last request
    // before then.
    std::lock_guard l(lock);
    response = ""; // the game ends before the response arrives
    WebRequest::Get(server.Url())->Send([](auto) { FAIL(); });
}
}
