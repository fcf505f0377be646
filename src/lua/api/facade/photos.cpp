#include "lua/api/facade/lua_facade.h"
#include "platform/script/binding.h"

namespace lua_api {
using namespace platform;

// Portraits that players take themselves.
void AddPhotos(FacadeRows& rows) {
  rows.Method("HasCanUploadPhoto", [] { return true; });
}
}  // namespace lua_api
