#pragma once

#include <memory>
#include <utility>

#include "platform/core/object.h"
#include "platform/core/singleton.h"

namespace foundation {
// The base of a class of which start-up makes the one object that everybody uses, since first use could not
// know how.
//   ConfirmBox::Install(dialog);  …  ConfirmBox::Instance()->Close();
template <class T, class Base = platform::Object> class Installed : public Base {
 public:
  using Base::Base;

  // Makes the object, which lives to the end of the world or until another takes its place.
  template <class... Args> static T& Install(Args&&... arguments) {
    auto made = std::make_unique<T>(std::forward<Args>(arguments)...);
    std::swap(made, Place());
    if (made) platform::Retire(std::move(made));
    return *Place();
  }

  // Null until it is installed.
  static platform::Ref<T> Instance() { return Place().get(); }

 private:
  static std::unique_ptr<T>& Place() { return platform::Singleton<std::unique_ptr<T>>(); }
};
}  // namespace foundation
