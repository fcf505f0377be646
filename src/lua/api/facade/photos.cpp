#include "hud/photos/photo_manager_ex.h"
#include "lua/api/facade/lua_facade.h"
#include "platform/script/binding.h"

// The photo that the player shows as his portrait.
namespace lua_api {
namespace {
using namespace platform;

void UploadPhoto(std::string cross_uuid, std::string imageName, const ScriptCallback& luafunc) {
  PhotoManagerEx::Instance().UploadPhoto(std::move(cross_uuid), std::move(imageName), luafunc, "");
}

// The callback is never called.
void TakePhotoFromCamera(std::string_view cross_uuid, std::string_view cropSize, const ScriptCallback&) {
  PhotoManagerEx::Instance().TakePhotoFromCamera(cross_uuid, cropSize);
}
}  // namespace

void AddPhotos(FacadeRows& rows) {
  rows.Method("HasCanUploadPhoto", [] { return true; })
      .Method("TakePhotoFromSDCard", ToService<&PhotoManagerEx::TakePhotoFromSDCard>)
      .Method("TakePhotoFromCamera", &TakePhotoFromCamera)
      .Method("UploadPhoto", &UploadPhoto)
      .Method("CheckPhotoStatus", [](std::string_view, int32_t, const Value&) {});
}
}  // namespace lua_api
