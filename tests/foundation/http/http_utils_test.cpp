/*
 * Checks HTTP GET requests, made directly or through a relay, against a local test server. Both
 * callbacks write to one list, the text on success and the status as a number on failure, so the
 * list shows what was reported and how often. An answer arrives in the background and is only
 * reported when a frame runs, which is why the tests first call Settle and then Step. A watchdog
 * reports 408 for a request that has had no outcome after 15 seconds.
 */
#include "foundation/http/http_utils.h"

#include <atomic>
#include <future>

#include "foundation/crypto/base64.h"
#include "support/http_test.h"

namespace foundation {
namespace {
using namespace platform;
using standin::Fault;
using standin::HttpServer;
using test::Lines;
using testing::ElementsAre;
using testing::IsEmpty;

class HttpUtilsTest : public test::HttpTest {
 protected:
  HttpUtilsTest() {
    server.Put("/news", "\uFEFF新闻");
    Step(0);
  }

  void Get(std::string_view url) { HttpUtils::Get(url, onDone, onFail); }
  void Relay(std::string_view url) { HttpUtils::GetEx(Url(HttpServer::RelayPath), url, onDone, onFail); }

  // All that was heard, once the watchdog has had its time too.
  std::vector<std::string> Outcomes() {
    Finish();
    // Lets the watchdog's time pass after the requests are done, so a second report of the same
    // request would be caught here.
    Step(15);
    return std::exchange(heard, {});
  }

  std::vector<std::string> heard;
  const HttpUtils::DoneAction onDone =
      HttpUtils::DoneAction::Unowned([this](std::string_view text) { heard.emplace_back(text); });
  const HttpUtils::FailAction onFail =
      HttpUtils::FailAction::Unowned([this](int32_t status) { heard.push_back(std::to_string(status)); });
};
using HttpUtilsThreads = HttpUtilsTest;

TEST_F(HttpUtilsTest, AnAnswerIsReportedOnceAndWithoutDelay) {
  // Only a complete answer with status 200 counts as done, even when its body is empty. Status 202
  // is a failure with its own number, and an answer that is cut off becomes 408.
  const std::pair<Fault, std::string> cases[] = {
      {{}, "新闻"},
      {{.change = [](std::string& body) { body.clear(); }}, ""},
      {{.status = 404}, "404"},
      {{.status = 202}, "202"},
      {{.cutAfter = 4}, "408"},
      {{.cutAfter = 0}, "408"},
  };
  for (const auto& [fault, outcome] : cases) {
    server.SetFault("/news", fault);
    Get(Url("/news"));
    Settle();
    // The answer is in by now, but no callback may run before the next frame.
    EXPECT_THAT(heard, IsEmpty());
    Step();
    EXPECT_THAT(heard, ElementsAre(outcome));
    EXPECT_THAT(Outcomes(), ElementsAre(outcome));
  }
}

TEST_F(HttpUtilsTest, WithoutAnAnswerOnlyTheWatchdogSpeaks) {
  HttpServer untrusted("", HttpServer::Scheme::UntrustedHttps);
  untrusted.Put("/news", "forged");
  server.HoldBack("/news");
  // Nobody listening, a certificate that isn't trusted and a server that stays silent all look
  // alike: nothing at 14.9 seconds, then 408 once 15 are passed.
  for (const std::string& address : {server.DownAddress(), untrusted.Address(), server.Address()}) {
    Get(address + "/news");
    Settle();
    Step(14.9);
    EXPECT_THAT(heard, IsEmpty()) << address;
    Step(0.2);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("408")) << address;
  }
  // The connection was given up before any request was sent over it.
  EXPECT_THAT(untrusted.TakeRequests(), IsEmpty());

  // An answer that comes after the watchdog has spoken is dropped.
  server.Release("/news");
  EXPECT_THAT(Outcomes(), IsEmpty());
}

TEST_F(HttpUtilsTest, AUselessUrlFailsInsideTheCall) {
  Get("http://");
  Get("file:///etc/hostname");
  HttpUtils::GetEx("no relay", "http://target", onDone, onFail);
  // The failures are here without a frame in between, so the callback runs before Get returns.
  EXPECT_THAT(heard, ElementsAre("406", "406", "406"));
  EXPECT_THAT(TakeLog(), Lines("HttpUtils Get error: http://\n", "file:///etc", "error: http://target\n"));
  EXPECT_EQ(Outcomes().size(), 3u);
}

// Each kind of outcome meets both null callbacks and callbacks whose owner dies before the answer
// is delivered; neither may be called or crash.
TEST_F(HttpUtilsTest, CallbacksMayBeMissingOrGone) {
  auto owner = std::make_unique<Object>();
  for (const std::string& url : {Url("/news"), Url("/missing"), server.DownAddress()}) {
    HttpUtils::Get(url, nullptr, nullptr);
    HttpUtils::Get(url, HttpUtils::DoneAction::Of(*owner, onDone), HttpUtils::FailAction::Of(*owner, onFail));
  }
  owner.reset();
  EXPECT_THAT(Outcomes(), IsEmpty());
}

TEST_F(HttpUtilsTest, TheRelayFetchesForUs) {
  server.Put("/新 闻", "今天");
  // Characters outside ASCII, a space, a quote and a backslash must all reach the relay unchanged,
  // whatever encoding lies between.
  const std::string url = Url("/新 闻?say=\"\\");
  Relay(url);
  EXPECT_THAT(Outcomes(), ElementsAre("今天"));

  const standin::RecordedRequest request = server.TakeRequests().at(0);
  EXPECT_EQ(request.method, "POST");
  EXPECT_THAT(request.relayed, ElementsAre("relay", "GET", url, ""));
  // The body is Base64. Its first and last 16 characters together must be 32 lower-case hex
  // digits.
  const std::string body = FromBase64(request.body);
  EXPECT_THAT(body.substr(0, 16) + body.substr(body.size() - 16), testing::MatchesRegex("[0-9a-f]{32}"));
}

TEST_F(HttpUtilsTest, ARelayedAnswerThatCannotBeDecodedFails) {
  // The byte FF never occurs in UTF-8, so this body can't be handed on as text.
  server.Put("/picture", "\xFF\xD8");
  Relay(Url("/picture"));
  EXPECT_THAT(Outcomes(), ElementsAre("408"));

  server.Put("/news", "news");
  // Extra text behind the relay's answer spoils it, but a line break at the end is tolerated.
  for (const auto& [tail, outcome] : {std::pair("<p>", "408"), std::pair("\r\n", "news")}) {
    server.SetFault(HttpServer::RelayPath, {.change = [tail](std::string& body) { body += tail; }});
    Relay(Url("/news"));
    EXPECT_THAT(Outcomes(), ElementsAre(outcome));
  }
}

TEST_F(HttpUtilsThreads, EachRequestHasOneOutcomeWhoeverWins) {
  std::vector<int> outcomes(40);
  for (size_t index = 0; index < outcomes.size(); ++index) {
    const auto isAnswering = std::make_shared<std::promise<void>>();
    const std::future<void> answering = isAnswering->get_future();
    // The server calls this while it makes its answer, so the test knows that the answer is about
    // to leave and can race the watchdog against it.
    server.SetFault("/news", {.change = [=](std::string&) { isAnswering->set_value(); }});
    const auto count = [&outcomes, index](auto) { ++outcomes[index]; };
    HttpUtils::Get(Url("/news"), HttpUtils::DoneAction::Unowned(count),
                   HttpUtils::FailAction::Unowned(count));
    if (index % 4 == 0) Settle();  // the answer wins
    ASSERT_EQ(answering.wait_for(std::chrono::seconds(10)), std::future_status::ready);
    // Else the watchdog comes a little later each time, while the answer is on its way.
    for (size_t frame = 0; frame < index * 100; ++frame) Step(0);
    Step(15.1);
    Finish();
  }
  // A 0 would be a request that was forgotten, a 2 one that both the answer and the watchdog
  // reported.
  EXPECT_THAT(outcomes, testing::Each(1));
}

// The restart drops the request for good: neither an answer nor the watchdog's 408 is heard
// afterwards.
TEST_F(HttpUtilsThreads, ARequestInFlightEndsWithTheWorld) {
  server.HoldBack("/news");
  Get(Url("/news"));
  Settle();
  Restart();
  Step(0);
  EXPECT_THAT(Outcomes(), IsEmpty());
}
}  // namespace
}  // namespace foundation
