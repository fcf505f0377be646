#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "sdk/android/android_sdk_mgr.h"

// What an operation may be to the host of the program. Each of these does the operation when it is called.
namespace sdk {
// An operation that an Android manager is asked for.
struct Request {
  // The first argument of an operation that takes a text. Empty if that is missing.
  std::string_view Text() const;

  AndroidSdkMgr& manager;
  const Operation& operation;
  const Values& arguments;
};

// A call of the host's activity, and the lines of the game's log before and after it.
struct HostCall {
  Value operator()(const Request& request) const;

  std::string_view method;
  // What the host gets, in this order: the operation's arguments by their names, "..." for all behind the
  // last one named, a text in '', or one of the manager's facts. "long" widens an int.
  Parameters arguments = "...";
  // "{0}", "{1}" and so on are the operation's arguments, and the next is the manager's name.
  std::string_view lineBefore = "";
  std::string_view lineAfter = "";

 private:
  Value Send(const Request& request) const;
};

// Only a line of the game's log, with the arguments as above.
struct LogLine {
  Value operator()(const Request& request) const;

  std::string_view format;
};

// A value that the host keeps for state and facts of the login. The operation reads it, or writes its
// argument there.
struct HostField {
  Value operator()(const Request& request) const;

  template <class T> T Read() const { return Config().GetField<T>(name); }
  // Empty if it is null.
  std::string ReadText() const { return Read<std::optional<std::string>>().value_or(""); }

  std::string_view name;

 private:
  static platform::HostObject Config() { return platform::HostObject::Class("com.valtrin.utils.Config"); }
};

// A flag that the host may lack. Then it is off, and there is an error line.
struct HostFlag {
  Value operator()(const Request& request) const;

  HostField field;
  std::string_view line;  // for the game's log, before the value
};
}  // namespace sdk
