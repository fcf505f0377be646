#include "hud/markers/pos_bubble_dialog.h"

#include "world/billboard/billboard_slot.h"

using namespace platform;

void PosBubbleDialog::Follow(const Camera& camera, Vector3 worldPoint) {
  const Vector3 pixel = camera.WorldToScreen(worldPoint);
  BillboardSlot::IsInSight(pixel) ? MoveTo({pixel.x, pixel.y, 0}) : Park();
}
