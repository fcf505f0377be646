#pragma once

#include <cstddef>
#include <string>

#include "support/assets_test.h"

namespace audio {
// A root for music and sounds, with tables and clips of the test's own.
class AudioTest : public test::AssetsTest {
 protected:
  AudioTest();

  // What sounds, with the volumes: "fire 0.60, click 1.00". The music comes first.
  std::string Hear() const;
  // Game time and real time, in steps of a tenth of a second.
  static void Wait(double seconds);
  // Clips that somebody holds.
  static size_t CountHeld();

  const platform::Ref<platform::SceneObject> root = platform::SceneObject::Create("root");
};
}  // namespace audio
