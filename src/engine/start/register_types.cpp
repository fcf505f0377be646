#include "engine/start/register_types.h"

#include "engine/start/boot/driver.h"
#include "engine/start/boot/loader_driver.h"
#include "engine/start/game/main.h"
#include "engine/start/script_runner.h"
#include "engine/start/world/engine_driver.h"
#include "platform/script/binding.h"

namespace engine {
namespace {
// The host tells of its voice chat, and nobody here listens.
void Ignore(EngineDriver&) {}
}  // namespace

void RegisterTypes(platform::TypeRegistry& types) {
  using platform::Component, platform::Object;
  types.Add<Driver, Component>("Driver").Saved("benchmarkGO", &Driver::benchmarkGO);
  types.Add<LoaderDriver, Component>("LoaderDriver")
      .Handler("Setup", &LoaderDriver::Setup)
      .Handler("LoadEngine", &LoaderDriver::LoadEngine)
      .Handler("LoadClient", &LoaderDriver::LoadClient);
  types.Add<EngineDriver, Component>("EngineDriver")
      .Handler("OnStartRecordOK", &EngineDriver::OnStartRecordOK)
      .Handler("OnStopRecordOK", &EngineDriver::OnStopRecordOK)
      .Handler("OnAstarEvent", &EngineDriver::OnAstarEvent)
      .Handler("VoiceVolume", Ignore)
      .Handler("StartTalk", Ignore)
      .Handler("TalkError", Ignore)
      .Handler("VoiceMessage", Ignore)
      .Handler("EndTalk", Ignore);
  types.Add<Main, Object>("Main");
  types.Add<ScriptRunner, Component>("ScriptRunner").Saved("script", &ScriptRunner::script);
}
}  // namespace engine
