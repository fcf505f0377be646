#include "resource/register_types.h"

#include "platform/script/binding.h"
#include "resource/assembly/asset_bridge.h"
#include "resource/assembly/fake_fbx.h"
#include "resource/assembly/prefab_bridge.h"
#include "resource/delay/delayed_animator_controller_assembler.h"
#include "resource/delay/delayed_lightmap_uv_assembler.h"
#include "resource/delay/delayed_mark.h"
#include "resource/delay/delayed_mesh_filter_assembler.h"
#include "resource/delay/delayed_renderer_assembler.h"
#include "resource/delay/delayed_terrain_assembler.h"
#include "resource/mapping/small_package_records.h"
#include "resource/pool/animator_proxy.h"
#include "resource/reskin/color_filter_look.h"

namespace resource {
using platform::Component;

namespace {
template <class T> void AddDelayed(platform::TypeRegistry& types, std::string_view name) {
  types.Add<T, Component>(name).Saved("tokens", &T::tokens);
}
}  // namespace

// The components that content carries, and the rows of its lists.
void RegisterTypes(platform::TypeRegistry& types) {
  types.Add<AssetEntry>("AssetEntry").Field("asset", &AssetEntry::asset).Field("tokens", &AssetEntry::tokens);
  types.Add<AssetBridge, Component>("AssetBridge").Saved("entries", &AssetBridge::entries);
  types.Add<AssetBridgeEx, AssetBridge>("AssetBridgeEx");
  types.Add<AssetJsonBridge, Component>("AssetJsonBridge").Saved("content", &AssetJsonBridge::content);
  types.Add<AssetComponentBridge, Component>("AssetComponentBridge");
  types.Add<PrefabBridge, Component>("PrefabBridge").Saved("physicalPath", &PrefabBridge::physicalPath);
  types.Add<FakeFBX, Component>("FakeFBX").Saved("keys", &FakeFBX::keys).Saved("meshes", &FakeFBX::meshes);
  types.Add<AnimatorProxy, Component>("AnimatorProxy");
  AddDelayed<DelayedRendererAssembler>(types, "DelayedRendererAssembler");
  AddDelayed<DelayedTerrainAssembler>(types, "DelayedTerrainAssembler");
  AddDelayed<DelayedMeshFilterAssembler>(types, "DelayedMeshFilterAssembler");
  AddDelayed<DelayedLightmapUVAssembler>(types, "DelayedLightmapUVAssembler");
  AddDelayed<DelayedAnimatorControllerAssembler>(types, "DelayedAnimatorControllerAssembler");
  types.Add<DelayedMark, Component>("DelayedMark");

  types.Add<AddtiveResourceData>("AddtiveResourceData")
      .Field("id", &AddtiveResourceData::id)
      .Field("PackageName", &AddtiveResourceData::PackageName)
      .Field("Md5", &AddtiveResourceData::Md5)
      .Field("IsNecessary", &AddtiveResourceData::IsNecessary)
      .Field("Level", &AddtiveResourceData::Level)
      .Field("FileSize", &AddtiveResourceData::FileSize)
      .Field("IsDownloaded", &AddtiveResourceData::IsDownloaded);
  types.Add<ResourceMappingData>("ResourceMappingData")
      .Field("id", &ResourceMappingData::id)
      .Field("SourcePath", &ResourceMappingData::SourcePath)
      .Field("PackageName", &ResourceMappingData::PackageName)
      .Field("TargetPath", &ResourceMappingData::TargetPath);
}

void AddLooks() { platform::Looks::Add("ColorFilter", ColorFilterLook); }
}  // namespace resource
