/*
 * Makes a placeholder at once, loads the textures that the description lists, and then turns the
 * placeholder into the real material. The constructor starts the load and ResetMaterial ends it.
 * For a path that is no description neither happens, and GetMaterial asks the pool at each call.
 */
#include "resource/delay/delayed_material.h"

#include <vector>

#include "foundation/text/a10001.h"
#include "resource/assembly/asset_creator.h"
#include "resource/assembly/description_member.h"
#include "resource/loader/active_objects.h"
#include "resource/loader/loader_names.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
struct PlaceholderNames : foundation::Names<PlaceholderNames> {
  const std::string sShader = Text(178), sColor = Text(116);
};
constexpr Color DEFAULT_COLOR{0.7f, 0.7f, 0, 0};  // invisible

// "Scenery$Canvas_shadow.mat.u" describes the material "Canvas".
std::string_view NameOf(std::string_view path) {
  // Without a '$', rfind gives npos, and npos + 1 wraps to 0, so the whole path is kept.
  const std::string_view file = path.substr(path.rfind('$') + 1);
  return file.substr(0, file.rfind(LoaderNames::Instance().SHADOW));
}

ObjectPool::Paths ListTextures(const Map& description) {
  ObjectPool::Paths textures;
  for (const auto& property :
       DescriptionMember<std::vector<std::vector<std::string>>>(description, "propertyList")) {
    // The third field is the path to load. Entries that are too short or have an empty path are
    // passed over.
    if (property.size() > 2 && property[0] == "TexEnv" && !property[2].empty())
      textures.push_back(property[2]);
  }
  return textures;
}

void TellDamage(std::string_view path, const Error& error) {
  EngineLog::Error(fmt::format("the description {} is damaged: {}", path, error.what()));
}
}  // namespace

Ref<Material> DelayedMaterial::CreatePlaceholder() {
  const PlaceholderNames& names = PlaceholderNames::Instance();
  const Ref<Material> placeholder = Material::Create(Shader::Find(names.sShader));
  placeholder->SetColor(names.sColor, DEFAULT_COLOR);
  return placeholder;
}

DelayedMaterial::DelayedMaterial(std::string_view physicalPath) : path(physicalPath) {
  if (!LoaderNames::IsDescription(path)) return;
  const Map& description = ActiveObjects::Instance().GetShadowJsonData(path);
  if (description.IsEmpty()) return;  // the log has told why
  try {
    // Listed before the placeholder is made: if the list is damaged, this throws, and the
    // placeholder stays null with isWaiting false.
    const ObjectPool::Paths textures = ListTextures(description);
    placeholder = CreatePlaceholder();
    placeholder->name = NameOf(path);
    // Set before the load starts, because ResetMaterial clears it. Set afterwards, it would stay
    // true if the callback ran at once.
    isWaiting = true;
    ObjectPool::Instance().LoadAssetByPhysicalPath(textures,
                                                   Action<>::Of<&DelayedMaterial::ResetMaterial>(this));
  } catch (const Error& error) {
    TellDamage(path, error);
  }
}

void DelayedMaterial::ResetMaterial() {
  // Cleared before anything can throw, so that a renderer which polls IsWaiting does not wait
  // forever for a damaged description.
  isWaiting = false;
  try {
    const Map& description = ActiveObjects::Instance().GetShadowJsonData(path);
    const Ref<Material> real = AssetCreator::Instance().CreateMaterial(description, placeholder->name);
    // Whoever took the placeholder from GetMaterial keeps the same object and sees it change. The
    // real one was only the pattern for it and can go.
    placeholder->Become(*real);
    DestroyNow(real);
  } catch (const Error& error) {
    DestroyNow(placeholder);
    TellDamage(path, error);
  }
}

Ref<Material> DelayedMaterial::GetMaterial() const {
  if (LoaderNames::IsDescription(path)) return placeholder;
  return ObjectPool::Instance().GetAssemblyObject(path).As<Material>();
}
