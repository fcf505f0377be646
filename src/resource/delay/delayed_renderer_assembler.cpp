#include "resource/delay/delayed_renderer_assembler.h"

#include <algorithm>
#include <utility>

#include "platform/render/renderer.h"
#include "platform/scene/scene_object.h"
#include "resource/assembly/asset_assembler.h"
#include "resource/assembly/asset_creator.h"

using namespace platform;

namespace {
// What all late renderers share.
struct LateRenderers {
  const std::vector<Ref<Material>> placeholders{DelayedMaterial::CreatePlaceholder()};
  std::vector<Ref<DelayedRendererAssembler>> waiting;  // those that have been seen
};

bool IsLate(std::string_view path) {
  return !path.empty() && path != AssetCreator::DefaultDiffuse && path != AssetCreator::DefaultParticle;
}
}  // namespace

bool DelayedRendererAssembler::HasLateMaterials(std::span<const std::string> tokens) {
  return !tokens.empty() && std::ranges::any_of(tokens.subspan(1), IsLate);
}

void DelayedRendererAssembler::UpdateCheck() {
  std::vector<Ref<DelayedRendererAssembler>>& waiting = Singleton<LateRenderers>().waiting;
  std::erase_if(waiting,
                [](const Ref<DelayedRendererAssembler>& renderer) { return !renderer || renderer->Check(); });
}

size_t DelayedRendererAssembler::CountWaiting() { return Singleton<LateRenderers>().waiting.size(); }

void DelayedRendererAssembler::OnCreated() {
  if (const Ref<Renderer> renderer = GetOwner().Get<Renderer>())
    renderer->SetSharedMaterials(Singleton<LateRenderers>().placeholders);
}

void DelayedRendererAssembler::Show() {
  if (std::exchange(showed, true) || tokens.empty() || !GetOwner().Get(tokens[0]).As<Renderer>()) return;
  if (!HasLateMaterials(tokens))
    return AssetAssembler::Assemble(GetOwner(), AssetKeys::Instance().Renderer, tokens);
  for (const std::string& path : std::span(tokens).subspan(1))
    delayedMaterials.push_back(IsLate(path) ? AssetCreator::Instance().CreateDelayedMaterial(path) : nullptr);
  Singleton<LateRenderers>().waiting.emplace_back(*this);
}

// The slot of the default diffuse material stays empty here.
bool DelayedRendererAssembler::Check() {
  const auto isWaiting = [](const Ref<DelayedMaterial>& late) { return late && late->IsWaiting(); };
  if (!countdown.IsDue() || std::ranges::any_of(delayedMaterials, isWaiting)) return false;
  std::vector<Ref<Material>> materials;
  for (size_t i = 0; i < delayedMaterials.size(); ++i) {
    const bool isParticle = tokens[i + 1] == AssetCreator::DefaultParticle;
    materials.push_back(isParticle            ? AssetCreator::Instance().GetDefaultParticleMaterial()
                        : delayedMaterials[i] ? delayedMaterials[i]->material
                                              : nullptr);
  }
  if (const Ref<Renderer> renderer = GetOwner().Get(tokens[0]).As<Renderer>())
    renderer->SetSharedMaterials(std::move(materials));
  return true;
}
