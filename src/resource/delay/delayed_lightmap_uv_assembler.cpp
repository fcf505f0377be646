/*
 * Passes the tokens to the assembler of light maps, at most once. The first frame and the first
 * sight of the owner lead either straight to Show or to the event that calls it when the light
 * maps are in.
 */
#include "resource/delay/delayed_lightmap_uv_assembler.h"

#include <utility>

#include "foundation/text/packing.h"
#include "platform/render/terrain.h"
#include "platform/scene/scene_object.h"
#include "resource/assembly/asset_assembler.h"
#include "resource/assembly/lightmap_uv_assembler.h"

using namespace platform;

// Those without their six tokens have nothing to wait for. The assembler tells of them.
void DelayedLightmapUVAssembler::OnFirstFrame() {
  if (Shared().LoadLightmapFinished || tokens.size() != LightmapUVAssembler::TokenCount) return Show();
  // Other types do nothing yet: OnBecameVisible takes them up.
  if (tokens[0] == LightmapTypes::Instance().TypeTerrain) AwaitLightmaps();
}

void DelayedLightmapUVAssembler::OnBecameVisible() {
  Shared().LoadLightmapFinished ? Show() : AwaitLightmaps();
}

void DelayedLightmapUVAssembler::AwaitLightmaps() {
  // The owner can become visible many times, and a terrain may already wait since its first frame.
  // The flag keeps Show from being added twice.
  if (!std::exchange(hasAddEvent, true))
    Shared().LoadLightmapFinishedEvent.Add<&DelayedLightmapUVAssembler::Show>(this);
}

void DelayedLightmapUVAssembler::Show() {
  if (std::exchange(showed, true)) return;
  const bool isTerrain = !tokens.empty() && tokens[0] == LightmapTypes::Instance().TypeTerrain;
  if (isTerrain && GetOwner().Get<Terrain>())
    EngineLog::Error("LightmapIndex: " +
                     CommonUtils::PackMap(LightmapUVAssembler::Instance().LightmapIndex, ':', ';'));
  AssetAssembler::Assemble(GetOwner(), AssetKeys::Instance().LightmapUV, tokens);
  SetEnabled(false);
}
