#include "foundation/system/driver_host.h"

namespace foundation {
namespace {
using namespace platform;

struct Attached {
  Ref<Component> host;
};

Component& Host() {
  const Ref<Component> host = Singleton<Attached>().host;
  if (!host) throw Error("there is no driver: it is not attached yet, or gone");
  return *host;
}
}  // namespace

void DriverHost::Attach(Component& host) { Singleton<Attached>().host = host; }

RoutineHandle DriverHost::Start(Routine<> routine) { return Host().Start(std::move(routine)); }

SceneObject& DriverHost::GetObject() { return Host().GetOwner(); }
}  // namespace foundation
