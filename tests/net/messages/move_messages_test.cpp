/*
 * Checks the bytes of the three move messages after scrambling, and that building one again
 * allocates nothing.
 */
#include "net/messages/move_messages.h"

#include "foundation/crypto/secrets.h"
#include "support/allocations.h"
#include "support/game_test.h"
#include "support/hex.h"

namespace {
using test::ToHex;

using MoveMessages = test::GameTest;

TEST_F(MoveMessages, AreBuiltAndScrambled) {
  foundation::Secrets::Use("wireKey = 1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18,19");
  MovePluto move;
  // This leaves nines in the object, so the next line shows that a message starts afresh. There 0A
  // + 7 gives 11, and FF + 8 wraps to 07.
  EXPECT_EQ(ToHex(move.Encode(9, 9, 9, 9, 9, 9)).substr(0, 5), "00 22");
  EXPECT_EQ(ToHex(move.Encode(1, 2, 3, 10, -20, 30)), "00 22 02 04 06 04 05 06 11 07 08 09 F7 0C 0D 0E 2D");
  EXPECT_EQ(ToHex(OthersMovePluto().Encode(7, 1, 2, 3, 10, -20, 30)),
            "00 24 01 02 03 0B 06 08 0A 08 09 0A 15 0B 0C 0D FB 10 11 12 31");
  EXPECT_EQ(ToHex(BossPartMovePluto().Encode(7, 2, 10, -20, 30)),
            "00 26 01 02 03 0B 07 06 07 08 13 09 0A 0B F9 0E 0F 10 2F");

  EXPECT_EQ(test::CountAllocations([&] { move.Encode(1, 2, 3, 10, -20, 30); }), 0u);
}
}  // namespace
