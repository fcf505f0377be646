#include "graphics/effects/register_types.h"

#include "graphics/effects/character_look.h"
#include "graphics/effects/flow_flash_effect.h"
#include "graphics/effects/render_texture_material_helper.h"
#include "platform/script/binding.h"

void graphics::RegisterEffectTypes(platform::TypeRegistry& types) {
  types.Add<FlowFlash>("FlowFlash")
      .Field("FlowTex", &FlowFlash::FlowTex)
      .Field("FlowColor", &FlowFlash::FlowColor)
      .Field("FlowSpeed", &FlowFlash::FlowSpeed)
      .Field("FlashCubeTex", &FlowFlash::FlashCubeTex)
      .Field("FlashColor", &FlowFlash::FlashColor)
      .Field("FlashStrength", &FlowFlash::FlashStrength)
      .Field("RoundTime", &FlowFlash::RoundTime)
      .Field("UseLayer2", &FlowFlash::UseLayer2)
      .Field("FlashColor2", &FlowFlash::FlashColor2)
      .Field("FlashStrength2", &FlowFlash::FlashStrength2)
      .Field("CycleTime", &FlowFlash::CycleTime)
      .Field("StartTime2", &FlowFlash::StartTime2)
      .Field("RoundTime2", &FlowFlash::RoundTime2);
  types.Add<FlowFlashEffect, platform::Component>("FlowFlashEffect")
      .Saved("flash", &FlowFlashEffect::GetFlash, &FlowFlashEffect::Show)
      .Saved("EnableEffect", &FlowFlashEffect::IsEffectOn, &FlowFlashEffect::EnableEffect);
  types.Add<RenderTextureMaterialHelper, platform::Component>("RenderTextureMaterialHelper");
}

void graphics::AddEffectLooks() { platform::Looks::Add("Character", CharacterLook); }
