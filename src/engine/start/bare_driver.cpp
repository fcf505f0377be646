#include "engine/start/bare_driver.h"

#include "foundation/system/driver_host.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/time/timer_drivers.h"
#include "platform/scene/scene_object.h"

namespace engine {
using namespace platform;

Ref<BareDriver> BareDriver::Create() {
  const Ref<SceneObject> object = SceneObject::Create("Driver");
  object->Persist();
  const Ref<BareDriver> driver = object->Add<BareDriver>();
  foundation::DriverHost::Attach(*driver);
  object->Add<TimerHeapDriver>();
  object->Add<FrameTimerHeapDriver>();
  return driver;
}

void BareDriver::OnFrame() { EnginePropUtils::Instance().CopyClocks(); }
}  // namespace engine
