#include "hud/combat/x_introduce.h"
#include "hud/register_types.h"
#include "platform/script/binding.h"

void hud::RegisterBanners(platform::TypeRegistry& types) {
  types.Add<XIntroduce, XContainer>("XIntroduce")
      .Method("Stop", &XIntroduce::Stop)
      .Method("FadeOut", &XIntroduce::FadeOut);
  types.Add<XIntroduceBoss, XIntroduce>("XIntroduceBoss").Method("Play", &XIntroduceBoss::Play, "", "", "");
  types.Add<XIntroduceNormal, XIntroduce>("XIntroduceNormal").Method("Play", &XIntroduceNormal::Play, "", "");
}
