#include "net/messages/not_implemented_pluto.h"

#include "foundation/log/logger_helper.h"
#include "foundation/upload/log_uploader.h"

void NotImplementedPluto::DoDecode(net::MessageReader&) { Report(); }
void NotImplementedPluto::HandleData() { Report(); }

void NotImplementedPluto::Report() {
  constexpr std::string_view Text = "Calling a NotImplementedPluto decode.";
  LoggerHelper::Warning(Text);
  if (std::exchange(isReported, true)) return;
  LogUploader::GetInstance().UploadBug(Text);
}
