/*
 * Checks what messages have in common: a two-byte id, the scrambling of what follows it, and the
 * handling of unknown ids and bad keys. EndPluto scrambles an outgoing message with the numbers of
 * wireKey, and Decode undoes that in the bytes it is given.
 */
#include "foundation/crypto/secrets.h"
#include "foundation/system/driver_host.h"
#include "foundation/upload/log_uploader.h"
#include "net/messages/pluto.h"
#include "platform/scene/scene_object.h"
#include "support/hex.h"
#include "support/http_test.h"

namespace {
using namespace test;

class MessageFrames : public HttpTest {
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
  // Each byte has its key number added, modulo 256: FF + 1 gives 00, 05 + -1 gives 04 and 05 + 256
  // gives 05. After 19 bytes the key starts over, so the last two are 05 + 1 and 05 + 2. The
  // second round gives the same bytes because each message starts at the first number.
  const std::string_view plain = "00 07 FF 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 05 05 05 05";
  const std::string_view sent = "00 07 00 02 03 04 05 06 07 08 09 0A 0B 0C 0D 0E 0F 10 11 04 05 06 07";
  for (int message = 0; message < 2; ++message) {
    std::string body = Sent(plain);
    EXPECT_EQ(ToHex(body), sent);
    Pluto::Decode(body);
    EXPECT_EQ(ToHex(body), plain);
  }
  EXPECT_EQ(ToHex(Sent("00 07")), "00 07");
  // Decoding the unknown id 7 has written to the log.
  TakeLog();
}

TEST_F(MessageFrames, ReportAnUnknownIdOnceInARun) {
  foundation::Secrets::Use(
      "downloadKey = 12345678\nresBytes = 12345678\nindexBytes = 12345678\n"
      "wireKey = 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0");
  LogUploader& uploader = LogUploader::GetInstance();
  uploader.UploadLogUrl = Url("/errors");
  uploader.DriverInstance = foundation::DriverHost::GetObject().Get<platform::Component>();
  server.Put("/errors", "thanks");

  // Each of the six messages is logged twice, but only one request reaches the server in the whole
  // run.
  for (const char* hex : {"00 00", "00 07", "00 0D 01", "00 17", "10 08", "FF FF"}) {
    std::string body = FromHex(hex);
    Pluto::Decode(body).HandleData();
    EXPECT_THAT(TakeLog(), Lines("NotImplementedPluto decode", "NotImplementedPluto decode")) << hex;
    Finish();
  }
  const auto requests = server.TakeRequests();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_THAT(requests[0].body, testing::HasSubstr("Calling%20a%20NotImplementedPluto%20decode."));
}

TEST_F(MessageFrames, NeedAWholeId) {
  std::string bytes = FromHex("00 07");
  EXPECT_THROW(Pluto::Decode(std::span(bytes).first(1)), platform::Error);
  EXPECT_THROW(Pluto::Decode({}), platform::Error);
}

TEST_F(MessageFrames, NameABadKeyAndNotItsValue) {
  // The entries are too few, not numbers or, with 20, one too many. 41 is in each list that is not
  // empty, so the error can be searched for it.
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
