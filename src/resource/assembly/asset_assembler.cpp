/*
 * Puts the assets that tokens name back into the components of an object. A key leads through
 * AssemblerTable to a row of Assemblers, and FindAssembler checks the number of tokens against
 * that row before the object is touched. Then either the row's defer function leaves the tokens to
 * late loading, or its assemble function runs at once. The assemble functions get assets through
 * LoadedAsset, which gives null for what is not there, and each decides whether null is stored,
 * skipped or logged. Meshes inside a model are found by path through HostIn, and for MeshRenderer
 * and MeshCollider also by name through SearchMesh.
 */
#include "resource/assembly/asset_assembler.h"

#include "foundation/text/text_utils.h"
#include "foundation/text/value_parsers.h"
#include "platform/animation/animator.h"
#include "platform/animation/legacy_animation.h"
#include "platform/animation/override_controller.h"
#include "platform/controls/selectable.h"
#include "platform/data/parse_integer.h"
#include "platform/physics/mesh_collider.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/particle_renderer.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/render/terrain.h"
#include "resource/assembly/lightmap_uv_assembler.h"
#include "resource/assembly/loaded_asset.h"
#include "resource/delay/delayed_config.h"
#include "resource/delay/delayed_renderer_assembler.h"
#include "resource/delay/delayed_terrain_assembler.h"
#include "resource/pool/animator_proxy.h"

using namespace platform;

namespace {
using Tokens = AssetAssembler::Tokens;

// Null stands both for a texture that is not loaded and for one of another kind.
Ref<Texture> FlatTexture(std::string_view path) {
  const Ref<Texture> texture = LoadedAsset<Texture>(path);
  return texture && texture->kind == TextureKind::Flat ? texture : nullptr;
}

float ToFloat(std::string_view text) { return CommonUtils::GetValue<float>(text); }

Vector2 GetVector2(std::string_view token) {
  const std::vector<std::string_view> parts = foundation::Split(token, ',');
  // "2,0.5" gives x 2 and y 0.5, while "2" and "2,0.5,1" raise.
  if (parts.size() != 2) throw Error("{:?} is no pair of numbers", token);
  return {ToFloat(parts[0]), ToFloat(parts[1])};
}

// The tokens are a controller and the model with the avatar.
void AssembleAnimator(SceneObject& object, Tokens tokens) {
  const Ref<Animator> animator = object.Get<Animator>();
  if (!animator) return;
  if (!object.Get<AnimatorProxy>()) object.Add<AnimatorProxy>();
  // An empty token keeps the controller that the animator has. A path under which no such
  // controller is loaded sets null.
  if (!tokens[0].empty()) animator->SetController(LoadedAsset<OverrideController>(tokens[0]));
  if (const Ref<SceneObject> model = LoadedAsset<SceneObject>(tokens[1])) {
    const Ref<Animator> other = model->Get<Animator>();
    // A loaded model without an animator clears the avatar. If the model is not loaded, the avatar
    // stays as it was.
    animator->avatar = other ? other->avatar : nullptr;
  }
}

// The tokens are a clip and the culling type.
void AssembleAnimation(SceneObject& object, Tokens tokens) {
  const Ref<LegacyAnimation> animation = object.Get<LegacyAnimation>();
  const Ref<AnimationClip> clip = animation ? LoadedAsset<AnimationClip>(tokens[0]) : nullptr;
  if (!clip) return;
  // Clips are compared by name, so another clip of the same name goes too, and the list ends with
  // one clip of that name. Empty places in the list are dropped on the way.
  std::erase_if(animation->clips, [&](const Ref<AnimationClip>& other) {
    return !other || other->name == clip->name;  // the clip may have been assembled before
  });
  animation->clips.push_back(clip);
  animation->defaultClip = clip;
  // Text that is no integer gives 0 here and does not raise.
  animation->cullingType = ParseInteger<int32_t>(tokens[1]).value_or(0);
  if (!animation->IsPlaying()) animation->Play();
}

// MeshCollider reaches its mesh through functions, the other holders through a member. For a
// collider the compiler prefers these plain overloads to the templates beside them, so MeshOf and
// AssembleMesh can treat all holders alike.
Ref<Mesh> GetMesh(const MeshCollider& holder) { return holder.GetMesh(); }
Ref<Mesh> GetMesh(const auto& holder) { return holder.mesh; }
void SetMesh(MeshCollider& holder, Ref<Mesh> mesh) { holder.SetMesh(mesh); }
void SetMesh(auto& holder, Ref<Mesh> mesh) { holder.mesh = mesh; }

template <class Holder> Ref<Mesh> MeshOf(const SceneObject& node) {
  const Ref<Holder> holder = node.Get<Holder>();
  return holder ? GetMesh(*holder) : nullptr;
}

// The place at the path below the model, or the model itself.
const SceneObject& HostIn(SceneObject& model, std::string_view path) {
  // A path that leads nowhere also ends at the model itself, so callers cannot tell this from an
  // empty path.
  const Ref<SceneObject> host = path.empty() ? nullptr : model.FindChild(path);
  return host ? *host : model;
}

// The first mesh below an object of that name.
Ref<Mesh> SearchMesh(SceneObject& node, std::string_view name, bool withSkinned) {
  // An object of the right name but without a mesh does not end the search. It goes on depth first
  // through the children, and the first match in that order counts.
  if (node.GetName() == name) {
    if (const Ref<Mesh> mesh = MeshOf<MeshRenderer>(node)) return mesh;
    if (const Ref<Mesh> mesh = withSkinned ? MeshOf<SkinnedMeshRenderer>(node) : nullptr) return mesh;
  }
  for (const Ref<SceneObject>& child : node.GetChildren()) {
    if (const Ref<Mesh> mesh = SearchMesh(*child, name, withSkinned)) return mesh;
  }
  return nullptr;
}

// The tokens are a mesh, or a model and the path of the object in it that has the mesh.
template <class Holder> void AssembleMesh(SceneObject& object, Tokens tokens) {
  const Ref<Holder> holder = object.Get<Holder>();
  const Ref<Object> asset = holder ? LoadedAsset<Object>(tokens[0]) : nullptr;
  if (!asset) return;
  // If the asset is a mesh itself, the second token plays no part.
  Ref<Mesh> mesh = asset.As<Mesh>();
  if (const Ref<SceneObject> model = asset.As<SceneObject>()) {
    mesh = MeshOf<Holder>(HostIn(*model, tokens[1]));
    // The second token now serves as a name and no longer as a path. For "Body" two levels down,
    // FindChild may find nothing directly below the model, and if the model has no mesh of its
    // own, this search still reaches the object. Only a MeshRenderer also accepts the mesh of a
    // skinned renderer.
    if (!mesh) mesh = SearchMesh(*model, tokens[1], std::same_as<Holder, MeshRenderer>);
  }
  if (!mesh) return EngineLog::Error(fmt::format("Mesh {} not found in {}!", tokens[1], tokens[0]));
  SetMesh(*holder, mesh);
}

// The tokens are the renderer's class and its materials.
void AssembleRenderer(SceneObject& object, Tokens tokens) {
  const Ref<Renderer> renderer = object.Get(tokens[0]).As<Renderer>();
  if (!renderer) return;
  std::vector<Ref<Material>> materials;
  // A material that is not loaded still takes its place as null, so the others keep their slots:
  // with tokens class, a, b the material b is in slot 1 even if a is missing.
  for (const std::string& path : tokens.subspan(1)) materials.push_back(LoadedAsset<Material>(path));
  renderer->SetSharedMaterials(std::move(materials));
}

// The tokens are a model and the path of the object in it that has the mesh.
void AssembleSkinnedMesh(SceneObject& object, Tokens tokens) {
  const Ref<SkinnedMeshRenderer> renderer = object.Get<SkinnedMeshRenderer>();
  const Ref<SceneObject> model = renderer ? LoadedAsset<SceneObject>(tokens[0]) : nullptr;
  if (!model) return;
  // There is no search by name here and no line in the log. Without a mesh at that place the
  // renderer keeps the one it has.
  if (const Ref<Mesh> mesh = MeshOf<SkinnedMeshRenderer>(HostIn(*model, tokens[1]))) renderer->mesh = mesh;
}

// The tokens are pairs of a model and the path of the object in it that has the mesh.
void AssembleParticles(SceneObject& object, Tokens tokens) {
  // This comes before the search for the component, so an odd number of tokens raises even for an
  // object without a ParticleRenderer.
  if (tokens.size() % 2 != 0) throw Error("{}: a mesh needs its model and its place", object.GetName());
  const Ref<ParticleRenderer> renderer = object.Get<ParticleRenderer>();
  if (!renderer) return;
  // Without this, assembling the object again would add its meshes a second time.
  renderer->meshes.clear();
  for (size_t i = 0; i < tokens.size(); i += 2) {
    const Ref<SceneObject> model = LoadedAsset<SceneObject>(tokens[i]);
    const Ref<Mesh> mesh = model ? MeshOf<MeshRenderer>(HostIn(*model, tokens[i + 1])) : nullptr;
    // Missing meshes leave no gap: if the second of three is not there, the third becomes the
    // second.
    if (mesh) renderer->meshes.push_back(mesh);
  }
}

// A layer reads "texture;tile size;tile offset;metallic,smoothness;normal map". The normal map may be
// missing.
TerrainLayer ReadLayer(std::string_view token) {
  const std::vector<std::string_view> parts = foundation::Split(token, ';');
  // "rock;15,15;0,0;0.5,0.25" has four parts and so no normal map. Its last pair gives metallic
  // 0.5 and smoothness 0.25.
  if (parts.size() < 4) throw Error("{:?} is no layer of a terrain", token);
  const Vector2 surface = GetVector2(parts[3]);
  return {.texture = FlatTexture(parts[0]),
          .normalMap = parts.size() == 5 ? FlatTexture(parts[4]) : nullptr,
          .tileSize = GetVector2(parts[1]),
          .tileOffset = GetVector2(parts[2]),
          .metallic = surface.x,
          .smoothness = surface.y};
}

void AssembleTerrain(SceneObject& object, Tokens tokens) {
  const Ref<Terrain> terrain = object.Get<Terrain>();
  if (!terrain) return;
  std::vector<TerrainLayer> layers;
  // The layers are read into a list of their own, so if one of them raises, the terrain still has
  // its former layers.
  for (const std::string& token : tokens) layers.push_back(ReadLayer(token));
  terrain->layers = std::move(layers);
}

// The tokens are the control's class and its sprites: highlighted, pressed, disabled.
void AssembleSelectable(SceneObject& object, Tokens tokens) {
  const Ref<Selectable> selectable = object.Get(tokens[0]).As<Selectable>();
  if (!selectable) return EngineLog::Error("selectable == null in " + object.GetName());
  // The sprites matter only to a control that changes by sprites. Others keep their transition,
  // and that is no error.
  if (selectable->transition.mode != TransitionMode::Sprites) return;
  selectable->transition.sprites = {.normal = nullptr,
                                    .highlighted = LoadedAsset<Sprite>(tokens[1]),
                                    .pressed = LoadedAsset<Sprite>(tokens[2]),
                                    .disabled = LoadedAsset<Sprite>(tokens[3])};
}

// The tokens are the kind of what is lit, the lightmap's name, two for its scale and two for its offset.
void AssembleLightmap(SceneObject& object, Tokens tokens) {
  // The table asks for no minimum here, so a wrong number of tokens, too many as well as too few,
  // ends in the log and not in an exception.
  if (tokens.size() != LightmapUVAssembler::TokenCount)
    return EngineLog::Error(fmt::format("LightmapUV tokens.Length not equals 6, value: {}", tokens.size()));
  const int32_t* index = LightmapUVAssembler::Instance().LightmapIndex.Find(tokens[1]);
  // The numbers are read before the kind is looked at, so a bad number raises even for an object
  // that has nothing to light.
  const Vector4 scaleOffset{ToFloat(tokens[2]), ToFloat(tokens[3]), ToFloat(tokens[4]), ToFloat(tokens[5])};
  const auto light = [&](const auto& lit) {
    if (!lit) return;
    // A lightmap whose name is not in LightmapIndex counts as index 0.
    lit->lightmapIndex = index ? *index : 0;
    lit->lightmapScaleOffset = scaleOffset;
  };
  if (tokens[0] == LightmapTypes::Instance().TypeRender) {
    light(object.Get<Renderer>());
  } else if (tokens[0] == LightmapTypes::Instance().TypeTerrain) {
    light(object.Get<Terrain>());
  } else {
    EngineLog::Error("LightmapUV unknown type: " + tokens[0]);
  }
}

// An object that is assembled again has the component already.
bool DeferTerrain(SceneObject& object, Tokens tokens) {
  // The tokens are copied because the span does not own them. Those of a later call replace the
  // earlier ones.
  object.GetOrAdd<DelayedTerrainAssembler>()->tokens.assign(tokens.begin(), tokens.end());
  return true;
}

// One row for each key. The assemble functions index their tokens without a check of their own, so
// minTokens must cover the highest index that a function uses unconditionally: AssembleSelectable
// reads tokens[3] and needs 4. The key is a pointer to a member because the texts of AssetKeys
// exist only at run time, while the table is constexpr.
struct Assembler {
  const std::string AssetKeys::*key;
  size_t minTokens;
  void (*assemble)(SceneObject& object, Tokens tokens);
  bool (*defer)(SceneObject& object, Tokens tokens) = nullptr;  // to late loading; false if nothing is late
};
// A minimum of 0 belongs to functions that deal with any number themselves: they loop over the
// tokens or check the count. Renderer needs only its class, since a list of no materials is valid.
constexpr Assembler Assemblers[] = {
    {&AssetKeys::AnimatorController, 2, AssembleAnimator},
    {&AssetKeys::Animation, 2, AssembleAnimation},
    {&AssetKeys::MeshFilter, 2, AssembleMesh<MeshRenderer>},
    {&AssetKeys::MeshCollider, 2, AssembleMesh<MeshCollider>},
    {&AssetKeys::Renderer, 1, AssembleRenderer, DelayedRendererAssembler::TakeOver},
    {&AssetKeys::SkinnedMeshRenderer, 2, AssembleSkinnedMesh},
    {&AssetKeys::ParticleSystemRenderer, 0, AssembleParticles},
    {&AssetKeys::Terrain, 0, AssembleTerrain, DeferTerrain},
    {&AssetKeys::Selectable, 4, AssembleSelectable},
    {&AssetKeys::LightmapUV, 0, AssembleLightmap},
};

struct AssemblerTable : foundation::Names<AssemblerTable> {
  AssemblerTable() {
    // The map holds pointers into Assemblers, which has static storage, so they stay valid.
    for (const Assembler& assembler : Assemblers) byKey.Add(AssetKeys::Instance().*assembler.key, &assembler);
  }

  OrderedMap<std::string, const Assembler*> byKey;
};

const Assembler& FindAssembler(const SceneObject& object, std::string_view key, Tokens tokens) {
  const Assembler* const* assembler = AssemblerTable::Instance().byKey.Find(key);
  if (!assembler) throw Error("{}: nothing assembles {:?}", object.GetName(), key);
  if (tokens.size() < (*assembler)->minTokens)
    throw Error("{}: {} needs {} tokens, and there are {}", object.GetName(), key, (*assembler)->minTokens,
                tokens.size());
  return **assembler;
}
}  // namespace

void AssetAssembler::Parse(SceneObject& object, std::string_view key, Tokens tokens) {
  const Assembler& assembler = FindAssembler(object, key, tokens);
  // The order of the conditions matters: defer stores the tokens for later, so it may run only on
  // an object that is marked. If it returns false, nothing was taken over and the asset is
  // assembled now.
  const bool isLeft = assembler.defer && DelayedConfig::IsDelayed(object) && assembler.defer(object, tokens);
  if (!isLeft) assembler.assemble(object, tokens);
}

void AssetAssembler::Assemble(SceneObject& object, std::string_view key, Tokens tokens) {
  FindAssembler(object, key, tokens).assemble(object, tokens);
}

void AssetAssembler::Parse(SceneObject& object, const std::vector<AssetEntry>& entries) {
  // Entries run in their stored order. One that raises ends the loop: those before it stay
  // assembled, and those after it are not reached.
  for (const auto& [asset, tokens] : entries) Parse(object, asset, tokens);
}
