/*
 * Opens the day's file once, in the constructor, and hands each text straight to it.
 */
#include "net/log/msg_log_manager.h"

#include <fmt/core.h>

#include "foundation/log/logger_helper.h"
#include "foundation/text/const_string.h"
#include "platform/files/file_error.h"
#include "platform/files/folders.h"

namespace {
// The `try` spans the whole function, so a `FileError` on opening ends as a logged line and an
// empty optional, and the constructor of `MsgLogManager` still succeeds.
std::optional<foundation::DayFile> OpenTodaysFile(std::string_view folderName) try {
  const std::string& data = platform::Folders::Instance().data;
  if (data.empty()) return std::nullopt;  // there is no client

  const std::string folder = fmt::format("{}{}{}", data, ConstString::Instance().RutimeResource, folderName);
  return foundation::DayFile(foundation::DayFile::PathOfToday(folder, "log_"));
} catch (const platform::FileError& error) {
  LoggerHelper::Error(foundation::WithoutStack(error.what()));
  return std::nullopt;
}
}  // namespace

MsgLogManager::MsgLogManager(std::string_view folderName) : file(OpenTodaysFile(folderName)) {}

void MsgLogManager::Log(std::string_view text) {
  // `file` is empty after a failed opening, without a data folder and after `Release`; the text is
  // then dropped silently.
  if (file && !text.empty()) file->Write(text);
}
