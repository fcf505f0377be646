#include "foundation/crypto/secrets.h"

#include <map>
#include <mutex>

#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "platform/core/singleton.h"
#include "platform/scene/built_in.h"

namespace foundation {
namespace {
using platform::Error;
using Values = std::map<std::string, std::string, std::less<>>;

constexpr std::string_view ResourceName = "secrets";

struct Store {
  std::mutex mutex;
  std::optional<Values> values;
};

// Errors give only the number of a line: in a damaged one, any part may be the secret.
Values Parse(std::string_view text) {
  Values values;
  size_t number = 0;
  for (const std::string_view rawLine : Split(text, '\n')) {
    ++number;
    const std::string_view line = Trim(rawLine);
    if (line.empty() || line.starts_with('#')) continue;
    const size_t sign = line.find('=');
    if (sign == 0 || sign == line.npos) throw Error("line {} of the secrets is not \"name = value\"", number);
    const bool isNew = values.emplace(Trim(line.substr(0, sign)), Trim(line.substr(sign + 1))).second;
    if (!isNew) throw Error("line {} of the secrets repeats a name", number);
  }
  return values;
}

Values ReadBuiltIn() {
  const std::optional<std::string> text = platform::BuiltIn::Text(ResourceName);
  if (!text) throw Error("there is no built-in text \"{}\"", ResourceName);
  return Parse(*text);
}
}  // namespace

std::string Secrets::Get(std::string_view name) {
  std::optional<std::string> value = Find(name);
  if (!value) throw Error("there is no secret \"{}\"", name);
  return *std::move(value);
}

std::optional<std::string> Secrets::Find(std::string_view name) {
  auto& [mutex, values] = platform::Singleton<Store>();
  const std::lock_guard lock(mutex);
  if (!values) values = ReadBuiltIn();
  const auto found = values->find(name);
  return found == values->end() ? std::nullopt : std::optional(found->second);
}

void Secrets::Use(std::string_view text) {
  auto& [mutex, values] = platform::Singleton<Store>();
  const std::lock_guard lock(mutex);
  values = Parse(text);
}
}  // namespace foundation
