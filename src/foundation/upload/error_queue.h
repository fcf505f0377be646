#pragma once

namespace foundation {
// From here on the error lines of both logs go to `LogUploader`, whatever thread writes them. Call it before
// the first line.
//
// Lines of the game's log pass the white lists and wait in a short queue, from which one is sent in each time
// gap. A line that finds the queue full is dropped. Lines of the driver's log go in the next frame, for no
// timer ticks before the loader.
void UploadLoggedErrors();
}  // namespace foundation
