#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "act/system/act_system_driver.h"
#include "support/game_test.h"

namespace act {
// The action system with records and templates of the test's own. It is stepped in each frame.
class ActTest : public test::GameTest {
 public:
  using SceneObject = platform::SceneObject;
  template <class T> using Ref = platform::Ref<T>;

  // Gives copies of the test's templates, and null for other paths.
  class Loader final : public IACTAssetLoader {
   public:
    void GetObject(std::string_view path, const ACT_VOID_OBJ<platform::Object>& callback) override;
    void GetObjects(Paths& paths, const ACT_VOID_OBJS<platform::Object>& callback) override;
    void GetGameObject(std::string_view path, const ACT_VOID_OBJ<SceneObject>& callback) override;
    void GetGameObjects(Paths& paths, const ACT_VOID_OBJS<SceneObject>& callback) override;
    void PreloadAsset(Paths& /*paths*/, const ACT_VOID& callback) override { callback(); }
    void ReleaseAsset(std::string_view /*path*/) override {}
    void ReleaseAssets(const Paths& /*paths*/) override {}
    std::string GetResMapping(std::string_view resourceName) override { return std::string(resourceName); }
    Paths GetResMappings(Paths& resourceNames) override { return resourceNames; }

    // Answers what has been asked for while `isHeld` was on.
    void Deliver();

    std::map<std::string, Ref<SceneObject>, std::less<>> templates;
    std::vector<std::string> asked;  // the paths of all new objects that were asked for
    std::vector<Ref<SceneObject>> made;
    bool isHeld = false;

   private:
    Ref<SceneObject> MakeCopy(std::string_view path);

    std::vector<std::pair<std::string, ACT_VOID_OBJ<SceneObject>>> waiting;
  };

 protected:
  ActTest();

  static ACTSystemDriver& Driver() { return *ACTSystemDriver::GetInstance(); }

  Loader& loader;  // of the pool of effects' objects
};
}  // namespace act
