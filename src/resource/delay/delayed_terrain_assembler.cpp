/*
 * Gathers the texture paths from the tokens, has the pool load them, and paints the terrain in the
 * callback. The tokens themselves go on unchanged to the assembler of terrains.
 */
#include "resource/delay/delayed_terrain_assembler.h"

#include "foundation/text/text_utils.h"
#include "platform/render/terrain.h"
#include "platform/scene/scene_object.h"
#include "resource/assembly/asset_assembler.h"
#include "resource/pool/object_pool.h"
#include "resource/reskin/ios_vest_setting.h"

using namespace platform;

// The texture stands first, and a normal map fifth.
void DelayedTerrainAssembler::OnFirstFrame() {
  ObjectPool::Paths textures;
  for (const std::string& token : tokens) {
    const std::vector<std::string_view> parts = foundation::Split(token, ';');
    if (!parts[0].empty()) textures.emplace_back(parts[0]);
    // "a;b;c;d;n" gives "a" and "n", while "a;b" gives only "a".
    if (parts.size() == 5 && !parts[4].empty()) textures.emplace_back(parts[4]);
  }
  ObjectPool::Instance().LoadAssetByPhysicalPath(textures,
                                                 Action<>::Of<&DelayedTerrainAssembler::Build>(this));
}

void DelayedTerrainAssembler::Build() {
  // Looked up only now, since the terrain may have gone while the textures were loading.
  const Ref<Terrain> terrain = GetOwner().Get<Terrain>();
  if (!terrain) return EngineLog::Error("terrain != null");
  AssetAssembler::Assemble(GetOwner(), AssetKeys::Instance().Terrain, tokens);
  IOSVestSetting::Instance().OnCreateTerrain(*terrain);
}
