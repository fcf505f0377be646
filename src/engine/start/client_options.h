#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
struct ClientOptions {
  // Takes "--name value" and "--flag". Gives the other words, of which there may be `maxWords`. Raises for a
  // wrong option, with one line for the user.
  std::vector<std::string_view> Parse(std::span<const std::string_view> arguments, size_t maxWords = 0);
  // A line for each option.
  static std::string Help();

  // A folder that is given must be there. The defaults lie beside the program's bin/: "content" and "data".
  std::string contentFolder;
  std::string dataFolder;

  std::optional<int32_t> platform;
  std::optional<uint64_t> seed;
  std::optional<int64_t> frames;  // the client is over after that many
  // The clocks move by steps alone, and each frame first waits for what is under way.
  bool fast = false;
  std::string firstScene = "first";  // empty for a world without objects
};
}  // namespace engine
