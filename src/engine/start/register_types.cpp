#include "engine/start/register_types.h"

#include "engine/start/script_runner.h"
#include "platform/script/binding.h"

namespace engine {
void RegisterTypes(platform::TypeRegistry& types) {
  types.Add<ScriptRunner, platform::Component>("ScriptRunner").Saved("script", &ScriptRunner::script);
}
}  // namespace engine
