#include "act/system/act_layer_utils.h"

#include "foundation/text/a10001.h"
#include "platform/scene/layers.h"

void ACTLayerUtils::Init() {
  using Self = ACTLayerUtils;
  constexpr struct {
    int Self::*layer;
    int32_t name;  // its id in the text table
  } Rows[] = {{&Self::TransparentFX, 247}, {&Self::Actor, 248},     {&Self::ActorFly, 249},
              {&Self::Terrain, 11344},     {&Self::Trigger, 11346}, {&Self::Wall, 11342},
              {&Self::Default, 562},       {&Self::Bloom, 11345},   {&Self::UI, 11343}};
  for (const auto& [layer, name] : Rows)
    Instance().*layer = platform::Layers::NumberOf(a10001::GetString(name));
}
