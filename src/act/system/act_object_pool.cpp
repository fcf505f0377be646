#include "act/system/act_object_pool.h"

#include "act/system/act_simple_loader.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"

using namespace platform;

namespace {
struct HiddenNames : foundation::Names<HiddenNames> {
  const std::string ACTObjectPool = Text(8);
};
}  // namespace

ACTObjectPool::ACTObjectPool(SceneObject& home) : loader(std::make_unique<ACTSimpleLoader>()) {
  const std::string& name = HiddenNames::Instance().ACTObjectPool;
  hidden = home.FindChild(name);
  if (!hidden) hidden = SceneObject::Create(name, home);
}

void ACTObjectPool::CreateGameObject(std::string_view strPath, const Taker& taker) {
  if (strPath.empty()) return taker(nullptr);
  std::string path = loader->GetResMapping(strPath);
  if (Shared().NotLoadResources.contains(path)) path = ReplacementRes;

  Stock& stock = stocks[path];
  stock.lastUse = EnginePropUtils::Now();
  if (const AssetObject idle = FindIdle(stock)) {
    Lend(*idle);
    return taker(idle);
  }
  const auto take = [this, path, taker](Ref<SceneObject> object) {
    const AssetObject made = Add(path, object);
    if (made && taker) Lend(*made);
    taker(made);
  };
  loader->GetGameObject(path, ACT_VOID_OBJ<SceneObject>::Of(Ref(this), take));
}

void ACTObjectPool::ReleaseGameObject(const AssetObject& assetObject) {
  if (assetObject->gameObject) return Park(*assetObject);
  const auto stock = stocks.find(assetObject->path);
  if (stock != stocks.end()) std::erase(stock->second.objects, assetObject);
}

void ACTObjectPool::ClearPool() {
  stocks.clear();
  if (!hidden) return;
  for (const Ref<SceneObject>& object : hidden->GetChildren()) Destroy(object);
}

void ACTObjectPool::ClearObject(std::string_view path) {
  const auto stock = stocks.find(path);
  if (stock == stocks.end()) return;
  for (const AssetObject& assetObject : stock->second.objects) Destroy(assetObject->gameObject);
  stocks.erase(stock);
}

void ACTObjectPool::UnloadUnusedAssets() {
  std::vector<std::string> unused;
  for (const auto& [path, stock] : stocks) {
    if (EnginePropUtils::Now() - stock.lastUse > USE_TIMEOUT) unused.push_back(path);
  }
  for (const std::string& path : unused) ClearObject(path);
}

// Of several idle objects the youngest is taken.
ACTObjectPool::AssetObject ACTObjectPool::FindIdle(Stock& stock) {
  std::erase_if(stock.objects, [](const AssetObject& known) { return !known->gameObject; });
  const auto idle = std::find_if(stock.objects.rbegin(), stock.objects.rend(),
                                 [](const AssetObject& known) { return !known->isUsed; });
  return idle == stock.objects.rend() ? nullptr : *idle;
}

void ACTObjectPool::Lend(ACTAssetObject& assetObject) {
  assetObject.isUsed = true;
  assetObject.gameObject->SetParent(nullptr, Keep::Local);
  assetObject.gameObject->GetTransform().SetLocalPlacement({{}, {}, assetObject.scale});
  for (const auto& [object, layer, isActive] : assetObject.nodes) {
    if (!object) continue;
    object->SetLayer(layer);
    object->SetActive(isActive);
  }
  for (const auto& [renderer, order] : assetObject.sortingOrders) {
    if (renderer) renderer->sortingOrder = order;
  }
}

// If the hidden object was destroyed, objects stay where they are.
void ACTObjectPool::Park(ACTAssetObject& assetObject) const {
  if (!hidden) return;
  SceneObject& object = *assetObject.gameObject;
  object.SetActive(false);
  object.SetParent(hidden, Keep::Local);
  assetObject.isUsed = object.GetParent() != hidden;  // an object that is being destroyed has not moved
}

ACTObjectPool::AssetObject ACTObjectPool::Add(const std::string& path, Ref<SceneObject> object) {
  if (!object) return nullptr;
  const auto made = std::make_shared<ACTAssetObject>();
  made->path = path;
  made->gameObject = object;
  Park(*made);
  made->scale = object->GetTransform().GetLocalScale();
  for (const Ref<Transform>& transform : object->GetAllInChildren<Transform>(true)) {
    SceneObject& node = transform->GetOwner();
    made->nodes.push_back({node, node.GetLayer(), node.IsActive()});
  }
  for (const Ref<Renderer>& renderer : object->GetAllInChildren<Renderer>(true))
    made->sortingOrders.emplace_back(renderer, renderer->sortingOrder);
  Stock& stock = stocks[path];
  stock.lastUse = EnginePropUtils::Now();  // `ClearPool` may have forgotten the request
  stock.objects.push_back(made);
  return made;
}
