#include "act/act_test.h"

#include "act/system/act_driver.h"
#include "act/system/act_layer_utils.h"

namespace act {
using namespace platform;

namespace {
ActTest::Loader& MakeSystem() {
  ACTLayerUtils::Init();
  const Ref<SceneObject> object = SceneObject::Create("ACTSystem");
  object->Persist();
  object->Add<ACTDriver>();
  auto loader = std::make_unique<ActTest::Loader>();
  ActTest::Loader& kept = *loader;
  const Ref<ACTSystemDriver> driver = object->Add<ACTSystemDriver>();
  driver->ObjectPool->SetAssetLoader(std::move(loader));
  driver->Logger = std::make_unique<ACTRunTimeLogger>();
  return kept;
}
}  // namespace

ActTest::ActTest() : loader(MakeSystem()) {}

void ActTest::Loader::GetObject(std::string_view path, const ACT_VOID_OBJ<Object>& callback) {
  const auto found = templates.find(path);
  callback(found == templates.end() ? nullptr : found->second);
}

void ActTest::Loader::GetObjects(Paths& paths, const ACT_VOID_OBJS<Object>& callback) {
  std::vector<Ref<Object>> objects;
  for (const std::string& path : paths)
    GetObject(path, ACT_VOID_OBJ<Object>::Unowned([&](Ref<Object> object) { objects.push_back(object); }));
  callback(objects);
}

void ActTest::Loader::GetGameObject(std::string_view path, const ACT_VOID_OBJ<SceneObject>& callback) {
  asked.emplace_back(path);
  if (isHeld) {
    waiting.emplace_back(path, callback);
  } else {
    callback(MakeCopy(path));
  }
}

void ActTest::Loader::GetGameObjects(Paths& paths, const ACT_VOID_OBJS<SceneObject>& callback) {
  std::vector<Ref<SceneObject>> objects;
  for (const std::string& path : paths) objects.push_back(MakeCopy(path));
  callback(objects);
}

void ActTest::Loader::Deliver() {
  for (const auto& [path, callback] : std::exchange(waiting, {})) callback(MakeCopy(path));
}

Ref<SceneObject> ActTest::Loader::MakeCopy(std::string_view path) {
  const auto found = templates.find(path);
  if (found == templates.end()) return nullptr;
  return made.emplace_back(SceneObject::Copy(*found->second));
}
}  // namespace act
