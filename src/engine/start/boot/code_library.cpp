#include "engine/start/boot/code_library.h"

#include <algorithm>

#include "foundation/crypto/des_crypto.h"
#include "foundation/crypto/key_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "foundation/text/text_utils.h"
#include "loader/files/file_access_manager.h"
#include "loader/package/pkg_file_utils.h"
#include "platform/core/engine_log.h"
#include "platform/types/type_registry.h"

namespace engine {
namespace {
using namespace foundation;
using namespace platform;

struct PackageFolders : Names<PackageFolders> {
  const std::string LIBS = Text(11293);
};

bool IsLetterOfAName(char letter) {
  return (letter >= 'A' && letter <= 'Z') || (letter >= 'a' && letter <= 'z') || IsDigit(letter) ||
         letter == '_' || letter == '.';
}
}  // namespace

CodeLibrary::CodeLibrary(std::string_view bytes) {
  for (const std::string_view line : Split(bytes, '\n')) {
    const std::string_view name = Trim(line);
    if (!std::ranges::all_of(name, IsLetterOfAName)) throw Error("it is no code library");
    if (!name.empty()) classNames.emplace_back(name);
  }
}

CodeLibrary CodeLibrary::FromFile(std::string_view path) {
  const std::optional<std::string> bytes = FileUtils::LoadByteFile(path);
  if (!bytes) throw Error("the code library {} is missing", path);
  return CodeLibrary(*bytes);
}

std::optional<CodeLibrary> CodeLibrary::FromPackage(std::string_view name, LogLevel levelIfMissing) {
  const std::string path = fmt::format("{}{}", PackageFolders::Instance().LIBS, name);
  try {
    if (!FileAccessManager::IsFileExist(path)) {
      LoggerHelper::Instance().Say(levelIfMissing, "代码库文件:{0},{1}", {path, "找不到"});
      return std::nullopt;
    }
    const std::string stored = FileAccessManager::LoadBytes(path).value_or("");
    return CodeLibrary(PkgFileUtils::UnpackMemory(DESCrypto::Decrypt(stored, KeyUtils::GetResNumber())));
  } catch (const Error& error) {
    LoggerHelper::Error("LoadDllFromFileSystem {0} failed:{1}", path, error.what());
    return std::nullopt;
  }
}

bool CodeLibrary::Offers(std::string_view className) const {
  return std::ranges::find(classNames, className) != classNames.end();
}

const Type* CodeLibrary::GetClass(std::string_view className) const {
  if (!Offers(className)) throw Error("the code library does not offer the class {}", className);
  return FindLinkedClass(className);
}

const Type* FindLinkedClass(std::string_view className) {
  const Type* type = TypeRegistry::Instance().Find(className);
  if (!type) EngineLog::Error(fmt::format("the program has no class {}", className));
  return type;
}
}  // namespace engine
