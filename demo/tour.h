#pragma once

#include <fmt/core.h>

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/start/client.h"
#include "platform/core/engine_log.h"
#include "platform/render/texture.h"

namespace demo {
// One chapter's client, and the voice that tells what it does. The engine log is shown as it is written,
// and with it the echoes of both loggers. A chapter fails when it does not see what it tells of, and when an
// error is logged that it did not expect.
class Tour {
 public:
  // Thrown when the client has had its `--frames`.
  struct CutShort {};

  // Pictures are written to files whose names begin with this path; without one there are none.
  Tour(engine::ClientOptions options, std::string picturePath)
      : picturePath(std::move(picturePath)), client(std::move(options)) {}

  // Starts the client with the built-in scene of that name.
  void Start(std::string_view scene, const std::function<void()>& prepare = {});
  // Starts it with a `BareDriver` in place of the first scene.
  void StartBare();
  // Of the plain lines of the log, only those with some of these words are shown from now on.
  void ShowOnly(std::vector<std::string> words) { shownWords = std::move(words); }
  void Step(int frames = 1);
  // Fails after a minute of frames.
  void StepUntil(std::string_view what, const std::function<bool()>& isSo);
  // Steps until nothing that a camera sees waits for its textures. A picture that is taken earlier may lack
  // it.
  void WaitForTextures();
  // Steps until the answer has come. `request` is given the action that takes it, and fails with null. The
  // answer may also come when nobody waits for it any more.
  template <class T, class Request> platform::Ref<T> Await(std::string_view what, const Request& request) {
    const auto answer = std::make_shared<std::optional<platform::Ref<T>>>();
    request(platform::Action<platform::Ref<T>>::Unowned([answer](platform::Ref<T> one) { *answer = one; }));
    StepUntil(what, [&] { return answer->has_value(); });
    Expect(what, bool(**answer));
    return **answer;
  }
  // Ends the client, but does not yet judge its lines.
  void Stop() { client.ShutDown(); }
  // Ends the client, which may start again on the same data folder, with no lines.
  void ShutDown();
  // Shows what a player sees now, if pictures are wanted. The name tells the moment.
  void TakePicture(std::string_view name);
  // From now on the names begin with the numbers of the moments, so that a list of the files tells the story.
  void NumberPictures() { pictureCount = 0; }
  // Shows a texture, likewise.
  void ShowTexture(std::string_view name, platform::Texture& texture);
  // Tells by which copies the picture of this moment comes about, with or without `--pictures`.
  void TellCopies();

  // The options of the next start.
  engine::ClientOptions& Options() { return client.options; }
  std::string ContentFolder() const { return client.ContentFolder(); }

  template <class... Args> void Tell(fmt::format_string<Args...> format, Args&&... arguments) {
    Narrate(fmt::format(format, std::forward<Args>(arguments)...));
  }
  static void Expect(std::string_view what, bool isSo);
  // Gives the line of the log with these words in it, which is thereby accounted for.
  std::string ExpectLine(std::string_view words);
  bool HasLine(std::string_view words);
  // Errors with these words belong to the story.
  void Allow(std::string_view words);
  // Lines with these words would only puzzle a reader. They are shown only where the chapter asks for them.
  void Hush(std::string_view words);
  // Fails for an error in the log that is not accounted for.
  void ExpectNoProblem();

 private:
  struct Line {
    std::string text;
    bool isProblem;
  };

  void SavePicture(std::string_view name, const platform::Pixels& picture);
  void Narrate(std::string_view text);
  void Hear(std::string_view text, platform::LogKind kind);
  void Print(std::string_view speaker, std::string_view text);
  std::vector<Line>::iterator FindLine(std::string_view words);

  const std::string picturePath;
  std::optional<int> pictureCount;      // while they have numbers
  std::vector<std::string> shownWords;  // all lines if it is empty; set while no client runs
  std::mutex mutex;
  std::vector<Line> lines;
  std::vector<std::string> allowedWords, hushedWords;
  std::atomic<double> gameTime = 0;  // for other threads, and for after the shut-down
  engine::Client client;             // the last member, since it logs while it shuts down
};
}  // namespace demo
