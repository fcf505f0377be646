/*
 * Finds shaders among the active objects by a key built from the bare name of the shader. Find and
 * Warmup build their keys with the same function, so both mean the same assets. Find looks only at
 * what is already active and loads nothing itself, so the shaders must have been loaded before.
 */
#include "resource/shaders/shader_runtime_loader.h"

#include "foundation/files/io_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/const_string.h"
#include "foundation/text/text_utils.h"
#include "resource/assembly/asset_creator.h"
#include "resource/loader/active_objects.h"
#include "resource/shaders/editor_shader.h"

using namespace platform;

namespace {
// Bare names without folder or extension, since KeyOf adds the rest of the key. A name must be
// spelled as in the bundle.
constexpr const char* PrewarmupShaders[] = {
    "FakeShadow",
    "UGUI_PANEL",
    "sf_ui_RGB_add",
    "sf_uv_3_chanel_add",
    "sf_zezi_RGBA_add",
    "Boss",
    "Skybox-Procedural",
    "UGUI_ICON",
    "Player_Advanced",
    "Player",
    "Monster",
    "Scroll1Layers-AlphaAdditive",
    "Monster-cutout",
    "sf_toon_RGB_add",
    "VORN2_ParticlesAdd43",
    "VornParticlesAdd43",
    "VornParticlesBlend43",
    "sf_RGBA_tint_add",
    "sf_zezi_refraction",
    "sf_ui_RGB_blend",
    "sf_character_p4_dissolve",
    "sf_toon_RGB_blend",
    "sf_zezi_RGBA_blend",
    "sf_zezi_RGBA_add_dissolve",
    "sf_zezi_RGBA_blend_dissolve",
    "sf_zezi_RGBA_add_UV",
    "sf_zezi_twistwind_blend_dissolve",
    "sf_zezi_earthquake_depthbuff",
    "sf_uv_3_chanel_blend",
    "sf_zezi_earthquake",
    "Unlit-Normal",
    "VirtualGloss_PerVertex_Additive_Lightmap",
};

std::string KeyOf(std::string_view shader) {
  return fmt::format("Shader${}{}", shader, ConstString::Instance().U_SUFFIX);
}
}  // namespace

Ref<Shader> ShaderRuntimeLoader::Find(std::string_view name) {
  // Backslashes are turned first, so that the folders are cut off whichever way the caller writes
  // them. "UI\Player.shader" becomes "UI/Player.shader", then "Player", and the key is
  // "Shader$Player" with the suffix.
  const std::string path = foundation::ReplaceAll(name, "\\", "/");
  const std::string key = KeyOf(IOUtils::GetFileNameWithoutExtention(path));
  const Ref<Shader> shader = ActiveObjects::Instance().GetActiveShader(key);
  if (!shader) {
    LoggerHelper::Error("Shader Find Error:{0}", key);
    return nullptr;
  }
  // The built-in shader is looked up by the name that the loaded one carries, not by the one asked
  // for. So even in the editor a shader that isn't loaded gives null.
  const Ref<Shader> builtIn = FindEditorShader(*shader);
  if (!builtIn) return shader;
  LoggerHelper::Warning("Shader replace in editor:{0}", shader->name);
  return builtIn;
}

void ShaderRuntimeLoader::Warmup() {
  std::vector<std::string> keys;
  for (const char* shader : PrewarmupShaders) keys.push_back(KeyOf(shader));
  AssetCreator::Instance().PrepareMaterials(keys);
}
