#pragma once

#include "platform/core/singleton.h"
#include "platform/math/vector.h"

// What the player does with the screen. Nobody can open this log yet, and while it is closed it takes
// nothing.
class PlayerOperateLog {
 public:
  using Vector2 = platform::Vector2;

  static PlayerOperateLog& GetInstance() { return platform::Singleton<PlayerOperateLog>(); }

  // The first and the second finger, or the mouse as the first; in pixels.
  void Down1(Vector2) {}
  void Up1(Vector2) {}
  void Drag1(Vector2) {}
  void Down2(Vector2) {}
  void Up2(Vector2) {}
  void Drag2(Vector2) {}
  void Click(Vector2) {}
};
