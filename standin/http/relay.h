#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace standin {
// A request to the relay: in Base64, a JSON list of four texts under RC4, between the halves of its key.
struct RelayedRequest {
  // Reads a relayed request. None if the body is not of that form.
  static std::optional<RelayedRequest> Open(std::string_view body);

  const std::string& Url() const { return texts[2]; }
  // The body of the answer: the same key, and Base64 again.
  std::string Seal(std::string answer) const;

  std::string key;
  std::vector<std::string> texts;
};
}  // namespace standin
