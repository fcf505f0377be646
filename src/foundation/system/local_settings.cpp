#include "foundation/system/local_settings.h"

#include "foundation/files/file_utils.h"
#include "foundation/system/system_config.h"
#include "platform/data/wire.h"

using namespace platform;

namespace {
// The file is a message of all these fields, in this order.
enum Field { Kind = 1, SelectedCharacter, SelectedServerID, UserAccount, SelectedServerTemp };
constexpr std::string_view KindName = "LocalSettings";

std::string Encode(const LocalSettings& settings) {
  wire::Writer out;
  out.Bytes(Kind, KindName);
  out.Bytes(SelectedCharacter, settings.SelectedCharacter);
  out.Int32(SelectedServerID, settings.SelectedServerID);
  out.Bytes(UserAccount, settings.UserAccount);
  out.Bytes(SelectedServerTemp, settings.SelectedServerTemp);
  return std::string(out.GetBytes());
}

LocalSettings Decode(std::string_view bytes) {
  wire::Reader in(bytes);
  const auto next = [&](Field field) -> wire::Reader& {
    if (in.Next() != field) throw Error("field {} is missing", static_cast<int>(field));
    return in;
  };
  if (next(Kind).Bytes() != KindName) throw Error("it is of another kind");
  return {std::string(next(SelectedCharacter).Bytes()), next(SelectedServerID).Int32(),
          std::string(next(UserAccount).Bytes()), std::string(next(SelectedServerTemp).Bytes())};
}
}  // namespace

bool SerializableTypeExtensions::Init(LocalSettings& settings, std::string_view absolutePath) {
  const std::optional<std::string> bytes = FileUtils::LoadByteFile(absolutePath);
  if (!bytes) return false;
  try {
    settings.Copy(Decode(*bytes));
  } catch (const Error& error) {
    throw Error("{} holds no local settings: {}", absolutePath, error.what());
  }
  return true;
}

void SerializableTypeExtensions::Save(const LocalSettings& settings, std::string_view absolutePath) {
  if (!SystemConfig::Instance().IsRunInMemory) FileUtils::SaveBytes(absolutePath, Encode(settings));
}
