/*
 * Checks WebRequest against an HTTP server that the fixture owns, and against local files. A test
 * puts pages on the server, may hold a reply back or cut it short, and starts a request. Settle()
 * lets the transfer run its course, but a request becomes done only in the Step() after it, and
 * Finish() insists on that order for good answers and failures alike. The last two tests drop,
 * cancel or outlive requests at different stages.
 */
#include "platform/net/web_request.h"

#include "platform/assets/bundle.h"
#include "platform/assets/bundle_writer.h"
#include "platform/core/pool.h"
#include "platform/core/waits.h"
#include "platform/files/files.h"
#include "platform/render/texture.h"
#include "platform/scene/teller.h"
#include "standin/http/http_server.h"
#include "support/data_path.h"
#include "support/images.h"

namespace platform {
namespace {
using test::DataPath, test::Raises;
using testing::HasSubstr;

struct WebRequests : test::SceneTest {
  // The mark in front takes 3 bytes in UTF-8, so the page has 6 bytes, though its text is read as
  // "abc". The cuts after 3 and 4 bytes below count from there.
  WebRequests() { server.Put("/a", "\uFEFFabc"); }

  std::string Url(const std::string& path) const { return server.Address() + path; }

  static std::shared_ptr<WebRequest> Finish(std::shared_ptr<WebRequest> request) {
    // After this the answer may be in, yet the request must not show it before the next step.
    Settle();
    EXPECT_FALSE(request->IsDone());
    Step();
    EXPECT_TRUE(request->IsDone());
    return request;
  }

  standin::HttpServer server;
};

TEST_F(WebRequests, ARoutineAwaitsOneWhileAnotherIsHeldBack) {
  // Takes the url by value, since a routine keeps its parameters while it is suspended; a
  // reference to the caller's temporary would dangle after the first wait.
  const auto fetch = [](std::string url) -> Routine<> {
    const auto request = WebRequest::Get(url);
    if (co_await Done(request)) Tell(request->GetText());
  };
  server.Put("/slow", "slow");
  server.HoldBack("/slow");
  const auto teller = Make("t");
  teller->quiet = true;
  TakeStory();
  teller->Start(fetch(Url("/slow")));
  teller->Start(fetch(Url("/a")));
  Settle();
  // Both routines wait at once, and only the one whose answer is in goes on.
  EXPECT_EQ(StepAndTake(), "abc");

  Step(59);
  server.Release("/slow");
  Settle();
  EXPECT_EQ(StepAndTake(), "slow");
}

TEST_F(WebRequests, ProgressFollowsTheBytes) {
  // Half of the page's 6 bytes arrive, which makes the progress 3 / 6 = 0.5.
  server.SetFault("/a", {.cutAfter = 3});
  server.HoldBack("/a");
  const auto request = WebRequest::Get(Url("/a"));
  Settle();
  EXPECT_EQ(request->GetProgress(), 0);
  server.Release("/a");
  Settle();
  EXPECT_EQ(request->GetProgress(), 0.5f);
  EXPECT_EQ(request->GetBytesReceived(), 3);
  // The reply has already broken off, but the error too waits for the step.
  EXPECT_EQ(request->GetError(), "");
  Step();
  // A finished request reports 1 even though only half of its bytes came.
  EXPECT_EQ(request->GetProgress(), 1);
}

TEST_F(WebRequests, LocalUrlsAreTakenAsTheyStand) {
  const std::string path = DataPath("新 a%20#.txt"), bytes(5 << 20, 'x');
  Files::Write(path, bytes);
  // The path has a space, a "%20" and a "#", and all must reach the file system unchanged. Only
  // the part from the first "?" on is cut off, a second "?" included, and an extra slash in front
  // does no harm.
  for (const std::string& url :
       {"file://" + path, "file:///" + path + "?t=1?s=2", "package://" + path + "?t=1"})
    EXPECT_TRUE(Finish(WebRequest::Get(url))->GetBytes() == bytes) << url;
}

TEST_F(WebRequests, FailuresArriveAsAnswersDo) {
  server.SetFault("/a", {.cutAfter = 4});
  // Url, words that the error must contain, and the text. Only the 404 from the server has a body
  // to give; the reply cut after 4 of 6 bytes yields no text at all.
  const std::tuple<std::string, const char*, const char*> cases[] = {
      {Url("/missing"), "(404) Not Found", "status 404"},
      {Url("/a"), "Error getting response stream", ""},
      {server.DownAddress(), "ConnectFailure", ""},
      {"package://" + DataPath("missing"), "(404) Not Found", ""},
      {"file://" + DataPath(""), "Is a directory", ""},
      {DataPath("no-url"), "neither http nor https", ""},
  };
  for (const auto& [url, words, text] : cases) {
    const auto request = Finish(WebRequest::Get(url));
    // No slash may appear, so an error cannot carry a url or a path.
    EXPECT_THAT(request->GetError(), testing::AllOf(HasSubstr(words), testing::Not(HasSubstr("/")))) << url;
    EXPECT_EQ(request->GetText(), text) << url;
    // Asking a failed request for its bundle raises the request's own error.
    EXPECT_THAT([&] { request->GetBundle(); }, Raises(words));
  }
}

TEST_F(WebRequests, PostsFieldsInTheirOrderOrBytes) {
  Finish(WebRequest::PostForm(Url("/a"), {{"z", "a&b=c +%"}, {"名", ""}}));
  // The explicit length keeps the null inside the body; a plain literal would end at "a".
  Finish(WebRequest::PostBytes(Url("/a"), std::string("a\0b", 3)));
  const auto requests = server.TakeRequests();
  ASSERT_EQ(requests.size(), 2u);
  EXPECT_EQ(requests[0].method, "POST");
  EXPECT_EQ(requests[0].headers.at("Content-Type"), "application/x-www-form-urlencoded");
  // A space becomes %20 and not "+", the name is escaped as its UTF-8 bytes E5 90 8D, and an empty
  // value keeps its "=".
  EXPECT_EQ(requests[0].body, "z=a%26b%3Dc%20%2B%25&%E5%90%8D=");
  EXPECT_EQ(requests[1].body, std::string("a\0b", 3));
}

TEST_F(WebRequests, ALongFormArrivesWhole) {
  const std::string content(100'000, 'x');
  EXPECT_EQ(Finish(WebRequest::PostForm(Url("/a"), {{"c", content}}))->GetError(), "");
  // 100,002 bytes with the "c=" in front; nothing in them needs escaping.
  EXPECT_TRUE(server.TakeRequests().at(0).body == "c=" + content);
}

TEST_F(WebRequests, GiveOneBundleOrTexture) {
  server.Put("/bundle", BundleWriter().AddText("main", "inside").Write());
  server.Put("/image", test::Png(3, 2));
  const auto bundle = Finish(WebRequest::Get(Url("/bundle"))), image = Finish(WebRequest::Get(Url("/image")));
  EXPECT_EQ(bundle->GetBundle()->GetMain().As<TextAsset>()->GetText(), "inside");
  // This is the second call of GetBundle(), and one Unload leaves none open, so both calls gave
  // the same bundle.
  bundle->GetBundle()->Unload(true);
  EXPECT_EQ(Bundle::CountOpen(), 0u);
  EXPECT_EQ(image->GetTexture()->width, 3);
  EXPECT_EQ(image->GetTexture(), image->GetTexture());
  // Bytes that are no image give an empty texture, while bytes that are no bundle throw.
  EXPECT_FALSE(bundle->GetTexture());
  EXPECT_THROW(image->GetBundle(), Error);
}

using WebRequestThreads = WebRequests;

TEST_F(WebRequestThreads, LettingGoEndsTheWorkAtAnyStage) {
  server.HoldBack("/held");
  for (int round = 0; round < 60; ++round) {
    // Odd rounds ask for a page that answers and even ones for a held one. Every third round
    // settles first, so over 6 rounds each page is dropped both right after its start and after
    // its transfer had time to run.
    auto dropped = WebRequest::Get(Url(round % 2 ? "/a" : "/held"));
    const auto cancelled = WebRequest::Get(Url("/a"));
    if (round % 3 == 0) Settle();
    dropped.reset();
    cancelled->Cancel();
    Pool::Drain();
    Step();
    EXPECT_TRUE(cancelled->IsCancelled() && !cancelled->IsDone());
    // Even an answer that had fully arrived before Cancel() leaves no bytes behind.
    EXPECT_EQ(cancelled->GetBytes(), "");
  }
}

TEST_F(WebRequestThreads, OneMayOutliveItsWorld) {
  server.HoldBack("/a");
  for (int round = 0; round < 10; ++round) {
    const auto request = WebRequest::Get(Url("/a"));
    // Even rounds end the world right after the start, odd ones once the request hangs at the held
    // page.
    if (round % 2) Settle();
    Restart();
    EXPECT_TRUE(request->IsCancelled());
  }
}
}  // namespace
}  // namespace platform
