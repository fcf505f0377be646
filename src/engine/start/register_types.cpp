#include "engine/start/register_types.h"

#include "engine/start/driver.h"
#include "engine/start/loader_driver.h"
#include "engine/start/main.h"
#include "engine/start/script_runner.h"
#include "platform/script/binding.h"

namespace engine {
void RegisterTypes(platform::TypeRegistry& types) {
  using platform::Component, platform::Object;
  types.Add<Driver, Component>("Driver").Saved("benchmarkGO", &Driver::benchmarkGO);
  types.Add<LoaderDriver, Component>("LoaderDriver")
      .Handler("Setup", &LoaderDriver::Setup)
      .Handler("LoadEngine", &LoaderDriver::LoadEngine);
  types.Add<Main, Object>("Main");
  types.Add<ScriptRunner, Component>("ScriptRunner").Saved("script", &ScriptRunner::script);
}
}  // namespace engine
