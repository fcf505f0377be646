#include "resource/delay/delayed_renderer_assembler.h"

#include <algorithm>
#include <utility>

#include "platform/scene/scene_object.h"
#include "resource/assembly/asset_assembler.h"
#include "resource/assembly/asset_creator.h"
#include "resource/loader/loader_names.h"

using namespace platform;

namespace {
struct Placeholder {
  std::vector<Ref<Material>> materials{nullptr};
};

// What all late renderers show until they have their materials. Scripts may destroy it, as they may any that
// they find on a renderer, and then there is a new one.
const std::vector<Ref<Material>>& GetPlaceholder() {
  std::vector<Ref<Material>>& materials = Singleton<Placeholder>().materials;
  if (!materials[0]) materials[0] = DelayedMaterial::CreatePlaceholder();
  return materials;
}

// Those that have been seen. They are asked for before there are any shaders.
struct SeenRenderers {
  std::vector<Ref<DelayedRendererAssembler>> waiting;
};

// Also true for copies of the placeholder, which somebody may have made to change its colour.
bool IsHidden(const Renderer& renderer) {
  const Ref<Material> shown = renderer.GetSharedMaterial();
  return !shown || shown->name == GetPlaceholder()[0]->name;
}

// An object may have several renderers, each with a component of its own.
Ref<DelayedRendererAssembler> FindFor(const SceneObject& object, const std::string& renderer) {
  for (const auto& late : object.GetAllInChildren<DelayedRendererAssembler>(true)) {
    if (&late->GetOwner() == &object && !late->tokens.empty() && late->tokens[0] == renderer) return late;
  }
  return nullptr;
}

bool HasLateMaterials(DelayedRendererAssembler::Tokens tokens) {
  return !tokens.empty() && std::ranges::any_of(tokens.subspan(1), LoaderNames::IsDescription);
}
}  // namespace

bool DelayedRendererAssembler::TakeOver(SceneObject& object, Tokens tokens) {
  Ref<DelayedRendererAssembler> late = FindFor(object, tokens[0]);
  if (!HasLateMaterials(tokens)) {
    DestroyNow(late);  // it came of another description
    return false;
  }
  if (!late) late = object.Add<DelayedRendererAssembler>();
  if (std::ranges::equal(late->tokens, tokens)) return true;
  late->tokens.assign(tokens.begin(), tokens.end());
  if (const Ref<Renderer> renderer = late->FindRenderer()) renderer->SetSharedMaterials(GetPlaceholder());
  return true;
}

void DelayedRendererAssembler::UpdateCheck() {
  std::vector<Ref<DelayedRendererAssembler>>& waiting = Singleton<SeenRenderers>().waiting;
  std::erase_if(waiting,
                [](const Ref<DelayedRendererAssembler>& renderer) { return !renderer || renderer->Check(); });
}

size_t DelayedRendererAssembler::CountWaiting() {
  return std::ranges::count_if(Singleton<SeenRenderers>().waiting, [](const auto& late) {
    const Ref<Renderer> renderer = late ? late->FindRenderer() : nullptr;
    return renderer && IsHidden(*renderer);
  });
}

// A copy of an object that has its materials keeps them.
void DelayedRendererAssembler::OnCreated() {
  const Ref<Renderer> renderer = FindRenderer();
  if (renderer && renderer->GetSharedMaterials().empty()) renderer->SetSharedMaterials(GetPlaceholder());
}

Ref<Renderer> DelayedRendererAssembler::FindRenderer() const {
  return tokens.empty() ? nullptr : GetOwner().Get(tokens[0]).As<Renderer>();
}

void DelayedRendererAssembler::Show() {
  if (std::exchange(showed, true) || !FindRenderer()) return;
  if (!HasLateMaterials(tokens))
    return AssetAssembler::Assemble(GetOwner(), AssetKeys::Instance().Renderer, tokens);
  for (const std::string& path : Tokens(tokens).subspan(1)) {
    const bool staysEmpty = path.empty() || path == AssetCreator::DefaultDiffuse;
    delayedMaterials.push_back(staysEmpty ? nullptr : AssetCreator::Instance().CreateDelayedMaterial(path));
  }
  Singleton<SeenRenderers>().waiting.emplace_back(*this);
}

// Whoever has given the renderer other materials meanwhile keeps them until he puts back what he found.
bool DelayedRendererAssembler::Check() {
  const auto isWaiting = [](const Ref<DelayedMaterial>& late) { return late && late->IsWaiting(); };
  if (!countdown.IsDue() || std::ranges::any_of(delayedMaterials, isWaiting)) return false;
  const Ref<Renderer> renderer = FindRenderer();
  if (!renderer) return true;
  std::vector<Ref<Material>> materials;
  for (const Ref<DelayedMaterial>& late : delayedMaterials)
    materials.push_back(late ? late->GetMaterial() : nullptr);
  if (IsHidden(*renderer)) renderer->SetSharedMaterials(materials);
  return renderer->GetSharedMaterials() == materials;
}
