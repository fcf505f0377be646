#include "resource/assembly/prefab_bridge.h"

#include "platform/types/conversion.h"
#include "resource/assembly/asset_assembler.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
void Recover(SceneObject& node, int& index, const Map& settings) {
  const std::vector<Ref<SceneObject>> children = node.GetChildren();
  if (const Value* entries = settings.Find(std::to_string(index))) {
    for (const auto& entry : entries->As<List>()) {
      const auto words = FromValue<std::vector<std::string>>(entry);
      if (!words || words->empty()) throw Error("{}: an entry is a list of texts", node.GetName());
      AssetAssembler::Parse(node, words->front(), AssetAssembler::Tokens(*words).subspan(1));
    }
  }
  for (const Ref<SceneObject>& child : children) Recover(*child, ++index, settings);
}
}  // namespace

void PrefabBridge::RecoverGameObject(SceneObject& root, const Map& settings) {
  int index = 0;
  Recover(root, index, settings);
}

void PrefabBridge::OnCreated() {
  if (physicalPath.empty()) return EngineLog::Error("PrefabBridge:Awake:" + GetOwner().GetName());
  const Value* settings = ObjectPool::Instance().GetShadowJsonData(physicalPath).Find("settings");
  if (settings) RecoverGameObject(GetOwner(), settings->As<Map>());
}
