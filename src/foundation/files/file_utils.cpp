#include "foundation/files/file_utils.h"

#include "foundation/files/string_externsions.h"
#include "platform/data/byte_order_mark.h"
#include "platform/files/files.h"

using platform::Files;

std::optional<std::string> FileUtils::LoadFile(std::string_view path) {
  std::optional<std::string> text = Files::Read(path);
  if (text) text = platform::WithoutByteOrderMark(*std::move(text));
  return text;
}

std::optional<std::string> FileUtils::LoadByteFile(std::string_view path) { return Files::Read(path); }

void FileUtils::SaveBytes(std::string_view path, std::string_view bytes) {
  if (const std::string folder = GetDirectoryName(path); !folder.empty()) Files::MakeFolders(folder);
  Files::Replace(path, bytes);
}

void FileUtils::WriterFile(std::string_view path, std::string_view text) {
  WriterByteFile(path, std::string(text) + '\n');
}

void FileUtils::WriterByteFile(std::string_view path, std::string_view bytes) {
  SaveBytes(foundation::ReplaceAll(path, "\\", "/"), bytes);
}

std::string FileUtils::GetDirectoryName(std::string_view path) {
  return StringExternsions::GetDirectoryName(path);
}
