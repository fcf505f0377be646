/*
 * Sends real requests from HttpClient to a server run by the test and checks both ends: what the
 * server received and what the caller gets back. A status such as 404 is an ordinary answer, while
 * a failed transfer throws an HttpError whose kind tells how far it came. The later fixture runs
 * requests on the pool against a path the server holds back, so that time-outs, cancelling and
 * shutting down can be tried while they wait. Time there moves only through Step.
 */
#include "platform/net/http_client.h"

#include <cstdlib>
#include <future>

#include "platform/core/pool.h"
#include "platform/data/gzip.h"
#include "platform/files/files.h"
#include "standin/http/http_server.h"
#include "support/data_path.h"
#include "support/file_probe.h"
#include "support/world_test.h"

namespace platform {
namespace {
using namespace std::chrono_literals;
using Kind = HttpError::Kind;
using standin::HttpServer;
using test::Raises;
using testing::AllOf, testing::ElementsAre, testing::Field, testing::HasSubstr, testing::IsEmpty;

// Matches a call that throws an HttpError of this kind whose text also passes Raises.
auto Fails(Kind kind, const std::string& words) {
  return AllOf(testing::Throws<HttpError>(Field(&HttpError::kind, kind)), Raises(words));
}

struct Http : test::WorldTest {
  Http() { server.Put("/a", "0123456789"); }

  std::string Url(const std::string& path) const { return server.Address() + path; }
  // With at, a request that never arrived becomes an exception instead of a read past the end.
  standin::RecordedRequest TakeRequest() { return server.TakeRequests().at(0); }

  HttpServer server;
};

TEST_F(Http, SendsWhatItIsGiven) {
  // Two MiB of zero bytes, which would be cut short wherever the body were taken for a C string.
  const std::string body(2 << 20, '\0');
  const HttpAnswer answer = HttpClient::Send({.url = Url("/a"),
                                              .method = "PUT",
                                              .headers = {{"Content-Type", "a/b"}},
                                              .body = body,
                                              .useHttp10 = true});
  EXPECT_EQ(answer.status, 200);
  EXPECT_EQ(answer.body, "0123456789");
  EXPECT_EQ(answer.contentLength, 10);
  EXPECT_EQ(answer.Header("content-LENGTH"), "10");

  const auto request = TakeRequest();
  EXPECT_EQ(request.method + " " + request.version, "PUT HTTP/1.0");
  EXPECT_EQ(request.headers.at("Content-Type"), "a/b");
  // Compared inside EXPECT_TRUE so that a failure does not print two MiB.
  EXPECT_TRUE(request.body == body);
}

TEST_F(Http, EncodesWhatMayNotStandInAUrlAndIgnoresProxies) {
  server.Put("/新 b", "found");
  // These variables could exempt the server from the proxy, and the test would then pass even if
  // the client obeyed http_proxy.
  for (const char* exceptions : {"no_proxy", "NO_PROXY"}) unsetenv(exceptions);
  setenv("http_proxy", server.DownAddress().c_str(), 1);
  // Blanks and line ends around the URL are dropped, while those inside are encoded. A percent
  // sign is left as it is, so %41 is not encoded twice and the lone one after 5 stays; the second
  // question mark belongs to the query.
  EXPECT_EQ(HttpClient::Send({" " + Url("/新 b?q={\"a\":\"5%\\%41\r\n\"}?t=1\n")}).body, "found");
  unsetenv("http_proxy");
  EXPECT_EQ(TakeRequest().query, "q=%7B%22a%22:%225%%5C%41%0D%0A%22%7D?t=1");
}

TEST_F(Http, RefusesUrlsThatCannotBeSetUp) {
  for (const char* url : {"", "a.example/b", "ftp://a.example/", "file:///etc/hosts", "http://",
                          "http://a b/", "http://a.example:99999/", "http://[::1/"}) {
    EXPECT_THAT([&] { HttpClient::CheckUrl(url); }, Fails(Kind::BadUrl, "The URL is")) << url;
    EXPECT_THAT([&] { HttpClient::Send({url}); }, Fails(Kind::BadUrl, "The URL is")) << url;
  }
  // Passes by not throwing: the scheme may be in capitals, the host an IPv6 address, and a blank
  // is allowed in the path though not in the host.
  HttpClient::CheckUrl("HTTPS://[::1]:1/a b");
}

// Send returns these answers without throwing and puts their body into the answer, bypassing the
// function that takes pieces. Only OrThrow turns the status into an error. The 302 names no place
// to go, so it is an answer as well.
TEST_F(Http, EveryStatusIsAnAnswer) {
  for (const auto& [status, words] :
       {std::pair(403, "(403) Forbidden"), {404, "(404) Not Found"}, {599, "(599)"}, {302, "(302) Found"}}) {
    server.SetFault("/a", {.status = status});
    const HttpAnswer answer =
        HttpClient::Send({Url("/a")}, [](auto&, auto) { FAIL() << "a failure has no pieces"; });
    EXPECT_EQ(answer.body, fmt::format("status {}", status));
    EXPECT_THAT([&] { HttpAnswer(answer).OrThrow(); }, Fails(Kind::Status, words));
  }
}

TEST_F(Http, TellsNoAnswerFromOneThatBrokeOff) {
  HttpServer untrusted("", HttpServer::Scheme::UntrustedHttps);
  server.SetFault("/a", {.cutAfter = 4});
  server.SetFault("/circle", {.status = 302, .location = "/circle"});
  server.SetFault("/disk", {.status = 302, .location = "file:///etc/hosts"});
  const std::tuple<std::string, Kind, const char*> cases[] = {
      {server.DownAddress(), Kind::NoAnswer, "ConnectFailure"},
      {"http://" + std::string(70, 'a') + ".invalid", Kind::NoAnswer,
       "NameResolutionFailure"},  // never looked up
      {untrusted.Address(), Kind::NoAnswer,
       "certificate is not trusted: SSL certificate problem: self-signed"},
      {Url("/circle"), Kind::NoAnswer, "Too many redirects"},
      {Url("/disk"), Kind::NoAnswer, "leads away"},
      {Url("/a"), Kind::BrokenOff, "Error getting response stream"},
  };
  for (const auto& [url, kind, words] : cases)
    EXPECT_THAT([&] { HttpClient::Send({url}); }, Fails(kind, words)) << url;
  // The certificate is refused before the request is sent, so the server must not have seen any.
  EXPECT_THAT(untrusted.TakeRequests(), IsEmpty());
}

// The Location of the 301 must not linger among the headers of the final answer. Since wantsBody
// declines the body, it does not matter that the server breaks off before its first byte.
TEST_F(Http, TheHeadersAreThoseBehindARedirect) {
  server.SetFault("/moved", {.status = 301, .location = Url("/a")});
  server.SetFault("/a", {.cutAfter = 0});
  const HttpAnswer head = HttpClient::Send({.url = Url("/moved"), .wantsBody = [](auto&) { return false; }});
  EXPECT_EQ(head.status, 200);
  EXPECT_EQ(head.Header("Location"), "");
  EXPECT_EQ(head.body, "");
}

TEST_F(Http, AsksForARangeOrAPackedBody) {
  const HttpAnswer tail = HttpClient::Send({.url = Url("/a"), .rangeFrom = 7});
  EXPECT_EQ(std::tie(tail.status, tail.contentLength, tail.body), std::tuple(206, 3, "789"));
  // The body has ten bytes, so 10 is the first offset past its end. The refusal comes back as a
  // status, not as an exception.
  EXPECT_EQ(HttpClient::Send({.url = Url("/a"), .rangeFrom = 10}).status, 416);

  // A caller who asks for gzip gets the body still packed and has to unpack it.
  const HttpAnswer packed = HttpClient::Send({.url = Url("/a"), .headers = {{"Accept-Encoding", "gzip"}}});
  EXPECT_EQ(packed.Header("Content-Encoding"), "gzip");
  EXPECT_EQ(Gunzip(packed.body), "0123456789");
}

TEST_F(Http, AnExceptionOfTheTakerEndsTheRequest) {
  EXPECT_THAT([&] { HttpClient::Send({Url("/a")}, [](auto&, auto) { throw Error("mine"); }); },
              Raises("mine"));
}

TEST_F(Http, ADownloadAppearsWholeOrNotAtAll) {
  // The file is named 403 so that the disk error below can be shown not to contain its name.
  const std::string path = test::DataPath("403"), large(1 << 20, 'x');
  server.Put("/large", large);
  std::vector<int64_t> counts;
  HttpClient::Download({Url("/large")}, path,
                       [&](int64_t received, int64_t length) { counts.push_back(length - received); });
  EXPECT_GT(counts.size(), 1u);
  EXPECT_EQ(counts.back(), 0);

  const auto download = [&] { HttpClient::Download({Url("/a")}, path); };
  server.SetFault("/a", {.cutAfter = 4});
  EXPECT_THAT(download, Fails(Kind::BrokenOff, "Error getting response stream"));
  server.SetFault("/a", {.status = 404});
  EXPECT_THAT(download, Fails(Kind::Status, "(404) Not Found"));
  server.ClearFault("/a");
  test::FileProbe probe(LogFolder());
  probe.Arm(test::FileFault::DiskStaysFull, 2);
  EXPECT_THAT(download, AllOf(Fails(Kind::File, "Disk full"), testing::Not(Raises("403"))));
  // Three downloads to the same path have failed in different ways, and the earlier file must
  // still be there unchanged.
  EXPECT_TRUE(Files::Read(path) == large);
}

struct HttpThreads : Http {
  HttpThreads() { server.HoldBack("/a"); }

  // The answer's body, or the text of the error.
  static std::future<std::string> SendOnPool(HttpRequest request) {
    // A packaged_task can only be moved; the shared pointer makes the job copyable and keeps the
    // task alive until it has run. The request is captured by value because the caller may be gone
    // by then.
    const auto send = std::make_shared<std::packaged_task<std::string()>>([request]() -> std::string {
      try {
        return HttpClient::Send(request).body;
      } catch (const HttpError& error) {
        return error.what();
      }
    });
    auto outcome = send->get_future();
    Pool::Run([send] { (*send)(); });
    return outcome;
  }

  // Looks without waiting, so a request that is still held gives "waits" and can be asked again.
  // Once a result is returned the future is spent.
  static std::string AfterSettling(std::future<std::string>& outcome) {
    Settle();
    return outcome.wait_for(0s) == std::future_status::ready ? outcome.get() : "waits";
  }
};

// The request for /b gets through although twenty others are waiting, and all 21 have reached the
// server, so none queues behind another. Settle returns while they are held.
TEST_F(HttpThreads, HeldAnswersHoldUpNeitherSettlingNorOtherJobs) {
  std::vector<std::future<std::string>> held(20);
  for (auto& outcome : held) outcome = SendOnPool({Url("/a")});
  auto other = SendOnPool({Url("/b")});
  EXPECT_EQ(AfterSettling(other), "status 404");
  EXPECT_EQ(AfterSettling(held[0]), "waits");
  EXPECT_EQ(server.TakeRequests().size(), 21u);

  server.Release("/a");
  for (auto& outcome : held) EXPECT_EQ(AfterSettling(outcome), "0123456789");
}

TEST_F(HttpThreads, TimeOutsRunOnTheRunningClock) {
  auto limited = SendOnPool({.url = Url("/a"), .connectTimeout = 1s, .readTimeout = 60s});
  auto patient = SendOnPool({Url("/a")});
  // Both requests have to be waiting at the server before the clock moves. From then on only the
  // read limit counts: the connect limit of one second is long past at 59, and 60 ends it.
  Settle();
  Step(59);
  EXPECT_EQ(AfterSettling(limited), "waits");
  Step(1);
  EXPECT_THAT(AfterSettling(limited), HasSubstr("timed out"));
  Step(3600);
  EXPECT_EQ(AfterSettling(patient), "waits");
}

TEST_F(HttpThreads, ItsCallerCancelsIt) {
  std::stop_source stop;
  auto outcome = SendOnPool({.url = Url("/a"), .stop = stop.get_token()});
  Settle();
  stop.request_stop();
  EXPECT_THAT(AfterSettling(outcome), HasSubstr("cancelled"));

  // With a token that is already stopped nothing is sent, so the server knows only of /a.
  EXPECT_THAT([&] { HttpClient::Send({.url = Url("/b"), .stop = stop.get_token()}); },
              Fails(Kind::Cancelled, "cancelled"));
  EXPECT_THAT(server.TakeRequests(), ElementsAre(Field(&standin::RecordedRequest::path, "/a")));
}

TEST_F(HttpThreads, TheShutDownCancelsItAtAnyStage) {
  for (int round = 0; round < 20; ++round) {
    std::vector<std::future<std::string>> outcomes(round);
    for (auto& outcome : outcomes) outcome = SendOnPool({Url("/a")});
    // In every fourth round the requests are already waiting at the server when the restart comes;
    // in the others it meets them wherever they happen to be, even before they have begun.
    if (round % 4 == 0) Settle();
    Restart();
    for (auto& outcome : outcomes) EXPECT_THAT(outcome.get(), HasSubstr("cancelled"));
  }

  // What the server still holds for the earlier clients excuses nobody.
  auto fresh = SendOnPool({Url("/b")});
  EXPECT_EQ(AfterSettling(fresh), "status 404");
}
}  // namespace
}  // namespace platform
