#include "combat/move/move_manager.h"

void MoveManager::Release() {
  mode = defaultAccordingMode = AccordingMode::AccordingEntity;
  canStopActionByMove = false;
  PooledManager::Release();
}
