#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace sdk {
// How the host tells what became of a voice message, or of the login to the voice chat.
struct GotyeStatusCode {
  static constexpr std::string_view Ok = "STATUS_OK";

  // The name of a status that is given by name or number, or a number that has none. Raises for any other
  // text.
  static std::string Name(std::string_view result);

  std::string_view name;
  int32_t number;
};
}  // namespace sdk
