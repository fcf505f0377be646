#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "platform/core/delegate.h"

// The download of one large file, which goes on where an earlier attempt broke off. One object serves for
// successive files. Main thread only.
class BreakPointDownload {
 public:
  // First inside the call, with what is there already, then on the transfer's thread. Without a size from the
  // server, the fraction is 0 and the total -1.
  using ProgressAction = platform::Action<float /*fraction*/, int64_t /*bytes*/, int64_t /*total*/>;
  using DoneAction = platform::Action<std::string_view /*url*/>;
  using ErrorAction = platform::Action<std::string_view /*url*/, std::string_view /*error*/>;

  BreakPointDownload();
  ~BreakPointDownload();

  // Asks for the size, which blocks, and then fetches what the file lacks; without a size all of it. A
  // failure of the first and a file that is long enough are reported inside the call, all else later.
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
