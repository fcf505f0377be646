#include "hud/markers/entity_marker.h"
#include "hud/register_types.h"
#include "platform/script/binding.h"

void hud::RegisterMarkers(platform::TypeRegistry& types) {
  types.Add<WorldMarker, XContainer>("WorldMarker")
      .Constant("HIDE_POSITION", WorldMarker::HIDE_POSITION)
      .Method("Show", &WorldMarker::Show)
      .Method("Hide", &WorldMarker::Hide);
  types.Add<PosBubbleDialog, WorldMarker>("PosBubbleDialog");
  types.Add<PosPointingArrow, WorldMarker>("PosPointingArrow");
  types.Add<EntityBubbleDialog, PosBubbleDialog>("EntityBubbleDialog")
      .Method("Show", [](EntityBubbleDialog& bubble, uint32_t id, float height) { bubble.Show(id, height); });
  types.Add<EntityPointingArrow, PosPointingArrow>("EntityPointingArrow")
      .Method("Show", [](EntityPointingArrow& arrow, uint32_t id, float height) { arrow.Show(id, height); });
}
