#include "standin/http/media_endpoints.h"

#include "foundation/http/media_server.h"
#include "foundation/system/driver_host.h"
#include "support/http_test.h"

namespace {
using namespace platform;
namespace media = foundation::media_server;
using Answer = std::optional<std::string>;

struct MediaEndpointsTest : test::HttpTest {
  Answer Wait(Routine<Answer> asked) {
    Answer answer;
    foundation::DriverHost::Start(Take(std::move(asked), answer));
    constexpr double DigestAndRequest = 0.5;
    Run(DigestAndRequest);
    return answer;
  }
  static Routine<> Take(Routine<Answer> asked, Answer& answer) { answer = co_await std::move(asked); }

  standin::MediaEndpoints endpoints{server};
  const std::string voices = server.Address() + std::string(standin::MediaEndpoints::Voices);
  const std::string photos = server.Address() + std::string(standin::MediaEndpoints::Photos);
};

TEST_F(MediaEndpointsTest, KeepsWhatIsSignedAndRefusesTheRest) {
  EXPECT_EQ(Wait(media::Put(voices, "hello")), "0,v1");
  EXPECT_EQ(Wait(media::Ask(voices, "get", "v1", "&chat_id=v1")), "0,aGVsbG8=");
  EXPECT_EQ(Wait(media::Ask(voices, "get", "v2", "&chat_id=v1")), std::nullopt);
  EXPECT_THAT(TakeLog(), test::Lines("400"));
}

TEST_F(MediaEndpointsTest, APortraitWaitsForItsReview) {
  const auto ask = [&](std::string action, std::string from) {
    return Wait(media::Ask(photos, action, "ann" + from, "&cross_uuid=ann&status=" + from)).value_or("none");
  };
  EXPECT_EQ(ask("check", "1"), "4");
  EXPECT_EQ(Wait(media::Put(photos, "hello", "&cross_uuid=ann")), "0,kept");
  EXPECT_EQ(ask("check", "0").substr(0, 2), "1,");
  EXPECT_EQ(ask("check", "1"), "4");
  endpoints.Review("ann", standin::MediaEndpoints::Verdict::Approved);
  EXPECT_EQ(ask("check", "1").substr(0, 2), "3,");
  EXPECT_EQ(ask("get", "1"), "0,1,aGVsbG8=");
}
}  // namespace
