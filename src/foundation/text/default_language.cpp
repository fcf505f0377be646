/*
 * Answers look-ups by text key from one shared table, made at the first call. Its file names come
 * from the table of `a10001` by way of `FileNames`, so two things are fixed in turn at that
 * moment: first the names, then the path joined from them and the data folder.
 */
#include "foundation/text/default_language.h"

#include "foundation/log/driver_logger.h"
#include "foundation/text/a10001.h"
#include "foundation/text/resource_text.h"
#include "foundation/text/text_table.h"
#include "platform/files/folders.h"

namespace {
struct FileNames : foundation::Names<FileNames> {
  // The same id as `ConstString::RutimeResource`, so both follow one entry of the table.
  const std::string RutimeResource = Text(110013);
  const std::string RutimeResourceConfig = Text(656);
  const std::string File = Text(657);
  const std::string BuiltIn = Text(658);
};

struct Language : foundation::TextTable<std::string> {
  // Being a default argument, the names are ready before the base is set up with them.
  explicit Language(const FileNames& names = FileNames::Instance())
      : TextTable({.name = "DefaultLanguage",
                   .builtIn = names.BuiltIn,
                   .path = platform::Folders::Instance().data + names.RutimeResource +
                           names.RutimeResourceConfig + names.File,
                   .logsFailedCallbacks = false}) {}
};

Language& TheLanguage() { return platform::Singleton<Language>(); }
}  // namespace

const std::string& DefaultLanguage::GetString(std::string_view key) { return TheLanguage().GetString(key); }

void DefaultLanguage::LoadLocal() { TheLanguage().LoadLocal(); }

void DefaultLanguage::SetLanguageData(std::string_view xml) { TheLanguage().SetData(xml); }

void DefaultLanguage::CheckUpdate(std::string_view url, std::string_view md5, platform::Action<> callback) {
  TheLanguage().CheckUpdate(url, md5, std::move(callback));
}

std::string DefaultLanguage::LoadStringFromResource(std::string_view name) {
  return foundation::LoadStringFromResource<DriverLogger>(name);
}
