#include "hud/register_types.h"

void hud::RegisterTypes(platform::TypeRegistry& types) {
  RegisterNumbers(types);
  RegisterSkillWheel(types);
  RegisterBars(types);
  RegisterBanners(types);
  RegisterMapDots(types);
  RegisterMarkers(types);
  RegisterModels(types);
  RegisterPhotos(types);
}
