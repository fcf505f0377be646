#pragma once

namespace platform {
// The one object of a service, however its class gives it: by `Instance` or `GetInstance`, as a reference, a
// pointer or a `Ref`.
template <class Service> auto& InstanceOf() {
  if constexpr (requires { *Service::Instance(); }) {
    return *Service::Instance();
  } else if constexpr (requires { Service::Instance(); }) {
    return Service::Instance();
  } else {
    return Service::GetInstance();
  }
}
}  // namespace platform
