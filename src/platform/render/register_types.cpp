#include "platform/render/register_types.h"

#include "platform/render/camera.h"
#include "platform/render/font.h"
#include "platform/render/line_renderer.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/particle_renderer.h"
#include "platform/render/point_light.h"
#include "platform/render/projector.h"
#include "platform/render/render_texture.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/render/sprite.h"
#include "platform/render/terrain.h"
#include "platform/render/trail_renderer.h"
#include "platform/script/binding.h"

namespace platform {
namespace {
using Text = std::string_view;

void RegisterTexture(TypeRegistry& types) {
  types.AddEnum<TextureKind>("TextureKind", {{"Flat", TextureKind::Flat}, {"Cube", TextureKind::Cube}});
  types.Add<TextureDescription>("TextureDescription")
      .Field("width", &TextureDescription::width)
      .Field("height", &TextureDescription::height)
      .Field("kind", &TextureDescription::kind)
      .Field("color", &TextureDescription::color);
  types.Add<Texture, Asset>("Texture")
      .Handler("FromDescription", &Texture::FromDescription)
      .Property("width", [](const Texture& texture) { return texture.width; })
      .Property("height", [](const Texture& texture) { return texture.height; })
      .Field("kind", &Texture::kind);
}

void RegisterSprite(TypeRegistry& types) {
  types.Add<SpriteDescription>("SpriteDescription")
      .Field("name", &SpriteDescription::name)
      .Field("width", &SpriteDescription::width)
      .Field("height", &SpriteDescription::height)
      .Field("color", &SpriteDescription::color)
      .Field("isRound", &SpriteDescription::isRound)
      .Field("border", &SpriteDescription::border);
  types.Add<SpriteCut>("SpriteCut")
      .Field("rect", &SpriteCut::rect)
      .Field("pivot", &SpriteCut::pivot)
      .Field("pixelsPerUnit", &SpriteCut::pixelsPerUnit)
      .Field("border", &SpriteCut::border);
  types.Add<SharedSpriteDescription>("SharedSpriteDescription")
      .Field("texture", &SharedSpriteDescription::texture)
      .Field("cut", &SharedSpriteDescription::cut);
  types.Add<Sprite, Asset>("Sprite").Handler("FromDescription", &Sprite::FromDescription);
}

void RegisterShader(TypeRegistry& types) {
  types.Add<ShaderDescription>("ShaderDescription")
      .Field("supported", &ShaderDescription::supported)
      .Field("renderQueue", &ShaderDescription::renderQueue)
      .Field("look", &ShaderDescription::look)
      .Field("keywords", &ShaderDescription::keywords)
      .Field("floats", &ShaderDescription::floats)
      .Field("colors", &ShaderDescription::colors)
      .Field("vectors", &ShaderDescription::vectors)
      .Field("textures", &ShaderDescription::textures);
  types.Add<Shader, Asset>("Shader")
      .Handler("FromDescription", &Shader::FromDescription)
      .Method("Find", &Shader::Find)
      .Property("isSupported", [](const Shader& shader) { return shader.isSupported; });
}

void RegisterMaterial(TypeRegistry& types) {
  using Self = Material;
  types.Add<MaterialDescription>("MaterialDescription")
      .Field("shader", &MaterialDescription::shader)
      .Field("name", &MaterialDescription::name)
      .Field("colors", &MaterialDescription::colors);
  types.Add<Material, Asset>("Material")
      .Handler("FromDescription", &Self::FromDescription)
      .Method("Create", &Self::Create)
      .Method("Copy", &Self::Copy)
      .Field("shader", &Self::shader)
      .Property("renderQueue", &Self::GetRenderQueue, &Self::SetRenderQueue)
      .Method("HasProperty", &Self::HasProperty)
      .Method("GetFloat", &Self::GetFloat)
      .Method("SetFloat", &Self::SetFloat)
      .Method("GetInt", &Self::GetInt)
      .Method("SetInt", &Self::SetInt)
      .Method("GetColor", &Self::GetColor)
      .Method("SetColor", &Self::SetColor)
      .Method("GetVector", &Self::GetVector)
      .Method("SetVector", &Self::SetVector)
      .Method("GetTexture", &Self::GetTexture)
      .Method("SetTexture", &Self::SetTexture)
      .Method("GetTextureOffset", &Self::GetTextureOffset)
      .Method("SetTextureOffset", &Self::SetTextureOffset)
      .Method("GetTextureScale", &Self::GetTextureScale)
      .Method("SetTextureScale", &Self::SetTextureScale)
      .Method("IsKeywordOn", [](const Self& self, Text keyword) { return self.keywords.IsOn(keyword); })
      .Method("SetKeyword", [](Self& self, Text keyword, bool on) { self.keywords.Set(keyword, on); });
}

void RegisterMesh(TypeRegistry& types) {
  types.Add<MeshDescription>("MeshDescription")
      .Field("name", &MeshDescription::name)
      .Field("colors", &MeshDescription::colors)
      .Field("vertices", &MeshDescription::vertices)
      .Field("triangles", &MeshDescription::triangles)
      .Field("boneEnds", &MeshDescription::boneEnds);
  types.Add<Mesh, Asset>("Mesh").Handler("FromDescription", &Mesh::FromDescription);
}

void RegisterRenderers(TypeRegistry& types) {
  types.Add<Renderer, Component>("Renderer")
      .Saved("sharedMaterials", &Renderer::GetSharedMaterials, &Renderer::SetSharedMaterials)
      .Property("sharedMaterial", &Renderer::GetSharedMaterial, &Renderer::SetSharedMaterial)
      .Property("ownMaterials", &Renderer::GetOwnMaterials)
      .Property("ownMaterial", &Renderer::GetOwnMaterial)
      .Saved("sortingOrder", &Renderer::sortingOrder)
      .Saved("castsShadows", &Renderer::castsShadows)
      .Saved("receivesShadows", &Renderer::receivesShadows)
      .Saved("hasMotionVectors", &Renderer::hasMotionVectors)
      .Saved("lightmapIndex", &Renderer::lightmapIndex)
      .Saved("lightmapScaleOffset", &Renderer::lightmapScaleOffset);
  types.Add<MeshRenderer, Renderer>("MeshRenderer").Saved("mesh", &MeshRenderer::mesh);
  types.Add<SkinnedMeshRenderer, Renderer>("SkinnedMeshRenderer")
      .Saved("mesh", &SkinnedMeshRenderer::mesh)
      .Saved("rootBone", &SkinnedMeshRenderer::rootBone)
      .Saved("bones", &SkinnedMeshRenderer::bones);
  types.Add<LineRenderer, Renderer>("LineRenderer")
      .Saved("start", &LineRenderer::start)
      .Saved("end", &LineRenderer::end)
      .Saved("startColor", &LineRenderer::startColor)
      .Saved("endColor", &LineRenderer::endColor)
      .Saved("width", &LineRenderer::width);
  types.Add<TrailRenderer, Renderer>("TrailRenderer")
      .Saved("emits", &TrailRenderer::emits)
      .Saved("seconds", &TrailRenderer::seconds)
      .Saved("width", &TrailRenderer::width)
      .Saved("color", &TrailRenderer::color);
}

void RegisterParticles(TypeRegistry& types) {
  using Self = ParticleRenderer;
  types.AddEnum<EmissionShape>("EmissionShape", {{"Point", EmissionShape::Point},
                                                 {"Ball", EmissionShape::Ball},
                                                 {"SkinnedMesh", EmissionShape::SkinnedMesh}});
  types.Add<ParticleRenderer, Renderer>("ParticleRenderer")
      .Method("Play", &Self::Play)
      .Method("Stop", &Self::Stop)
      .Method("Advance", &Self::Advance)
      .Property("isPlaying", &Self::IsPlaying)
      .Saved("startDelay", &Self::startDelay)
      .Saved("duration", &Self::duration)
      .Saved("loops", &Self::loops)
      .Saved("rate", &Self::rate)
      .Saved("lifetime", &Self::lifetime)
      .Saved("meshes", &Self::meshes)
      .Saved("startSize", &Self::startSize)
      .Saved("growth", &Self::growth)
      .Saved("startColor", &Self::startColor)
      .Saved("endColor", &Self::endColor)
      .Saved("shape", &Self::shape)
      .Saved("radius", &Self::radius)
      .Saved("speed", &Self::speed)
      .Saved("velocity", &Self::velocity)
      .Saved("gravity", &Self::gravity)
      .Saved("source", &Self::source);
}

void RegisterTerrain(TypeRegistry& types) {
  types.Add<TerrainLayer>("TerrainLayer")
      .Field("texture", &TerrainLayer::texture)
      .Field("normalMap", &TerrainLayer::normalMap)
      .Field("tileSize", &TerrainLayer::tileSize)
      .Field("tileOffset", &TerrainLayer::tileOffset)
      .Field("metallic", &TerrainLayer::metallic)
      .Field("smoothness", &TerrainLayer::smoothness);
  types.Add<Hill>("Hill")
      .Field("x", &Hill::x)
      .Field("z", &Hill::z)
      .Field("width", &Hill::width)
      .Field("height", &Hill::height);
  types.Add<Terrain, Component>("Terrain")
      .Saved("size", &Terrain::GetSize, &Terrain::SetSize)
      .Saved("hills", &Terrain::GetHills, &Terrain::SetHills)
      .Saved("layers", &Terrain::layers)
      .Saved("material", &Terrain::material)
      .Saved("lightmapIndex", &Terrain::lightmapIndex)
      .Saved("lightmapScaleOffset", &Terrain::lightmapScaleOffset);
}

void RegisterRenderTexture(TypeRegistry& types) {
  using Self = RenderTexture;
  types.AddEnum<RenderFormat>("RenderFormat", {{"Default", RenderFormat::Default},
                                               {"Bytes", RenderFormat::Bytes},
                                               {"HalfFloats", RenderFormat::HalfFloats}});
  types.Add<RenderTexture, Texture>("RenderTexture")
      .Method("Create", &Self::Create, 0, RenderFormat::Default)
      .Method("TakeTemporary", &Self::TakeTemporary, 0, RenderFormat::Default)
      .Method("GiveBack", &Self::GiveBack);
}

void RegisterCamera(TypeRegistry& types) {
  using Self = Camera;
  types.AddEnum<CameraClear>("CameraClear", {{"Sky", CameraClear::Sky},
                                             {"Color", CameraClear::Color},
                                             {"Depth", CameraClear::Depth},
                                             {"Nothing", CameraClear::Nothing}});
  types.Add<Camera, Component>("Camera")
      .Method("Main", &Self::Main)
      .Method("RenderOnce", &Self::RenderOnce)
      .Method("WorldToViewport", &Self::WorldToViewport)
      .Method("WorldToScreen", &Self::WorldToScreen)
      .Method("ScreenToWorld", &Self::ScreenToWorld)
      .Method("ScreenToRay", &Self::ScreenToRay)
      .Property("aspect", &Self::GetAspect, [](Self& self, float aspect) { self.aspect = aspect; })
      .Saved("isMain", &Self::isMain)
      .Saved("target", &Self::target)
      .Saved("viewport", &Self::viewport)
      .Saved("clear", &Self::clear)
      .Saved("background", &Self::background)
      .Saved("layers", &Self::layers)
      .Saved("replacementShader", &Self::replacementShader)
      .Saved("nearPlane", &Self::nearPlane)
      .Saved("farPlane", &Self::farPlane)
      .Saved("fieldOfView", &Self::fieldOfView)
      .Saved("isOrthographic", &Self::isOrthographic)
      .Saved("orthographicSize", &Self::orthographicSize)
      .Saved("replacementTag", &Self::replacementTag)
      .Saved("depthTextureMode", &Self::depthTextureMode)
      .Saved("allowsHdr", &Self::allowsHdr)
      .Saved("allowsMultisampling", &Self::allowsMultisampling)
      .Saved("hidesOccluded", &Self::hidesOccluded);
}

void RegisterProjector(TypeRegistry& types) {
  using Self = Projector;
  types.Add<Projector, Component>("Projector")
      .Saved("material", &Self::material)
      .Saved("ignoredLayers", &Self::ignoredLayers)
      .Saved("nearPlane", &Self::nearPlane)
      .Saved("farPlane", &Self::farPlane)
      .Saved("fieldOfView", &Self::fieldOfView)
      .Saved("aspect", &Self::aspect)
      .Saved("isOrthographic", &Self::isOrthographic)
      .Saved("orthographicSize", &Self::orthographicSize);
}
}  // namespace

void RegisterRenderTypes(TypeRegistry& types) {
  types.Add<Asset, Object>("Asset")
      .Field("name", &Asset::name)
      .Field("hideFlags", &Asset::hideFlags)
      .Property("instanceId", &Asset::GetInstanceId)
      .Method("DestroyNow", [](Asset& asset) { DestroyNow(asset); });
  RegisterTexture(types);
  RegisterRenderTexture(types);
  RegisterSprite(types);
  types.Add<FontDescription>("FontDescription").Field("name", &FontDescription::name);
  types.Add<Font, Asset>("Font").Handler("FromDescription", &Font::FromDescription);
  RegisterShader(types);
  RegisterMaterial(types);
  RegisterMesh(types);
  RegisterRenderers(types);
  RegisterParticles(types);
  RegisterTerrain(types);
  RegisterCamera(types);
  RegisterProjector(types);
  types.Add<PointLight, Component>("PointLight")
      .Saved("range", &PointLight::range)
      .Saved("intensity", &PointLight::intensity)
      .Saved("color", &PointLight::color);
  types.Add<FlareLayer, Component>("FlareLayer");
}
}  // namespace platform
