#include "hud/markers/x_map_path_point.h"
#include "hud/register_types.h"
#include "platform/script/binding.h"
#include "ui/widgets/hide_position.h"

void hud::RegisterMapDots(platform::TypeRegistry& types) {
  types.Add<XMapPathPoint, XContainer>("XMapPathPoint")
      .Constant("HIDE_POSITION", ui::HidePosition)
      .Method("SetBasicPara", &XMapPathPoint::SetBasicPara)
      .Method("FindPath", &XMapPathPoint::FindPath)
      .Method("ShowPath", &XMapPathPoint::ShowPath)
      .Method("ShowPaths", &XMapPathPoint::ShowPaths)
      .Method("RemoveAllPathPoint", &XMapPathPoint::RemoveAllPathPoint);
}
