#include "engine/core/cache/cache_file.h"

#include <utility>

#include "foundation/files/file_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "foundation/text/json_text.h"
#include "platform/data/json.h"
#include "platform/files/file_error.h"
#include "platform/types/conversion.h"

using namespace platform;

namespace engine {
CacheFile::CacheFile(std::string path) : path(std::move(path)) {
  if (SystemConfig::Instance().IsRunInMemory) return;
  try {
    Load();
  } catch (const FileError& error) {
    LoggerHelper::Error("{0}", error.what());
    isFileKept = true;
  } catch (const Error& error) {
    LoggerHelper::Error("{0} is no cache and starts anew: {1}", this->path, error.what());
    Save();
  }
}

void CacheFile::Set(std::string_view id, std::string entry) {
  entries.Set(id, std::move(entry));
  Save();
}

void CacheFile::Load() {
  const std::string text = FileUtils::LoadFile(path).value_or("");
  if (text.empty()) return;
  std::optional<Entries> stored = FromValue<Entries>(ParseJson(text));
  if (!stored) throw Error("it is no object of texts");
  entries = *std::move(stored);
}

void CacheFile::Save() const {
  if (isFileKept || SystemConfig::Instance().IsRunInMemory) return;
  try {
    FileUtils::SaveText(path, foundation::JsonText(ToValue(entries)));
  } catch (const FileError& error) {
    LoggerHelper::Error("{0}", error.what());
  }
}
}  // namespace engine
