#include "engine/start/client_options.h"

#include <algorithm>

#include "platform/core/error.h"
#include "platform/data/parse_integer.h"

namespace engine {
namespace {
using platform::Error;

struct Option {
  std::string_view name;
  std::string_view valueName;  // empty for a flag
  std::string_view meaning;
  bool (*take)(ClientOptions&, std::string_view value);
};

template <auto Field> bool TakeName(ClientOptions& options, std::string_view name) {
  options.*Field = name;
  return !name.empty();
}

template <auto Field> bool TakeNumber(ClientOptions& options, std::string_view text) {
  auto& field = options.*Field;
  field = platform::ParseInteger<std::remove_reference_t<decltype(*field)>>(text);
  return field && !text.starts_with('-');
}

template <bool Fast> bool TakePace(ClientOptions& options, std::string_view) {
  options.fast = Fast;
  return true;
}

constexpr Option Options[] = {
    {"--content", "DIR", "the built content", TakeName<&ClientOptions::contentFolder>},
    {"--data", "DIR", "where the client keeps its files", TakeName<&ClientOptions::dataFolder>},
    {"--scene", "NAME", "the built-in scene to start with", TakeName<&ClientOptions::firstScene>},
    {"--platform", "N", "the platform number; 11 is Android", TakeNumber<&ClientOptions::platform>},
    {"--seed", "N", "the seed of the random numbers", TakeNumber<&ClientOptions::seed>},
    {"--frames", "N", "end after N frames", TakeNumber<&ClientOptions::frames>},
    {"--fast", "", "step the clocks without waiting; for servers that answer at once", TakePace<true>},
    {"--real-time", "", "pace the frames to the target rate", TakePace<false>},
};
}  // namespace

std::vector<std::string_view> ClientOptions::Parse(std::span<const std::string_view> arguments,
                                                   size_t maxWords) {
  std::vector<std::string_view> words;
  for (auto next = arguments.begin(); next != arguments.end();) {
    const std::string_view name = *next++;
    if (!name.starts_with('-') && words.size() < maxWords) {
      words.push_back(name);
      continue;
    }
    const Option* option = std::ranges::find(Options, name, &Option::name);
    if (option == std::end(Options)) throw Error("unknown option \"{}\"; see --help", name);

    const bool hasValue = !option->valueName.empty();
    if (hasValue && next == arguments.end())
      throw Error("{} needs a value: {} {}", name, name, option->valueName);
    const std::string_view value = hasValue ? *next++ : "";
    if (!option->take(*this, value)) throw Error("{} cannot be \"{}\"", name, value);
  }
  return words;
}

std::string ClientOptions::Help() {
  std::string text;
  for (const Option& option : Options) {
    text += fmt::format("  {:<16}{}\n", fmt::format("{} {}", option.name, option.valueName), option.meaning);
  }
  return text;
}
}  // namespace engine
