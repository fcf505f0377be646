#include "foundation/http/urls.h"

#include <fmt/core.h>

#include <random>

#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/random_utils.h"
#include "foundation/text/format.h"
#include "foundation/text/text_utils.h"
#include "platform/files/folders.h"

namespace foundation {
namespace {
using namespace platform;

constexpr int32_t NumberCount = 100;

// The first eight digits of a random GUID, which are all chance. They alone tell two URLs of one millisecond
// apart.
std::string GuidDigits() { return fmt::format("{:08x}", std::random_device()()); }
}  // namespace

std::string LocalUrl(std::string_view path) {
  const EnginePropUtils& engine = EnginePropUtils::Instance();
  const bool isUrl = engine.Platform == RuntimePlatform::Android &&
                     path.find(Folders::Instance().PackageLocation()) != path.npos;
  if (isUrl) return std::string(path);
  return std::string(engine.IsEditor ? "file:///" : "file://").append(path);
}

std::string UniqueUrl(std::string_view format, std::string_view url) {
  Random random = RandomUtils::CreateRandom();
  const int32_t first = random.Int(0, NumberCount);
  const int32_t second = random.Int(0, NumberCount);
  return Format(format, Trim(url), first, second, GuidDigits());
}
}  // namespace foundation
