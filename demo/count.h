#pragma once

#include <string>
#include <vector>

#include "demo/game.h"
#include "platform/core/object.h"

namespace demo {
// The client counts aloud, in calls that the server answers. Tells and notes what one hears of the line.
class Count final : public platform::Object {
 public:
  explicit Count(Game& game);

  void Begin(int32_t intervalMs);
  // Ends the count. Each call must arrive once and in order, and so must its answer.
  void End();

  bool hasFailed = false;  // an attempt to reconnect

 private:
  void Next();
  void OnAnswer(std::string_view method, const platform::List& arguments);
  void OnAttempt() { game.TellTalk("The client tries to reconnect."); }
  void OnFailure();
  void OnReloginAnswer(int32_t result, uint32_t next);

  Game& game;
  uint32_t timer = 0;
  std::vector<std::string> calls, answers, expectedAnswers;
};
}  // namespace demo
