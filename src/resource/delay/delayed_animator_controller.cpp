/*
 * Reads a description into an override controller and a table of clips by name, then has the pool
 * load clips as they are asked for. PlayClip and LoadAllClips pick out the clips not yet requested
 * and give them to LoadClips, whose callback puts each one into the controller by ResetClip.
 */
#include "resource/delay/delayed_animator_controller.h"

#include <utility>

#include "resource/assembly/description_member.h"
#include "resource/assembly/loaded_asset.h"
#include "resource/loader/active_objects.h"

using namespace platform;

DelayedAnimatorController::DelayedAnimatorController(std::string_view physicalPath) {
  const Map& description = ActiveObjects::Instance().GetShadowJsonData(physicalPath);
  if (description.IsEmpty()) return;  // the log has told why
  try {
    Read(description);
  } catch (const Error& error) {
    EngineLog::Error(fmt::format("the description {} is damaged: {}", physicalPath, error.what()));
    return;
  }
  if (Shared().LoadAllWhenInit) LoadAllClips();
}

void DelayedAnimatorController::Read(const Map& description) {
  const auto base = DescriptionMember<std::string>(description, "controller");
  OrderedMap<std::string, Clip> read;
  for (const auto& clip : DescriptionMember<std::vector<std::vector<std::string>>>(description, "clipKeys")) {
    if (clip.size() != 2) throw Error("a clip has a name and a path");
    read.Set(clip[0], {clip[1]});
  }
  // The table is filled aside and moved in whole, so an entry that is no pair throws while there
  // is still no clip to request.
  clips = std::move(read);
  controller = OverrideController::Create(LoadedAsset<AnimatorController>(base));
  controller->name = base;
}

void DelayedAnimatorController::PlayClip(std::string_view name) {
  const Clip* clip = clips.Find(name);
  if (clip && !clip->isRequested) LoadClips({std::string(name)});
}

void DelayedAnimatorController::LoadAllClips() {
  std::vector<std::string> names;
  for (const auto& [name, clip] : clips) {
    if (!clip.isRequested) names.push_back(name);
  }
  if (!names.empty()) LoadClips(names);
}

void DelayedAnimatorController::LoadClips(const std::vector<std::string>& names) {
  ObjectPool::Paths paths;
  for (const std::string& name : names) {
    Clip& clip = *clips.Find(name);
    // Stays set even if the load brings nothing, so repeated calls of PlayClip ask for a clip
    // once.
    clip.isRequested = true;
    paths.push_back(clip.path);
  }
  // Holds its own copy of the names, since the caller's list may be gone when the load ends.
  const auto reset = [this, names] {
    for (const std::string& name : names) ResetClip(name);
  };
  ObjectPool::Instance().LoadAssetByPhysicalPath(paths, Action<>::Of(Ref<const Object>(*this), reset));
}

void DelayedAnimatorController::ResetClip(const std::string& name) {
  const Ref<AnimationClip> arrived = LoadedAsset<AnimationClip>(clips.Find(name)->path);
  controller->SetClip(name, arrived);
  // A clip that did not arrive leaves hasClip alone, so the next one can still be the first.
  if (!arrived || std::exchange(hasClip, true)) return;
  // With "idle", "run" and "jump", if "run" comes first it plays under all three names. When
  // "idle" comes, it replaces its own slot only.
  for (const auto& [other, clip] : clips) controller->SetClip(other, arrived);
}
