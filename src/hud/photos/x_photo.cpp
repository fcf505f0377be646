#include "hud/photos/x_photo.h"

#include <fmt/format.h>

#include <utility>

#include "foundation/log/logger_helper.h"
#include "hud/photos/photo_manager_ex.h"
#include "ui/atlas/x_icon.h"

using namespace platform;

void XPhoto::DisplayBeforDown(std::string_view crossUuid, int32_t iconId) {
  player = crossUuid;
  Show(PhotoManagerEx::Instance().FindOnDevice(crossUuid), crossUuid, iconId);
}

void XPhoto::SetPhoto(const std::string& name, bool isPlayer, int32_t iconId, LuaFunctionRef luafunc) {
  // The server may have no photo of this player, and that of another one must not stay.
  if (player && player != name) DisplayBeforDown(name, iconId);
  player = name;
  PhotoManagerEx& photos = PhotoManagerEx::Instance();
  photos.CancelPhoto(loadHandle);
  const auto show = [this, name, iconId](int32_t handle, const SharedBytes& file) {
    if (handle == loadHandle && player == name) Show(file, name, iconId);
  };
  loadHandle = photos.LoadPhoto(
      {name, isPlayer, Action<int32_t, const SharedBytes&>::Of(Ref(*this), show), std::move(luafunc)});
}

// Without its photo the image would be a white sheet.
void XPhoto::OnDestroyed() {
  if (imageWrapper) imageWrapper->SetEnabled(false);
}

void XPhoto::Show(const SharedBytes& file, std::string_view name, int32_t iconId) {
  const Ref<Texture> texture = Texture::FromImage(file);
  if (!texture) {
    if (!file.view.empty()) LoggerHelper::Warning("the photo of {0} is no picture", name);
    return SetPhotoByIconId(iconId);
  }
  texture->name = fmt::format("photo_{}", name);
  const Ref<Sprite> sprite = Sprite::OfWhole(texture);
  GetImage().SetSprite(sprite);
  shownPhoto = {};
  shownPhoto.Add(texture);
  shownPhoto.Add(sprite);
  // Its atlas may still be on the way, and would lie upon the photo.
  if (const Ref<XIcon> icon = GetOwner().Get<XIcon>()) icon->DropWaiting();
  ChangeDisplayPic(false);
}

void XPhoto::SetPhotoByIconId(int32_t iconId) {
  shownPhoto = {};
  ChangeDisplayPic(true);
  GameAtlasUtils::AddIcon(GetOwner(), iconId, {});
}

void XPhoto::ChangeDisplayPic(bool isIcon) {
  GetImage().SetEnabled(!isIcon);
  for (const Ref<SceneObject>& child : GetOwner().GetChildren()) {
    if (child) child->SetActive(isIcon);
  }
}

ImageWrapper& XPhoto::GetImage() {
  if (!imageWrapper) {
    imageWrapper = GetOwner().GetOrAdd<ImageWrapper>();
    imageWrapper->SetEnabled(false);
    imageWrapper->takesHits = false;
  }
  return *imageWrapper;
}
