#include "hud/combat/x_introduce.h"

#include <utility>

#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "foundation/time/timer_heap.h"
#include "platform/tween/position_tween.h"
#include "platform/ui/ui_rect.h"
#include "ui/widgets/dynamic_anchor.h"

using namespace platform;

namespace {
struct IntroduceNames : foundation::Names<IntroduceNames> {
  const std::string Image_bgLeft = Text(97);
  const std::string Image_bgRight = Text(98);
  const XIntroduce::Parts boss{{Text(94), Text(95), Text(96)}, Text(99)};
  const XIntroduce::Parts normal{{Text(20242), Text(96)}, Text(20241)};
};
}  // namespace

XIntroduceBoss::XIntroduceBoss() : XIntroduce(IntroduceNames::Instance().boss) {}
XIntroduceNormal::XIntroduceNormal() : XIntroduce(IntroduceNames::Instance().normal) {}

void XIntroduce::Introduce(std::initializer_list<std::string_view> contents) try {
  constexpr uint32_t LongestMs = 10000;
  constexpr float StartHeight = 300;
  if (texts.empty()) FindParts();
  SetVisible(true);
  TimerHeap::DelTimer(closeTimer);
  closeTimer = TimerHeap::AddTimer(LongestMs, 0, Action<>::Of<&XIntroduce::Stop>(this));

  const std::string_view* content = contents.begin();
  for (const Ref<TextMeshWrapper>& text : texts) {
    text->SetEnabled(false);
    text->SetText(*content++);
  }
  Slide(left, StartHeight, {});
  Slide(right, -StartHeight, Action<>::Of<&XIntroduce::ShowTexts>(this));
} catch (const std::exception& error) {
  LoggerHelper::Error("Play:{0}", error.what());
}

void XIntroduce::FindParts() {
  const IntroduceNames& names = IntroduceNames::Instance();
  SceneObject& leftObject = GetOwner().RequireChild(names.Image_bgLeft);
  SceneObject& rightObject = GetOwner().RequireChild(names.Image_bgRight);
  SceneObject& corner = GetOwner().RequireChild(parts.corner);
  std::vector<Ref<TextMeshWrapper>> found;
  for (const std::string& name : parts.texts)
    found.emplace_back(GetOwner().RequireChild(name).Require<TextMeshWrapper>());

  left = {leftObject, leftObject.GetTransform().GetLocalPosition()};
  right = {rightObject, rightObject.GetTransform().GetLocalPosition()};
  UiRect::Of(corner).SetPivot({0, 0});
  corner.GetOrAdd<DynamicAnchor>()->SetScreenAnchoredPosition({0, 0});
  texts = std::move(found);
}

// What plays on the background begins anew, too. The object has one such tween, so a slide that still runs
// ends without a word.
void XIntroduce::Slide(const Background& background, float startHeight, const Action<>& onFinished) {
  constexpr float Seconds = 0.3f;
  const auto& [object, goal] = background;
  object->SetActive(false);
  object->GetTransform().SetLocalPosition(goal + Vector3::Up * startHeight);
  object->SetActive(true);
  PositionTween::Begin(*object, Seconds, goal, onFinished)->curve = TweenCurve::EaseOut;
}

void XIntroduce::ShowTexts() {
  for (const Ref<TextMeshWrapper>& text : texts) {
    if (text) text->SetEnabled(true);
  }
}

void XIntroduce::Stop() {
  TimerHeap::DelTimer(std::exchange(closeTimer, TimerHeap::INVALID_ID));
  SetVisible(false);
}

void XIntroduce::FadeOut() {
  if (IsVisible()) Stop();
}
