#include "fuzz/server_messages.h"

#include <algorithm>
#include <iterator>
#include <vector>

#include "support/hex.h"

// The types are 4 for an avatar, 5 for a monster and 6 for an NPC.
#define POSE "00 5A 00  00 00 04 D2  FF FF FF EC  00 00 27 10  "
#define TABLE "00 11  7B 73 30 30 32 68 70 3D 31 32 30 2C 31 3D 7B 7D 7D  "  // {s002hp=120,1={}}
#define AVATAR_ATTRIBUTES                                                                      \
  "00 00  00 03 41 6E 6E    00 01  00 0C    00 03  00 00 01 2C    00 04  00 00 01 2C  "        \
  "00 05  00 00 90 40    00 06  68 10 00 00 00 00 00 00    00 07  07 00 00 00 00 00 00 00    " \
  "00 08  02    00 09  " TABLE "00 0A  00 03 08 96 01  "
#define MONSTER_ATTRIBUTES \
  "00 00  00 04 57 6F 6C 66    00 02  00 09    00 03  00 00 00 50    00 04  00 00 00 50  "
// On that target, which it moves back or up.
#define HIT(target, movement) \
  "08 " target " 80 20  10 F4 03  18 02  38 " movement "  40 AC 02  60 FA 01  68 E8 07  78 32  80 01 64  "

std::span<const std::string> fuzz::ServerMessages() {
  static constexpr std::string_view Messages[] = {
      "00 03  00 03 6B 65 79  00 04  00 08 00 04  00 00 00 07  " AVATAR_ATTRIBUTES,
      "00 04",
      "00 04  " AVATAR_ATTRIBUTES,
      "00 0A  00 08 00 04  " POSE AVATAR_ATTRIBUTES,

      // Calls: "sync_time_resp", "action_resp", one with an argument of every type, and one that no
      // definition lists.
      "00 05  00 00  07 00 00 00 00 00 00 00",
      "00 05  00 01  00 00 00 07  " TABLE,
      "00 05  00 03  00 02 C3 A9  FF  FF  FF FE  FF FE  FF FF FF FD  00 00 00 09  "
      "01 02 03 04 05 06 07 08  01 02 03 04 05 06 07 08  01 02 03 04 05 06 07 08  "
      "00 00 80 3F  00 00 00 00 00 00 F0 3F  01  00 02 01 02  00 02 08 07  " TABLE,
      "00 05  EA 63  00 04 08 96 01 00",

      // An action of the avatar's cast begins, gets its place, and strikes the monster and himself.
      "00 05  EA 64  00 34  08 84 80 20  10 E9 07  18 07  20 85 80 20  28 64  "
      "30 CE FF FF FF FF FF FF FF FF 01  40 0A  58 01  60 AC 02  78 64  80 01 A0 06  88 01 FA 01  "
      "90 01 E8 07  98 01 D2 8D 06",
      "00 05  EA 65  00 11  08 84 80 20  10 E9 07  18 07  20 E0 5D  28 C8 1A  38 2D",
      "00 05  EA 63  00 43  08 84 80 20  10 E9 07  18 07  22 19  " HIT("85", "01") "22 19  " HIT(
          "84", "02") "28 64  58 32",

      // Entities come, change and go.
      "00 09  00 05  00 08 00 05  " POSE MONSTER_ATTRIBUTES,
      "00 08  00 00  00 00 00 00  " POSE "00 2D  00 05  00 08 00 0D  " POSE MONSTER_ATTRIBUTES
      "00 19  00 06  00 08 00 06  " POSE
      "00 01  00 1E  "
      "00 15  00 02  00 08 00 02  " POSE,
      "00 0B  00 08 00 05  " MONSTER_ATTRIBUTES,
      "00 0F  00 08 00 05",
      "00 06  " POSE,
      "00 12  " POSE,
      "00 0C  00 08 00 05  " POSE,
      "00 13  00 08 00 05  " POSE,
      "00 10  FF FF  00 07",
      "00 11  00 08 00 05  FF FF  00 07",

      // The login, and the way back in.
      "00 14  00",
      "00 01  00",
      "00 02  00 09 31 32 37 2E 30 2E 30 2E 31  1F 90  00 03 61 62 63",
      "00 15  00  00 00 01 02",
      "00 16",
  };
  static const std::vector<std::string> bodies = [] {
    std::vector<std::string> bytes;
    std::ranges::transform(Messages, std::back_inserter(bytes), test::FromHex);
    return bytes;
  }();
  return bodies;
}
