#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "ui/atlas/atlas_sprites.h"

// These lie on an atlas, and give its image one sprite after the other.
class XIconAnimProxyBase : public platform::Component {
 public:
  // Before its first frame. `frames` is the area that the frames of the sprites fill.
  void SetSprites(const std::vector<std::string>& names, const ui::FrameArea& frames);
  bool HasSprites() const { return sprites && !sprites->empty(); }
  void ShowNext();

 protected:
  bool IsOver() const { return !sprites || next == sprites->size(); }
  void Restart() { next = 0; }
  size_t GetNext() const { return next; }

 private:
  platform::Ref<ImageWrapper> image;
  ui::AtlasSprites sprites;
  ui::FrameArea area;
  size_t next = 0;
};

// Over and over, by frames.
class XIconAnimProxy final : public XIconAnimProxyBase {
 public:
  int32_t speed = 1;        // how many frames each sprite stays
  bool isAnimation = true;  // else the sprite stays

 private:
  void OnFrame() override;

  int64_t space = 0;  // the frames until the next sprite
};

// Once, by time. The last sprite stays.
class XIconAnimOnceProxy final : public XIconAnimProxyBase {
 public:
  float changeOneTime = 0;       // how many seconds each sprite stays; with 0 the first one does
  bool ignoreTimeScale = false;  // goes by real time

 private:
  void OnFrame() override;

  float nowSecond = 0;
};
