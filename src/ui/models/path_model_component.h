#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "ui/models/model_container.h"

// Shows whatever model lies at an asset path.
class PathModelComponent : public ui::ModelContainer {
 public:
  using Shown = platform::Action<Ref<platform::SceneObject>>;

  PathModelComponent() : PathModelComponent(Rules()) {}

  // Shows that model once it is there, and then calls back. The one before stays until then, and for good if
  // the new one can't be loaded, or if there is no path. Only in the latter case the callback gets null; it
  // hears nothing of a model that has failed, or that comes after a newer wish.
  void LoadModel(std::optional<std::string_view> modelPath, const Shown& callback = {});
  // Destroys the model, and shows none that is still loading.
  virtual void ClearModelGameObject() { Clear(); }
  // For the models that come from now on.
  void SetStartSetting(Vector3 position, Vector3 euler, int32_t scale);

 protected:
  explicit PathModelComponent(const Rules& rules) : ModelContainer(rules) {}

 private:
  Setting setting;
};
