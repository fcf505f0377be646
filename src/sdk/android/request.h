#pragma once

#include <string_view>

#include "sdk/android/android_sdk_mgr.h"

namespace sdk {
// An operation that an Android manager is asked for.
struct Request {
  // An argument that is a text, or empty if the caller gave none.
  std::string_view Text(size_t index = 0) const {
    const auto* text = std::get_if<std::string>(&arguments.at(index));
    return text ? std::string_view(*text) : std::string_view();
  }

  AndroidSdkMgr& manager;
  const Operation& operation;
  const Values& arguments;
};
}  // namespace sdk
