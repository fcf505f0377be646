#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/data/shared_bytes.h"
#include "platform/render/asset.h"
#include "platform/script/lua_function_ref.h"
#include "ui/controls/image_wrapper.h"

// The portrait of a player: a photo, or an icon where there is none. The photo shows on its own object, and
// the children of that are the icon.
class XPhoto final : public platform::Component {
 public:
  // Shows at once what the device has.
  void DisplayBeforDown(std::string_view crossUuid, int32_t iconId);
  // Asks the server for the photo. The portrait changes only if that has another one or none, and only by its
  // latest request; the function is called at the end of each that was not replaced before it began. What
  // shows of another player gives way at once to what the device has.
  void SetPhoto(const std::string& name, bool isPlayer, int32_t iconId, platform::LuaFunctionRef luafunc);
  // A row of the config table icon_item.
  void SetPhotoByIconId(int32_t iconId);

 private:
  void OnCreated() override { GetImage(); }
  void OnDestroyed() override;

  // An empty file, or one that is no picture, stands for the icon.
  void Show(const platform::SharedBytes& file, std::string_view name, int32_t iconId);
  void ChangeDisplayPic(bool isIcon);
  ImageWrapper& GetImage();

  std::optional<std::string> player;  // whose portrait it is: the cross_uuid that was named last
  int32_t loadHandle = 0;             // of the latest request; 0 before the first
  platform::Ref<ImageWrapper> imageWrapper;
  platform::OwnedAssets shownPhoto;  // texture and sprite
};
