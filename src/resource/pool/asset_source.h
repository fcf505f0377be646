#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/core/delegate.h"

// Loads assets and takes them back. Main thread only.
class AssetSource : public platform::Object {
 public:
  using Paths = std::vector<std::string>;
  using ObjectsAction = platform::Action<std::vector<platform::Ref<platform::Object>>>;

  // Each path costs a reference, also where its object is missing. The answer has an object or null for each
  // path. It comes in a later frame, or from previews inside the call. If nobody is there to hear the answer,
  // the source takes the references back by itself.
  virtual void GetObjects(const Paths& paths, const ObjectsAction& callback) = 0;
  // Takes one reference back. An empty path changes nothing.
  virtual void Release(std::string_view path) = 0;
};
