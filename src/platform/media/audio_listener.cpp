#include "platform/media/audio_listener.h"

#include <ranges>

#include "platform/core/singleton.h"

namespace platform {
namespace {
struct RunningListeners {
  std::vector<Ref<AudioListener>> inOrder;  // of enabling
};
}  // namespace

Ref<AudioListener> AudioListener::GetLive() {
  for (const Ref<AudioListener>& listener : Singleton<RunningListeners>().inOrder | std::views::reverse) {
    if (listener) return listener;  // a destroyed listener still waits for its last hooks
  }
  return nullptr;
}

void AudioListener::OnEnabled() { Singleton<RunningListeners>().inOrder.emplace_back(this); }

void AudioListener::OnDisabled() { std::erase(Singleton<RunningListeners>().inOrder, Ref(this)); }
}  // namespace platform
