/*
 * Builds materials, override controllers and templates from their descriptions, and keeps the
 * delayed ones that users of one description share. Materials come from a cache with one prototype
 * for each shader key: CreateMaterial copies the prototype, and then the properties of the
 * description are set on the copy. A template is not built but taken from the loaded assets, and
 * PrefabBridge fills it now or in each copy. Delayed materials and controllers are in maps by
 * physical path, where they stay until ForgetDelayed or the clearing removes them.
 */
#include "resource/assembly/asset_creator.h"

#include <utility>

#include "platform/animation/override_controller.h"
#include "resource/assembly/description_member.h"
#include "resource/assembly/loaded_asset.h"
#include "resource/assembly/material_properties.h"
#include "resource/assembly/prefab_bridge.h"
#include "resource/delay/delayed_config.h"
#include "resource/loader/active_objects.h"
#include "resource/reskin/ios_vest_setting.h"
#include "resource/shaders/editor_shader.h"

using namespace platform;

namespace {
constexpr std::string_view DiffuseShader = "Shader$Diffuse.u";
constexpr std::string_view ParticleShader = "Shader$Quarn/VORN2/Particles/VORN2_ParticlesBlend43.u";

// The asset, filled. If that fails, nothing stays behind.
template <class T, class Fill> Ref<T> Filled(Ref<T> asset, Fill fill) {
  try {
    fill(*asset);
    return asset;
  } catch (...) {
    DestroyNow(asset);
    throw;
  }
}

// Puts no assets into the template. It only notes the path, by which the PrefabBridge of a copy
// finds the description when it assembles.
void AssembleEachCopy(SceneObject& model, std::string_view physicalPath) {
  model.GetOrAdd<PrefabBridge>()->physicalPath = physicalPath;  // a template may have been described before
}

// The one of that description, made when it is first needed.
template <class Map> auto& Share(Map& shared, std::string_view physicalPath) {
  // The maps compare with std::less<>, so the lookup needs no std::string, and one is made only
  // for a new entry.
  const auto known = shared.find(physicalPath);
  if (known != shared.end()) return *known->second;
  using Made = typename Map::mapped_type::element_type;
  return *shared.emplace(physicalPath, std::make_unique<Made>(physicalPath)).first->second;
}

void Forget(auto& shared, std::string_view physicalPath) {
  // Erasing by iterator and not by key, since std::map takes other key types in erase only from
  // C++23 on. The map owns the object, so it ends here.
  if (const auto known = shared.find(physicalPath); known != shared.end()) shared.erase(known);
}

void ClearUnused(auto& shared) {
  // An entry lives as long as ActiveObjects contains its path, so a clearing removes only what has
  // left there before.
  std::erase_if(shared, [](const auto& known) { return !ActiveObjects::Instance().Contains(known.first); });
}
}  // namespace

Ref<Material> AssetCreator::GetDefaultDiffuseMaterial() {
  if (!defaultDiffuseMaterial) defaultDiffuseMaterial = CreateMaterial(DefaultDiffuse, DiffuseShader);
  return defaultDiffuseMaterial;
}

Ref<Material> AssetCreator::GetDefaultParticleMaterial() {
  if (!defaultParticleMaterial) {
    defaultParticleMaterial = CreateMaterial(DefaultParticle, ParticleShader);
    // The texture is set on this copy and not on the prototype, so other materials with the
    // particle shader do not get it.
    defaultParticleMaterial->SetTexture("_MainTex", ActiveObjects::Instance().GetDefaultParticleTexture());
  }
  return defaultParticleMaterial;
}

Ref<Shader> AssetCreator::GetShader(std::string_view shaderKey) {
  const Ref<Shader> shader = ActiveObjects::Instance().GetActiveShader(shaderKey);
  if (!shader) {
    EngineLog::Error(fmt::format("can't not find shader:{}", shaderKey));
    return nullptr;
  }
  // A built-in shader that matches the loaded one is preferred to it.
  const Ref<Shader> builtIn = FindEditorShader(*shader);
  return builtIn ? builtIn : shader;
}

void AssetCreator::PrepareMaterials(const std::vector<std::string>& shaderKeys) {
  for (const std::string& key : shaderKeys) {
    // If the shader is not loaded, a prototype from before stays in use.
    if (const Ref<Shader> shader = GetShader(key)) SetPrototype(key, shader);
  }
}

Ref<Material> AssetCreator::SetPrototype(std::string_view shaderKey, Ref<Shader> shader) {
  const Ref<Material> prototype = Material::Create(shader);
  // The former prototype may go because materials are copies of it. It is destroyed only after the
  // new one has been made.
  if (const Ref<Material>* former = prototypes.Find(shaderKey)) DestroyNow(*former);
  prototypes.Set(shaderKey, prototype);
  return prototype;
}

Ref<Material> AssetCreator::CreateMaterial(std::string_view name, std::string_view shaderKey) {
  const Ref<Material>* known = prototypes.Find(shaderKey);
  Ref<Material> prototype = known ? *known : nullptr;
  // A prototype can be known and yet be without its shader. Copies of it would have none either,
  // so it is made anew.
  if (!prototype || !prototype->shader) {
    const Ref<Shader> shader = GetShader(shaderKey);
    // The plain shader is stored under the key that was asked for. Later materials of that key are
    // then plain, too, until PrepareMaterials finds the real shader and replaces the prototype.
    prototype = SetPrototype(shaderKey, shader ? shader : GetShader(DiffuseShader));
  }
  const Ref<Material> material = Material::Copy(*prototype);
  material->name = name;
  return material;
}

Ref<Material> AssetCreator::CreateMaterial(const Map& description, std::string_view name) {
  // Read before the material is made, so a description without a proper list leaves nothing to
  // destroy.
  const auto properties =
      DescriptionMember<std::vector<std::vector<std::string>>>(description, "propertyList");
  return Filled(CreateMaterial(name, DescriptionMember<std::string>(description, "shader")),
                [&](Material& material) {
                  for (const std::vector<std::string>& property : properties)
                    SetMaterialProperty(material, property);
                  // Comes after the loop, so it sees the material with all its properties set.
                  IOSVestSetting::Instance().OnCreateMaterial(material);
                });
}

Ref<AnimatorController> AssetCreator::CreateAnimatorController(const Map& description) {
  const auto clips = DescriptionMember<std::vector<std::vector<std::string>>>(description, "clipKeys");
  const auto base =
      LoadedAsset<AnimatorController>(DescriptionMember<std::string>(description, "controller"));
  return Filled(OverrideController::Create(base), [&](OverrideController& controller) {
    for (const std::vector<std::string>& clip : clips) {
      // A clip reads {"Run", "path of the clip"}: the name in the base controller's terms first,
      // then what replaces it.
      if (clip.size() != 2) throw Error("a clip has a name and a path");
      controller.SetClip(clip[0], LoadedAsset<AnimationClip>(clip[1]));
    }
  });
}

Ref<SceneObject> AssetCreator::CreateGameObject(const Map& description, std::string_view physicalPath,
                                                bool delay) {
  const auto path = DescriptionMember<std::string>(description, "prefab");
  const Ref<SceneObject> model = LoadedAsset<SceneObject>(path);
  if (!model) {
    EngineLog::Error("CreateGameObject ERROR :" + path);
    return nullptr;
  }
  // The mark must be there before the assets are put back, because AssetAssembler::Parse asks for
  // it when it decides what to leave for later.
  if (delay) DelayedConfig::SetDelayTag(*model);
  const Value* assembleOnInst = description.Find("assembleOnInst");
  RunLogged("CreateGameObject Error: " + model->GetName(), [&] {
    // A description without this member is treated like one that says false: the template itself
    // gets the assets, once.
    if (assembleOnInst && assembleOnInst->As<bool>()) {
      AssembleEachCopy(*model, physicalPath);
    } else {
      PrefabBridge::RecoverGameObject(*model, description);
    }
  });
  return model;
}

Ref<DelayedMaterial> AssetCreator::CreateDelayedMaterial(std::string_view physicalPath) {
  return Share(delayedMaterials, physicalPath);
}

Ref<DelayedAnimatorController> AssetCreator::CreateDelayAnimatorController(std::string_view physicalPath) {
  return Share(delayAnimatorControllers, physicalPath);
}

void AssetCreator::FullAllDelayControllers() {
  // The flag is for controllers that are made from now on, and the loop for those that exist
  // already.
  DelayedAnimatorController::Shared().LoadAllWhenInit = true;
  for (const auto& [path, controller] : delayAnimatorControllers) controller->LoadAllClips();
}

void AssetCreator::ForgetDelayed(std::string_view physicalPath) {
  Forget(delayedMaterials, physicalPath);
  Forget(delayAnimatorControllers, physicalPath);
}

void AssetCreator::OnDeleteZeroReferrencedAsset() {
  ClearUnused(delayedMaterials);
  DelayedAnimatorController::Shared().LoadAllWhenInit = false;
  ClearUnused(delayAnimatorControllers);
}
