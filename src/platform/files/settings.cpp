#include "platform/files/settings.h"

#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "platform/core/engine_log.h"
#include "platform/core/error.h"
#include "platform/core/singleton.h"
#include "platform/data/parse_integer.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"

namespace platform {
namespace {
// The file has a line "key=value" for each. Keys are held as they stand there, escaped.
using Values = std::map<std::string, int>;

std::string Escaped(std::string_view key) {
  std::string text;
  for (const unsigned char letter : key) {
    if (letter < ' ' || letter == '=' || letter == '%') {
      text += fmt::format("%{:02X}", letter);
    } else {
      text += letter;
    }
  }
  return text;
}

std::string ToText(const Values& values) {
  std::string text;
  for (const auto& [key, value] : values) text += fmt::format("{}={}\n", key, value);
  return text;
}

// None for a damaged text. An empty text is never written, so it counts as cut off.
std::optional<Values> FromText(std::string_view text) {
  if (!text.ends_with('\n')) return std::nullopt;
  Values values;
  while (!text.empty()) {
    const std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(line.size() + 1);

    const size_t equals = line.find('=');
    const auto value = equals == line.npos ? std::nullopt : ParseInteger<int>(line.substr(equals + 1));
    if (!value) return std::nullopt;
    values[std::string(line.substr(0, equals))] = *value;
  }
  return values;
}

std::string FilePath() {
  const std::string& folder = Folders::Instance().data;
  if (folder.empty()) throw Error("the settings are used while no data folder is set");
  return folder + "/settings.txt";
}

class Store {
 public:
  int Get(const std::string& key, int fallback) {
    const std::unique_lock lock = LockLoaded();
    const auto found = values->find(key);
    return found == values->end() ? fallback : found->second;
  }

  // The lock is held while the file is written, so that the last value set is also the last one stored.
  void Set(const std::string& key, int value) {
    const std::unique_lock lock = LockLoaded();
    Values changed = *values;
    changed[key] = value;
    if (changed == *values) return;
    Files::Replace(path, ToText(changed));
    values = std::move(changed);
  }

 private:
  std::unique_lock<std::mutex> LockLoaded() {
    std::unique_lock lock(mutex);
    if (values) return lock;

    const std::optional<std::string> text = Files::Read(path);
    values = text ? FromText(*text) : Values();
    if (values) return lock;

    values.emplace();
    lock.unlock();  // a listener of the log may ask for a setting
    EngineLog::Error(fmt::format("{} is damaged: the default settings apply", path));
    lock.lock();
    return lock;
  }

  const std::string path = FilePath();
  std::mutex mutex;
  std::optional<Values> values;  // none until the file has been read
};
}  // namespace

int Settings::GetInt(std::string_view key, int fallback) {
  return Singleton<Store>().Get(Escaped(key), fallback);
}

void Settings::SetInt(std::string_view key, int value) { Singleton<Store>().Set(Escaped(key), value); }
}  // namespace platform
