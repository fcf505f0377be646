/*
 * Collects the words of all tellers in one story, separated by blanks, until TakeStory hands it
 * out and empties it.
 */
#include "platform/scene/teller.h"

namespace test {
namespace {
std::string story;
}

void Teller::Hear(const std::string& call) {
  if (!quiet) SceneTest::Tell(name + (call.size() == 1 ? "" : ".") + call);
  // The action is taken out before it runs, so it runs once and may set a new one for the same
  // call.
  if (const auto action = actions.extract(call)) action.mapped()();
}

void SceneTest::Tell(std::string_view word) { story.append(story.empty() ? "" : " ").append(word); }

std::string SceneTest::TakeStory() { return std::exchange(story, ""); }

std::string SceneTest::StepAndTake() {
  Step();
  return TakeStory();
}
}  // namespace test
