#pragma once

namespace platform {
class TypeRegistry;
}

namespace hud {
// The display of fights, for scripts and descriptions.
void RegisterTypes(platform::TypeRegistry& types);

// Its parts.
void RegisterNumbers(platform::TypeRegistry& types);
void RegisterSkillWheel(platform::TypeRegistry& types);
void RegisterBars(platform::TypeRegistry& types);
void RegisterBanners(platform::TypeRegistry& types);
void RegisterMapDots(platform::TypeRegistry& types);
void RegisterMarkers(platform::TypeRegistry& types);
void RegisterModels(platform::TypeRegistry& types);
void RegisterPhotos(platform::TypeRegistry& types);
}  // namespace hud
