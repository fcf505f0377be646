/*
 * Marks a tree of objects as late, and later takes the marks off again. Mark gives the tag to
 * objects that have none and a DelayedMark to those with another tag. Complete undoes both on the
 * way down and does the assembling that late components still held back.
 */
#include "resource/delay/delayed_config.h"

#include "resource/assembly/asset_assembler.h"
#include "resource/delay/delayed_mark.h"
#include "resource/delay/delayed_renderer_assembler.h"
#include "resource/delay/delayed_terrain_assembler.h"

using namespace platform;

namespace {
void Mark(SceneObject& object, const std::string& tag) {
  if (object.tag.empty()) {
    object.tag = tag;
  } else if (!DelayedConfig::IsDelayed(object)) {
    // One mark at most is added here, and Complete takes off one.
    object.Add<DelayedMark>();
  }
  for (const Ref<SceneObject>& child : object.GetChildren()) Mark(*child, tag);
}

template <class Late> void AssembleNow(SceneObject& object, const std::string& key) {
  while (const Ref<Late> late = object.Get<Late>()) {
    // The tokens belong to the component, so they are taken out before it is destroyed. The loop
    // goes on because an object may have one such component for each renderer.
    const std::vector<std::string> tokens = std::move(late->tokens);
    DestroyNow(late);
    if (!tokens.empty()) RunLogged(object.GetName(), [&] { AssetAssembler::Assemble(object, key, tokens); });
  }
}

void Complete(SceneObject& object, const std::string& tag) {
  if (object.tag == tag) object.tag.clear();
  DestroyNow(object.Get<DelayedMark>());
  AssembleNow<DelayedRendererAssembler>(object, AssetKeys::Instance().Renderer);
  AssembleNow<DelayedTerrainAssembler>(object, AssetKeys::Instance().Terrain);
  for (const Ref<SceneObject>& child : object.GetChildren()) Complete(*child, tag);
}
}  // namespace

void DelayedConfig::SetDelayTag(SceneObject& object) {
  if (!IsDelayed(object)) Mark(object, Instance().TAG_DELAYED);
}

void DelayedConfig::EndDelay(SceneObject& object) {
  if (IsDelayed(object)) Complete(object, Instance().TAG_DELAYED);
}

bool DelayedConfig::IsDelayed(const SceneObject& object) {
  return object.tag == Instance().TAG_DELAYED || (!object.tag.empty() && object.Get<DelayedMark>());
}
