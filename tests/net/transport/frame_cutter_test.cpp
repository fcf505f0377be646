/*
 * Feeds streams of frames to a FrameCutter in pieces and compares the bodies that it cuts out. A
 * frame is a length of four bytes, high byte first, which counts the head too, then two reserve
 * bytes, then the body.
 */
#include "net/transport/frame_cutter.h"

#include <gmock/gmock.h>

#include "support/world_test.h"

namespace net {
namespace {
using namespace std::literals;
using testing::ElementsAre;

std::vector<std::string> TakeAll(ReceivedBodies& bodies) {
  std::vector<std::string> all;
  while (bodies.Count() > 0) {
    const std::span<char> body = bodies.TakeNext();
    all.emplace_back(body.begin(), body.end());
  }
  return all;
}

// Feeds the stream in pieces of this many bytes.
void Feed(FrameCutter& cutter, std::string_view stream, size_t pieceLength, ReceivedBodies& bodies) {
  while (!stream.empty()) {
    // The room is asked for again before each piece, as its size changes with what has been cut.
    // It must not be empty, or the loop would not end.
    const std::span<char> room = cutter.GetRoom();
    const std::string_view piece = stream.substr(0, std::min(pieceLength, room.size()));
    std::ranges::copy(piece, room.begin());
    cutter.Cut(piece.size(), bodies);
    stream.remove_prefix(piece.size());
  }
}

TEST(FrameCutterTest, CutsTheSameBodiesHoweverTheStreamIsSplit) {
  const std::string large(200'000, 'z');  // above what is read at once
  // "abc" stands apart because the escape \xCD would swallow its letters as hex digits. The length
  // 6 adds nothing to the list, while 5, 0, 0x80000009 and 0xFFFFFFFF add an empty body each and
  // use up just their heads. 0x030D46 is 200,006: the large body and six bytes.
  const std::string stream =
      "\0\0\0\x09\xAB\xCD"
      "abc"             // the reserve means nothing
      "\0\0\0\x06\0\0"  // a head alone: no body
      "\0\0\0\x05\0\0"
      "\0\0\0\0\0\0"  // lengths that cannot be: empty bodies
      "\x80\0\0\x09\0\0"
      "\xFF\xFF\xFF\xFF\0\0"
      "\0\x03\x0D\x46\0\0"s +
      large +
      "\0\0\0\x07\0\0"
      "d"s;
  for (const size_t pieceLength : {size_t{1}, size_t{7}, size_t{4096}, stream.size()}) {
    FrameCutter cutter;
    ReceivedBodies bodies;
    Feed(cutter, stream, pieceLength, bodies);
    EXPECT_THAT(TakeAll(bodies), ElementsAre("abc", "", "", "", "", large, "d")) << pieceLength;
  }
}

TEST(FrameCutterTest, RefusesAFrameAboveTheLongestByItsHead) {
  FrameCutter cutter;
  ReceivedBodies bodies;
  Feed(cutter, "\0\x40\0\0\0\0"s, 6, bodies);
  // 0x400000 is 4,194,304 bytes, which is still allowed. The head is in, so there is room for the
  // whole rest at once.
  EXPECT_EQ(cutter.GetRoom().size(), FrameCutter::LongestFrame - 6);

  FrameCutter other;
  const std::string stream =
      "\0\0\0\x07\0\0"
      "a"
      "\0\x40\0\x01\0\0"s;
  EXPECT_THAT([&] { Feed(other, stream, stream.size(), bodies); }, test::Raises("4194305 bytes"));
  // What was cut before the refused head stays in the list.
  EXPECT_THAT(TakeAll(bodies), ElementsAre("a"));
}
}  // namespace
}  // namespace net
