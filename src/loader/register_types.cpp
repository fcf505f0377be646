#include "loader/register_types.h"

#include "loader/configuration/add_system_config.h"
#include "loader/files/file_access_manager.h"
#include "platform/script/binding.h"

namespace loader {
namespace {
using namespace platform;

// For scripts a pair is a table. Its value is a name in a request, and bytes or nil in an answer.
struct KeyedFile {
  std::string key;
  std::optional<std::string> value;
};

std::vector<KeyedFile> LoadKeyedFiles(const std::vector<KeyedFile>& names) {
  FileAccessManager::Requests requests;
  for (const auto& [key, name] : names) requests.emplace_back(key, name.value_or(""));
  std::vector<KeyedFile> answers;
  for (auto& [key, bytes] : FileAccessManager::LoadFiles(requests))
    answers.push_back({key, std::move(bytes)});
  return answers;
}

void AddFileAccessManager(TypeRegistry& types) {
  types.Add<KeyedFile>("KeyedFile").Field("Key", &KeyedFile::key).Field("Value", &KeyedFile::value);
  types.Add<FileAccessManager>("FileAccessManager")
      .Constructor<>()
      .Method("IsFileExist", &FileAccessManager::IsFileExist)
      .Method("GetFileNamesByDirectory", &FileAccessManager::GetFileNamesByDirectory)
      .Method("LoadText", &FileAccessManager::LoadText)
      .Method("LoadBytes", &FileAccessManager::LoadBytes)
      .Method("LoadFileBlock", &FileAccessManager::LoadFileBlock)
      .Method("LoadFiles", &LoadKeyedFiles)
      .Method("DecompressFile", &FileAccessManager::DecompressFile, Action<int64_t>());
}

void AddProgressBar(TypeRegistry&) {
  // rows of ProgressBar
}
}  // namespace

void RegisterTypes(TypeRegistry& types) {
  AddFileAccessManager(types);
  AddSystemConfig(types);
  AddProgressBar(types);
}
}  // namespace loader
