#include "standin/http/cfg_address.h"

#include <filesystem>
#include <fstream>

#include "foundation/text/text_utils.h"
#include "platform/files/files.h"
#include "platform/scene/built_in.h"

namespace standin {
namespace {
constexpr std::string_view SampleAddress = "https://cfg.vorn.invalid";
}

// The writing is not the client's, so it does not pass the platform's files.
void SendClientTo(std::string_view address, const std::string& contentFolder, const std::string& dataFolder) {
  const std::string folder = dataFolder + "/RuntimeResource/Config";
  std::filesystem::create_directories(folder);
  for (const char* name : {"system_config", "system_config_android", "system_config_ios"}) {
    const std::string path = fmt::format("{}/{}.xml", folder, name);
    if (std::filesystem::exists(path)) continue;
    const std::string builtIn =
        fmt::format("{}/resources/{}{}", contentFolder, name, platform::BuiltIn::TextSuffix);
    std::ofstream(path) << foundation::ReplaceAll(platform::Files::Read(builtIn).value(), SampleAddress,
                                                  address);
  }
}
}  // namespace standin
