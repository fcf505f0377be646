#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "platform/core/delegate.h"

// The download of one large file, which goes on where an earlier attempt broke off. One object serves for
// successive files. Main thread only.
class BreakPointDownload {
 public:
  // Runs on the transfer's thread, first with what is there already. Without a size from the server, the
  // fraction is 0 and the total -1.
  using ProgressAction = platform::Action<float /*fraction*/, int64_t /*bytes*/, int64_t /*total*/>;
  using DoneAction = platform::Action<std::string_view /*url*/>;
  using ErrorAction = platform::Action<std::string_view /*url*/, std::string_view /*error*/>;

  BreakPointDownload();
  ~BreakPointDownload();

  // Returns at once. The transfer asks for the size, and then fetches what the file lacks. It fetches all
  // from a server that tells no size or knows no byte ranges. Its outcome comes in a later frame, also for a
  // file that is long enough.
  void Download(std::string_view url, std::string_view path, ProgressAction progress, DoneAction onCompleted,
                ErrorAction onFail);
  // Ends the transfer. Nothing of it is reported any more, and nothing written.
  void Dispose();

  // Tells the player what went wrong, as far as the text of the error tells. "try" runs `retry`, "exit"
  // quits.
  static void HandlerError(std::string_view error, platform::Action<> retry);

 private:
  class Transfer;

  std::unique_ptr<Transfer> transfer;
};
