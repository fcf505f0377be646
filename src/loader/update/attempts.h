#pragma once

#include <string>

#include "platform/core/routine.h"

namespace loader {
// Shows the download error dialog, and goes on once the player presses "try". With "exit" the client quits.
platform::Routine<> AskToTryAgain(std::string error);

// Counts the attempts at one step of an update: five, 1, 2, 4 and 8 seconds apart, and then the player
// decides.
//   for (Attempts attempts; !(co_await FetchList());) co_await attempts.WaitAfter("no list");
class Attempts {
 public:
  // Goes on when the next attempt may begin. After "try" they count anew.
  platform::Routine<> WaitAfter(std::string error);

 private:
  int failures = 0;
};
}  // namespace loader
