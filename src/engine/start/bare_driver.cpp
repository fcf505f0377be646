#include "engine/start/bare_driver.h"

#include "config/tables/xml_data_runtime_loader.h"
#include "config/tables/xml_manager.h"
#include "foundation/http/http_wrappr.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "foundation/text/default_language.h"
#include "foundation/time/timer_drivers.h"
#include "platform/files/folders.h"
#include "platform/scene/scene_object.h"

namespace engine {
using namespace platform;

Ref<BareDriver> BareDriver::Create() {
  a10001::LoadLocal();
  DefaultLanguage::LoadLocal();
  SystemConfig::Instance().ResPath = Folders::Instance().application + "/files/";
  XMLManager::Instance().dataLoader = std::make_shared<XMLDataRuntimeLoader>();

  const Ref<SceneObject> object = SceneObject::Create("Driver");
  object->Persist();
  const Ref<BareDriver> driver = object->Add<BareDriver>();
  foundation::DriverHost::Attach(*driver);
  HttpWrappr::Install(*driver);
  object->Add<TimerHeapDriver>();
  object->Add<FrameTimerHeapDriver>();
  return driver;
}

void BareDriver::OnFrame() { EnginePropUtils::Instance().CopyClocks(); }
}  // namespace engine
