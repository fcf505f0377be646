#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "sdk/android/request.h"

namespace sdk {
// A call of the host's activity, and the lines of the game's log before and after it.
struct HostCall {
  Value Make(const Request& request) const;

  std::string_view operation;
  std::string_view method;  // none where there is only something to log
  // What the host gets, in this order: the operation's arguments by their names, "..." for all behind the
  // last one named, a text in '', or one of the manager's facts. "long" widens an int.
  Parameters arguments = "...";
  // "{0}", "{1}" and so on are the operation's arguments, and the next is the manager's name.
  std::string_view lineBefore = "";
  std::string_view lineAfter = "";

 private:
  Value Send(const Request& request) const;
};

// Does an operation that is such a call, or that reads or writes a value of the host. Nothing for any other.
std::optional<Value> AskHost(const Request& request);

// Where the host saves the picture that goes with a link to share.
std::string ShareImagePath();
}  // namespace sdk
