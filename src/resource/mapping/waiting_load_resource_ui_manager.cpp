#include "resource/mapping/waiting_load_resource_ui_manager.h"

#include "foundation/log/logger_helper.h"
#include "resource/pool/object_pool.h"

using namespace platform;

void WaitingLoadResourceUIManager::LoadUI() {
  ObjectPool::Instance().GetGameObject(
      Texts::Instance().WaitingLoadResourceUIPath,
      ObjectPool::GameObjectAction::Of<&WaitingLoadResourceUIManager::OnLoaded>(this));
}

// A screen without its progress still goes, and must not stay in sight for that.
void WaitingLoadResourceUIManager::OnLoaded(Ref<SceneObject> screen) {
  if (!screen) return;  // the pool has told why
  uiGo = screen;
  screen->Persist();
  RunLogged("the waiting screen",
            [&] { screen->RequireChild(Texts::Instance().Progress).Add("XResourceDownloadProgress"); });
  HideUI();
}

void WaitingLoadResourceUIManager::ShowUI() const {
  if (!uiGo) return LoggerHelper::Error("WaitingLoadResourceUI not loaded!!!!!");
  uiGo->SetActive(true);
}

void WaitingLoadResourceUIManager::HideUI() const {
  if (uiGo) uiGo->SetActive(false);
}
