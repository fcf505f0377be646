#pragma once

#include <fmt/format.h>

#include <string_view>

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "engine/start/bare_driver.h"
#include "platform/assets/bundle.h"
#include "platform/files/folders.h"
#include "support/world.h"

namespace bench {
// The action system, and people of the content.
struct People {
  template <class T> using Ref = platform::Ref<T>;
  using SceneObject = platform::SceneObject;
  static constexpr int32_t Record = 1;

  People() {
    engine::BareDriver::Create();
    ACTLayerUtils::Init();
    SceneObject::Create("system")->Add<ACTSystemDriver>();
  }

  Ref<SceneObject> MakeModel() const {
    const Ref<SceneObject> model = SceneObject::Copy(*person);
    model->Get<platform::Animator>()->SetController(controller);
    return model;
  }
  static Ref<ACTActor> MakeActor(Ref<SceneObject> model) {
    return ACTSystemDriver::actorManager().CreateActor(*model, Record);
  }

  const World world;
  const Ref<SceneObject> person = Load("characters$avatar$101$101.prefab").As<SceneObject>();
  const Ref<platform::AnimatorController> controller =
      Load("controllers$character.base.controller").As<platform::AnimatorController>();

 private:
  static Ref<platform::Object> Load(std::string_view asset) {
    const std::string& content = platform::Folders::Instance().application;
    return platform::Bundle::FromFile(fmt::format("{}/files/Resources/{}.u", content, asset))->GetMain();
  }
};
}  // namespace bench
