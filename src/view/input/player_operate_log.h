#pragma once

#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/time/timer_heap.h"
#include "platform/core/object.h"
#include "platform/core/singleton.h"
#include "platform/math/vector.h"

// What the player does with the screen, and what the scripts add to that. The server of his entity gets it as
// text, once a second while the log is open. What comes while there is no player waits for him.
class PlayerOperateLog final : public platform::Object {
 public:
  using Vector2 = platform::Vector2;

  // It begins closed, with the device and the size of its screen.
  static PlayerOperateLog& GetInstance() { return platform::Singleton<PlayerOperateLog>(); }
  PlayerOperateLog();

  void SetPlayerOperateLogOpen(bool isOpen);

  // All that follow do nothing while the log is closed, unless `forceWrite` is set.

  // The first and the second finger, or the mouse as the first; in pixels.
  void Down1(Vector2 position) { Down(first, position); }
  void Up1(Vector2 position) { Up(first, position); }
  void Drag1(Vector2 position) { Drag(first, position); }
  void Down2(Vector2 position) { Down(second, position); }
  void Up2(Vector2 position) { Up(second, position); }
  void Drag2(Vector2 position) { Drag(second, position); }
  void Click(Vector2 position);

  void AddPlayerOperateLog(std::string_view name, std::string_view content, bool forceWrite);

 private:
  static constexpr std::string_view SCREENSIZE = "SCREENSIZE", CLICK = "CLICK";
  struct Finger {
    std::string_view down, up, drag;       // the names of its records
    std::optional<Vector2> position = {};  // where it was last; nothing once it is up
    double lastDrag = 0;                   // when one was recorded, in seconds of real time
  };

  bool IsOpen() const { return timer != TimerHeap::INVALID_ID; }
  void Down(Finger& finger, Vector2 position);
  void Up(Finger& finger, Vector2 position);
  void Drag(Finger& finger, Vector2 position);
  bool HasPlace(std::string_view name) const;
  void AddPlace(std::string_view name, Vector2 position);
  void Add(std::string_view name, std::string_view content);
  void HandleLog();

  Finger first{"DOWN1", "UP1", "DRAG1"}, second{"DOWN2", "UP2", "DRAG2"};
  std::deque<std::string> records;  // as they are sent
  int32_t sendNum = 10;             // the most that are sent at once
  uint32_t timer = TimerHeap::INVALID_ID;
};
