/*
 * Puts the assets of a whole tree of objects back from the "settings" of its description. Recover
 * walks the tree and hands each entry to AssetAssembler::Parse. This happens at once for a
 * template, or through Assemble for an object that knows only its physical path.
 */
#include "resource/assembly/prefab_bridge.h"

#include "platform/scene/scene_object.h"
#include "platform/types/conversion.h"
#include "resource/loader/active_objects.h"

using namespace platform;

namespace {
using Entry = std::vector<std::string>;  // the assembler's key, and then its tokens

void Recover(SceneObject& node, int& number, const Map& settings) {
  // The list is taken before any entry is assembled, so changes that this makes to the children do
  // not shift the numbers.
  const std::vector<Ref<SceneObject>> children = node.GetChildren();
  if (const Value* stored = settings.Find(std::to_string(number))) {
    const auto entries = FromValue<std::vector<Entry>>(*stored);
    if (!entries) throw Error("{}: its settings are no lists of texts", node.GetName());
    for (const Entry& entry : *entries) {
      if (entry.empty()) throw Error("{}: an entry is empty", node.GetName());
      AssetAssembler::Parse(node, entry[0], AssetAssembler::Tokens(entry).subspan(1));
    }
  }
  // The number is shared by the whole walk and counts parents before children: the root is 0, its
  // first child 1, a child of that 2, and the root's second child 3.
  for (const Ref<SceneObject>& child : children) Recover(*child, ++number, settings);
}
}  // namespace

void PrefabBridge::RecoverGameObject(SceneObject& root, const Map& description) {
  const Value* settings = description.Find("settings");
  if (!settings || !settings->GetIf<Map>()) throw Error("the description has no settings");
  int number = 0;
  Recover(root, number, *settings->GetIf<Map>());
}

void PrefabBridge::Assemble() {
  if (physicalPath.empty()) return EngineLog::Error("PrefabBridge:Awake:" + GetOwner().GetName());
  const Map& description = ActiveObjects::Instance().GetShadowJsonData(physicalPath);
  if (!description.IsEmpty()) RecoverGameObject(GetOwner(), description);
}
