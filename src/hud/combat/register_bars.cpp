#include "hud/combat/x_auto_combat.h"
#include "hud/combat/x_hp_bar.h"
#include "hud/combat/x_low_hp_container.h"
#include "hud/register_types.h"
#include "platform/script/binding.h"

void hud::RegisterBars(platform::TypeRegistry& types) {
  types.Add<XHPBar, XContainer>("XHPBar")
      .Method("AddHPListener", &XHPBar::AddHPListener)
      .Method("RemoveHPListener", &XHPBar::RemoveHPListener)
      .Method("OnHPChange", &XHPBar::OnHPChange);
  types.Add<XLowHPContainer, XContainer>("XLowHPContainer");
  types.Add<XAutoCombat, platform::Component>("XAutoCombat")
      .Method("StartAnimation", &XAutoCombat::StartAnimation)
      .Method("SetDD", &XAutoCombat::SetDD)
      .Field("IsTweening", &XAutoCombat::isTweening)
      .Property("_textDict", &XAutoCombat::GetCharacters, &XAutoCombat::SetCharacters);
}
