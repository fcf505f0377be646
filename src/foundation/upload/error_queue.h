#pragma once

namespace foundation {
// From here on the error lines of both logs go to `LogUploader`, whatever thread writes them. Call it before
// the first line.
//
// The game's lines pass the white lists and wait in a short queue, which one leaves in each time gap. What
// finds it full is dropped. The driver's go in the next frame, for no timer ticks before the loader.
void UploadLoggedErrors();
}  // namespace foundation
