#pragma once

#include "platform/media/audio_source.h"
#include "platform/scene/scene_object.h"

// Gives its object a source for sounds.
class SoundHander final : public platform::Component {
 public:
  platform::Ref<platform::AudioSource> m_source;

 private:
  void OnCreated() override { m_source = GetOwner().GetOrAdd<platform::AudioSource>(); }
};
