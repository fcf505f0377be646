#include "hud/photos/x_photo.h"
#include "hud/register_types.h"
#include "platform/script/binding.h"

void hud::RegisterPhotos(platform::TypeRegistry& types) {
  using platform::LuaFunctionRef, platform::Value;
  // Whatever version a script names, that which the server tells counts.
  const auto display = [](XPhoto& photo, std::string_view crossUuid, bool /*isPlayer*/, int32_t iconId) {
    photo.DisplayBeforDown(crossUuid, iconId);
  };
  const auto load = [](XPhoto& photo, const std::string& name, bool isPlayer, const Value& /*version*/,
                       int32_t iconId, LuaFunctionRef luafunc) {
    photo.SetPhoto(name, isPlayer, iconId, std::move(luafunc));
  };
  types.Add<XPhoto, platform::Component>("XPhoto")
      .Method("DisplayBeforDown", display)
      .Method("SetPhoto", load)
      .Method("SetPhotoByIconId", &XPhoto::SetPhotoByIconId)
      .Method("LoadDefaultImage", &XPhoto::SetPhotoByIconId);
}
