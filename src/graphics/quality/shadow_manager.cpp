#include "graphics/quality/shadow_manager.h"

#include "engine/core/utilities/extend_tools.h"
#include "foundation/text/a10001.h"
#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
struct ShadowObject : foundation::Names<ShadowObject> {
  const std::string ShadowManager = Text(568);
};

int32_t TextureSizeFor(ShadowManager::Quality level) {
  constexpr int32_t Sizes[] = {2048, 1024, 0};  // pixels, from `High` to `Low`
  return Sizes[static_cast<size_t>(level)];
}
}  // namespace

ShadowManager::ShadowManager() {
  const Ref<SceneObject> object = SceneObject::Create(ShadowObject::Instance().ShadowManager);
  object->Persist();
  shadow = object->Add<ProjectorShadow>();
  shadow->SetShadowTexSize(TextureSizeFor(QualityLevel()));
  object->SetActive(false);
}

void ShadowManager::LetGoOf(const SceneObject& object) {
  const ShadowManager* const manager = SingletonIfMade<ShadowManager>();
  if (manager && manager->shadow) ExtendTools::ForgetWithin(object, manager->shadow->target);
}

void ShadowManager::OpenShadow() {
  if (QualityLevel() != Quality::Low) shadow->GetOwner().SetActive(true);
}

void ShadowManager::HideShadow() { shadow->GetOwner().SetActive(false); }

void ShadowManager::OnChangeQualityLevel() {
  ShadowManager& manager = GetInstance();
  manager.shadow->SetShadowTexSize(TextureSizeFor(QualityLevel()));
  manager.shadow->GetOwner().SetActive(QualityLevel() != Quality::Low);
}
