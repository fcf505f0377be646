#include "foundation/crypto/secrets.h"
#include "foundation/system/driver_host.h"
#include "foundation/upload/log_uploader.h"
#include "net/messages/pluto.h"
#include "platform/scene/scene_object.h"
#include "support/game_test.h"
#include "support/hex.h"

namespace {
using namespace test;

class MessageFrames : public GameTest {
 protected:
  MessageFrames() {
    foundation::Secrets::Use("wireKey = 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, -1, 256");
  }

  // What goes out for these bytes, the id included.
  static std::string Sent(std::string_view hex) {
    net::MessageWriter message;
    for (const char byte : FromHex(hex)) message.Push(static_cast<uint8_t>(byte));
    return Pluto::EndPluto(message);
  }
};

TEST_F(MessageFrames, ScrambleAllButTheIdAndBeginTheKeyAnew) {
  const std::string_view plain = "00 07 FF 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 05 05 05 05";
  const std::string_view sent = "00 07 00 02 03 04 05 06 07 08 09 0A 0B 0C 0D 0E 0F 10 11 04 05 06 07";
  for (int message = 0; message < 2; ++message) {
    std::string body = Sent(plain);
    EXPECT_EQ(ToHex(body), sent);
    Pluto::Decode(body);
    EXPECT_EQ(ToHex(body), plain);
  }
  EXPECT_EQ(ToHex(Sent("00 07")), "00 07");
  TakeLog();
}

TEST_F(MessageFrames, ReportAnUnknownIdOnceInARun) {
  LogUploader& uploader = LogUploader::GetInstance();
  uploader.UploadLogUrl = "http://errors.invalid/";
  uploader.DriverInstance = foundation::DriverHost::GetObject().Get<platform::Component>();

  const auto receive = [](std::string_view hex) {
    std::string body = FromHex(hex);
    Pluto::Decode(body).HandleData();
  };
  const std::string warning = "Calling a NotImplementedPluto decode.";
  receive("00 00");
  const auto line = [](const std::string& words) { return testing::HasSubstr(words); };
  EXPECT_THAT(TakeLog(), testing::UnorderedElementsAre(line(warning), line("not built yet: LogUploader"),
                                                       line(warning)));
  for (const char* hex : {"00 07", "00 0D 01", "00 17", "10 08", "FF FF"}) {
    receive(hex);
    EXPECT_THAT(TakeLog(), Lines(warning, warning)) << hex;
  }
}

TEST_F(MessageFrames, NeedAWholeId) {
  std::string bytes = FromHex("00 07");
  EXPECT_THROW(Pluto::Decode(std::span(bytes).first(1)), platform::Error);
  EXPECT_THROW(Pluto::Decode({}), platform::Error);
}

TEST_F(MessageFrames, NameABadKeyAndNotItsValue) {
  for (const std::string entries :
       {"", "41, 42", "41, 42, x", "1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18,41,42"}) {
    foundation::Secrets::Use("wireKey = " + entries);
    EXPECT_THAT([] { Sent("00 07 00"); },
                testing::ThrowsMessage<platform::Error>(testing::AllOf(
                    testing::HasSubstr("\"wireKey\""), testing::Not(testing::HasSubstr("41")))));
  }
  foundation::Secrets::Use("other = 41");
  EXPECT_THAT([] { Sent("00 07 00"); }, Raises("\"wireKey\""));
}
}  // namespace
