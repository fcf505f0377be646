#include "standin/http/http_server.h"

#include "platform/files/files.h"
#include "platform/net/http_client.h"
#include "platform/net/web_request.h"
#include "support/data_path.h"
#include "support/http_test.h"

namespace standin {
namespace {
using platform::HttpAnswer, platform::HttpClient;
using test::DataPath;
using testing::ElementsAre;
using StandInServer = test::HttpTest;

TEST_F(StandInServer, ServesItsFolderAndNothingAboveIt) {
  platform::Files::MakeFolders(DataPath("site/sub"));
  for (const char* name : {"site/sub/a.xml", "site/a.txt", "secret"})
    platform::Files::Write(DataPath(name), "${address} ${address}");
  HttpServer site(DataPath("site"));
  const auto get = [&](const char* path) { return HttpClient::Send({site.Address() + path}).body; };

  EXPECT_EQ(get("/sub/a.xml?t=1"), site.Address() + " " + site.Address());
  EXPECT_EQ(get("/a.txt"), "${address} ${address}");
  EXPECT_EQ(get("/sub"), "status 404");
  EXPECT_EQ(get("/..%2Fsecret"), "status 404");
}

TEST_F(StandInServer, SpoilsAnAnswerAsItsFaultSays) {
  struct Case {
    Fault fault;
    int64_t from;
    std::string outcome;  // status, Content-Length and body
  };
  const Case cases[] = {
      {{}, 4, "206 6 456789"},
      {{}, 10, "416 10 status 416"},
      {{.ignoreRange = true}, 4, "200 10 0123456789"},
      {{.hideLength = true}, 4, "206 -1 456789"},
      {{.cutAfter = 2, .hideLength = true}, 4, "206 -1 45"},
      {{.emptyBody = true}, 0, "206 0 "},
      {{.status = 503}, 4, "503 10 status 503"},
      {{.change = [](std::string& body) { body[0] ^= 1; }}, 4, "206 6 556789"},
      {{.cutAfter = 2}, 4, "broken off"},
  };
  server.Put("/a", "0123456789");
  for (const auto& [fault, from, outcome] : cases) {
    server.SetFault("/a", fault);
    std::string met = "broken off";
    try {
      const HttpAnswer answer = HttpClient::Send({.url = Url("/a"), .rangeFrom = from});
      met = fmt::format("{} {} {}", answer.status, answer.contentLength, answer.body);
    } catch (const platform::HttpError&) {
    }
    EXPECT_EQ(met, outcome);
  }
}

TEST_F(StandInServer, FaultsMayMeetOnlyOneRequest) {
  server.Put("/a", "a");
  const auto take = [&](int count) {
    std::vector<int> statuses;
    while (count-- > 0) statuses.push_back(HttpClient::Send({Url("/a")}).status);
    return statuses;
  };
  take(1);
  server.SetFault("/a", {.onlyRequest = 1, .status = 501});
  server.SetFault("/a", {.onlyRequest = 3, .status = 503});
  EXPECT_THAT(take(4), ElementsAre(501, 200, 503, 200));

  server.SetFault("/a", {.status = 500});
  server.SetFault("/a", {.onlyRequest = 2, .status = 502});
  EXPECT_THAT(take(3), ElementsAre(500, 502, 500));
  server.ClearFault("/a");
  EXPECT_THAT(take(1), ElementsAre(200));
}

TEST_F(StandInServer, HoldsBackOneRequestOrTheRestOfABody) {
  server.Put("/a", "0123456789");
  server.HoldBack("/a", 2);
  server.SetFault("/a", {.onlyRequest = 1, .holdAfter = 4});
  const auto first = platform::WebRequest::Get(Url("/a"));
  Settle();
  const auto second = platform::WebRequest::Get(Url("/a"));
  Settle();
  EXPECT_EQ(first->GetBytesReceived(), 4);
  EXPECT_EQ(second->GetBytesReceived(), 0);
  EXPECT_EQ(HttpClient::Send({Url("/a")}).body, "0123456789");

  server.Release("/a");
  Finish();
  EXPECT_EQ(first->GetText(), "0123456789");
  EXPECT_EQ(second->GetText(), "0123456789");
}
}  // namespace
}  // namespace standin
