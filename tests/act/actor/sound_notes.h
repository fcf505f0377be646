#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "act/system/act_system_driver.h"
#include "platform/scene/scene_object.h"

namespace act {
// Notes the sounds of the action system in place of playing them. "slash on 2" is the path, and the number of
// the audio source on its object.
class SoundNotes final : public IACTSoundPlayer {
 public:
  static SoundNotes& Install() {
    auto made = std::make_unique<SoundNotes>();
    SoundNotes& notes = *made;
    ACTSystemDriver::GetInstance()->SoundPlayer = std::move(made);
    return notes;
  }

  void Play(platform::AudioSource& source, std::string_view path, float volume, bool loop) override {
    EXPECT_EQ(volume, ACTSystemDriver::GetInstance()->soundVolume);
    EXPECT_FALSE(loop);
    const auto all = source.GetOwner().GetAllInChildren<platform::AudioSource>();
    const auto place = std::ranges::find(all, platform::Ref(&source)) - all.begin();
    heard.push_back(fmt::format("{} on {}", path, place));
  }

  std::vector<std::string> Take() { return std::exchange(heard, {}); }

 private:
  std::vector<std::string> heard;
};
}  // namespace act
